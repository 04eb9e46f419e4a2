namespace Tovari.Engine;

/// <summary>A service of one world, such as tweens or sound. Ask for it with <see cref="World.Module{T}"/>.</summary>
public abstract class WorldModule
{
    public World World { get; internal set; } = null!;

    /// <summary>Called once, when the world first needs the module: hook into the frame here.</summary>
    protected internal abstract void Attach();

    /// <summary>Called when the world ends.</summary>
    protected internal virtual void Detach()
    {
    }
}
