namespace Tovari;

/// <summary>When a skill shows one of its effects.</summary>
public enum SkillEffectType : byte
{
    None,
    /// <summary>Once, when the skill reaches an element.</summary>
    Append,
    /// <summary>As long as it works on the element.</summary>
    Duration,
    /// <summary>In place of the element's projectiles.</summary>
    Shell,
    /// <summary>Where the element's attacks hit.</summary>
    AttackHit,
    /// <summary>When the element is damaged.</summary>
    Reaction,
    /// <summary>When the element uses its ability.</summary>
    Ability,
}
