using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Releases unused assets when the player has been inactive in his town for a minute, because he won't notice the delay then.</summary>
public sealed class IdleCleanup : Component
{
    private const double Rest = 60;

    private Vector2 mouse;
    private double start;
    private bool isTidy;

    protected override void OnUpdate()
    {
        var isBusy = GameLogicComponent.Instance is not { IsBuildMode: true } || Input.Touches.Count > 0 || Input.MousePosition != mouse;
        mouse = Input.MousePosition;
        if (isBusy)
            (start, isTidy) = (Time.RealNow, false);
        if (isTidy || Time.RealNow - start < Rest)
            return;
        isTidy = true;
        World.Current.Module<AssetStore>().ReleaseUnused();
    }
}
