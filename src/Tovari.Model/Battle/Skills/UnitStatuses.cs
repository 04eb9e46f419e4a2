namespace Tovari;

/// <summary>A harmful effect that units and buildings can be immune to.</summary>
public enum AbnormalType
{
    Poison = 1,
}

/// <summary>A kind of attack that does much more damage to some units.</summary>
public enum WeakType
{
    Fire = 1,
}

/// <summary>
/// Removes a unit's weakness to a kind of attack. Compared by reference, so that the end of one skill doesn't end the effect of another.
/// </summary>
public class WeakTypeStatus
{
    public WeakType WeakType { get; set; }
}

/// <summary>Lets a unit disarm traps near it. Compared by reference, so that the end of one skill doesn't end the effect of another.</summary>
public class BreakTrapStatus
{
    /// <summary>The kind of traps; null for all.</summary>
    public VKBuildingType? TargetTrapType { get; set; }

    /// <summary>Range in cells.</summary>
    public int Range { get; set; }
}
