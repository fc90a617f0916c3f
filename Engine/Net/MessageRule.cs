namespace Harrowdeep.Engine;

/// What a server takes of one named message from each client: so many a second, so many at once, and none longer than this.
/// Messages that share a key share their allowance.
public readonly record struct MessageRule(string Key, float Rate, float Burst, int MostBytes);
