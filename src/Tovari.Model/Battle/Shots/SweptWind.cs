/*
 * The base class moves the front from the source to the destination and calls OnLogicUpdate after
 * each step. That method spans a wedge from the unit's position at creation through both ends of
 * the front, collects the elements inside it, and then passes them to Hit, which damages and
 * pushes them. dealDamageElements is kept for the whole flight, so an element is affected once at
 * most. OnGoal detaches both handlers on arrival, after the last step has been handled.
 */
namespace Tovari;

/// <summary>
/// The wind that a unit with the sweeper role creates. It gets wider on its way and blows units away. Elements that its front reaches take damage;
/// those that it only touches with its sides don't. Heavy units on the ground are not moved.
/// </summary>
public class SweptWind : StraightMove, IShell
{
    /// <summary>
    /// Compared with the Size of a unit on the ground; a unit of exactly this size is still moved.
    /// </summary>
    private const int SWEPTABLE_TARGET_COST_MAX = 20;

    private static readonly FixedPoint SPEED = FixedPoint.ONE / 6;

    private readonly HashSet<FieldElement> dealDamageElements = [];
    private readonly List<(FieldElement Element, VectorFixedPoint2 Offset, int Damage)> reached = [];
    private readonly Unit unit;
    private readonly VectorFixedPoint2 firePoint;
    private readonly VectorFixedPoint2 velocity2d;
    private readonly FixedPoint vMagnitude;
    private readonly FixedPoint sweptValue;

    public SweptWind(Field field, Unit unit, FieldElement target, VectorFixedPoint3 source, VectorFixedPoint3 destination)
        : base(field, source, destination, SPEED, true)
    {
        (this.unit, TargetElement, firePoint) = (unit, target, unit.Position);
        // The base constructor has already set the destination, and with it the velocity. It stays
        // zero if source and destination practically coincide, hence the lower bound for the
        // divisor below.
        velocity2d = Velocity.ToVector2dRemoveY();
        vMagnitude = MathUtils.Max(velocity2d.Magnitude, FixedPoint.SMALLEST_FRACTION);
        sweptValue = CreateSweptValue(unit.SubAbilityValue);
        LogicUpdateObservers += OnLogicUpdate;
        GoalObservers += OnGoal;
    }

    /// <summary>Never raised by the wind.</summary>
    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    /// <inheritdoc cref="HitObservers"/>
    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public FieldElement TargetElement { get; }

    public FieldElement OwnerElement => unit;

    public bool MuteSE => false;

    /// <summary>Returns how far the wind blows walking units away, in cells. Flying units are blown twice as far.</summary>
    public static FixedPoint CreateSweptValue(int subAvilityValue) => FixedPoint.Create(subAvilityValue) / 2;

    private IEnumerable<FieldElement> GetHittableFieldElements()
    {
        foreach (var enemy in field.Units[unit.BattleSide.OtherSide()].All)
            yield return enemy;
        // Attackers' wind can reach every map element, but defenders' wind only the enemy units
        // and the headquarters, if there is one.
        if (unit.BattleSide == BattleSide.Attacker)
        {
            foreach (var element in field.MapElements)
                yield return element;
        }
        else if (field.HQ != null)
        {
            yield return field.HQ;
        }
    }

    private void OnLogicUpdate()
    {
        var direction = velocity2d / vMagnitude;
        // Time still excludes the current step, hence the + 1. With a TargetRange of 3 and a
        // LifeTime of 30, the half width is 0.1 cells in the first step and 3 in the 30th.
        var halfWidth = FixedPoint.Create(unit.TargetRange) * (FixedPoint.Create(Time + 1) / FixedPoint.Create(LifeTime));
        var side = new VectorFixedPoint2(direction.y, -direction.x) * halfWidth;
        var front = Position3d.ToVector2dRemoveY() - firePoint;
        var (left, right) = (front + side, front - side);
        var (reachedDistance, frontDistance) = (front.SqrMagnitude, (front + velocity2d).SqrMagnitude);
        reached.Clear();
        foreach (var element in GetHittableFieldElements())
        {
            if (dealDamageElements.Contains(element) || !element.IsAlive)
                continue;
            var offset = element.GetCenterPosition() - firePoint;
            var distance = offset.SqrMagnitude;
            // The two cross products keep what lies between the wedge's edges. The squared
            // distance limits it to one step beyond the front.
            if (Cross(left, offset) < FixedPoint.ZERO || Cross(right, offset) > FixedPoint.ZERO || distance > frontDistance)
                continue;
            // With the front 3 cells away and a step of 1/6, an element at 3.1 cells takes damage.
            // One at 2.5 cells was passed earlier and is only now touched by the widening side, so
            // it gets 0.
            reached.Add((element, offset, distance < reachedDistance ? 0 : unit.AbilityValue.BaseValue));
        }
        // Damage can kill units and so change the collection searched above; therefore hits wait
        // until the search is over.
        foreach (var (element, offset, damage) in reached)
            Hit(element, offset, damage);
    }

    private void Hit(FieldElement element, VectorFixedPoint2 offset, int damage)
    {
        dealDamageElements.Add(element);
        if (damage > 0)
            element.TryAcceptDamage(damage, unit, executeDamageEffect: true);
        // The push points away from the firing position, not along the wind's path.
        if (element is Unit { IsFlying: true } flier)
            flier.ForciblyMove(offset.Normalized, vMagnitude, sweptValue * 2);
        else if (element is Unit { Size: <= SWEPTABLE_TARGET_COST_MAX, JumpStartTime: -1 } walker)
            walker.ForciblyMove(offset.Normalized, vMagnitude, sweptValue);
    }

    private void OnGoal()
    {
        GoalObservers -= OnGoal;
        LogicUpdateObservers -= OnLogicUpdate;
    }

    private static FixedPoint Cross(VectorFixedPoint2 a, VectorFixedPoint2 b) => a.x * b.y - a.y * b.x;
}
