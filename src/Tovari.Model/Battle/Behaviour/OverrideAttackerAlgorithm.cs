/*
 * Puts a temporary behaviour in front of a unit's own one and later restores it. The constructor
 * installs the wrapper as the unit's behaviour, and from then on the wrapper forwards calls to
 * TemporaryAlgorithm, while BaseAlgorithm waits unused. EndOverrideAlgorithm puts the base
 * behaviour back, notifies it and the observers, and clears both references. After that, most
 * forwarding members would fail on the null reference, so callers must go through the unit's
 * current behaviour.
 */
namespace Tovari;

/// <summary>A behaviour that is notified when its temporary replacement has ended.</summary>
public interface IOnEndOverrideHandler
{
    void OnEndOverride();
}

/// <summary>
/// Replaces a unit's behaviour with another one until <see cref="EndOverrideAlgorithm"/> is called. A unit has at most one replacement: a new one
/// ends the previous one.
/// </summary>
public class OverrideAttackerAlgorithm : Algorithm, IResetPathFinderAlgorithm, IOverridableAlgorithm
{
    /// <summary>
    /// Set at the start of the end sequence, so that a handler that calls EndOverrideAlgorithm
    /// again during the sequence has no effect.
    /// </summary>
    private bool disposed;

    public OverrideAttackerAlgorithm(Unit unit, Algorithm temporaryAlgorithm)
    {
        Unit = unit;
        (unit.Algorithm as OverrideAttackerAlgorithm)?.EndOverrideAlgorithm(false);
        // Must be read after the previous replacement has ended, because only then does the unit
        // have its underlying behaviour again. That end needs no recalculation, as the destination
        // is calculated below.
        BaseAlgorithm = unit.Algorithm;
        TemporaryAlgorithm = temporaryAlgorithm;
        unit.Algorithm = this;
        unit.CalculateDestination();
        unit.CancelSE();
    }

    public Unit Unit { get; }

    /// <summary>Null after the end of the replacement.</summary>
    public Algorithm? BaseAlgorithm { get; private set; }

    /// <inheritdoc cref="BaseAlgorithm"/>
    public Algorithm? TemporaryAlgorithm { get; private set; }

    public ActionWrapper<OverrideAttackerAlgorithm> EndOverrideAlgorithmObservers { get; set; } = new();

    public override bool IsAttacking => TemporaryAlgorithm!.IsAttacking;

    public override AlgorithmState State
    {
        get => TemporaryAlgorithm!.State;
        set => TemporaryAlgorithm!.State = value;
    }

    public override bool IsOverridable => true;

    public override CardFavorite FavoriteTargetType => TemporaryAlgorithm!.FavoriteTargetType;

    /// <summary>
    /// Unlike the other forwarded members, this one and CurrentTarget can still be read after the
    /// end, and then return null.
    /// </summary>
    public override FieldElement? FirstTargetElem => (TemporaryAlgorithm ?? BaseAlgorithm)?.FirstTargetElem;

    public override FieldElement? CurrentTarget => (TemporaryAlgorithm ?? BaseAlgorithm)?.CurrentTarget;

    public override bool IsThroughWall => TemporaryAlgorithm!.IsThroughWall;

    public override void Destroy() => TemporaryAlgorithm!.Destroy();

    public override VectorFixedPoint2 GetDestination() => TemporaryAlgorithm!.GetDestination();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition) =>
        TemporaryAlgorithm!.Step(newPosition, isMoveMapPosition);

    public override void DoAbility(FieldElement target) => TemporaryAlgorithm!.DoAbility(target);

    public override Algorithm AttachSubAlgorithm<T>() => TemporaryAlgorithm!.AttachSubAlgorithm<T>();

    public override bool IsEnabledEffect(Unit target) => TemporaryAlgorithm!.IsEnabledEffect(target);

    public override VectorFixedPoint2 GetFirstTargetPosition() => TemporaryAlgorithm!.GetFirstTargetPosition();

    /// <summary>
    /// Resets the waiting behaviour too, since it would otherwise resume with path finders for the
    /// old range or favourite target.
    /// </summary>
    public void ResetPathFinder()
    {
        (TemporaryAlgorithm as IResetPathFinderAlgorithm)?.ResetPathFinder();
        (BaseAlgorithm as IResetPathFinderAlgorithm)?.ResetPathFinder();
    }

    public void EndOverrideAlgorithm(bool forceCalculateDestination)
    {
        if (disposed)
            return;
        disposed = true;

        var restored = BaseAlgorithm!;
        Unit.Algorithm = restored;
        // A nested replacement ends as well, and takes over the notification and recalculation for
        // the behaviour below it.
        if (restored is OverrideAttackerAlgorithm inner)
            inner.EndOverrideAlgorithm(forceCalculateDestination);
        else
        {
            (restored as IOnEndOverrideHandler)?.OnEndOverride();
            if (forceCalculateDestination)
            {
                (restored as Recalculable)?.Recalculate();
                Unit.CalculateDestination();
            }
        }
        (BaseAlgorithm, TemporaryAlgorithm) = (null, null);
        // Observers run when the unit already has its restored behaviour and both references here
        // are null.
        EndOverrideAlgorithmObservers.Execute(this);
        Unit.CancelSE();
    }
}
