namespace Tovari.Engine;

/// <summary>Goes on in this very frame, after everything is drawn.</summary>
public sealed class WaitEndOfFrame : IWait
{
    public static readonly WaitEndOfFrame Instance = new();

    public bool IsOver(World world, WaitStart since) => true;
}
