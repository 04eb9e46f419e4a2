namespace Tovari.Engine;

/// <summary>Waits until the current frame has been drawn.</summary>
public sealed class WaitEndOfFrame : IWait
{
    public static readonly WaitEndOfFrame Instance = new();

    public bool IsOver(World world, WaitStart since) => true;
}
