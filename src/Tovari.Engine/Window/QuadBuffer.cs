using Silk.NET.OpenGL;

namespace Tovari.Engine;

/// <summary>
/// A vertex buffer on the graphics card, for as many quads as 16-bit indices can address. It is cleared and filled again for later frames.
/// </summary>
internal sealed unsafe class QuadBuffer
{
    /// <summary>In quads. Each has 4 corners, and 16-bit indices can address 65536 corners.</summary>
    public const int Capacity = 65536 / 4;

    private readonly GL gl;
    private readonly uint layout;
    private readonly uint vertexBuffer;
    private int usedQuadCount;

    /// <param name="indices">See <see cref="CreateIndexBuffer"/>.</param>
    public QuadBuffer(GL gl, uint indices)
    {
        this.gl = gl;
        layout = gl.GenVertexArray();
        gl.BindVertexArray(layout);
        vertexBuffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Capacity * 4 * sizeof(Vertex)), null, BufferUsageARB.DynamicDraw);
        SetAttribute(0, 3, VertexAttribPointerType.Float, 0);
        SetAttribute(1, 2, VertexAttribPointerType.Float, 12);
        SetAttribute(2, 4, VertexAttribPointerType.UnsignedByte, 20);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
    }

    public int FreeQuadCount => Capacity - usedQuadCount;

    public void Clear() => usedQuadCount = 0;

    /// <summary>Adds quads and returns the index of the first one in this buffer.</summary>
    public int Add(ReadOnlySpan<Vertex> quads)
    {
        var first = usedQuadCount;
        usedQuadCount += quads.Length / 4;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BufferSubData(BufferTargetARB.ArrayBuffer, first * 4 * sizeof(Vertex), quads);
        return first;
    }

    public void Draw(int firstQuad, int quadCount)
    {
        gl.BindVertexArray(layout);
        gl.DrawElements(PrimitiveType.Triangles, (uint)quadCount * 6, DrawElementsType.UnsignedShort, (void*)(firstQuad * 6 * sizeof(ushort)));
    }

    public void Unload()
    {
        gl.DeleteVertexArray(layout);
        gl.DeleteBuffer(vertexBuffer);
    }

    /// <summary>Creates the index buffer that all vertex buffers share: two triangles for each quad.</summary>
    public static uint CreateIndexBuffer(GL gl)
    {
        var indices = new ushort[Capacity * 6];
        for (var quad = 0; quad < Capacity; quad++)
        {
            ReadOnlySpan<int> cornerIndices = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++)
                indices[quad * 6 + i] = (ushort)(quad * 4 + cornerIndices[i]);
        }
        var id = gl.GenBuffer();
        // Not bound as an element array buffer, because that would need a vertex array.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, id);
        gl.BufferData<ushort>(BufferTargetARB.ArrayBuffer, indices, BufferUsageARB.StaticDraw);
        return id;
    }

    private void SetAttribute(uint index, int count, VertexAttribPointerType type, int offset)
    {
        // Bytes, which are used for colours, are converted to the range from 0 to 1.
        gl.VertexAttribPointer(index, count, type, type == VertexAttribPointerType.UnsignedByte, (uint)sizeof(Vertex), (void*)offset);
        gl.EnableVertexAttribArray(index);
    }
}
