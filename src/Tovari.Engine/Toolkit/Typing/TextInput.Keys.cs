using System.Numerics;

namespace Tovari.Engine;

/// <summary>What keys and fingers do to the text.</summary>
public partial class TextInput : IDragTaker
{
    bool IDragTaker.TakesDrags => IsRunning && Label.Exists();

    /// <summary>The press has chosen the field already.</summary>
    void IDragTaker.OnGrab() => editor.MoveTo(PlaceUnderFinger(), selects: Input.IsKeyHeld(Key.Shift));

    void IDragTaker.OnDrag(Vector2 pixels) => editor.MoveTo(PlaceUnderFinger(), selects: true);

    void IDragTaker.OnLetGo()
    {
    }

    private void Type()
    {
        // What was written came before the key that ends it.
        if (Input.Text.Length > 0)
            Insert(Input.Text);
        var (control, selects) = (Input.IsKeyHeld(Key.Control), Input.IsKeyHeld(Key.Shift));
        if (control)
            UseClipboard();
        MoveCaret(control, selects);
        if (Input.IsKeyPressed(Key.Backspace))
            Edit(() => editor.DeleteTo(control ? editor.WordBefore(editor.Caret) : editor.Before(editor.Caret)));
        if (Input.IsKeyPressed(Key.Delete))
            Edit(() => editor.DeleteTo(control ? editor.WordAfter(editor.Caret) : editor.After(editor.Caret)));
        if (!Input.IsKeyPressed(Key.Enter))
            return;
        if (IsMultiline && !control)
            Insert("\n");
        else
            Submit();
    }

    private void Insert(string text)
    {
        var clean = Clean(text);
        if (Filter != null)
            clean = Filter(clean);
        if (clean.Length > 0)
            Edit(() => editor.Insert(clean));
    }

    private void UseClipboard()
    {
        if (Input.IsKeyPressed(Key.A))
            editor.SelectAll();
        if (Input.IsKeyPressed(Key.V))
            Insert(Input.Clipboard);
        var cuts = Input.IsKeyPressed(Key.X);
        if (!cuts && !Input.IsKeyPressed(Key.C) || IsPassword || editor.Selected.Length == 0)
            return;
        Input.Clipboard = editor.Selected;
        if (cuts)
            Edit(() => editor.Insert(""));
    }

    private void MoveCaret(bool byWord, bool selects)
    {
        var caret = editor.Caret;
        if (Input.IsKeyPressed(Key.Left))
            caret = !selects && editor.Start < editor.End ? editor.Start : byWord ? editor.WordBefore(caret) : editor.Before(caret);
        else if (Input.IsKeyPressed(Key.Right))
            caret = !selects && editor.Start < editor.End ? editor.End : byWord ? editor.WordAfter(caret) : editor.After(caret);
        else if (Input.IsKeyPressed(Key.Home))
            caret = byWord ? 0 : LineAt(caret).Start;
        else if (Input.IsKeyPressed(Key.End))
            caret = byWord ? editor.Text.Length : EndOf(LineAt(caret));
        else if (Input.IsKeyPressed(Key.Up))
            caret = PlaceInLine(-1);
        else if (Input.IsKeyPressed(Key.Down))
            caret = PlaceInLine(1);
        else
            return;
        editor.MoveTo(caret, selects);
    }
}
