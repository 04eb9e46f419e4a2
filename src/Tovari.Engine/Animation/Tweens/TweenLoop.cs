namespace Tovari.Engine;

public enum TweenLoop
{
    Once,

    /// <summary>Starts over at the end.</summary>
    Repeat,

    /// <summary>Reverses its direction at both ends.</summary>
    PingPong,
}
