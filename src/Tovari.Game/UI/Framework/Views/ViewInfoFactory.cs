global using static Tovari.ViewInfoFactory;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Creates records for the most common settings: a text, a picture, whether an object is visible, or the action of a button. Add them to
/// <c>Properties</c> before the view is created, or pass them to <c>UpdateProperties</c> later. <see cref="GUIViewInfo"/> and
/// <see cref="GUIControllerInfo"/> have more settings.
/// </summary>
public static class ViewInfoFactory
{
    /// <param name="text">The text; null to keep the current one.</param>
    public static GUIViewInfo Text(string name, string? text, bool? isVisible = null) => new() { Name = name, Text = text, Visible = isVisible };

    /// <summary>
    /// Like <see cref="Text"/>, but labels don't interpret colour codes and other tags. For texts that players have written, such as their names.
    /// </summary>
    public static GUIViewInfo PlainText(string name, string? text, bool? isVisible = null)
        => new() { Name = name, Text = text, Visible = isVisible, SupportEncoding = false };

    /// <summary>
    /// Creates a record for a sprite that keeps the size of the template. By default, <see cref="GUIViewInfo"/> gives a sprite the size of its
    /// picture.
    /// </summary>
    public static GUIViewInfo Picture(string name, string? sprite, bool? isVisible = null)
        => new() { Name = name, SpriteName = sprite, Visible = isVisible, MakePixelPerfect = false };

    public static GUIViewInfo Picture(string name, Texture? texture, bool? isVisible = null) => new() { Name = name, Texture = texture, Visible = isVisible };

    public static GUIViewInfo Picture(string name, ITextureData? picture, bool? isVisible = null)
        => new() { Name = name, UnitTextureData = picture, Visible = isVisible };

    /// <summary>
    /// Creates a record that shows or hides objects. Applying it can also enable buttons, set bars to 0, and make labels interpret colour codes, even
    /// if their text came from <see cref="PlainText"/>.
    /// </summary>
    public static GUIViewInfo Visible(string name, bool isVisible) => new() { Name = name, Visible = isVisible };

    public static GUIControllerInfo Button(string name, Action click, bool isEnabled = true)
        => new() { Name = name, ClickEvent = _ => click(), Enabled = isEnabled };
}
