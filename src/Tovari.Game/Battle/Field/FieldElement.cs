/*
 * Holds the hit points and the destruction event that things on a field share, and leaves side,
 * position and categories to subclasses through virtual properties. Life is derived from hp alone,
 * so there is no separate flag to keep in step.
 */
namespace Tovari;

/// <summary>What stands on a field and can be fought.</summary>
public abstract partial class FieldElement : IDestroyable
{
    protected int hp;

    /// <summary>
    /// Starts with an empty handler, so raising it needs no null check even when nobody listens.
    /// </summary>
    public event Action DestroyObservers = static () => { };

    public int Hp => hp;

    /// <summary>
    /// Zero and anything below it count as dead, so damage beyond the remaining hit points needs no
    /// clamping for this test.
    /// </summary>
    public bool IsAlive => hp > 0;

    public virtual int MaxHp => throw new NotImplementedException();

    public virtual BattleSide BattleSide => throw new NotImplementedException();

    public virtual bool IsPitchUp => throw new NotImplementedException();

    public virtual AbilityEnemyCategory EnemyCategory => throw new NotImplementedException();

    public virtual SkillPowerEffectType SkillPowerEffectType => throw new NotImplementedException();

    public virtual WeakType? AttackType => throw new NotImplementedException();

    public virtual VectorFixedPoint2 Position => throw new NotImplementedException();

    public virtual VectorFixedPoint3 Position3d => throw new NotImplementedException();

    public virtual VectorFixedPoint3 CenterPosition3d => throw new NotImplementedException();

    public virtual FixedPoint FixedAltitude => throw new NotImplementedException();

    public virtual int MapPosition => throw new NotImplementedException();

    public virtual VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition) => throw new NotImplementedException();

    public void Target() => throw new NotImplementedException();

    public void CancelSE() => throw new NotImplementedException();

    /// <summary>
    /// C# lets only the declaring class raise an event, so subclasses have to go through this
    /// method.
    /// </summary>
    protected void ExecuteDestroyObservers() => DestroyObservers();
}
