namespace Tovari.Engine;

/// <summary>A condition that a coroutine can wait for by yielding it.</summary>
public interface IWait
{
    /// <summary>Called once per frame, for the first time in the frame after the yield.</summary>
    /// <param name="since">When the coroutine began to wait.</param>
    bool IsOver(World world, WaitStart since);
}
