namespace Tovari.Engine;

/// <summary>A bus of the mixer. Its volume applies to its sources and to the groups below it.</summary>
public sealed class AudioGroup
{
    internal AudioGroup(string name, AudioGroup? parent)
    {
        Name = name;
        Parent = parent;
        Path = parent == null ? name : parent.Path + "/" + name;
    }

    public string Name { get; }

    public AudioGroup? Parent { get; }

    public string Path { get; }

    /// <summary>1 leaves the sound as it is.</summary>
    public float Volume { get; internal set; } = 1;

    internal float EffectiveVolume => Parent == null ? Volume : Volume * Parent.EffectiveVolume;
}
