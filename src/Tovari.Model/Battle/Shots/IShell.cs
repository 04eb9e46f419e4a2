namespace Tovari;

/// <summary>A projectile.</summary>
public interface IShell : IPositioned
{
    /// <summary>Raised at most once: on impact or at the destination, even if nothing was hit.</summary>
    ActionWrapper<IShell> HitObservers { get; set; }

    /// <summary>Raised after <see cref="HitObservers"/>, with the <see cref="TargetElement"/>, unless it is null.</summary>
    ActionWrapper<FieldElement> HitElemObservers { get; set; }

    VectorFixedPoint3 Velocity { get; }

    FieldElement? TargetElement { get; }

    FieldElement? OwnerElement { get; }

    /// <summary>
    /// Duration of the flight in frames. For a <see cref="Projectile"/>, the remaining frames; for a <see cref="Missile"/>, an estimate.
    /// </summary>
    int LifeTime { get; }

    /// <summary>Whether launch and impact make no sound.</summary>
    bool MuteSE { get; }

    void Launch();

    void Cancel();
}

public readonly record struct Trajectory(
    FieldElement? TargetElement, FieldElement OwnerElement, VectorFixedPoint3 From, VectorFixedPoint3 To);
