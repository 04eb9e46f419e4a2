using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A colour with its tones. Light tones are warm, and dark ones violet instead of grey.</summary>
internal readonly record struct Paint(Color Base)
{
    /// <summary>The colour of the outline around the whole building.</summary>
    public const string ContourColor = "#3f2c40";

    /// <summary>The colour of shadows on the ground and on other solids.</summary>
    public const string ShadowColor = "#2f2540";

    /// <summary>The colour of the shade on walls below eaves.</summary>
    public const string UnderEavesColor = "#4b2f6b";

    private static readonly Color Sun = new(1, 0.97f, 0.86f);
    private static readonly Vector3 ShadeFactors = new(0.78f, 0.735f, 0.86f);
    private static readonly Color Ink = new(0.247f, 0.173f, 0.251f);

    public Paint Light => new(Color.Lerp(Base, Sun, 0.4f));

    public Paint Shade => new(new Color(Base.R * ShadeFactors.X, Base.G * ShadeFactors.Y, Base.B * ShadeFactors.Z));

    /// <summary>The tone for lines within and around an area of this colour.</summary>
    public Paint Line => new(Color.Lerp(Shade.Base, Ink, 0.42f));

    public string Hex => $"#{ToHexByte(Base.R)}{ToHexByte(Base.G)}{ToHexByte(Base.B)}";

    public Paint Mix(Paint other, float share) => new(Color.Lerp(Base, other.Base, share));

    private static string ToHexByte(float share) => ((int)MathF.Round(Math.Clamp(share, 0, 1) * 255)).ToString("x2");
}
