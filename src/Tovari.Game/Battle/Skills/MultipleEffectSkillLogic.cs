namespace Tovari;

/// <summary>Runs several skills as one.</summary>
public class MultipleEffectSkillLogic : SkillLogic
{
    public static SkillType[] GetChildSkillTypes(SkillType type) => throw new NotImplementedException();
}
