namespace Tovari;

/// <summary>A building that holds a card of its owner, whose units defend the base.</summary>
public interface IBarrack
{
    /// <summary>Its card or its time has changed. A new handler is called at once, with all others.</summary>
    event Action? ChangeUnitObservers;

    Field Field { get; }

    /// <summary>Those of its class that stand already, in the order in which they were built.</summary>
    IReadOnlyList<IBarrack> AllBarracks { get; }

    Card? Card { get; set; }

    bool HasCard { get; }

    /// <summary>How many units go out.</summary>
    int SummonCount { get; }

    /// <summary>Room for units, by their cost.</summary>
    int MaxSize { get; }

    /// <summary>The room that the units take.</summary>
    int TotalSize { get; }

    /// <summary>Seconds into the battle; 0 where units don't wait for a time.</summary>
    int AttackStartTime { get; }

    /// <summary>Half cells within which a trap notices enemies.</summary>
    int TrapRange { get; }

    /// <summary>The owner.</summary>
    long UserId { get; }

    bool CanChangeCard(Card card);

    PlayerCommand CreateChangeTimeCommand(int value);

    /// <param name="newCardId">−1 empties the building.</param>
    PlayerCommand CreateChangeCardCommand(long newCardId);

    void ExecuteChangeUnitObservers();

    string GetAnalysisKey(long userId);
}
