namespace Tovari;

public enum SkillKind : byte
{
    /// <summary>Fires by itself.</summary>
    NormalPlan,
    /// <summary>Fired by the player.</summary>
    SecretPlan,
}
