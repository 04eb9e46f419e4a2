using System.Numerics;

namespace Tovari.Engine;

/// <summary>The last step of the layout: converts lines to quads.</summary>
public sealed partial class TextLayout
{
    private readonly TextBatches batches = new();
    private GlyphAtlas? atlas;
    private int atlasGeneration;

    /// <summary>The batches to draw, in this order. Read this property in every frame, because letters can move to other textures.</summary>
    public ReadOnlySpan<TextBatch> Batches
    {
        get
        {
            EnsureLines();
            if (!areQuadsCurrent || atlas!.Generation != atlasGeneration)
                BuildQuads();
            return batches.All;
        }
    }

    /// <summary>Incremented each time the quads in <see cref="Batches"/> are created.</summary>
    public int Version { get; private set; }

    private void BuildQuads()
    {
        areQuadsCurrent = true;
        Version++;
        atlas = World.Current.Module<GlyphAtlas>();
        // When the atlas draws new letters, it can remove a texture that this text already uses. Then the quads are created again.
        do
        {
            atlasGeneration = atlas.Generation;
            batches.Clear();
            if (ShadowColor.A > 0)
                BuildQuads(TextPass.Shadow);
            if (OutlineWidth > 0 && OutlineColor.A > 0)
                BuildQuads(TextPass.Outline);
            BuildQuads(TextPass.Letters);
        }
        while (atlas.Generation != atlasGeneration);
    }

    private void BuildQuads(TextPass pass)
    {
        var builder = new TextQuadBuilder(this, batches, atlas!, pass);
        var all = Letters;
        for (var i = 0; i < rows.Count; i++)
        {
            foreach (ref readonly var letter in all[rows[i].First..rows[i].End])
                builder.Paint(letter, new Vector2(lines[i].X + letter.X * shownFontSize, lines[i].Bottom), GetScale(letter.Styles));
        }
    }
}
