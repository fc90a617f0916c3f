namespace Harrowdeep.Content;

/// A round place that something built needs to itself.
readonly record struct Clearing(Vector2 Centre, float Radius, bool IsLevel);
