using System.Numerics;

namespace Tovari.Engine;

/// <summary>Editing by keyboard and touch.</summary>
public partial class TextInput : IDragHandler
{
    bool IDragHandler.TakesDrags => IsRunning && Label.Exists();

    /// <summary>Moves the caret to the finger. The press has already focused the field.</summary>
    void IDragHandler.OnGrab()
    {
        KeepComposition();
        editor.MoveTo(PlaceUnderFinger(), selects: Input.IsKeyHeld(Key.Shift));
    }

    void IDragHandler.OnDrag(Vector2 pixels) => editor.MoveTo(PlaceUnderFinger(), selects: true);

    void IDragHandler.OnLetGo()
    {
    }

    private void Type()
    {
        foreach (var stroke in Input.Strokes)
        {
            // A handler of the last change may have moved the focus.
            if (!IsFocused)
                return;
            if (stroke.Text.Length > 0)
                Insert(stroke.Text);
            else
                Use(stroke);
        }
    }

    private void Use(KeyboardInput stroke)
    {
        var control = stroke.HoldsControl;
        if (control)
            UseClipboard(stroke.Key);
        if (PlaceBehind(stroke) is { } place)
            editor.MoveTo(place, stroke.HoldsShift);
        else if (stroke.Key == Key.Backspace)
            Edit(() => editor.DeleteTo(control ? editor.WordBefore(editor.Caret) : editor.Before(editor.Caret)));
        else if (stroke.Key == Key.Delete)
            Edit(() => editor.DeleteTo(control ? editor.WordAfter(editor.Caret) : editor.After(editor.Caret)));
        else if (stroke.Key == Key.Enter && IsMultiline && !control)
            Insert("\n");
    }

    private void Insert(string text)
    {
        var clean = Clean(text);
        if (Filter != null)
            clean = Filter(clean);
        if (clean.Length > 0)
            Edit(() => editor.Insert(clean));
    }

    private void UseClipboard(Key key)
    {
        if (key == Key.A)
            editor.SelectAll();
        if (key == Key.V)
            Insert(Input.Clipboard);
        if (key is not (Key.X or Key.C) || IsPassword || editor.Selected.Length == 0)
            return;
        Input.Clipboard = editor.Selected;
        if (key == Key.X)
            Edit(() => editor.Insert(""));
    }

    /// <summary>Returns the position to which the key moves the caret; null for other keys.</summary>
    private int? PlaceBehind(KeyboardInput stroke)
    {
        var (caret, byWord) = (editor.Caret, stroke.HoldsControl);
        var leavesSelection = !stroke.HoldsShift && editor.Start < editor.End;
        return stroke.Key switch
        {
            Key.Left => leavesSelection ? editor.Start : byWord ? editor.WordBefore(caret) : editor.Before(caret),
            Key.Right => leavesSelection ? editor.End : byWord ? editor.WordAfter(caret) : editor.After(caret),
            Key.Home => byWord ? 0 : LineAt(caret).Start,
            Key.End => byWord ? editor.Text.Length : EndOf(LineAt(caret)),
            Key.Up => PlaceInLine(-1),
            Key.Down => PlaceInLine(1),
            _ => null,
        };
    }
}
