namespace Tovari;

public enum GeneralAbilityUsage : byte
{
    /// <summary>Fired in battle.</summary>
    Active,
    /// <summary>A bonus.</summary>
    Passive,
    /// <summary>The call for reinforcements, which has a slot of its own.</summary>
    Reinforce,
}
