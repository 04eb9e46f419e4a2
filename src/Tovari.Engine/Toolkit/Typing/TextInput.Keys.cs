/*
 * Turns keyboard inputs and drags into operations on the editor. While the field is focused,
 * OnUpdate calls HandleKeyboardInputs, which sends typed text to Insert and other keys to
 * HandleKey. Text changes run inside Edit, which refreshes the display and raises Changed. Plain
 * caret moves skip Edit; they appear because Show compares caret and anchor with the last
 * displayed state.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Editing by keyboard and touch.</summary>
public partial class TextInput : IDragHandler
{
    bool IDragHandler.AcceptsDrags => IsEnabledInScene && Label.Exists();

    /// <summary>Moves the caret to the finger. The press has already focused the field.</summary>
    void IDragHandler.OnGrab()
    {
        // Must come first: it can change the text and its layout, from which the index under the
        // finger is then read.
        CommitComposition();
        editor.MoveTo(GetIndexUnderFinger(), selects: Input.IsKeyHeld(Key.Shift));
    }

    void IDragHandler.OnDrag(Vector2 pixels) => editor.MoveTo(GetIndexUnderFinger(), selects: true);

    void IDragHandler.OnRelease()
    {
    }

    private void HandleKeyboardInputs()
    {
        foreach (var input in Input.KeyboardInputs)
        {
            // A handler of Changed may have moved the focus.
            if (!IsFocused)
                return;
            if (input.Text.Length > 0)
                Insert(input.Text);
            else
                HandleKey(input);
        }
    }

    private void HandleKey(KeyboardInput input)
    {
        var control = input.HoldsControl;
        if (control)
            HandleEditShortcut(input.Key);
        // DeleteTo ignores the position if there is a selection. Otherwise, with "ab cd" and the
        // caret at 5, Control+Backspace deletes from 3, leaving "ab ".
        if (GetCaretTarget(input) is { } place)
            editor.MoveTo(place, input.HoldsShift);
        else if (input.Key == Key.Backspace)
            Edit(() => editor.DeleteTo(control ? editor.GetPreviousWordStart(editor.Caret) : editor.GetPreviousPosition(editor.Caret)));
        else if (input.Key == Key.Delete)
            Edit(() => editor.DeleteTo(control ? editor.GetNextWordStart(editor.Caret) : editor.GetNextPosition(editor.Caret)));
        else if (input.Key == Key.Enter && IsMultiline && !control)
            Insert("\n");
    }

    private void Insert(string text)
    {
        var clean = RemoveInvalidCharacters(text);
        if (Filter != null)
            clean = Filter(clean);
        // Inserting an empty text would delete the selection, so input that was filtered out
        // completely must stop here.
        if (clean.Length > 0)
            Edit(() => editor.Insert(clean));
    }

    private void HandleEditShortcut(Key key)
    {
        if (key == Key.A)
            editor.SelectAll();
        if (key == Key.V)
            Insert(Input.ClipboardText);
        // Without a selection, the clipboard keeps its content. Passwords can be neither copied
        // nor cut.
        if (key is not (Key.X or Key.C) || IsPassword || editor.SelectedText.Length == 0)
            return;
        Input.ClipboardText = editor.SelectedText;
        if (key == Key.X)
            Edit(() => editor.Insert(""));
    }

    /// <summary>Returns the position to which the key moves the caret; null for other keys.</summary>
    private int? GetCaretTarget(KeyboardInput input)
    {
        var (caret, byWord) = (editor.Caret, input.HoldsControl);
        // With 2 to 5 selected, Left goes to 2 and Right to 5, even if Control is held.
        var leavesSelection = !input.HoldsShift && editor.SelectionStart < editor.SelectionEnd;
        return input.Key switch
        {
            Key.Left => leavesSelection ? editor.SelectionStart : byWord ? editor.GetPreviousWordStart(caret) : editor.GetPreviousPosition(caret),
            Key.Right => leavesSelection ? editor.SelectionEnd : byWord ? editor.GetNextWordStart(caret) : editor.GetNextPosition(caret),
            Key.Home => byWord ? 0 : GetLine(caret).Start,
            Key.End => byWord ? editor.Text.Length : GetLastPositionInLine(GetLine(caret)),
            Key.Up => GetPositionAboveOrBelow(-1),
            Key.Down => GetPositionAboveOrBelow(1),
            _ => null,
        };
    }
}
