namespace Tovari;

/// <summary>A projectile in flight.</summary>
public interface IShell : IPositioned
{
    /// <summary>Fired when it lands, also beside its target.</summary>
    ActionWrapper<IShell> HitObservers { get; set; }

    /// <summary>Fired with the element hit, after <see cref="HitObservers"/>.</summary>
    ActionWrapper<FieldElement> HitElemObservers { get; set; }

    VectorFixedPoint3 Velocity { get; }

    FieldElement? TargetElement { get; }

    FieldElement? OwnerElement { get; }

    /// <summary>Frames of the flight.</summary>
    int LifeTime { get; }

    /// <summary>Its launch makes no sound.</summary>
    bool MuteSE { get; }

    void Launch();

    void Cancel();
}

public readonly record struct Trajectory(
    FieldElement? TargetElement, FieldElement OwnerElement, VectorFixedPoint3 From, VectorFixedPoint3 To);
