namespace Tovari;

/// <summary>A player's state in an event that costs a resource of its own.</summary>
public partial interface IEventPlayer
{
    TimedResource ChallengeResource { get; }

    IEndDate EventMaster { get; }
}
