namespace Tovari;

public enum TweetType : byte
{
    Default,

    /// <summary>Asks for reinforcements.</summary>
    Reinforcement,
    ShareReplay,

    /// <summary>The message is the number of a stamp.</summary>
    Stamp,
}
