namespace Tovari;

/// <summary>A projectile.</summary>
public interface IShell : IPositioned
{
    /// <summary>Usually raised when the projectile lands, even if it misses its target.</summary>
    ActionWrapper<IShell> HitObservers { get; set; }

    /// <summary>Raised with the element hit, after <see cref="HitObservers"/>.</summary>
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
