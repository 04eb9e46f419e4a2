using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Tells whether a tap on something would reach it.</summary>
internal sealed class Touches(World world)
{
    /// <summary>Why a tap at that pixel wouldn't reach the object; null when it would.</summary>
    public string? FindObstacle(SceneObject it, Vector2 pixel)
    {
        var touched = world.Module<InterfaceTouches>().Find(pixel);
        // A click at once could be the second half of the one that has brought it.
        if (it.GetComponentInParent<VKUIPopupWindowComponent>() is { IsUnread: true }
            || touched?.GetComponent<VKUIElementComponentNGUI>()?.IsLeftFromDoubleClick(pixel) == true)
            return "it is still opening";
        // A text on a button means the button, also while that takes no touch.
        var meant = it.GetComponentInParent<BoxCollider>()?.SceneObject;
        if (touched == null ? meant != null || it.GetComponent<Widget>() != null : meant != touched && meant != null && IsBelow(meant, touched))
            return "it takes no touch";
        if (touched == meant || meant != it && (IsBelow(touched!, it) || IsBehind(touched!, it)))
            return null;
        return $"{Describe(touched!)} lies in front";
    }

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
