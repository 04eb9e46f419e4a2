using SkiaSharp;

namespace Tovari.Content;

/// <summary>An area or a line with its paints, in the drawing's own units.</summary>
internal sealed class DrawnShape : IDisposable
{
    /// <summary>More than the contour and the light at the edge.</summary>
    private const float Margin = 10;

    public required SKPath Path { get; init; }

    /// <summary>Two colours run from the upper to the lower edge.</summary>
    public SKColor[] Fill { get; init; } = [];

    public SKColor? Line { get; init; }

    public float LineWidth { get; init; }

    public float Opacity { get; init; } = 1;

    /// <summary>How far its edge fades.</summary>
    public float Blur { get; init; }

    /// <summary>Has a contour, light and shade; else it is flat paint.</summary>
    public bool IsSolid { get; init; }

    /// <summary>Shades are as broad as it allows.</summary>
    public float Thickness { get; init; }

    /// <summary>Of what it belongs to, so that a part throws one shade.</summary>
    public required ShapeGroup Group { get; init; }

    /// <summary>What it may change when it is painted, with its contour, its light and the shade that it throws.</summary>
    public SKRect Reach => SKRect.Inflate(Path.Bounds, Margin + LineWidth + 3 * Blur + Group.Cast, Margin + LineWidth + 3 * Blur + Group.Cast);

    /// <summary>Cut off at this shape's edge.</summary>
    public List<DrawnShape> Inner { get; } = [];

    public void Dispose()
    {
        Path.Dispose();
        Inner.ForEach(static inner => inner.Dispose());
    }
}

/// <param name="cast">How far below a part its shade falls on what lies behind it.</param>
internal sealed class ShapeGroup(ShapeLayer layer, float cast)
{
    public ShapeLayer Layer => layer;

    public float Cast => cast;
}

/// <summary>From back to front. Auras and sparks have no contour.</summary>
internal enum ShapeLayer
{
    Aura,
    Back,
    Body,
    Front,
}
