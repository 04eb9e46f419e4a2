using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Gives back what the last battle and closed windows have left, after each minute in which the player does nothing in his town:
/// then nobody feels the moment that it takes.
/// </summary>
public sealed class TidyingUp : Component
{
    private const double Rest = 60;

    private Vector2 mouse;
    private double start;

    protected override void OnUpdate()
    {
        var isBusy = GameLogicComponent.Instance is not { IsBuildMode: true } || Input.Touches.Count > 0 || Input.MousePosition != mouse;
        mouse = Input.MousePosition;
        if (isBusy)
            start = Time.RealNow;
        if (Time.RealNow - start < Rest)
            return;
        start = Time.RealNow;
        World.Current.Module<AssetStore>().ReleaseUnused();
    }
}
