namespace Tovari;

[WireType]
public partial class GeneralCallSkillParamaters(int id, int level) : GeneralAbilityParamaters
{
    /// <summary>The skill to call.</summary>
    public int Id { get; set; } = id;

    public int Level { get; set; } = level;

    public SkillType GetSkillType() => Master<SkillType>.Get(Id);

    /// <summary>Fires the skill in the general's name.</summary>
    public void Execute(BattlePlayer battlePlayer) => throw new NotImplementedException();
}
