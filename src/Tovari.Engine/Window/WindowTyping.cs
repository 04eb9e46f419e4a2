namespace Tovari.Engine;

/// <summary>Lets the keys write while the player is in a field; otherwise they are for playing, and no input method gets them.</summary>
internal sealed class WindowTyping(SystemWindow window, InputDevices devices, WindowEvents events)
{
    private TextInput? writing;
    private PixelArea? place;

    /// <param name="field">Where the player writes now.</param>
    public void Follow(TextInput? field)
    {
        // The keys write in another window then.
        if (!window.IsFocused)
            field = null;
        if (writing != field || devices.EndsComposition)
        {
            devices.EndsComposition = false;
            // The input method forgets the word that it was making when the player went there.
            devices.TypeComposition();
            // The next field waits for a frame: what the input method still sends belongs to the last one, and goes nowhere meanwhile.
            writing = writing == null ? field : null;
            if (writing == null)
                window.StopWriting();
            else
                window.StartWriting(writing.IsPassword);
            place = null;
        }
        // Nobody would see that his password became kana.
        events.IsWriting = writing is { IsPassword: false };
        if (writing?.CaretArea is not { } caret || caret == place)
            return;
        place = caret;
        window.WriteAt(caret);
    }
}
