namespace Harrowdeep.Engine;

/// The gamepad buttons that the game listens to, by their place on the pad.
public enum PadButton
{
    South,
    Start,
}
