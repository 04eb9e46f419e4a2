using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Corners on the graphics card, as many as 16-bit indices reach. Filled from its start in every frame.</summary>
internal sealed unsafe class QuadBuffer
{
    public const int Capacity = 65536 / 4;

    private const int GlFloat = 0x1406;
    private const int GlUnsignedByte = 0x1401;

    private readonly uint layout;
    private readonly uint corners;
    private int used;

    public QuadBuffer(uint indices)
    {
        layout = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(layout);
        corners = Rlgl.LoadVertexBuffer(null, Capacity * 4 * sizeof(Vertex), true);
        SetAttribute(0, 3, GlFloat, false, 0);
        SetAttribute(1, 2, GlFloat, false, 12);
        SetAttribute(2, 4, GlUnsignedByte, true, 20);
        Rlgl.EnableVertexBufferElement(indices);
        Rlgl.DisableVertexArray();
    }

    public int Free => Capacity - used;

    public void Clear() => used = 0;

    /// <summary>Gives the number of the first quad in this buffer.</summary>
    public int Add(ReadOnlySpan<Vertex> quads)
    {
        var first = used;
        used += quads.Length / 4;
        fixed (Vertex* data = quads)
            Rlgl.UpdateVertexBuffer(corners, data, quads.Length * sizeof(Vertex), first * 4 * sizeof(Vertex));
        return first;
    }

    public void Draw(int firstQuad, int quads)
    {
        Rlgl.EnableVertexArray(layout);
        Rlgl.DrawVertexArrayElements(firstQuad * 6, quads * 6, null);
    }

    public void Unload()
    {
        Rlgl.UnloadVertexArray(layout);
        Rlgl.UnloadVertexBuffer(corners);
    }

    /// <summary>Two triangles for each quad, the same for all buffers.</summary>
    public static uint LoadIndices()
    {
        var indices = new ushort[Capacity * 6];
        for (var quad = 0; quad < Capacity; quad++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++)
                indices[quad * 6 + i] = (ushort)(quad * 4 + corners[i]);
        }
        fixed (ushort* data = indices)
            return Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
    }

    private static void SetAttribute(uint index, int count, int type, bool normalized, int offset)
    {
        Rlgl.SetVertexAttribute(index, count, type, normalized, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }
}
