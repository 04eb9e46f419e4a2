/*
 * Turns one trigger into a series of hits around the bomb. The inherited Start schedules
 * EffectLate, which destroys the bomb, then creates a Fire, announces it through FireObservers and
 * starts it. The Fire runs on the scheduler by itself and calls back into DealDamage of the
 * destroyed bomb, so the bomb's position, range and damage must stay readable after Destroy.
 */
namespace Tovari;

/// <summary>Explodes and leaves a fire that damages attackers.</summary>
public class TrapBomb : RangeTrap, IAttackableTrap
{
    private const int TOVARI_FIRE_COUNT = 25;
    private const int TOVARI_FIRE_SPAN = 10;

    /// <summary>Factor of the damage to all units that are weak to fire, not only to rams.</summary>
    private const int DAMAGE_RATIO_FOR_RAM = 20;

    private DamagingRangeTrapMaster? damagingMaster;

    public RaisableValue? AttackDamageValue { get; private set; }

    public ActionWrapper<Fire> FireObservers { get; set; } = new();

    public int Damage => AttackDamageValue?.Value ?? damagingMaster!.Damage;

    public override bool ToGround => true;

    public override bool ToAir => false;

    public override MapType MapType => MapType.TrapBomb;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DamagingRangeTrapMaster;

    public override WeakType? AttackType => WeakType.Fire;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            // The fire hits once every 10 frames, so this is the damage per second and not per
            // hit. The factor for units weak to fire isn't included.
            info.attackDamage = Damage * Scheduler.FIXED_FPS / TOVARI_FIRE_SPAN;
            info.maxLevelAttackDatame = GetMaxLevelSpecialization<DamagingRangeTrapMaster>()?.GetDisplayBurnDamage() ?? -1;
            return info;
        }
    }

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_4_4;

    public override bool CheckWeakTypeTarget(FieldElement target) => target is Unit unit && unit.CheckWeakType(WeakType.Fire);

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        AttackDamageValue = new RaisableValue(damagingMaster!.Damage, 1, MAX_ATTACK);
    }

    public override void Destroy()
    {
        base.Destroy();
        // The property isn't set to null here, so Damage still reads this value when the fire hits
        // later.
        AttackDamageValue?.Destroy();
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref damagingMaster);
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        FireObservers = new();
    }

    protected override void EffectLate()
    {
        base.EffectLate();
        var fire = new Fire(Field, TOVARI_FIRE_COUNT, TOVARI_FIRE_SPAN, DealDamage);
        // Handed out before it starts, so that handlers can subscribe to the fire's
        // DestroyObservers in time.
        FireObservers.Execute(fire);
        fire.Execute();
    }

    /// <summary>
    /// Looks up the targets again at each hit, so units that come into range later are hurt, and
    /// those that have left are spared. With a Damage of 30, a unit weak to fire takes 30 * 20 =
    /// 600 per hit, others 30.
    /// </summary>
    private void DealDamage()
    {
        // Copied because destroyed units are removed from the list.
        foreach (var target in GetTargets().ToList())
        {
            var isCritical = CheckWeakTypeTarget(target);
            target.TryAcceptDamage(
                isCritical ? Damage * DAMAGE_RATIO_FOR_RAM : Damage, this, executeDamageEffect: true, executeCriticalEffect: isCritical);
        }
    }

    /// <summary>The fire, which still burns after the bomb has been destroyed.</summary>
    public class Fire(Field field, int damageCount, int timeSpan, Action hitAction) : IDestroyable
    {
        private int counter;

        public event Action? DestroyObservers;

        /// <summary>In frames.</summary>
        public int AliveTime => damageCount * timeSpan;

        public void Execute() => field.Scheduler!.AddTask(timeSpan, LogicUpdate);

        public void Destroy()
        {
            // The handlers are detached before they are called, so a second call of Destroy, even
            // from within a handler, doesn't notify them again.
            var observers = DestroyObservers;
            DestroyObservers = null;
            observers?.Invoke();
            field.SafeRemoveTask(LogicUpdate);
        }

        private void LogicUpdate()
        {
            // With a damageCount of 25, the calls that find the counter at 0 to 24 hit, and the
            // 26th ends the fire.
            if (counter++ < damageCount)
                hitAction();
            else
                Destroy();
        }
    }
}
