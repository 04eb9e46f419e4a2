namespace Tovari.Engine;

/// <summary>Where an animator stands.</summary>
/// <param name="NameHash"><see cref="Animator.HashOf"/> of the state's name alone.</param>
/// <param name="FullNameHash">The same with the layer: "Base Layer.Name".</param>
/// <param name="Length">Seconds that the state's clip takes at the state's speed.</param>
/// <param name="NormalizedTime">1 when the clip has played once; goes on past it, whether it loops or not.</param>
public readonly record struct AnimatorState(int NameHash, int FullNameHash, float Length, float NormalizedTime)
{
    /// <summary>Takes the state's name with or without its layer.</summary>
    public bool IsName(string name) => Animator.HashOf(name) is var hash && (hash == FullNameHash || hash == NameHash);
}
