namespace Tovari.Engine;

/// <summary>A service of one world, such as tweens or sound. Get it with <see cref="World.Module{T}"/>.</summary>
public abstract class WorldModule
{
    public World World { get; internal set; } = null!;

    /// <summary>Called once, when the module is first used. Register work for each frame here, with <see cref="World.AddToStage"/>.</summary>
    protected internal abstract void Attach();

    /// <summary>Called when the world is disposed.</summary>
    protected internal virtual void Detach()
    {
    }
}
