namespace Tovari;

/// <summary>A barrack or an ambush. The units of its card defend the base.</summary>
public interface IBarrack
{
    /// <summary>
    /// Raised when the card has changed or evolved, or the units' start time has changed. Adding a handler also calls all handlers.
    /// </summary>
    event Action? ChangeUnitObservers;

    Field Field { get; }

    /// <summary>All buildings of the same class that are finished or being upgraded, in the order of <see cref="Field.MapElements"/>.</summary>
    IReadOnlyList<IBarrack> AllBarracks { get; }

    Card? Card { get; set; }

    bool HasCard { get; }

    /// <summary>Number of units that come out in a battle.</summary>
    int SummonCount { get; }

    /// <summary>Capacity for units, measured by their cost.</summary>
    int MaxSize { get; }

    /// <summary>Part of the capacity that the units use.</summary>
    int TotalSize { get; }

    /// <summary>Time after the start of the battle at which the units come out, in seconds; 0 for buildings without a fixed time.</summary>
    int AttackStartTime { get; }

    /// <summary>The effect range of a trap, in cells; 0 for other buildings.</summary>
    int TrapRange { get; }

    /// <summary>ID of the owner.</summary>
    long UserId { get; }

    bool CanChangeCard(Card card);

    PlayerCommand CreateChangeTimeCommand(int value);

    /// <param name="newCardId">−1 empties the building.</param>
    PlayerCommand CreateChangeCardCommand(long newCardId);

    void ExecuteChangeUnitObservers();

    string GetAnalysisKey(long userId);
}
