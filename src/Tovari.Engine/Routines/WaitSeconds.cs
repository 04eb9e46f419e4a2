namespace Tovari.Engine;

/// <summary>Waits in scaled time, which stands still while the time scale is 0.</summary>
public sealed class WaitSeconds(float seconds) : IWait
{
    public bool IsOver(World world, WaitStart since) => world.Clock.Now - since.Now >= seconds - 1e-6;
}
