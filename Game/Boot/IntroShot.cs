namespace Harrowdeep.Boot;

/// A picture of the opening with its caption; it glides from minus its pan to its pan.
readonly record struct IntroShot(string File, string Line, Vector2 Pan, Texture? Picture = null);
