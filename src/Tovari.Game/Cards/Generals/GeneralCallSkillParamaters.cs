namespace Tovari;

[WireType]
public partial class GeneralCallSkillParamaters(int id, int level) : GeneralAbilityParamaters
{
    /// <summary>The skill to call.</summary>
    public int Id { get; set; } = id;

    public int Level { get; set; } = level;
}
