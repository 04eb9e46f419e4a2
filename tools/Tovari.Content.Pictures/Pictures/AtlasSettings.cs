using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Settings for drawing pictures and packing them into an atlas. The folder of an atlas can set them in its file "atlas.asset".</summary>
[TemplateRecord]
public sealed class AtlasSettings
{
    /// <summary>Pixels per unit of the drawing. The attribute data-density of an SVG file overrides it.</summary>
    public float Density { get; set; } = 2;

    /// <summary>Units of the drawing per world unit. They are pixels if <see cref="Density"/> is 1.</summary>
    public float PixelsPerUnit { get; set; } = 1;

    /// <summary>The greatest width and height of a page, in pixels. If all sprites fit on a smaller page, the atlas gets one.</summary>
    public int PageSize { get; set; } = 2048;

    /// <summary>Pixels between two sprites. If there are too few, neighbouring sprites mix in mipmaps.</summary>
    public int Padding { get; set; } = 8;

    /// <summary>Whether to store pages with 256 colours. That is too few for pages of many different pictures.</summary>
    public bool FewColors { get; set; }
}
