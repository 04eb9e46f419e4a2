namespace Tovari.Engine;

internal sealed class StateDefinition(string name, int index, float speed)
{
    public string Name { get; } = name;

    public string FullName { get; } = $"{Animator.LayerName}.{name}";

    /// <summary>Index in <see cref="AnimatorDefinition.States"/>.</summary>
    public int Index { get; } = index;

    public float Speed { get; } = speed;

    public int NameHash { get; } = Animator.GetStateHash(name);

    public int FullNameHash { get; } = Animator.GetStateHash($"{Animator.LayerName}.{name}");

    /// <summary>Set after all clips are read, because the clip can follow its state in the file.</summary>
    public AnimationClip Clip { get; set; } = null!;

    public List<TransitionDefinition> Transitions { get; } = [];

    public List<TemplateValue> Behaviours { get; } = [];
}
