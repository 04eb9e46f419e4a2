namespace Tovari;

/// <summary>Skill power: the attacker gains it by destroying buildings and spends it on the skills of cards and generals.</summary>
public partial class BattlePlayer
{
    /// <summary>Number of gauges without the general's bonus.</summary>
    private const int MAX_SKILL_POWER_BASE = 2;

    /// <summary>Points of skill power that fill a gauge.</summary>
    public const int SKILL_POWER_VALUE = 100;

    private readonly List<Skill> skills = [];
    private readonly List<SpellLogicType> usedSpells = [];

    /// <summary>Raised with the points gained, or with a negative number for points spent.</summary>
    public event Action<int>? ChangeSkillPowerObservers;

    public event Action<BattleSpell>? MagicEffectObservers;

    public event Action<GeneralType, GeneralCallSkillParamaters>? ExecuteGeneralAbilityObsevers;

    /// <summary>One skill for each card of the team; empty after the battle.</summary>
    public List<Skill> Skills => skills;

    public int SkillPower { get; set; }

    public int MaxSkillPower { get; set; }

    public bool IsFullSkillPower => SkillPower >= MaxSkillPower;

    /// <summary>Type ids of the general's abilities used so far, in the order of use.</summary>
    public List<int> UsedGeneralAbilityIds { get; } = [];

    /// <summary>Returns the number of gauges that a team has.</summary>
    public static int CalcDisplayMaxSkillPower(Player player, Team team) => CalcDisplayMaxSkillPower(player, team.GetGeneral(player));

    public static int CalcDisplayMaxSkillPower(Player player, General general) =>
        player.GetGeneralPassiveParamaters(general, GeneralAbilityLogicType.MaxSkillPowerUp, CardBranch.None).Calculate(MAX_SKILL_POWER_BASE);

    public void CreateSkills()
    {
        DestroySkills();
        foreach (var card in Team.CardList)
            skills.Add(new Skill(card, this));
    }

    public void DestroySkills()
    {
        skills.ForEach(static skill => skill.Destroy());
        skills.Clear();
    }

    public Skill? GetSkill(Card card) => GetSkill(card.Id);

    public void UseSkill(long cardId) => GetSkill(cardId)?.Execute();

    /// <summary>Returns the points for a destroyed element, including the general's bonuses.</summary>
    public int CalculateSkillPower(int value, AbilityEnemyCategory enemyCategory) =>
        Calculate(GeneralAbilityLogicType.SkillPowerIncrementUp,
            Calculate(GeneralAbilityLogicType.SkillPowerDestoryBonus, enemyCategory, value));

    /// <summary>Returns the size of the effect that a destroyed element shows, including the general's bonus.</summary>
    public SkillPowerEffectType CalculateSkillEffectPower(SkillPowerEffectType value, AbilityEnemyCategory enemyCategory) =>
        (SkillPowerEffectType)Math.Clamp(Calculate(GeneralAbilityLogicType.SkillPowerEffectUp, enemyCategory, (int)value),
            (int)SkillPowerEffectType.None, (int)SkillPowerEffectType.Large);

    /// <param name="value">Points, including the general's bonuses.</param>
    /// <param name="enemyCategory">Not used.</param>
    public void AddSkillPower(int value, AbilityEnemyCategory enemyCategory)
    {
        if (value < 0)
        {
            LogService.LogWarning("Tried to add negative skill power! " + value);
            return;
        }
        var old = SkillPower;
        SkillPower = Math.Max(old, Math.Min(MathUtils.SafeAdd(old, value), MaxSkillPower));
        if (SkillPower != old)
            ChangeSkillPowerObservers?.Invoke(SkillPower - old);
    }

    public void AddSkillPowerByUnit(Unit deadUnit)
    {
        if (deadUnit.BattleSide == BattleSide.Defence)
            AddSkillPower(deadUnit.CalculateSkillPower, AbilityEnemyCategory.None);
    }

    public void UseSkillPower(int cost)
    {
        SkillPower -= cost;
        if (cost > 0)
            ChangeSkillPowerObservers?.Invoke(-cost);
    }

    public List<SpellLogicType> GetUsedSpells() => usedSpells;

    /// <summary>Casts a spell of the attacker's laboratory.</summary>
    public BattleSpell SummonSpell(VectorFixedPoint2 position, SpellLogicType spellLogicType)
    {
        var laboratory = (MagicLaboratory)AttackerField.GetBuildingByType(MapType.MagicLaboratory)!;
        var spell = laboratory.GetSpellBy(spellLogicType)!.Use(Field, position);
        usedSpells.Add(spellLogicType);
        MagicEffectObservers?.Invoke(spell);
        return spell;
    }

    public void UseGeneralAbility(GeneralAbility ability, DateTime dateTime)
    {
        if (ability.Type.LogicType != GeneralAbilityLogicType.CallCardSkill)
        {
            LogService.LogError("Unexpected GeneralAbilityLogicType : " + ability.Type.LogicType);
            return;
        }
        var paramaters = (GeneralCallSkillParamaters)ability.Type.Paramaters!;
        var skillType = paramaters.GetSkillType();
        paramaters.Execute(this);
        if (ability.Type.Usage == GeneralAbilityUsage.Reinforce)
            BattleResult.RemainingReinforcementUnitCount = AttackerPlayer.GetAvailableReinforcementUnitCount();
        UseSkillPower(skillType.Cost);
        UsedGeneralAbilityIds.Add(ability.Type.Id);
        ExecuteGeneralAbilityObsevers?.Invoke(Team.GetGeneral(AttackerPlayer).Type, paramaters);
    }

    private void InitializeSkillPower()
    {
        MaxSkillPower = CalcDisplayMaxSkillPower(AttackerPlayer, Team) * SKILL_POWER_VALUE;
        SkillPower = Math.Clamp(Calculate(GeneralAbilityLogicType.SkillPowerDefaultValueUp, 0), 0, MaxSkillPower);
    }

    /// <summary>
    /// Subscribes to the destruction of the map elements and barracks' units that give skill power. Map elements that appear later give none.
    /// </summary>
    private void CalculateSkillPowerByBuilding()
    {
        var isUnitWorthPower = Calculate(GeneralAbilityLogicType.SkillPowerDestoryBonus, AbilityEnemyCategory.Unit, 0) > 0;
        foreach (var element in Field.MapElements)
        {
            if (isUnitWorthPower && element is Barrack barrack)
                barrack.SummonUnitObservers += unit => unit.DestroyObservers += () => AddSkillPowerByUnit(unit);
            if (CalculateSkillPower(element.SkillPowerValue, element.EnemyCategory) >= 1)
                element.DestroyObservers += () => AddSkillPower(element.CalculateSkillPower, AbilityEnemyCategory.None);
        }
    }

    private Skill? GetSkill(long cardId)
    {
        foreach (var skill in skills)
        {
            if (skill.Card.Id == cardId)
                return skill;
        }
        return null;
    }

    private int Calculate(GeneralAbilityLogicType logicType, int source) =>
        AttackerPlayer.GetGeneralPassiveParamaters(Team, logicType, CardBranch.None).Calculate(source);

    private int Calculate(GeneralAbilityLogicType logicType, AbilityEnemyCategory enemyCategory, int source) =>
        AttackerPlayer.GetGeneralPassiveParamaters(Team, logicType, enemyCategory).Calculate(source);
}
