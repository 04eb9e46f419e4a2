namespace Tovari;

/// <summary>A state that an element can be immune to.</summary>
public enum AbnormalType
{
    Poison = 1,
}

/// <summary>A kind of attack that does much more damage to some units.</summary>
public enum WeakType
{
    Fire = 1,
}

/// <summary>While a unit has it, it isn't weak to the kind. Two of them count apart, though they look alike.</summary>
public class WeakTypeStatus
{
    public WeakType WeakType { get; set; }
}

/// <summary>While a unit has it, traps near the unit are disarmed. Two of them count apart, though they look alike.</summary>
public class BreakTrapStatus
{
    /// <summary>None for all kinds.</summary>
    public VKBuildingType? TargetTrapType { get; set; }

    /// <summary>In cells.</summary>
    public int Range { get; set; }
}
