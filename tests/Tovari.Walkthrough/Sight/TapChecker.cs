using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Checks whether a tap on an object would reach it.</summary>
internal sealed class TapChecker(World world)
{
    /// <summary>Returns why a tap at this pixel wouldn't reach the object; null if it would.</summary>
    public string? FindReasonUnreachable(SceneObject it, Vector2 pixel)
    {
        var touched = world.Module<InterfaceTouchDispatcher>().Find(pixel);
        // Shortly after a window has opened, the game ignores clicks on it that may be the second half of a double click.
        if (it.GetComponentInParent<VKUIPopupWindowComponent>() is { IsUnread: true }
            || touched?.GetComponent<VKUIElementComponentNGUI>()?.IsUnintendedClick(pixel) == true)
            return "its window is still opening";
        // A tap on the text of a button is meant for the button, even if the button takes no touches now.
        var intended = it.GetComponentInParent<BoxCollider>()?.SceneObject;
        // The intended object takes no touches if only one of its parents receives the tap, or nothing does. An object without collider and widget is
        // on the field, which receives all taps that miss the UI.
        if (touched == null ? intended != null || it.GetComponent<Widget>() != null : intended != touched && intended != null && IsSelfOrDescendant(intended, touched))
            return "it takes no touches";
        // An object without its own collider also counts as reached if the tap reaches one of its children or a button behind it.
        if (touched == intended || intended != it && (IsSelfOrDescendant(touched!, it) || IsDrawnInFront(touched!, it)))
            return null;
        return $"{Describe(touched!)} covers it";
    }

    private static bool IsSelfOrDescendant(SceneObject it, SceneObject top)
    {
        for (var at = it.Transform; at != null; at = at.Parent)
        {
            if (at == top.Transform)
                return true;
        }
        return false;
    }

    /// <summary>Whether the widget is drawn in front of the object that takes its touches, such as a text in front of a separate button.</summary>
    private static bool IsDrawnInFront(SceneObject touched, SceneObject widget)
        => widget.GetComponent<Widget>() is { } front && touched.GetComponent<BoxCollider>() is { } collider && collider.Key.CompareTo(front.Key) <= 0;

    private static string Describe(SceneObject it)
        => it.Transform.Parent is { } parent ? $"{VisibilityChecker.GetName(parent.SceneObject)}/{VisibilityChecker.GetName(it)}" : VisibilityChecker.GetName(it);
}
