namespace Tovari;

/// <summary>
/// The behaviour of one unit: where it walks, and what it attacks. The unit asks it in every frame. Which one a card's units get
/// is told by <see cref="CardTypeExtension.CreateAlgorithm"/>.
/// </summary>
public partial interface Algorithm
{
    bool IsAttacking { get; }

    /// <summary>The unit stores the answer of each <see cref="Step"/> here.</summary>
    AlgorithmState State { get; set; }

    /// <summary>A skill or spell may lay another behaviour over this one for a while.</summary>
    bool IsOverridable { get; }

    CardFavorite FavoriteTargetType { get; }

    /// <summary>The first element that the unit really engaged.</summary>
    FieldElement? FirstTargetElem { get; }

    /// <summary>What the behaviour is going for now.</summary>
    FieldElement? CurrentTarget { get; }

    /// <summary>The unit may step from free cells into blocked ones.</summary>
    bool IsThroughWall { get; }

    /// <summary>Lets go of everything that the behaviour observes.</summary>
    void Destroy();

    /// <summary>The next point to walk to; the unit's own position to stay.</summary>
    VectorFixedPoint2 GetDestination();

    /// <summary>Decides this frame. An attack happens inside this call.</summary>
    /// <param name="newPosition">Where the unit stands after this frame if it moves.</param>
    /// <param name="isMoveMapPosition">That is another cell.</param>
    AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition);

    /// <summary>
    /// Stands in for <see cref="Step"/> while a unit that has attacked stands and can't strike yet. False, and nothing has happened, if
    /// a step could do more than go on with the same target.
    /// </summary>
    bool TryWait() => false;

    /// <summary>Uses the unit's ability on the target once.</summary>
    void DoAbility(FieldElement target);

    /// <summary>Returns this behaviour.</summary>
    Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new();

    /// <summary>The unit's lasting effect on others reaches the target.</summary>
    bool IsEnabledEffect(Unit target);

    /// <summary>What a new unit turns to.</summary>
    VectorFixedPoint2 GetFirstTargetPosition();
}

public enum AlgorithmState : byte
{
    None,
    Move,
    Attack,
    /// <summary>Treated like <see cref="None"/>.</summary>
    Invalid,
}
