using Tovari.Engine;

namespace Tovari.Content;

/// <summary>How the pictures of a folder are drawn and packed; the file "atlas.asset" in it sets them.</summary>
[TemplateRecord]
public sealed class AtlasSettings
{
    /// <summary>Pixels drawn for each unit of the SVG file.</summary>
    public float Density { get; set; } = 2;

    /// <summary>Units of the SVG file that make one unit of the world.</summary>
    public float PixelsPerUnit { get; set; } = 1;

    public int PageSize { get; set; } = 2048;

    /// <summary>Pixels between two sprites; smaller copies of the page mix neighbours sooner.</summary>
    public int Padding { get; set; } = 8;

    /// <summary>Each page is stored with 256 colours. Too few for pages of many different things.</summary>
    public bool FewColors { get; set; }
}
