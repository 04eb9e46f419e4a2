using SkiaSharp;

namespace Tovari.Content;

/// <summary>An area or a line with its colours, in units of the drawing.</summary>
internal sealed class DrawnShape : IDisposable
{
    /// <summary>Space for the outline and the light at the edge.</summary>
    private const float AffectedMargin = 10;

    public required SKPath Path { get; init; }

    /// <summary>Empty for no fill. Several colours form a gradient from the upper to the lower edge.</summary>
    public SKColor[] FillColors { get; init; } = [];

    public SKColor? LineColor { get; init; }

    public float LineWidth { get; init; }

    public float Opacity { get; init; } = 1;

    /// <summary>Standard deviation of the blur at the edge, in units of the drawing; 0 for a sharp edge.</summary>
    public float Blur { get; init; }

    /// <summary>Whether the shape has light, shade and a thin line at its edge. Otherwise it is painted flat.</summary>
    public bool IsSolid { get; init; }

    /// <summary>The thickness of the shape, which determines the width of its light and shade.</summary>
    public float Thickness { get; init; }

    /// <summary>The group that the shape belongs to. It determines the layer and the shadow.</summary>
    public required ShapeGroup Group { get; init; }

    /// <summary>The area that painting the shape can change, including its outline, light and shadow.</summary>
    public SKRect AffectedArea => SKRect.Inflate(Path.Bounds, AffectedMargin + LineWidth + 3 * Blur + Group.ShadowLength, AffectedMargin + LineWidth + 3 * Blur + Group.ShadowLength);

    /// <summary>Shapes that are clipped to this one.</summary>
    public List<DrawnShape> ClippedShapes { get; } = [];

    public void Dispose()
    {
        Path.Dispose();
        ClippedShapes.ForEach(static inner => inner.Dispose());
    }
}

/// <param name="shadowLength">How far below the group its shadow falls on the shapes behind it; 0 for no shadow.</param>
internal sealed class ShapeGroup(ShapeLayer layer, float shadowLength)
{
    public ShapeLayer Layer => layer;

    public float ShadowLength => shadowLength;
}

/// <summary>The layers from back to front. The outline around the figure includes only Back and Body.</summary>
internal enum ShapeLayer
{
    Aura,
    Back,
    Body,
    Front,
}
