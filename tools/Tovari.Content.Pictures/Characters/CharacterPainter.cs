using SkiaSharp;

namespace Tovari.Content;

/// <summary>
/// Paints characters and other drawings, with one outline around the whole figure. Solid shapes are lit from the upper left, have a shade at the
/// lower right, and are edged by a thin line in a darker tone of their colour.
/// </summary>
internal static class CharacterPainter
{
    private const float ContourWidth = 5;
    private const float InnerLineWidth = 2;

    private static readonly SKColor ContourColor = SKColor.Parse("#3f2c40");
    private static readonly SKColor SunlightColor = SKColor.Parse("#fff1cf");

    /// <summary>The colour of shades, which is multiplied with the colour below.</summary>
    private static readonly SKColor ShadeColor = SKColor.Parse("#d6b9d6");

    private static readonly SKColor VignetteColor = SKColor.Parse("#4a2a6a");
    private static readonly SKColor CastShadowColor = SKColor.Parse("#5c2450").WithAlpha(76);

    public static SKColor DarkenColor(SKColor color) => new(Multiply(color.Red, 205), Multiply(color.Green, 170), Multiply(color.Blue, 195));

    public static SKColor LightenColor(SKColor color) => new(Lighten(color.Red, SunlightColor.Red), Lighten(color.Green, SunlightColor.Green), Lighten(color.Blue, SunlightColor.Blue));

    /// <param name="hasVignette">Whether to darken the figure towards the lower right, to direct attention to the face.</param>
    public static void Paint(SKCanvas canvas, List<DrawnShape> shapes, bool hasVignette = true)
    {
        PaintLayer(ShapeLayer.Aura);
        var figure = shapes.Where(static s => s.Group.Layer is ShapeLayer.Back or ShapeLayer.Body).OrderBy(static s => s.Group.Layer).ToList();
        if (figure.Count > 0)
            PaintFigure(canvas, figure, hasVignette);
        PaintLayer(ShapeLayer.Front);

        void PaintLayer(ShapeLayer layer) => shapes.FindAll(s => s.Group.Layer == layer).ForEach(s => Paint(canvas, s));
    }

    private static void PaintFigure(SKCanvas canvas, List<DrawnShape> figure, bool hasVignette)
    {
        var solids = figure.FindAll(static s => s.IsSolid);
        using var ink = new SKPaint
        {
            Color = ContourColor, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = ContourWidth * 2, StrokeJoin = SKStrokeJoin.Round,
        };
        // The shapes are painted over this later, so that only the outline around the whole figure remains.
        solids.ForEach(s => canvas.DrawPath(s.Path, ink));

        canvas.SaveLayer(figure.Select(static s => s.AffectedArea).Aggregate(SKRect.Union), null);
        for (var i = 0; i < figure.Count; i++)
        {
            if (figure[i].Group is { ShadowLength: > 0 } group && (i == 0 || figure[i - 1].Group != group))
                PaintShadow(canvas, solids.FindAll(s => s.Group == group), group.ShadowLength);
            Paint(canvas, figure[i]);
        }
        PaintSunlitEdge(canvas, solids);
        if (hasVignette)
            PaintVignette(canvas);
        canvas.Restore();
    }

    private static void Paint(SKCanvas canvas, DrawnShape shape)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        using var blur = shape.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shape.Blur) : null;
        paint.MaskFilter = blur;
        if (shape.FillColors.Length > 0)
        {
            var bounds = shape.Path.Bounds;
            using var gradient = shape.FillColors.Length == 1 ? null
                : SKShader.CreateLinearGradient(new SKPoint(0, bounds.Top), new SKPoint(0, bounds.Bottom), shape.FillColors, SKShaderTileMode.Clamp);
            paint.Shader = gradient;
            paint.Color = shape.FillColors[0].WithAlpha((byte)(shape.Opacity * 255));
            canvas.DrawPath(shape.Path, paint);
            paint.Shader = null;
        }
        if (shape.ClippedShapes.Count > 0 || shape.IsSolid)
        {
            canvas.Save();
            canvas.ClipPath(shape.Path, antialias: true);
            shape.ClippedShapes.ForEach(inner => Paint(canvas, inner));
            if (shape.IsSolid)
                PaintLightAndShade(canvas, shape);
            canvas.Restore();
        }
        if (shape.IsSolid && shape.FillColors.Length > 0)
        {
            // The lines of shapes in the aura are lighter, because the aura is in the background.
            var edge = DarkenColor(DarkenColor(shape.FillColors[^1]));
            PaintInnerLine(canvas, shape.Path, shape.Group.Layer == ShapeLayer.Aura ? edge : DarkenColor(edge));
        }
        if (shape.LineColor is { } line)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = shape.LineWidth;
            paint.Color = line.WithAlpha((byte)(shape.Opacity * 255));
            canvas.DrawPath(shape.Path, paint);
        }
    }

    /// <summary>Lightens an area at its upper left edge and darkens it at its lower right edge. The canvas must be clipped to the area.</summary>
    private static void PaintLightAndShade(SKCanvas canvas, DrawnShape shape)
    {
        var (path, depth) = (shape.Path, Math.Clamp(shape.Thickness * 0.16f, 1.5f, 13));
        PaintEdge(-depth, -depth * 0.7f, ShadeColor, SKBlendMode.Multiply);
        PaintEdge(depth * 0.22f, depth * 0.3f, SunlightColor.WithAlpha(96), SKBlendMode.SrcOver);

        void PaintEdge(float x, float y, SKColor color, SKBlendMode blend)
        {
            using var shiftedPath = new SKPath(path);
            shiftedPath.Transform(SKMatrix.CreateTranslation(x, y));
            canvas.Save();
            canvas.ClipPath(shiftedPath, SKClipOperation.Difference, antialias: true);
            canvas.DrawColor(color, blend);
            canvas.Restore();
        }
    }

    /// <summary>
    /// Draws a line inside the edge of a shape. It extends slightly beyond the edge, so that the fill isn't visible in the half transparent pixels
    /// there.
    /// </summary>
    private static void PaintInnerLine(SKCanvas canvas, SKPath path, SKColor color)
    {
        using var edge = new SKPaint { Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 1 };
        using var inside = edge.GetFillPath(path);
        using var line = new SKPaint
        {
            Color = color, BlendMode = SKBlendMode.SrcATop, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = InnerLineWidth * 2,
        };
        canvas.Save();
        canvas.ClipPath(inside, antialias: true);
        canvas.DrawPath(path, line);
        canvas.Restore();
    }

    /// <summary>Draws the shadow of a part on the shapes of the figure that have already been painted.</summary>
    private static void PaintShadow(SKCanvas canvas, List<DrawnShape> part, float distance)
    {
        using var paint = new SKPaint { BlendMode = SKBlendMode.SrcATop, Color = CastShadowColor };
        canvas.Save();
        canvas.Translate(distance * 0.5f, distance);
        canvas.SaveLayer(GetBounds(part), paint);
        using var shade = new SKPaint { IsAntialias = true, Color = CastShadowColor.WithAlpha(255) };
        part.ForEach(s => canvas.DrawPath(s.Path, shade));
        canvas.Restore();
        canvas.Restore();
    }

    /// <summary>Draws a thin line of sunlight along the upper left edge of the whole figure.</summary>
    private static void PaintSunlitEdge(SKCanvas canvas, List<DrawnShape> solids)
    {
        using var paint = new SKPaint { BlendMode = SKBlendMode.SrcATop, Color = SunlightColor.WithAlpha(150) };
        canvas.SaveLayer(GetBounds(solids), paint);
        using var light = new SKPaint { IsAntialias = true, Color = SunlightColor };
        solids.ForEach(s => canvas.DrawPath(s.Path, light));
        canvas.Translate(3, 3);
        // Erases slightly more than the shapes: otherwise light would remain where two of them meet.
        (light.BlendMode, light.Style, light.StrokeWidth) = (SKBlendMode.DstOut, SKPaintStyle.StrokeAndFill, 1.5f);
        solids.ForEach(s => canvas.DrawPath(s.Path, light));
        canvas.Restore();
    }

    /// <summary>Darkens the figure towards the lower right, to direct attention to the face.</summary>
    private static void PaintVignette(SKCanvas canvas)
    {
        SKColor[] colors = [VignetteColor.WithAlpha(0), VignetteColor.WithAlpha(64)];
        using var gradient = SKShader.CreateLinearGradient(new SKPoint(150, 260), new SKPoint(290, 600), colors, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = gradient, BlendMode = SKBlendMode.SrcATop };
        canvas.DrawPaint(paint);
    }

    /// <summary>Returns the area of the shapes. A layer with only this area is faster than one with the whole picture.</summary>
    private static SKRect GetBounds(List<DrawnShape> shapes)
    {
        var all = shapes.Count > 0 ? shapes.Select(static s => s.Path.Bounds).Aggregate(SKRect.Union) : SKRect.Empty;
        all.Inflate(1, 1);
        return all;
    }

    private static byte Multiply(byte color, int part) => (byte)(color * part / 255);

    private static byte Lighten(byte color, byte other) => (byte)(color + (other - color) * 0.38f);
}
