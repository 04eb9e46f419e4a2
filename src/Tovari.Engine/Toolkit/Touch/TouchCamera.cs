using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Enables touches for the colliders on the layers that its object's camera draws, within the camera's part of the screen. Disabling this component
/// doesn't affect the touches of other cameras.
/// </summary>
public sealed class TouchCamera : Component
{
    /// <summary>Whether touches work even while <see cref="InterfaceTouchDispatcher.Enabled"/> is false, for example in dialogs.</summary>
    public bool AlwaysOn { get; set; }

    /// <summary>
    /// Returns the foremost object of this camera that can be touched at this pixel; null if there is none. A mask, see
    /// <see cref="RenderLayers.MaskOf"/>, limits the search to some of the camera's layers.
    /// </summary>
    public SceneObject? Find(Vector2 pixel, int layerMask = -1)
    {
        if (SceneObject.GetComponent<Camera>() is not { IsEnabledInScene: true, Target: null } camera || !Contains(camera.PixelArea, pixel))
            return null;
        var ray = camera.GetScreenRay(pixel);
        BoxCollider? front = null;
        var colliders = World.Module<UserInterface>().Colliders;
        for (var i = 0; i < colliders.Count; i++)
        {
            var collider = colliders[i];
            if ((camera.LayerMask & layerMask & RenderLayers.MaskOf(collider.SceneObject.Layer)) == 0)
                continue;
            if (collider.TryHit(ray, out var point) && IsTouchable(collider.SceneObject, point) && collider.CompareTo(front) > 0)
                front = collider;
        }
        return front?.SceneObject;
    }

    /// <summary>Creates the dispatcher if it doesn't exist yet, because modules are only created on first use.</summary>
    protected override void OnEnable() => World.Module<InterfaceTouchDispatcher>();

    private static bool Contains(PixelArea area, Vector2 pixel)
        => pixel.X >= area.X && pixel.Y >= area.Y && pixel.X < area.X + area.Width && pixel.Y < area.Y + area.Height;

    /// <summary>
    /// Returns whether the object can be touched at this point. It must be visible there: not clipped, not faded out and not in a disabled panel.
    /// </summary>
    private static bool IsTouchable(SceneObject it, Vector3 point)
    {
        if (it.GetComponent<IgnoreHit>() is { Enabled: true })
            return false;
        if (it.GetComponentInParent<Area>() is not { } area)
            return true;
        return area.FinalAlpha > 0 && (area.Panel is not { } panel || panel.IsEnabledInScene && panel.Shows(point));
    }
}
