using System.Numerics;

namespace Tovari.Engine;

/// <summary>From lines to quads.</summary>
public sealed partial class TextLayout
{
    private readonly TextBatches batches = new();
    private GlyphAtlas? atlas;
    private int atlasGeneration;

    /// <summary>
    /// What to draw, in this order. Ask in every frame in which the text is drawn: letters move to other textures when
    /// memory is short.
    /// </summary>
    public ReadOnlySpan<TextBatch> Batches
    {
        get
        {
            Flowed();
            if (!painted || atlas!.Generation != atlasGeneration)
                Paint();
            return batches.All;
        }
    }

    /// <summary>Rises when <see cref="Batches"/> was filled anew.</summary>
    public int Version { get; private set; }

    private void Paint()
    {
        painted = true;
        Version++;
        atlas = World.Current.Module<GlyphAtlas>();
        // Drawing letters may drop a page that this text has already used: then once more.
        do
        {
            atlasGeneration = atlas.Generation;
            batches.Clear();
            if (ShadowColor.A > 0)
                Paint(TextPass.Shadow);
            if (OutlineWidth > 0 && OutlineColor.A > 0)
                Paint(TextPass.Outline);
            Paint(TextPass.Letters);
        }
        while (atlas.Generation != atlasGeneration);
    }

    private void Paint(TextPass pass)
    {
        var brush = new TextBrush(this, batches, atlas!, pass);
        var all = Letters;
        for (var i = 0; i < rows.Count; i++)
        {
            foreach (ref readonly var letter in all[rows[i].First..rows[i].End])
                brush.Paint(letter, new Vector2(lines[i].X + letter.X * shownFontSize, lines[i].Bottom), ScaleOf(letter.Look));
        }
    }
}
