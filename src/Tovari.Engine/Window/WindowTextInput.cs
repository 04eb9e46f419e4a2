namespace Tovari.Engine;

/// <summary>Enables text input while the player is in a text field. Otherwise keys control the game, and no input method gets them.</summary>
internal sealed class WindowTextInput(SystemWindow window, InputDevices devices, WindowEvents events)
{
    private TextInput? writing;
    private PixelArea? place;

    /// <param name="field">The text field that the player is in, null for none.</param>
    public void Follow(TextInput? field)
    {
        // Without the focus, the player types in another window.
        if (!window.IsFocused)
            field = null;
        if (writing != field || devices.EndsComposition)
        {
            devices.EndsComposition = false;
            // Keeps the composition as text, because the input method discards it when the field changes.
            devices.TypeComposition();
            // The next field starts one frame later: text that the input method still sends is for the previous field, and is ignored meanwhile.
            writing = writing == null ? field : null;
            if (writing == null)
                window.StopWriting();
            else
                window.StartWriting(writing.IsPassword);
            place = null;
        }
        // Not for passwords, because the player wouldn't see that his letters turn into kana.
        events.IsWriting = writing is { IsPassword: false };
        if (writing?.CaretArea is not { } caret || caret == place)
            return;
        place = caret;
        window.WriteAt(caret);
    }
}
