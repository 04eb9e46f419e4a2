namespace Tovari;

/// <summary>What views, effects, skills and behaviours follow.</summary>
public partial class Unit
{
    public event Action? BlowObservers;

    /// <summary>An element that the unit's own attack hit, as long as the unit lives.</summary>
    public event Action<FieldElement>? AttackObservers;

    /// <summary>The main target of an attack on an area, or the unit itself for a rise that it gave around.</summary>
    public event Action<FieldElement>? AttackAreaObservers;

    public event Action<Unit>? DestroyWithParamObservers;
    public event Action? PlayAttackSEObservers;
    public event Action? PlayShellLaunchSEObservers;

    /// <summary>An attack without a projectile; null after an explosion.</summary>
    public ActionWrapper<FieldElement?> AttackEffectObservers = new();

    /// <summary>A projectile starts, and whether it comes from the main ability.</summary>
    public ActionWrapper<IShell, bool> ProjectilePositionObservers = new();

    /// <summary>A projectile lies ready. Another one takes its place when the unit fires.</summary>
    public ActionWrapper<IShell> PrepareAttackObservers = new();

    /// <summary>The area that the unit stops: whether it begins, its centre and its radius.</summary>
    public ActionWrapper<bool, VectorFixedPoint2, int> SpecialBuffObservers = new();

    /// <summary>The unit changed sides.</summary>
    public ActionWrapper CharmObservers = new();

    public ActionWrapper<Raiser.EffectParams> AvengeEffectObservers = new();

    /// <summary>Views fire it for the selected unit.</summary>
    public ActionWrapper<bool> SelectEffectObservers = new();

    /// <summary>Traps that the unit disarmed.</summary>
    public ActionWrapper<FieldElement> BreakTrapObservers = new();

    public AvertibleActionWrapper<bool> AssaultEffectObservers = new();

    /// <summary>The old and the new cell; −1 when the unit dies.</summary>
    public ActionWrapper<int, int> MoveObservers = new();

    /// <summary>Each use of an ability begins.</summary>
    public ActionWrapper<FieldElement> AbilityEffectObservers = new();

    public ActionWrapper<bool> BerserkEffectObservers = new();
    public ActionWrapper StartAssaultAttackerBuffObservers = new();
    public ActionWrapper<FieldElement> AssaultAttackerBuffAttackObservers = new();

    /// <summary>The unit lost its buffs.</summary>
    public ActionWrapper InvalidBuffEffectObservers = new();

    /// <summary>Follows the unit's attacks, once for each of them.</summary>
    public void RegisterAreaOrSingleAttackObserver(Action<FieldElement> f)
    {
        if (type.TargetRange < 1)
            AttackObservers += f;
        else
            AttackAreaObservers += f;
    }

    private void DropObservers()
    {
        BlowObservers = null;
        AttackObservers = null;
        AttackAreaObservers = null;
        DestroyWithParamObservers = null;
        AttackEffectObservers = new();
        ProjectilePositionObservers = new();
        PrepareAttackObservers = new();
        CharmObservers = new();
        MoveObservers = new();
        BerserkEffectObservers = new();
        InvalidBuffEffectObservers = new();
        ResetOverrideAttackAction();
    }
}
