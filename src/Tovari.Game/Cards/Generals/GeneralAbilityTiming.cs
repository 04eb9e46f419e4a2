namespace Tovari;

/// <summary>When a bonus counts.</summary>
public enum GeneralAbilityTiming : byte
{
    /// <summary>For teams that the general leads.</summary>
    SET_TEAM = 1,
    /// <summary>As soon as the general is unlocked.</summary>
    ALWAYS = 2,
    /// <summary>While the ability is in a slot.</summary>
    EQUIPMENT = 3,
}
