namespace Tovari.Engine;

/// <summary>The quads of one text, grouped by texture. Emptying keeps the buffers.</summary>
internal sealed class TextBatches
{
    private TextBatch[] batches = [new TextBatch()];
    private int count;

    public ReadOnlySpan<TextBatch> All => batches.AsSpan(0, count);

    public void Clear() => count = 0;

    /// <summary>
    /// Room for a quad above all of earlier passes. Within a pass the order is free, so it joins an earlier batch of the
    /// same texture unless an earlier pass has drawn over that one.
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
