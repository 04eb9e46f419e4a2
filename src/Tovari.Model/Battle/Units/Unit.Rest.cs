namespace Tovari;

/// <summary>
/// Between two blows at the same target nothing is left to decide, and most frames of a long battle are such. A resting unit only
/// lets its clock run. Whatever its next decision could depend on wakes it.
/// </summary>
public partial class Unit
{
    /// <summary>When the unit gets its next projectile ready or may strike again; 0 while it does anything else than attack.</summary>
    private int restEnd;

    /// <summary>The unit's way, place, target, behaviour or rhythm has changed since its last decision began.</summary>
    private bool mustDecide = true;

    private bool IsResting() => Time < restEnd && !mustDecide && AbilitySpeedValue.Value == rhythm.Speed && algorithm.TryWait();

    /// <summary>Called when the unit has attacked or waited for its blow. One that winds up or turns has something to do in each frame.</summary>
    private void Rest(int startup)
    {
        if (remainingAbilityStartup > 0 || lastAbilityTime == -1 || needSlowTurn)
            return;
        var lastFrame = lastAbilityTime + AbilityWait;
        restEnd = Time < lastFrame - startup ? lastFrame - startup : lastFrame + 1;
    }
}
