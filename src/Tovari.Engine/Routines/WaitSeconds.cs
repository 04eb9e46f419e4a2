namespace Tovari.Engine;

/// <summary>Waits in scaled time: at time scale 0 for ever.</summary>
public sealed class WaitSeconds(float seconds) : IWait
{
    public bool IsOver(World world, WaitStart since) => world.Clock.Now - since.Now >= seconds - 1e-6;
}
