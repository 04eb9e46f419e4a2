/*
 * Compares the engine's text layout with two uses of SkiaSharp on the same 200 texts. LayOut,
 * Measure and Draw each process one set of texts per call and take the next set from a shared
 * counter, so a text differs from the one before it and no result can simply be reused from the
 * previous round. Run times each of them and prints the SkiaSharp times relative to the engine's.
 */
using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>Measures the layout of 200 texts that all change in each round. Compared with measuring and drawing them with SkiaSharp.</summary>
public sealed class LabelBench : IBench
{
    private const int Count = 200;
    private const int FontSize = 24;

    /// <summary>
    /// Eight sets of 200 texts, formatted in advance so that building strings isn't measured. Set 3
    /// has the number 2 * 137 + 3 = 277 in its text 2.
    /// </summary>
    private readonly string[][] frames = Enumerable.Range(0, 8)
        .Select(f => Enumerable.Range(0, Count).Select(i => $"戦闘力 {i * 137 + f:N0} 残り{f}分").ToArray())
        .ToArray();

    /// <summary>
    /// Each call of a measured method must advance this by one. The remainder selects the set: 9
    /// leads to set 1.
    /// </summary>
    private int frame;

    public void Run(TextWriter output)
    {
        using var world = new World();
        var labels = Enumerable.Range(0, Count).Select(_ => new TextLayout { FontSize = FontSize, Width = 400 }).ToArray();
        // Throws if the font isn't installed, because the search then has no first match.
        using var face = SKTypeface.FromFile(FindFontFile());
        using var font = new SKFont(face, FontSize);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var bitmap = new SKBitmap(1280, 720);
        using var canvas = new SKCanvas(bitmap);

        var quads = BenchTimer.MeasureBestMilliseconds(() => LayOut(labels));
        // The timed rounds have already laid out all texts, as long as there were at least eight,
        // so this mostly counts what a repeated change allocates.
        var start = GC.GetAllocatedBytesForCurrentThread();
        LayOut(labels);
        var bytes = GC.GetAllocatedBytesForCurrentThread() - start;
        var measured = BenchTimer.MeasureBestMilliseconds(() => Measure(font));
        var drawn = BenchTimer.MeasureBestMilliseconds(() => Draw(canvas, font, paint));

        output.WriteLine($"layout by the engine: {quads:0.000} ms, {bytes} bytes allocated");
        output.WriteLine($"SkiaSharp, size only: {measured:0.000} ms ({measured / quads:0.0} times as long)");
        output.WriteLine($"SkiaSharp, drawing:   {drawn:0.000} ms ({drawn / quads:0.0} times as long)");
    }

    private void LayOut(TextLayout[] labels)
    {
        var texts = frames[frame++ % frames.Length];
        for (var i = 0; i < labels.Length; i++)
        {
            labels[i].Text = texts[i];
            // Reading these properties calculates the layout.
            _ = labels[i].Size;
            _ = labels[i].Batches;
        }
    }

    private float Measure(SKFont font)
    {
        var sum = 0f;
        foreach (var text in frames[frame++ % frames.Length])
            sum += font.MeasureText(text);
        return sum;
    }

    private void Draw(SKCanvas canvas, SKFont font, SKPaint paint)
    {
        var texts = frames[frame++ % frames.Length];
        // Four columns of 50 lines: text 5 is drawn at (320, 14), and the last line at y = 686
        // still lies within the bitmap.
        for (var i = 0; i < texts.Length; i++)
            canvas.DrawText(texts[i], i % 4 * 320, i / 4 * 14, SKTextAlign.Left, font, paint);
    }

    /// <summary>Returns the font file that the engine uses, too.</summary>
    private static string FindFontFile()
        => Directory.EnumerateFiles("/usr/share/fonts", "NotoSansCJK-Regular.ttc", SearchOption.AllDirectories).First();
}
