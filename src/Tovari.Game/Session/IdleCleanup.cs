using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Releases unused assets when the player has been inactive in his town for a minute, because he won't notice the delay then.</summary>
public sealed class IdleCleanup : Component
{
    private const double MinIdleSeconds = 60;

    private Vector2 lastMousePosition;
    private double idleStart;
    private bool isCleanedUp;

    protected override void OnUpdate()
    {
        var isBusy = GameLogicComponent.Instance is not { IsBuildMode: true } || Input.Touches.Count > 0 || Input.MousePosition != lastMousePosition;
        lastMousePosition = Input.MousePosition;
        if (isBusy)
            (idleStart, isCleanedUp) = (Time.RealNow, false);
        if (isCleanedUp || Time.RealNow - idleStart < MinIdleSeconds)
            return;
        isCleanedUp = true;
        World.Current.Module<AssetStore>().ReleaseUnused();
    }
}
