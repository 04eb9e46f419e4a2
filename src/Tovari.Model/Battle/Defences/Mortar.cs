/*
 * Lobs shells at attackers until the building is destroyed. The shot itself is a static method
 * shared with TovariMortar, which passes its own start point, heights, radius and observers.
 * Damage is dealt by the shell's hit handler, not at launch.
 */
namespace Tovari;

/// <summary>Fires shells, each of which hits all attackers around the point of impact. Can't aim at near targets.</summary>
public class Mortar : DefenceBuilding, FireObservable
{
    private const int SPLASH_RANGE = 2;
    private const int FRAMES_BETWEEN_SEARCHES = 3;

    private static readonly FixedPoint LAUNCH_HEIGHT = FixedPoint.Create(10);
    private static readonly FixedPoint TOP_HEIGHT = FixedPoint.Create(120);
    private static readonly FixedPoint SHELL_GRAVITY = FixedPoint.CreateFromRaw(10);

    public virtual ActionWrapper<IShell> FireObservers { get; set; } = new();

    public override MapType MapType => MapType.Mortar;

    protected override DamageType DamageType => DamageType.Multi;

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        FireObservers = new();
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        // The lambda runs for each shot, so it reads the target's position at that moment and uses
        // the current FireObservers, even if the object was replaced after this call.
        FireUntilDestroyed(FRAMES_BETWEEN_SEARCHES, target => FireShell(
            this, GetCenterPosition().ToVector3dAppendY(LAUNCH_HEIGHT), target.Position, target.FixedAltitude, TOP_HEIGHT, SPLASH_RANGE, FireObservers));
    }

    /// <summary>Fires a shell that damages all attackers around the point of impact.</summary>
    internal static void FireShell(DefenceBuilding owner, VectorFixedPoint3 from, VectorFixedPoint2 to, FixedPoint targetHeight, FixedPoint maxHeight,
        int splashRange, ActionWrapper<IShell> fireObservers)
    {
        var shell = new Shell(owner.Field, from, to, targetHeight, maxHeight, FixedPoint.ZERO, FixedPoint.ZERO, SHELL_GRAVITY, owner, null, false);
        // Attached before Launch, so that the damage handler is in place when the shell starts to
        // move.
        shell.HitObservers += OnHit;
        fireObservers.Execute(shell);
        shell.Launch();

        // Runs at impact, so the owner's AttackDamage is read then and not when the shell was
        // fired.
        void OnHit(IShell ball)
        {
            var range = new RangeCondition { Position = ball.Position3d.ToVector2dRemoveY(), RangeMax = splashRange };
            // Copied because destroyed units are removed from the list.
            foreach (var unit in owner.Field.Units[BattleSide.Attacker].GetInRange(range).ToList())
                unit.TryAcceptDamage(owner.AttackDamage, owner, executeDamageEffect: true);
        }
    }
}
