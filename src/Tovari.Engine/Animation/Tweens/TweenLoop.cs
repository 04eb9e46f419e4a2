namespace Tovari.Engine;

public enum TweenLoop
{
    Once,

    /// <summary>Starts over at the end.</summary>
    Repeat,

    /// <summary>Turns round at both ends.</summary>
    PingPong,
}
