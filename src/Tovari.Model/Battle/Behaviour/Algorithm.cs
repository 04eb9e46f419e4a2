namespace Tovari;

/// <summary>The behaviour of a unit. Decides where the unit walks and what it attacks.</summary>
public abstract class Algorithm
{
    public abstract bool IsAttacking { get; }

    /// <summary>The unit stores the result of <see cref="Step"/> here.</summary>
    public abstract AlgorithmState State { get; set; }

    /// <summary>Whether a skill that changes the unit's favourite target may temporarily replace this behaviour.</summary>
    public abstract bool IsOverridable { get; }

    public abstract CardFavorite FavoriteTargetType { get; }

    /// <summary>The first element that this behaviour has aimed at, or null.</summary>
    public abstract FieldElement? FirstTargetElem { get; }

    /// <summary>The target that this behaviour has selected, or null. On the way there, the unit can also attack other elements.</summary>
    public abstract FieldElement? CurrentTarget { get; }

    /// <summary>Whether the unit can walk from free cells into blocked ones.</summary>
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

    /// <summary>Uses the unit's ability.</summary>
    /// <param name="target">The element that the unit aims at.</param>
    public abstract void DoAbility(FieldElement target);

    /// <summary>Adds a <see cref="SubAlgorithm"/> and returns the behaviour that has it.</summary>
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
