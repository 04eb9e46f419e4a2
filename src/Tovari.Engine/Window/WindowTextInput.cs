namespace Tovari.Engine;

/// <summary>Enables text input while the player is in a text field. Otherwise keys control the game, and no input method gets them.</summary>
internal sealed class WindowTextInput(SystemWindow window, InputDevices devices, WindowEvents events)
{
    private TextInput? currentField;
    private PixelArea? lastCaretArea;

    /// <param name="field">The text field that the player is in, null for none.</param>
    public void Update(TextInput? field)
    {
        // Without the focus, the player types in another window.
        if (!window.IsFocused)
            field = null;
        if (currentField != field || devices.MustDiscardComposition)
        {
            devices.MustDiscardComposition = false;
            // Keeps the composition as text, because the input method discards it when the field changes.
            devices.CommitComposition();
            // The next field starts one frame later, so that late text from the input method for the previous field is ignored.
            currentField = currentField == null ? field : null;
            if (currentField == null)
                window.StopTextInput();
            else
                window.StartTextInput(currentField.IsPassword);
            lastCaretArea = null;
        }
        // Not for passwords, because the player wouldn't see that his letters turn into kana.
        events.IsTypingWithInputMethod = currentField is { IsPassword: false };
        if (currentField?.CaretArea is not { } caret || caret == lastCaretArea)
            return;
        lastCaretArea = caret;
        window.SetCaretArea(caret);
    }
}
