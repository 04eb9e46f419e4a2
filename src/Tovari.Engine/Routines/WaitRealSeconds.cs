/*
 * Ends a wait by comparing real clock readings, ignoring scaled time.
 */
namespace Tovari.Engine;

public sealed class WaitRealSeconds(float seconds) : IWait
{
    public bool IsOver(World world, WaitStart since) => world.Clock.RealNow - since.RealNow >= seconds - 1e-6;
}
