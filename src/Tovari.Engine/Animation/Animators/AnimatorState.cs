namespace Tovari.Engine;

/// <summary>A snapshot of an animator's state.</summary>
/// <param name="NameHash"><see cref="Animator.GetStateHash"/> of the state's name alone.</param>
/// <param name="FullNameHash">The hash of the name with the layer: "Base Layer.Name".</param>
/// <param name="Length">Duration of the clip at the state's speed, in seconds.</param>
/// <param name="NormalizedTime">1 after the clip has played once. Rises further after that, even if the clip doesn't loop.</param>
public readonly record struct AnimatorState(int NameHash, int FullNameHash, float Length, float NormalizedTime)
{
    /// <summary>Returns whether the state has this name, with or without its layer.</summary>
    public bool HasName(string name) => Animator.GetStateHash(name) is var hash && (hash == FullNameHash || hash == NameHash);
}
