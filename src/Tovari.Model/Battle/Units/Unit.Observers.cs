namespace Tovari;

/// <summary>Events for views, effects, skills and behaviours.</summary>
public partial class Unit
{
    /// <summary>Raised when the unit is thrown off the field.</summary>
    public event Action? BlowObservers;

    /// <summary>Raised for each element that a normal attack of the unit has hit, but not after the unit's death.</summary>
    public event Action<FieldElement>? AttackObservers;

    /// <summary>Raised with the main target after a normal attack on an area, and with this unit after it has buffed others.</summary>
    public event Action<FieldElement>? AttackAreaObservers;

    public event Action<Unit>? DestroyWithParamObservers;
    public event Action? PlayAttackSEObservers;
    public event Action? PlayShellLaunchSEObservers;

    /// <summary>Raised after the use of an ability without a projectile, with the target, or with null when the unit explodes.</summary>
    public ActionWrapper<FieldElement?> AttackEffectObservers = new();

    /// <summary>Raised when the unit fires a projectile or starts a wind. The second argument is whether it belongs to the main ability.</summary>
    public ActionWrapper<IShell, bool> ProjectilePositionObservers = new();

    /// <summary>Raised with the projectile that the unit has prepared. When the unit fires, another object replaces this projectile.</summary>
    public ActionWrapper<IShell> PrepareAttackObservers = new();

    /// <summary>
    /// Raised with true, the target's position and a radius when the unit begins to stop defences and enemies, and with false and zeros when it
    /// ceases to do so.
    /// </summary>
    public ActionWrapper<bool, VectorFixedPoint2, int> SpecialBuffObservers = new();

    /// <summary>Raised when the unit has changed sides.</summary>
    public ActionWrapper CharmObservers = new();

    public ActionWrapper<Raiser.EffectParams> AvengeEffectObservers = new();

    /// <summary>Raised by views: true highlights the unit while its card or its home is selected, false removes the highlight.</summary>
    public ActionWrapper<bool> SelectEffectObservers = new();

    /// <summary>Raised when the unit has disarmed a trap.</summary>
    public ActionWrapper<FieldElement> BreakTrapObservers = new();

    public AvertibleActionWrapper<bool> AssaultEffectObservers = new();

    /// <summary>Raised with the old and the new cell. The new one is −1 when the unit is destroyed.</summary>
    public ActionWrapper<int, int> MoveObservers = new();

    /// <summary>Raised when the unit uses an ability other than a wind or an explosion, with the target.</summary>
    public ActionWrapper<FieldElement> AbilityEffectObservers = new();

    public ActionWrapper<bool> BerserkEffectObservers = new();
    public ActionWrapper StartAssaultAttackerBuffObservers = new();
    public ActionWrapper<FieldElement> AssaultAttackerBuffAttackObservers = new();

    /// <summary>Raised when buffs of the unit were cancelled.</summary>
    public ActionWrapper InvalidBuffEffectObservers = new();

    /// <summary>Adds a handler that is called once per attack if the card's attacks hit an area, otherwise for each element hit.</summary>
    public void RegisterAreaOrSingleAttackObserver(Action<FieldElement> f)
    {
        if (type.TargetRange < 1)
            AttackObservers += f;
        else
            AttackAreaObservers += f;
    }

    private void ClearUnitObserversOnDestroy()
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
