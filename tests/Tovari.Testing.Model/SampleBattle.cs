namespace Tovari;

/// <summary>
/// A battle between two sample players, before its first frame. Without a given field, its field contains only a castle. Only for tests of the
/// collections "Masters" and "Shared state".
/// </summary>
public sealed class SampleBattle
{
    public const int SKILL_ID = 1;
    public const int GENERAL_ID = 101;

    public SampleBattle(params CardType[] cards)
        : this(new Field(), null, cards)
    {
    }

    /// <param name="inputs">The inputs of a replay; null for a new battle.</param>
    public SampleBattle(Field field, EventRecorder? inputs, params CardType[] cards)
    {
        Attacker = SampleBuildings.CreatePlayer();
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(SKILL_ID, SampleSkill.Create(SKILL_ID, SkillLogicType.AttackUp, "500", "10"));
        Master<SkillType>.Add(SKILL_ID + 1, SampleSkill.Create(SKILL_ID + 1, SkillLogicType.Assault, "0", "0", "0", "0", "10"));
        Master<GeneralType>.ForceClearAll();
        Master<GeneralType>.Add(GENERAL_ID, new GeneralType { Id = GENERAL_ID, HpSeed = 5000, HqAbilityType = new HqAbilityType() });
        Attacker.CreateGeneral(GENERAL_ID, 1);
        foreach (var (index, card) in cards.Index())
            Attacker.Cards.Add(new Card(Attacker.Id, card, 0, 0, [], index + 1));
        var team = new Team();
        team.CardList.AddRange(Attacker.Cards);
        team.SetGeneral(GENERAL_ID, Attacker);
        Attacker.Teams.Clear();
        Attacker.Teams.Add(team);

        Field = field;
        var defender = new Player { Id = 8, Field = field, Resources = new UserResources(8) };
        if (field.Castle == null)
            field.CreateMapElement(field.Map.GetPosFromXY(60, 60), MapType.Castle, 0, 0)!.ForceNormalState();
        field.InitializeCommonContext(defender, true, MapElementMasterType.Normal);

        var scheduler = new Scheduler();
        inputs?.SetBattleContext(field, scheduler);
        BattlePlayer = new BattlePlayer(scheduler, inputs, field, Attacker, team, 1, BattleMode.Single, null, default);
        field.InitializeBattleContext(BattlePlayer);
        BattlePlayer.BattleStatus.StartBattle();
    }

    public Player Attacker { get; }

    public Field Field { get; }

    public BattlePlayer BattlePlayer { get; }

    public static CardType CreateCard(int id, CardBranch branch = CardBranch.Soldier, CardFavorite favorite = CardFavorite.Any,
        CardRole role = CardRole.Attacker, int attack = 100, int targetRange = 0, int maxRange = 1, int units = 1, int subAbility = 0,
        bool isFlying = false, CardProjectileType projectile = CardProjectileType.None, int mana = 0,
        int minRange = 0, int levels = 1)
        => SampleTable.Create(builder => CardType.CreateCardType(builder, id: id, branch: branch, favorite: favorite, role: role,
            isBattleContinueElement: true, skillId: SKILL_ID, minRange: minRange, maxRange: maxRange, targetRange: targetRange, abilityWait: 50, abilityStartup: 10,
            velocity: 16, initialHp: 1000, maxHp: 1000, maxLv: levels, expCoefficient: 2560, initialAbility: attack, maxAbility: attack, initialSubAbility: subAbility,
            maxSubAbility: subAbility, subAbilityTargetRange: 5, target: CardTarget.Both, isFlyable: isFlying, projectileType: projectile,
            unitTotalCount: units, unitCountPerLine: 3, initialMana: mana));

    /// <summary>Places a unit that doesn't act until the test gives its algorithm a destination or a target.</summary>
    public Unit PlaceUnit(CardType type, int x, int y, BattleSide side = BattleSide.Attacker)
    {
        // If the attacker has no card of this type, the new card belongs to the defender, whose id is 8.
        var card = Attacker.Cards.Find(card => card.Type == type) ?? new Card(8, type, 0, 0, [], 99);
        var unit = Field.CreateUnit(new VectorFixedPoint2(x, y) + VectorFixedPoint2.HALF, card, side, false, false);
        unit.Algorithm = new ControlledAlgorithm(unit);
        unit.CalculateDestination();
        return unit;
    }

    /// <summary>Adds an element to the field. Railguns and spear launchers face in the positive x direction.</summary>
    public MapElement AddElement(MapType type, int x, int y)
    {
        var element = Field.CreateMapElement(Field.Map.GetPosFromXY(x, y), type, 0, 0)!;
        element.ForceNormalState();
        element.InitializeCommonContext();
        while (element is Railgun railgun && railgun.GetDirection() != MapElement.GetDirectionNumber(FixedPoint.ZERO))
            railgun.Rotate();
        element.InitializeBattleContext();
        return element;
    }

    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            BattlePlayer.LogicUpdate();
    }

    /// <summary>Attacks the given target while it is alive. Otherwise walks to the given destination.</summary>
    public class ControlledAlgorithm(Unit unit) : BaseUnitAlgorithm(unit)
    {
        public VectorFixedPoint2 Destination { get; set; } = unit.Position;

        public FieldElement? AttackTarget { get; set; }

        public override CardFavorite FavoriteTargetType => CardFavorite.Any;

        public override FieldElement? CurrentTarget => AttackTarget;

        public override VectorFixedPoint2 GetDestination() => Destination;

        public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
        {
            if (AttackTarget is not { IsAlive: true })
                return Destination == unit.Position ? AlgorithmState.None : AlgorithmState.Move;
            DoAbilityIfReady(AttackTarget);
            return AlgorithmState.Attack;
        }

        public override void DoAbility(FieldElement target) => unit.Attack(target);
    }
}
