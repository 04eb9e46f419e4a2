namespace Tovari.Engine;

/// <summary>Lets the keys write while the player is in a field; otherwise they are for playing, and no input method gets them.</summary>
internal sealed class WindowTyping(SystemWindow window, InputDevices devices)
{
    private bool isWriting;
    private PixelArea? place;

    /// <param name="field">Where the player writes now.</param>
    public void Follow(TextInput? field)
    {
        if (isWriting != (field != null))
        {
            isWriting = field != null;
            window.Write(isWriting);
            (devices.Composition, place) = ("", null);
        }
        if (field?.CaretArea is not { } caret || caret == place)
            return;
        place = caret;
        window.WriteAt(caret);
    }
}
