namespace Tovari;

/// <summary>While a unit has it, traps near the unit are disarmed. Two of them count apart, though they look alike.</summary>
public class BreakTrapStatus
{
    /// <summary>None for all kinds.</summary>
    public VKBuildingType? TargetTrapType { get; set; }

    /// <summary>In cells.</summary>
    public int Range { get; set; }
}
