/*
 * Turns the movements of fingers and the mouse into calls on the handlers of the objects they
 * touch. Follow leads a touch through Press when it begins, and later through MoveOver, Drag and,
 * at its end, Release; Hover serves the mouse separately. The touch itself carries the state
 * between these calls: Press stores the pressed object and the taker of its drags, and Release
 * clears both. Notify reaches the matching components of an object, Tell a single one.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// From movements to notices. Handlers close windows and open others, so each notice goes to the components as they were
/// before it, and to none that is gone by then.
/// </summary>
public sealed partial class InterfaceTouches
{
    /// <summary>A finger that moves no further than this is tapping, in centimetres.</summary>
    public const float TapDistance = 0.25f;

    private void Follow(InterfaceTouch touch, Vector2 position, TouchPhase phase)
    {
        Current = touch;
        // Must be computed before Position is overwritten, or the movement would come out as zero.
        var way = position - touch.Position;
        (touch.Position, touch.SeenIn) = (position, World.Clock.FrameCount);
        Camera? camera = null;
        // A cancelled touch is over nothing, so Release can't take it for a click.
        var over = phase == TouchPhase.Canceled ? null : Find(position, out camera);
        if (phase == TouchPhase.Began)
        {
            touch.Camera = camera;
            Press(touch, over);
            return;
        }
        MoveOver(touch, over);
        if (way != Vector2.Zero)
            Drag(touch, way);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled)
            Release(touch, phase == TouchPhase.Canceled);
    }

    private void Press(InterfaceTouch touch, SceneObject? it)
    {
        (touch.Start, touch.IsDown, touch.IsDrag, touch.IsTaken) = (touch.Position, true, false, it != null);
        touch.Pressed = touch.Over = it;
        // The taker is chosen before selection and press handlers run, so what they rearrange
        // doesn't change who gets the drag.
        touch.Taker = FindTaker<IDragTaker>(it, static taker => taker.TakesDrags);
        Selected = it;
        Notify<IPressHandler>(it, static h => h.OnPress(true));
        Tell(touch.Taker, static taker => taker.OnGrab());
    }

    private static void MoveOver(InterfaceTouch touch, SceneObject? over)
    {
        var last = touch.Over;
        if (last == over)
            return;
        touch.Over = over;
        if (touch.Pressed == null)
            return;
        Notify<IDragOverHandler>(last, static h => h.OnDragOut());
        Notify<IDragOverHandler>(over, static h => h.OnDragOver());
    }

    private static void Drag(InterfaceTouch touch, Vector2 way)
    {
        if (!touch.IsDrag)
        {
            // Measures the straight distance from Start, not the path. With 40 pixels per
            // centimetre the limit is 0.25 * 40 = 10 pixels: 10 still taps, 11 drags. Once IsDrag
            // is set, moving back doesn't undo it.
            if (Vector2.Distance(touch.Start, touch.Position) <= TapDistance * Screen.PixelsPerCentimetre)
                return;
            touch.IsDrag = true;
            Notify<IDragStartHandler>(touch.Pressed, static h => h.OnDragStart());
        }
        Tell(touch.Taker, taker => taker.OnDrag(way));
    }

    private static void Release(InterfaceTouch touch, bool canceled)
    {
        // Read before any handler runs, so that click or drop is decided by the state at the
        // release.
        var (pressed, over) = (touch.Pressed, touch.Over);
        // Where nothing follows the finger, a hand that trembles on a button still means it.
        var isClick = pressed != null && pressed == over && !touch.Pulls;
        Tell(touch.Taker, static taker => taker.OnLetGo());
        Notify<IPressHandler>(pressed, static h => h.OnPress(false));
        if (isClick)
            Notify<IClickHandler>(pressed, static h => h.OnClick());
        else if (pressed != null && pressed != over && touch.IsDrag && !canceled)
            Notify<IDropHandler>(over, h => h.OnDrop(pressed));
        (touch.IsDown, touch.Pressed, touch.Taker) = (false, null, null);
    }

    private void Hover()
    {
        mouse.Position = devices.MousePosition;
        var over = mouse.Over = Find(mouse.Position);
        var last = hovered;
        if (last == over)
            return;
        (Current, hovered) = (mouse, over);
        Notify<IHoverHandler>(last, static h => h.OnHover(false));
        Notify<IHoverHandler>(over, static h => h.OnHover(true));
    }

    /// <summary>The nearest component, at or above the object, that takes it.</summary>
    private static T? FindTaker<T>(SceneObject? from, Func<T, bool> takes) where T : class
    {
        for (var at = from?.Transform; at != null; at = at.Parent)
        {
            foreach (var component in at.SceneObject.Components.ToArray())
            {
                // A forwarder and its target must both be running; without a target, the search
                // continues with the next component.
                var candidate = component is DragForwarder forwarder ? forwarder.Target : component;
                if (!component.IsRunning || candidate is not T taker || candidate is not { IsRunning: true })
                    continue;
                // Stays false if the handler throws, which then counts as a refusal.
                var taken = false;
                Guard.Run(taker, t => taken = takes(t));
                if (taken)
                    return taker;
            }
        }
        return null;
    }

    private static void Notify<T>(SceneObject? it, Action<T> notice) where T : class
    {
        if (!it.Exists())
            return;
        // Notices can nest, for example when a handler sets Selected, so each call needs its own
        // list.
        var handlers = ListPool<T>.Take();
        it.GetComponents(handlers);
        foreach (var handler in handlers)
            Tell(handler, notice);
        ListPool<T>.Give(handlers);
    }

    private static void Tell<T>(T? handler, Action<T> notice) where T : class
    {
        // Checked just before each call, because an earlier handler may have destroyed this one.
        // Handlers that aren't components are skipped, as the cast gives null.
        if ((handler as Component).Exists())
            Guard.Run(handler!, notice);
    }
}
