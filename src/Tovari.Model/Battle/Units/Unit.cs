namespace Tovari;

/// <summary>The origin of a unit.</summary>
public enum BattleUnitType : byte
{
    /// <summary>The default. Also applies to units that defending units summon.</summary>
    Attacker,
    Barrack,
    Reinforcement,
    Ambush,
    /// <summary>Walks around in the home base.</summary>
    Peaceful,
}

/// <summary>
/// A soldier, elephant, catapult or other fighter. Its behaviour, the <see cref="Algorithm"/>, decides where it goes and what it attacks.
/// The unit itself walks, aims, hits and stores its states. Positions are in cells, times in frames.
/// </summary>
public partial class Unit : FieldElement
{
    /// <summary>Duration of the buffs by <see cref="RaiseRage"/> and <see cref="RaiseAttackSpeed"/>, in frames.</summary>
    public const int COMMON_BUFF_DURATION = 150;

    private static readonly FixedPoint FLYING_ALTITUDE = FixedPoint.Create(9);

    private readonly Card card;
    private readonly CardType type;
    private readonly BranchAbility branchAbility;
    private readonly GridPathFinderController? gridPathFinderController;
    private readonly int maxHp;
    private BattleSide battleSide;
    private Algorithm algorithm;
    private VectorFixedPoint2 position;
    private bool isAssaultBuffActive;

    /// <summary>Doesn't add the unit to the field: call <see cref="Field.PutUnit"/>.</summary>
    /// <param name="isAssault">Whether the unit first runs straight ahead.</param>
    /// <param name="isBuildingMode">Whether the unit only walks around in its home base.</param>
    public Unit(Field field, Card card, BattleSide battleSide, VectorFixedPoint2 position, bool isAssault, bool isBuildingMode)
        : base(GetNextIdUnit(field))
    {
        InitializeFieldElement(field);
        this.position = new(position.x.Clamp(FixedPoint.ZERO, Field.MAX_X), position.y.Clamp(FixedPoint.ZERO, Field.MAX_Y));
        this.battleSide = OriginalBattleSide = battleSide;
        this.card = OwnerCard = card;
        type = card.Type;
        (IsFlying, MinRange) = (type.IsFlyable, type.MinRange);
        (cardAbilityWait, cardAbilityStartup) = (type.AbilityWait, type.AbilityStartup);
        branchAbility = BranchAbility.Get(type.Branch);

        var (player, team) = battleSide == BattleSide.Defence
            ? (field.User, null)
            : (field.BattlePlayer!.AttackerPlayer, field.BattlePlayer.Team);
        hp = maxHp = card.Hp(player, team);
        Size = card.Size(player, team);
        needSlowTurn = type.Branch == CardBranch.Catapult;
        ResetShellMaxHeight();

        AbilityValue = new(card.AbilityValue(player, team), 1, MAX_ATTACK);
        AbilityDefenceValue = new(type.Branch == CardBranch.WarElephant ? SubAbilityValue : 0, 0, MAX_ATTACK);
        AbilitySpeedValue = new(100, 1, ABILITY_SPEED_VALUE_MAX);
        VelocityValue = new(isBuildingMode ? type.Velocity : card.Velocity(player, team), 1, VELOCITY_VALUE_MAX);
        AbilityRangeValue = new(type.ActualMaxRange(), 1, ABILITY_RANGE_VALUE_MAX);
        TargetRangeValue = new(type.TargetRange, 0, TARGET_RANGE_VALUE_MAX);
        SpecificAttackValue = new();
        remainingAbilityStartup = beforeAbilityStartup = AbilityStartup;

        if (isBuildingMode)
        {
            BattleUnitType = BattleUnitType.Peaceful;
            minJumpDistance = player!.IsAprilFools ? 1 : 2;
        }
        else
        {
            gridPathFinderController = new(this, field, MaxRange, type.Favorite);
            AbilityValue.BuffEffectObservers += OnRageChange;
            AbilityValue.ChangeValueObservers += OnChangeAbilityValue;
            VelocityValue.ChangeValueObservers += OnChangeVelocity;
            AbilitySpeedValue.ChangeValueObservers += OnChangeAbilitySpeed;
            AbilityRangeValue.ChangeValueObservers += OnChangeAbilityRange;
        }
        VelocityValue.ChangeValueObservers += CalculateDestination;
        DestroyObservers += OnDestroy;

        algorithm = CardTypeExtension.CreateAlgorithm(this, type.Favorite, isAssault, isBuildingMode);
        InitializeBattleContext();
        CalculateDestination();
        DamagedObservers += OnDamaged;
        HealedObservers += OnHealed;
        FaceFirstTarget();
        field.Scheduler!.AddTask(1, LogicUpdate);
    }

    /// <summary>The card that defines the unit's type and strength.</summary>
    public Card Card => card;

    /// <summary>The card that the unit belongs to. Differs from <see cref="Card"/> only for revived units.</summary>
    public Card OwnerCard { get; private set; }

    public override int MaxHp => maxHp;

    /// <summary>The mana cost of the unit's card. A wind doesn't move walking units of expensive cards.</summary>
    public int Size { get; }

    public BattleUnitType BattleUnitType { get; set; }

    public override BattleSide BattleSide => battleSide;

    public BattleSide OriginalBattleSide { get; }

    /// <summary>Whether the unit's sounds have a higher pitch, because it attacks faster.</summary>
    public override bool IsPitchUp => AbilitySpeedValue.IsBuffed;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.Unit;

    public override SkillPowerEffectType SkillPowerEffectType =>
        Field.BattlePlayer!.CalculateSkillEffectPower(SkillPowerEffectType.None, EnemyCategory);

    public override VectorFixedPoint2 Position => position;

    public override VectorFixedPoint3 Position3d => position.ToVector3dAppendY(FixedAltitude);

    public override VectorFixedPoint3 CenterPosition3d => position.ToVector3dAppendY(FixedAltitude + 1);

    public override int MapPosition => Field.Map.GetPosFromFixedPointPosition(position);

    public override FixedPoint FixedAltitude => IsFlying ? FLYING_ALTITUDE : FixedPoint.ZERO;

    /// <summary>Altitude at which the unit is drawn.</summary>
    public float FloatAltitude => IsFlying ? 6 : 0;

    public bool IsFlying { get; }

    public bool JumpWalls => type.Role == CardRole.WallJumper;

    public bool IsDead { get; private set; }

    public Map OwnWalkCostMap => JumpWalls ? Field.JumpableWalkCostMap : Field.WalkCostMap;

    public Algorithm Algorithm
    {
        get => algorithm;
        set
        {
            (algorithm, mustStopResting) = (value, true);
            gridPathFinderController?.SetFavorite(value.FavoriteTargetType);
        }
    }

    /// <summary>The current behaviour: the temporary one if the unit has one.</summary>
    private Algorithm? ActiveAlgorithm => algorithm is OverrideAttackerAlgorithm overriding ? overriding.TemporaryAlgorithm : algorithm;

    public bool IsAttacking => algorithm.IsAttacking;

    /// <summary>Whether the unit can have the bonus of an assault, which ends at the latest when the unit's first target is destroyed.</summary>
    public bool IsAssaultBuffActive
    {
        get => isAssaultBuffActive && algorithm.FirstTargetElem is not { IsAlive: false };
        set => isAssaultBuffActive = value;
    }

    /// <summary>Index of the unit's card in the attacker's team; −1 if the card isn't in it.</summary>
    public int TeamIndex
    {
        get
        {
            var team = Field.BattlePlayer!.Team;
            if (team.ContainsCard(card))
                return team.CardList.FindIndex(member => member.Id == card.Id);
            LogService.LogWarning("このユニットは現在使用しているチームにはいません。よってUnit.TeamIndexは　-1 となります。");
            return -1;
        }
    }

    public bool IsOwner(Card card) => OwnerCard.Id == card.Id && OwnerCard.OwnerId == card.OwnerId;

    /// <summary>Sets the card that a revived unit belongs to, and the unit's hit points.</summary>
    public void SetRevival(Card card, int hp) => (OwnerCard, this.hp) = (card, hp);

    public override VectorFixedPoint2 GetCenterPosition() => position;

    public override int GetCenterPositionInt() => MapPosition;

    public override int GetNearestMapPosition(int sourcePosition) => MapPosition;

    public override int GetFurthestMapPosition(int sourcePosition) => MapPosition;

    public override VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition) => position;

    public override VectorFixedPoint2 GetFurthestMapPositionFixed(int sourcePosition) => position;

    public override int GetDefenceValue() => AbilityDefenceValue.Value;

    public override int GetMinHp() => undying > 0 ? 1 : 0;

    public override uint CalculateFavoriteMask() => 1u << (int)CardFavorite.SelfSideUnit | 1u << (int)CardFavorite.OtherSideUnit;

    /// <summary>Queues the unit's path for recalculation.</summary>
    public void TryEnqueueRecalculableAlgorithm()
    {
        if (ActiveAlgorithm is Recalculable recalculable)
            Field.EnqueueRecalculableElement(recalculable);
    }

    public override string ToString() => $"Unit[{ObjectId} {type.Name} {type.Id}]";

    private void OnDestroy()
    {
        IsDead = true;
        DestroyObservers -= OnDestroy;
        DamagedObservers -= OnDamaged;
        HealedObservers -= OnHealed;
        MoveObservers.Execute(MapPosition, -1);

        DestroyStats();
        Field.RemoveUnit(this);
        Field.SafeRemoveTask(LogicUpdate);
        algorithm.Destroy();
        DestroyWithParamObservers?.Invoke(this);
        ClearUnitObserversOnDestroy();
    }
}

/// <summary>
/// A unit in reserve, which isn't on the field yet. In a <see cref="ReinforcementCastle"/>, one object can stand for several units.
/// </summary>
public class UnsummonedUnit<T>(T prototype)
{
    public T Prototype { get; } = prototype;

    public override string ToString() => $"Unsummoned[{Prototype}]";
}
