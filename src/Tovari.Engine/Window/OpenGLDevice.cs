using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tovari.Engine;

/// <summary>Draws with OpenGL, into the window or into textures.</summary>
internal sealed class OpenGLDevice : GraphicsDevice
{
    // The query for the memory of the graphics card, from an extension that only some manufacturers support.
    private const GLEnum DedicatedMemoryQuery = (GLEnum)0x9047;

    private readonly SystemWindow window;
    private readonly GL gl;
    private readonly Dictionary<Shader, ShaderProgram> programs = [];
    private readonly DeviceTextures textures;
    private readonly uint indexBuffer;

    // Two sets for alternate frames, so that the card has time to draw a buffer before it is filled again.
    private readonly List<QuadBuffer>[] buffers = [[], []];

    /// <summary>The method <see cref="DeviceTextures.GetId"/>. Stored so that drawing doesn't create a delegate for each batch.</summary>
    private readonly Func<Texture?, uint> getTextureId;

    // The set of the current frame, and the buffer in this set that is being filled.
    private int bufferSetIndex;
    private int bufferIndex;

    private Matrix4x4 worldToClip;
    private Vector4 lightColor;

    public OpenGLDevice(SystemWindow window)
    {
        (this.window, gl) = (window, window.Graphics);
        textures = new DeviceTextures(gl);
        getTextureId = textures.GetId;
        indexBuffer = QuadBuffer.CreateIndexBuffer(gl);
        gl.Enable(EnableCap.Blend);
        gl.Enable(EnableCap.ScissorTest);
    }

    public override int Width => window.Width;

    public override int Height => window.Height;

    public override float PixelsPerCentimetre => window.PixelsPerCentimetre;

    /// <summary>Queries the driver for information about the graphics card.</summary>
    public GraphicsInfo GetGraphicsInfo()
    {
        var kilobytes = gl.GetInteger(DedicatedMemoryQuery);
        // Clears the error of drivers that don't support this query.
        gl.GetError();
        return new GraphicsInfo(gl.GetStringS(StringName.Renderer), $"OpenGL {gl.GetStringS(StringName.Version)}", kilobytes / 1024,
            ParseShaderLevel(gl.GetStringS(StringName.ShadingLanguageVersion)));
    }

    /// <summary>
    /// Waits until the driver has drawn everything. Needed for frames that aren't shown: otherwise the driver could queue hundreds of megabytes of
    /// them.
    /// </summary>
    public void Finish() => gl.Finish();

    /// <summary>Reads the bottom left part of what is drawn so far, beginning with the lowest row.</summary>
    public unsafe void ReadBottomLeftPixels(Span<uint> pixels, int width)
    {
        fixed (uint* start = pixels)
            gl.ReadPixels(0, 0, (uint)width, (uint)(pixels.Length / width), PixelFormat.Rgba, PixelType.UnsignedByte, start);
    }

    /// <summary>Reads the picture as it is drawn so far.</summary>
    public Texture Read()
    {
        var (width, height) = (Width, Height);
        var (read, pixels) = (new uint[width * height], new byte[width * height * 4]);
        ReadBottomLeftPixels(read, width);
        var picture = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        for (var y = 0; y < height; y++)
        {
            // OpenGL begins with the lowest row. Blending may have changed the alpha values, but the picture is opaque.
            var row = read.AsSpan((height - 1 - y) * width, width);
            for (var x = 0; x < width; x++)
                picture[y * width + x] = row[x] | 0xff000000;
        }
        return new Texture("Capture", width, height, pixels);
    }

    public override void BeginFrame()
    {
        bufferSetIndex ^= 1;
        bufferIndex = 0;
        foreach (var filled in buffers[bufferSetIndex])
            filled.Clear();
        // Areas that no camera covers are black.
        SetDrawingArea(new PixelArea(0, 0, Width, Height));
        Clear(Color.Black);
    }

    public override void Begin(in CameraView view)
    {
        worldToClip = view.WorldToClip;
        lightColor = new Vector4(view.Light.R, view.Light.G, view.Light.B, 1);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, view.Target == null ? 0 : textures.GetFramebuffer(view.Target));
        SetDrawingArea(view.Area);
        if (view.Clear is { } color)
            Clear(color);
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        // Fills one buffer after the other and draws its batches, which are in the order of their quads.
        var total = corners.Length / 4;
        for (int first = 0, batch = 0; first < total;)
        {
            var target = GetBuffer(total - first);
            var until = Math.Min(first + target.FreeQuadCount, total);
            // The difference between the index of a quad in this buffer and its index among all quads.
            var shift = target.Add(corners[(first * 4)..(until * 4)]) - first;
            for (; batch < batches.Length && batches[batch].FirstQuad < until; batch++)
            {
                var (from, end) = (Math.Max(batches[batch].FirstQuad, first), batches[batch].FirstQuad + batches[batch].QuadCount);
                // Skips pictures whose texture was destroyed, because they would appear as white boxes.
                if (batches[batch].Texture is not { } texture || texture.Exists())
                {
                    Apply(batches[batch]);
                    target.Draw(from + shift, Math.Min(end, until) - from);
                }
                // The rest of this batch is in the next buffer.
                if (end > until)
                    break;
            }
            first = until;
        }
    }

    public override void EndFrame()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        textures.UnloadDestroyed();
    }

    // GetId uploads the texture if necessary.
    public override void Upload(Texture texture) => textures.GetId(texture);

    public override void Dispose()
    {
        textures.UnloadAll();
        foreach (var program in programs.Values)
            program.Unload();
        foreach (var filled in buffers.SelectMany(b => b))
            filled.Unload();
        gl.DeleteBuffer(indexBuffer);
        base.Dispose();
    }

    /// <summary>Converts a text such as "4.50 - Build 1" to 45.</summary>
    private static int ParseShaderLevel(string version)
        => decimal.TryParse(version.Split(' ')[0], NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number) ? (int)(number * 10) : 0;

    private void SetDrawingArea(PixelArea area)
    {
        gl.Viewport(area.X, area.Y, (uint)area.Width, (uint)area.Height);
        gl.Scissor(area.X, area.Y, (uint)area.Width, (uint)area.Height);
    }

    private void Clear(Color color)
    {
        gl.ClearColor(color.R, color.G, color.B, color.A);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Returns a buffer with room for all quads, or an empty one if they don't fit into a single buffer.</summary>
    private QuadBuffer GetBuffer(int quadCount)
    {
        var ready = buffers[bufferSetIndex];
        if (bufferIndex < ready.Count && ready[bufferIndex].FreeQuadCount < Math.Min(quadCount, QuadBuffer.Capacity))
            bufferIndex++;
        if (bufferIndex == ready.Count)
            ready.Add(new QuadBuffer(gl, indexBuffer));
        return ready[bufferIndex];
    }

    private void Apply(in DrawBatch batch)
    {
        var shader = batch.Material.Shader;
        if (!programs.TryGetValue(shader, out var program))
            programs.Add(shader, program = new ShaderProgram(gl, shader));
        gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, batch.Material.Additive ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha,
            BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        program.Apply(batch, worldToClip, lightColor, getTextureId);
    }
}
