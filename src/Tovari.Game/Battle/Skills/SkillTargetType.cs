namespace Tovari;

/// <summary>Whom a skill reaches.</summary>
public enum SkillTargetType : byte
{
    Own,
    OwnTarget,
    OwnAround,
    OwnAndOwnAround,
    Area,
    Soldier,
    None,
}
