using Newtonsoft.Json;

namespace Tovari;

public enum GeneralAbilityUsage : byte
{
    /// <summary>Triggered by the player in battle.</summary>
    Active,
    /// <summary>Gives a bonus without being triggered.</summary>
    Passive,
    /// <summary>Calls reinforcements in battle. The ability has a fixed slot.</summary>
    Reinforce,
}

/// <summary>When a bonus applies.</summary>
public enum GeneralAbilityTiming : byte
{
    /// <summary>For teams that the general leads.</summary>
    SET_TEAM = 1,
    /// <summary>For all teams, even if another general leads them.</summary>
    ALWAYS = 2,
    /// <summary>For teams that the general leads, while the ability is equipped.</summary>
    EQUIPMENT = 3,
}

/// <summary>The effect of an ability: it triggers a skill or changes a value.</summary>
public enum GeneralAbilityLogicType : byte
{
    CallCardSkill,
    UnitExpUp,
    UnitAttackUp,
    UnitHpUp,
    UnitCostDown,
    HqHpUp,
    HqAbilityPowerUp,
    HqAbilityRangeUp,
    MaxSkillPowerUp,
    SkillPowerIncrementUp,
    UnitMoveSpeedUp,
    SkillPowerDefaultValueUp,
    SkillPowerDestoryBonus,
    SkillPowerEffectUp,
}

/// <summary>Marks the classes that hold the parameters of an ability.</summary>
public interface GeneralAbilityParamaters;

/// <summary>An ability that a general can unlock. An upgrade is the child of the ability that it replaces.</summary>
[WireType]
public class GeneralAbilityType
{
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public string Description { get; set; } = "";

    public int UnlockableGeneralTypeId { get; set; }

    public int UnlockGeneralLevel { get; set; }

    public int UnlockCost { get; set; }

    /// <summary>0 or less for none; the same applies to <see cref="ChildId"/>.</summary>
    public int ParentId { get; set; }

    public int ChildId { get; set; }

    public int ReloadSeconds { get; set; }

    public bool IsEquipable { get; set; }

    public GeneralAbilityUsage Usage { get; set; }

    public GeneralAbilityLogicType LogicType { get; set; }

    public GeneralAbilityParamaters? Paramaters { get; set; }

    public GeneralAbilityTiming Timing { get; set; } = GeneralAbilityTiming.SET_TEAM;

    public GeneralParamaterInfo[] ParamaterInfos { get; set; } = [];

    public DateTime ReleaseDateTime { get; set; }

    public int SortOrder { get; set; }

    /// <summary>Whether the team editor shows the ability. Only used for passive abilities.</summary>
    public bool IsShowTeamEdit { get; set; }

    /// <summary>Whether new generals have the ability, if it is released.</summary>
    public bool IsInitialAbility => UnlockGeneralLevel == 1 && UnlockCost == 0;

    public bool HasParent => ParentId > 0;

    public bool HasChild => ChildId > 0;

    public GeneralAbilityType ParentType => Master<GeneralAbilityType>.Get(ParentId);

    public GeneralAbilityType ChildType => Master<GeneralAbilityType>.Get(ChildId);

    public GeneralType UnlockableGeneralType => Master<GeneralType>.Get(UnlockableGeneralTypeId);

    /// <summary>Position in the chain of upgrades; 1 for an ability that isn't an upgrade.</summary>
    public int Level => HasParent ? ParentType.Level + 1 : 1;

    public bool UsableInLeague => Usage != GeneralAbilityUsage.Reinforce || LogicType != GeneralAbilityLogicType.CallCardSkill;

    public bool GetIsReleased() => GetIsReleased(TimeService.GetCurrentServerTime());

    public bool GetIsReleased(DateTime serverTime) => ReleaseDateTime <= serverTime;

    /// <summary>Combines the ability's bonuses with those of the same kind in <paramref name="bonuses"/>.</summary>
    /// <param name="overwrite">Whether to keep the greater bonus instead of adding both.</param>
    public void AddBonuses(Dictionary<GeneralPassiveParamatersKey, GeneralPassiveParamaters> bonuses, bool overwrite)
    {
        if (Paramaters is MultipleGeneralPassiveParamaters multiple)
            multiple.Paramaters.SelectMany(GeneralPassiveParamaters.GetBonuses).ToList().ForEach(bonus => Add(bonus.LogicType, bonus));
        else
            GeneralPassiveParamaters.GetBonuses(Paramaters).ToList().ForEach(bonus => Add(LogicType, bonus));

        void Add(GeneralAbilityLogicType logicType, GeneralPassiveParamaters bonus)
        {
            var key = new GeneralPassiveParamatersKey(logicType, bonus.Branch, bonus.EnemyCategory);
            if (!bonuses.TryGetValue(key, out var total))
                bonuses[key] = total = GeneralPassiveParamaters.Create(logicType, bonus.Branch, bonus.EnemyCategory, 0);
            total.Add(bonus, overwrite);
        }
    }

    public override string ToString() =>
        $"GeneralAbilityType[{Id}:{Name},GeneralId:{UnlockableGeneralTypeId},UnlockLevel:{UnlockGeneralLevel}]";
}

/// <summary>Parameters of an ability that triggers a skill.</summary>
[WireType]
public class GeneralCallSkillParamaters(int id, int level) : GeneralAbilityParamaters
{
    /// <summary>Id of the <see cref="SkillType"/>.</summary>
    public int Id { get; set; } = id;

    public int Level { get; set; } = level;

    /// <summary>The skill that the ability triggered last; null after the end of the battle.</summary>
    [field: JsonIgnore]
    public SkillLogic? SkillLogic { get; private set; }

    public SkillType GetSkillType() => Master<SkillType>.Get(Id);

    /// <summary>Triggers the skill with the general as its owner.</summary>
    public void Execute(BattlePlayer battlePlayer)
    {
        var type = GetSkillType();
        // A local variable, because all battles share this object: a battle on another thread may change SkillLogic before the call of Execute.
        var logic = SkillType.CreateSkillLogic(GetSkillLogicOwner(battlePlayer.AttackerPlayer, type), type, null, battlePlayer);
        SkillLogic = logic;
        battlePlayer.BattleStatus.BattleEndObservers += _ => SkillLogic = null;
        logic.Execute();
    }

    public SkillLogicOwnerGeneral GetSkillLogicOwner(Player player, SkillType skillType) => skillType.SkillLogicType == SkillLogicType.SummonUnit
        ? new SkillLogicOwnerGeneralForReinforce(player, skillType, Level)
        : new SkillLogicOwnerGeneral(Level);
}
