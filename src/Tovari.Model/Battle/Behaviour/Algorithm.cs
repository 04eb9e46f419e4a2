namespace Tovari;

/// <summary>
/// The behaviour of one unit: where it walks, and what it attacks. The unit asks it in every frame. Which one a card's units get
/// is told by <see cref="CardTypeExtension.CreateAlgorithm"/>.
/// </summary>
public abstract class Algorithm
{
    public abstract bool IsAttacking { get; }

    /// <summary>The unit stores the answer of each <see cref="Step"/> here.</summary>
    public abstract AlgorithmState State { get; set; }

    /// <summary>A skill or spell may lay another behaviour over this one for a while.</summary>
    public abstract bool IsOverridable { get; }

    public abstract CardFavorite FavoriteTargetType { get; }

    /// <summary>The first element that the unit really engaged.</summary>
    public abstract FieldElement? FirstTargetElem { get; }

    /// <summary>What the behaviour is going for now.</summary>
    public abstract FieldElement? CurrentTarget { get; }

    /// <summary>The unit may step from free cells into blocked ones.</summary>
    public abstract bool IsThroughWall { get; }

    /// <summary>Lets go of everything that the behaviour observes.</summary>
    public abstract void Destroy();

    /// <summary>The next point to walk to; the unit's own position to stay.</summary>
    public abstract VectorFixedPoint2 GetDestination();

    /// <summary>Decides this frame. An attack happens inside this call.</summary>
    /// <param name="newPosition">Where the unit stands after this frame if it moves.</param>
    /// <param name="isMoveMapPosition">That is another cell.</param>
    public abstract AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition);

    /// <summary>
    /// Stands in for <see cref="Step"/> while a unit that has attacked stands and can't strike yet. False, and nothing has happened, if
    /// a step could do more than go on with the same target.
    /// </summary>
    public virtual bool TryWait() => false;

    /// <summary>Uses the unit's ability on the target once.</summary>
    public abstract void DoAbility(FieldElement target);

    /// <summary>Returns this behaviour.</summary>
    public abstract Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new();

    /// <summary>The unit's lasting effect on others reaches the target.</summary>
    public abstract bool IsEnabledEffect(Unit target);

    /// <summary>What a new unit turns to.</summary>
    public abstract VectorFixedPoint2 GetFirstTargetPosition();
}

public enum AlgorithmState : byte
{
    None,
    Move,
    Attack,
    /// <summary>Treated like <see cref="None"/>.</summary>
    Invalid,
}
