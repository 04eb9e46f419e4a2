namespace Tovari.Engine;

/// <summary>Base of wait objects that are polled each frame until <see cref="keepWaiting"/> is false.</summary>
public abstract class WaitCondition : IWait
{
    public abstract bool keepWaiting { get; }

    public bool IsOver(World world, WaitStart since) => !keepWaiting;
}
