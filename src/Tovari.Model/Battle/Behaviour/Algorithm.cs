namespace Tovari;

/// <summary>The behaviour of a unit. Decides where the unit walks and what it attacks.</summary>
public abstract class Algorithm
{
    public abstract bool IsAttacking { get; }

    /// <summary>The result of the last <see cref="Step"/>, set by the unit.</summary>
    public abstract AlgorithmState State { get; set; }

    /// <summary>Whether a skill that changes the unit's favourite target may temporarily replace this behaviour.</summary>
    public abstract bool IsOverridable { get; }

    public abstract CardFavorite FavoriteTargetType { get; }

    /// <summary>The first element that the unit started to attack, or null.</summary>
    public abstract FieldElement? FirstTargetElem { get; }

    /// <summary>The element that the unit attacks or moves to, or null.</summary>
    public abstract FieldElement? CurrentTarget { get; }

    /// <summary>Whether the unit can step from free cells into blocked ones.</summary>
    public abstract bool IsThroughWall { get; }

    /// <summary>Removes the event handlers and lasting effects of the behaviour.</summary>
    public abstract void Destroy();

    /// <summary>Returns the next point to walk to, or the unit's own position if it stays.</summary>
    public abstract VectorFixedPoint2 GetDestination();

    /// <summary>Decides what the unit does in this frame. Also executes its attacks.</summary>
    /// <param name="newPosition">The unit's position after this frame if it moves freely.</param>
    /// <param name="isMoveMapPosition">Whether <paramref name="newPosition"/> lies in another cell.</param>
    public abstract AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition);

    /// <summary>
    /// Called while the unit waits for its next attack. Returns true if <see cref="Step"/> can be skipped in this frame. Must not change anything if
    /// it returns false.
    /// </summary>
    public virtual bool TrySkipStep() => false;

    /// <summary>Uses the unit's ability on the target once.</summary>
    public abstract void DoAbility(FieldElement target);

    /// <summary>Adds a <see cref="SubAlgorithm"/> to this behaviour and returns the behaviour.</summary>
    public abstract Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new();

    /// <summary>Returns whether the unit's passive buff works on the target.</summary>
    public abstract bool IsEnabledEffect(Unit target);

    /// <summary>Returns the position that a new unit faces.</summary>
    public abstract VectorFixedPoint2 GetFirstTargetPosition();
}

public enum AlgorithmState : byte
{
    None,
    Move,
    Attack,
    /// <summary>Not used.</summary>
    Invalid,
}
