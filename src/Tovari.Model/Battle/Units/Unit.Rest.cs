namespace Tovari;

/// <summary>
/// Saves processing time while a unit waits between two attacks on the same target. A resting unit only counts its frames. It stops resting when
/// anything changes that its next decision depends on.
/// </summary>
public partial class Unit
{
    /// <summary>Value of <see cref="Time"/> at which the unit prepares its next attack or can attack again; 0 if it can't rest.</summary>
    private int restEndFrame;

    /// <summary>
    /// Whether the unit must decide again: it has used its ability, or its path, position, target, behaviour or attack speed has changed.
    /// </summary>
    private bool mustStopResting = true;

    private bool TryRest() => Time < restEndFrame && !mustStopResting && AbilitySpeedValue.Value == abilityTiming.Speed && algorithm.TrySkipStep();

    /// <summary>Called when the unit has attacked or waits for its next attack. Units that wind up or turn slowly can't rest.</summary>
    private void UpdateRestEndFrame(int startup)
    {
        if (remainingAbilityStartup > 0 || lastAbilityTime == -1 || needSlowTurn)
            return;
        var lastFrame = lastAbilityTime + AbilityWait;
        restEndFrame = Time < lastFrame - startup ? lastFrame - startup : lastFrame + 1;
    }
}
