namespace Tovari.Content;

/// <summary>Reads the abilities of generals. Depending on its logic, an ability has either a skill or a bonus.</summary>
internal sealed class GeneralAbilityMasters() : MasterReader(nameof(GeneralAbilityType))
{
    public override void Clear() => Master<GeneralAbilityType>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var ability = ObjectWriter.Fill(new GeneralAbilityType(), entry);
        ability.Paramaters = ability.LogicType == GeneralAbilityLogicType.CallCardSkill
            ? new GeneralCallSkillParamaters(entry.Require<int>("SkillId"), 1)
            : ReadBonus(ability, entry);
        registry.Add(entry.Require<int>(nameof(ability.Id)), ability, entry);
    }

    /// <summary>Returns the bonus of an ability. Also sets the name, value and unit that players see.</summary>
    private static GeneralPassiveParamaters ReadBonus(GeneralAbilityType ability, MasterEntry entry)
    {
        var value = entry.Require<int>("Value");
        ability.ParamaterInfos = [new GeneralParamaterInfo { Name = entry.Read("ValueName", ""), Value = value, Unit = entry.Read("Unit", "") }];
        var branch = entry.Read("Branch", CardBranch.None);
        return GeneralPassiveParamaters.Create(ability.LogicType, branch, entry.Read("EnemyCategory", AbilityEnemyCategory.None), value);
    }
}
