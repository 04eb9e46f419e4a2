using SkiaSharp;

namespace Tovari.Content;

/// <summary>
/// Paints characters: one contour round the whole figure, and on every area light from the upper left, a shade at the lower right
/// and a thin line in its own darker tone.
/// </summary>
internal static class CharacterLight
{
    private const float Contour = 5;
    private const float InnerLine = 2;

    private static readonly SKColor Ink = SKColor.Parse("#3f2c40");
    private static readonly SKColor Sun = SKColor.Parse("#fff1cf");

    /// <summary>Multiplies what it falls on.</summary>
    private static readonly SKColor Shade = SKColor.Parse("#d6b9d6");

    private static readonly SKColor Dusk = SKColor.Parse("#4a2a6a");
    private static readonly SKColor Cast = SKColor.Parse("#5c2450").WithAlpha(76);

    public static SKColor Darker(SKColor color) => new(Times(color.Red, 205), Times(color.Green, 170), Times(color.Blue, 195));

    public static SKColor Lighter(SKColor color) => new(Towards(color.Red, Sun.Red), Towards(color.Green, Sun.Green), Towards(color.Blue, Sun.Blue));

    /// <param name="isPerson">The eye shall go to the face of a card.</param>
    public static void Paint(SKCanvas canvas, List<DrawnShape> shapes, bool isPerson = true)
    {
        PaintLayer(ShapeLayer.Aura);
        var figure = shapes.Where(static s => s.Group.Layer is ShapeLayer.Back or ShapeLayer.Body).OrderBy(static s => s.Group.Layer).ToList();
        if (figure.Count > 0)
            PaintFigure(canvas, figure, isPerson);
        PaintLayer(ShapeLayer.Front);

        void PaintLayer(ShapeLayer layer) => shapes.FindAll(s => s.Group.Layer == layer).ForEach(s => Paint(canvas, s));
    }

    private static void PaintFigure(SKCanvas canvas, List<DrawnShape> figure, bool isPerson)
    {
        var solids = figure.FindAll(static s => s.IsSolid);
        using var ink = new SKPaint
        {
            Color = Ink, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = Contour * 2, StrokeJoin = SKStrokeJoin.Round,
        };
        solids.ForEach(s => canvas.DrawPath(s.Path, ink));

        canvas.SaveLayer(figure.Select(static s => s.Reach).Aggregate(SKRect.Union), null);
        for (var i = 0; i < figure.Count; i++)
        {
            if (figure[i].Group is { Cast: > 0 } group && (i == 0 || figure[i - 1].Group != group))
                Throw(canvas, solids.FindAll(s => s.Group == group), group.Cast);
            Paint(canvas, figure[i]);
        }
        PaintRim(canvas, solids);
        if (isPerson)
            PaintDepth(canvas);
        canvas.Restore();
    }

    private static void Paint(SKCanvas canvas, DrawnShape shape)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        using var blur = shape.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shape.Blur) : null;
        paint.MaskFilter = blur;
        if (shape.Fill.Length > 0)
        {
            var bounds = shape.Path.Bounds;
            using var run = shape.Fill.Length == 1 ? null
                : SKShader.CreateLinearGradient(new SKPoint(0, bounds.Top), new SKPoint(0, bounds.Bottom), shape.Fill, SKShaderTileMode.Clamp);
            paint.Shader = run;
            paint.Color = shape.Fill[0].WithAlpha((byte)(shape.Opacity * 255));
            canvas.DrawPath(shape.Path, paint);
            paint.Shader = null;
        }
        if (shape.Inner.Count > 0 || shape.IsSolid)
        {
            canvas.Save();
            canvas.ClipPath(shape.Path, antialias: true);
            shape.Inner.ForEach(inner => Paint(canvas, inner));
            if (shape.IsSolid)
                PaintForm(canvas, shape);
            canvas.Restore();
        }
        if (shape.IsSolid && shape.Fill.Length > 0)
        {
            // What has no contour is far away, and quiet.
            var edge = Darker(Darker(shape.Fill[^1]));
            PaintLine(canvas, shape.Path, shape.Group.Layer == ShapeLayer.Aura ? edge : Darker(edge));
        }
        if (shape.Line is { } line)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = shape.LineWidth;
            paint.Color = line.WithAlpha((byte)(shape.Opacity * 255));
            canvas.DrawPath(shape.Path, paint);
        }
    }

    /// <summary>An area is lit where its edge looks to the upper left, and dark at the other side. The canvas is clipped to it.</summary>
    private static void PaintForm(SKCanvas canvas, DrawnShape shape)
    {
        var (path, depth) = (shape.Path, Math.Clamp(shape.Thickness * 0.16f, 1.5f, 13));
        PaintEdge(-depth, -depth * 0.7f, Shade, SKBlendMode.Multiply);
        PaintEdge(depth * 0.22f, depth * 0.3f, Sun.WithAlpha(96), SKBlendMode.SrcOver);

        void PaintEdge(float x, float y, SKColor color, SKBlendMode blend)
        {
            using var moved = new SKPath(path);
            moved.Transform(SKMatrix.CreateTranslation(x, y));
            canvas.Save();
            canvas.ClipPath(moved, SKClipOperation.Difference, antialias: true);
            canvas.DrawColor(color, blend);
            canvas.Restore();
        }
    }

    /// <summary>It lies inside, and a little over the edge, where the area is half clear and would shine through.</summary>
    private static void PaintLine(SKCanvas canvas, SKPath path, SKColor color)
    {
        using var edge = new SKPaint { Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 1 };
        using var inside = edge.GetFillPath(path);
        using var line = new SKPaint
        {
            Color = color, BlendMode = SKBlendMode.SrcATop, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = InnerLine * 2,
        };
        canvas.Save();
        canvas.ClipPath(inside, antialias: true);
        canvas.DrawPath(path, line);
        canvas.Restore();
    }

    /// <summary>Shade falls on what is there already, and nowhere else.</summary>
    private static void Throw(SKCanvas canvas, List<DrawnShape> part, float far)
    {
        using var paint = new SKPaint { BlendMode = SKBlendMode.SrcATop, Color = Cast };
        canvas.Save();
        canvas.Translate(far * 0.5f, far);
        canvas.SaveLayer(GetBounds(part), paint);
        using var shade = new SKPaint { IsAntialias = true, Color = Cast.WithAlpha(255) };
        part.ForEach(s => canvas.DrawPath(s.Path, shade));
        canvas.Restore();
        canvas.Restore();
    }

    /// <summary>The sun behind the left shoulder draws a thin line along the whole figure.</summary>
    private static void PaintRim(SKCanvas canvas, List<DrawnShape> solids)
    {
        using var paint = new SKPaint { BlendMode = SKBlendMode.SrcATop, Color = Sun.WithAlpha(150) };
        canvas.SaveLayer(GetBounds(solids), paint);
        using var light = new SKPaint { IsAntialias = true, Color = Sun };
        solids.ForEach(s => canvas.DrawPath(s.Path, light));
        canvas.Translate(3, 3);
        // A little broader, or light would stay where two areas meet.
        (light.BlendMode, light.Style, light.StrokeWidth) = (SKBlendMode.DstOut, SKPaintStyle.StrokeAndFill, 1.5f);
        solids.ForEach(s => canvas.DrawPath(s.Path, light));
        canvas.Restore();
    }

    /// <summary>The eye goes to faces: what is far from them lies in the shade.</summary>
    private static void PaintDepth(SKCanvas canvas)
    {
        SKColor[] colors = [Dusk.WithAlpha(0), Dusk.WithAlpha(64)];
        using var run = SKShader.CreateLinearGradient(new SKPoint(150, 260), new SKPoint(290, 600), colors, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = run, BlendMode = SKBlendMode.SrcATop };
        canvas.DrawPaint(paint);
    }

    /// <summary>Layers cost as much as they are large.</summary>
    private static SKRect GetBounds(List<DrawnShape> shapes)
    {
        var all = shapes.Count > 0 ? shapes.Select(static s => s.Path.Bounds).Aggregate(SKRect.Union) : SKRect.Empty;
        all.Inflate(1, 1);
        return all;
    }

    private static byte Times(byte color, int part) => (byte)(color * part / 255);

    private static byte Towards(byte color, byte other) => (byte)(color + (other - color) * 0.38f);
}
