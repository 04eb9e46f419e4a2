namespace Tovari.Engine;

/// <summary>Waits for the next end of a frame, directly after <see cref="FrameStage.Draw"/>.</summary>
public sealed class WaitEndOfFrame : IWait
{
    public static readonly WaitEndOfFrame Instance = new();

    /// <summary>Never called, because <see cref="Coroutine"/> handles this wait itself.</summary>
    public bool IsOver(World world, WaitStart since) => true;
}
