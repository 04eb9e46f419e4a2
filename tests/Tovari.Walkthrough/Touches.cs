using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Tells whether a tap on something would reach it.</summary>
internal sealed class Touches(World world)
{
    /// <summary>Why a tap at that pixel wouldn't reach the object; null when it would.</summary>
    public string? FindObstacle(SceneObject it, Vector2 pixel)
    {
        var touched = Find(pixel);
        // A text on a button means the button, also while that takes no touch.
        if (it.GetComponentInParent<BoxCollider>() is { } collider)
            return touched == collider.SceneObject ? null : touched == null ? "it takes no touch" : $"{Describe(touched)} lies in front";
        if (touched == null)
            return it.GetComponent<Widget>() != null ? "nothing there takes a touch" : null;
        return IsBelow(touched, it) || IsBehind(touched, it) ? null : $"{Describe(touched)} lies in front";
    }

    /// <summary>The object that a touch at that pixel goes to, by the order of the toolkit.</summary>
    private SceneObject? Find(Vector2 pixel)
        => world.Module<Interface>().Colliders
            .Where(c => world.Module<Drawing>().Cameras.LastOrDefault(camera => camera.Sees(c.SceneObject)) is { } camera && c.TryHit(camera.ScreenRay(pixel), out _))
            .Max()?.SceneObject;

    private static bool IsBelow(SceneObject it, SceneObject top)
    {
        for (var at = it.Transform; at != null; at = at.Parent)
        {
            if (at == top.Transform)
                return true;
        }
        return false;
    }

    /// <summary>Whether the widget shows before what takes its touch, such as a text before the button's face beside it.</summary>
    private static bool IsBehind(SceneObject touched, SceneObject widget)
        => widget.GetComponent<Widget>() is { } front && touched.GetComponent<BoxCollider>() is { } collider && collider.Key.CompareTo(front.Key) <= 0;

    private static string Describe(SceneObject it)
        => it.Transform.Parent is { } parent ? $"{Sight.NameOf(parent.SceneObject)}/{Sight.NameOf(it)}" : Sight.NameOf(it);
}
