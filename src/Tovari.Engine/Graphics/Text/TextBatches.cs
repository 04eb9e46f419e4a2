namespace Tovari.Engine;

/// <summary>The quads of one text, grouped by texture. Clearing them keeps the buffers.</summary>
internal sealed class TextBatches
{
    private TextBatch[] batches = [new TextBatch()];
    private int count;

    public ReadOnlySpan<TextBatch> All => batches.AsSpan(0, count);

    public void Clear() => count = 0;

    /// <summary>
    /// Adds a quad to the last batch with the same texture. Starts a new batch if there is none, or if a later batch has quads of an earlier pass,
    /// which would cover the new quad. The order within a pass doesn't matter.
    /// </summary>
    public Span<Vertex> AddQuad(Texture texture, TextPass pass)
    {
        for (var i = count - 1; i >= 0; i--)
        {
            if (batches[i].Texture == texture)
                return batches[i].AddQuad();
            if (batches[i].Pass < pass)
                break;
        }
        return Begin(texture, pass).AddQuad();
    }

    private TextBatch Begin(Texture texture, TextPass pass)
    {
        if (count == batches.Length)
            Array.Resize(ref batches, count * 2);
        var batch = batches[count++] ??= new TextBatch();
        batch.Clear();
        batch.Texture = texture;
        batch.Pass = pass;
        return batch;
    }
}
