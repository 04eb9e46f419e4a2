global using static Tovari.ViewRecords;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Records of what screens say most: a text, a picture, and whether something is there. They go into <c>Properties</c> before the
/// view is created, and through <c>UpdateProperties</c> later. <see cref="GUIViewInfo"/> itself can say more.
/// </summary>
public static class ViewRecords
{
    /// <param name="text">Null leaves the labels as they are.</param>
    public static GUIViewInfo Text(string name, string? text, bool? isVisible = null) => new() { Name = name, Text = text, Visible = isVisible };

    /// <summary>What a player wrote, his name too: it is no markup.</summary>
    public static GUIViewInfo Written(string name, string? text, bool? isVisible = null)
        => new() { Name = name, Text = text, Visible = isVisible, SupportEncoding = false };

    /// <summary>A sprite as large as the template has it. <see cref="GUIViewInfo"/> would give it the size of its picture.</summary>
    public static GUIViewInfo Picture(string name, string? sprite, bool? isVisible = null)
        => new() { Name = name, SpriteName = sprite, Visible = isVisible, MakePixelPerfect = false };

    public static GUIViewInfo Picture(string name, Texture? texture, bool? isVisible = null) => new() { Name = name, Texture = texture, Visible = isVisible };

    public static GUIViewInfo Picture(string name, ITextureData? picture, bool? isVisible = null)
        => new() { Name = name, UnitTextureData = picture, Visible = isVisible };

    /// <summary>It also enables the buttons that it reaches, empties the bars, and lets labels read markup, even in what is <see cref="Written"/>.</summary>
    public static GUIViewInfo Visible(string name, bool isVisible) => new() { Name = name, Visible = isVisible };
}
