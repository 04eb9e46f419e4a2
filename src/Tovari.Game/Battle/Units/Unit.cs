/*
 * Describes a soldier as a FieldElement, together with the way in which it came onto the field.
 * Battle code reads its card, ranges, sides and movement from properties, while whoever shows or
 * follows the fight subscribes to the observers. These come in two forms, C# events and public
 * ActionWrapper fields, and both are ready for use as soon as the unit is constructed. Units
 * groups such soldiers by side and by cell, and Card.IsTargetOwn asks IsOwner whether a unit
 * belongs to a card.
 */
namespace Tovari;

/// <summary>How a unit came onto the field.</summary>
public enum BattleUnitType : byte
{
    /// <summary>
    /// Has the value 0, so a unit whose BattleUnitType nobody sets counts as an Attacker. The
    /// members are numbered by position, and a new one anywhere but at the end would shift the
    /// numbers of those after it.
    /// </summary>
    Attacker,
    Barrack,
    Reinforcement,
    Ambush,
    /// <summary>Strolls through the home base.</summary>
    Peaceful,
}

/// <summary>One soldier on a field.</summary>
public partial class Unit : FieldElement
{
    /// <summary>
    /// Runs the field initialisers alone: the events get handlers that do nothing, each wrapper is
    /// a new object, both status sets are empty and BattleUnitType is Attacker.
    /// </summary>
    public Unit()
    {
    }

    public Unit(Field field, Card card, BattleSide battleSide, VectorFixedPoint2 position, bool isAssault, bool isBuildingMode) =>
        throw new NotImplementedException();

    /// <summary>
    /// The events begin with a handler that does nothing, so they can be raised without a null
    /// check even if nobody has subscribed. The lambdas are static and capture nothing, so they
    /// keep no unit alive.
    /// </summary>
    public event Action BlowObservers = static () => { };
    public event Action<FieldElement> AttackObservers = static _ => { };
    public event Action<FieldElement> AttackAreaObservers = static _ => { };
    /// <summary>
    /// Hands its handlers a Unit, so one handler can serve many units without capturing each of
    /// them.
    /// </summary>
    public event Action<Unit> DestroyWithParamObservers = static _ => { };
    public event Action PlayAttackSEObservers = static () => { };
    public event Action PlayShellLaunchSEObservers = static () => { };

    /// <summary>
    /// These are fields and not events, so other code can reach the wrapper itself. Subscribe
    /// through the existing object: if another one is assigned, code that still holds the old
    /// wrapper won't notice the new one. The argument here may be null, and handlers must allow for
    /// that.
    /// </summary>
    public ActionWrapper<FieldElement?> AttackEffectObservers = new();
    public ActionWrapper<IShell, bool> ProjectilePositionObservers = new();
    public ActionWrapper<IShell> PrepareAttackObservers = new();
    public ActionWrapper<bool, VectorFixedPoint2, int> SpecialBuffObservers = new();
    public ActionWrapper CharmObservers = new();
    public ActionWrapper<Raiser.EffectParams> AvengeEffectObservers = new();
    public ActionWrapper<bool> SelectEffectObservers = new();
    public ActionWrapper<FieldElement> BreakTrapObservers = new();
    /// <summary>
    /// Has a wrapper type of its own, so it can't simply be swapped with the
    /// ActionWrapper&lt;bool&gt; fields around it.
    /// </summary>
    public AvertibleActionWrapper<bool> AssaultEffectObservers = new();
    public ActionWrapper<int, int> MoveObservers = new();
    public ActionWrapper<FieldElement> AbilityEffectObservers = new();
    public ActionWrapper<bool> BerserkEffectObservers = new();
    public ActionWrapper StartAssaultAttackerBuffObservers = new();
    public ActionWrapper<FieldElement> AssaultAttackerBuffAttackObservers = new();
    public ActionWrapper InvalidBuffEffectObservers = new();

    /// <summary>
    /// Virtual, so a subclass can answer with another card, whereas OwnerCard can't be overridden.
    /// Code that holds a Unit gets the subclass's answer here.
    /// </summary>
    public virtual Card Card => throw new NotImplementedException();
    public Card OwnerCard => throw new NotImplementedException();
    public virtual int MinRange => throw new NotImplementedException();
    public int MaxRange => throw new NotImplementedException();
    public int TargetRange => throw new NotImplementedException();
    public bool IsGlobalRange => throw new NotImplementedException();
    public override VectorFixedPoint2 Position => throw new NotImplementedException();
    public virtual RangeCondition RangeCondition => throw new NotImplementedException();
    public RangeCondition ActivationRangeCondition => throw new NotImplementedException();
    public RangeCondition SubRangeCondition => throw new NotImplementedException();
    public virtual Algorithm Algorithm { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    /// <summary>
    /// Null stands for no target, so check it before use.
    /// </summary>
    public FieldElement? CurrentTarget { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public RaisableValue AbilityValue => throw new NotImplementedException();
    public RaisableValue AbilitySpeedValue => throw new NotImplementedException();
    public RaisableValue VelocityValue => throw new NotImplementedException();
    public RaisableValue AbilityRangeValue => throw new NotImplementedException();
    public RaisableValue AbilityDefenceValue => throw new NotImplementedException();
    public RaisableValue TargetRangeValue => throw new NotImplementedException();
    public SpecificAttackValue SpecificAttackValue => throw new NotImplementedException();
    public BattleSide OriginalBattleSide => throw new NotImplementedException();
    public BattleSide EffectiveBattleSide => throw new NotImplementedException();
    /// <summary>
    /// Starts as Attacker, the enum's zero value; a unit that came otherwise needs it set
    /// explicitly.
    /// </summary>
    public BattleUnitType BattleUnitType { get; set; }
    public FixedPoint Velocity => throw new NotImplementedException();
    public VectorFixedPoint2 VelocityVector => throw new NotImplementedException();
    public VectorFixedPoint2 Destination => throw new NotImplementedException();
    public Map OwnWalkCostMap => throw new NotImplementedException();
    public int SubAbilityValue => throw new NotImplementedException();
    public int AvengeValue => throw new NotImplementedException();
    public int Size => throw new NotImplementedException();
    public int Time => throw new NotImplementedException();
    public int GoalTime => throw new NotImplementedException();
    public int JumpStartTime => throw new NotImplementedException();
    public int JumpDistance => throw new NotImplementedException();
    public int TeamIndex => throw new NotImplementedException();
    public float FloatAltitude => throw new NotImplementedException();
    public bool IsFlying => throw new NotImplementedException();
    public bool JumpWalls => throw new NotImplementedException();
    public bool IsDead => throw new NotImplementedException();
    public bool IsUntargetable => throw new NotImplementedException();
    public bool IsReadyAbility => throw new NotImplementedException();
    public bool IsAttacking => throw new NotImplementedException();
    public bool IsMove => throw new NotImplementedException();
    public bool IsStep => throw new NotImplementedException();
    public bool IsStop => throw new NotImplementedException();
    public bool IsAssaultBuffActive { get; set; }
    /// <summary>
    /// A set, so adding a status twice keeps it once and a single removal clears it. It starts
    /// empty, so it can be searched without a null check.
    /// </summary>
    public HashSet<BreakTrapStatus> BreakTrapStatusSet { get; set; } = [];
    public HashSet<WeakTypeStatus> InvalidWeakSet { get; set; } = [];

    /// <summary>
    /// Accepts a null target, so CurrentTarget can be passed on as it is.
    /// </summary>
    public static bool CheckFavoriteTargetType(CardFavorite favorite, FieldElement? target) => throw new NotImplementedException();
    public bool CheckWeakType(WeakType? type) => throw new NotImplementedException();
    /// <summary>
    /// Card.IsTargetOwn passes its own card here, so both questions get the same answer.
    /// </summary>
    public bool IsOwner(Card card) => throw new NotImplementedException();
    public int GetDirection() => throw new NotImplementedException();
    public void InvalidBuffs() => throw new NotImplementedException();
    public void CalculateDestination() => throw new NotImplementedException();
}
