/*
 * Turns the quads and batches of each camera into draw calls. BeginFrame switches to the other set
 * of vertex buffers and empties it, Begin stores the matrix and light of a view and selects its
 * target, and Draw copies the corners into buffers and draws the batches from there. Apply sets
 * the blending and the shader before each draw call. Buffers and shader programs are created when
 * first needed and kept until Dispose.
 */
using System.Numerics;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>Draws into the open window with the graphics card.</summary>
internal sealed class WindowDevice : GraphicsDevice
{
    private const int SourceAlpha = 0x0302;
    private const int OneMinusSourceAlpha = 0x0303;
    private const int One = 1;
    private const int Add = 0x8006;

    private readonly Dictionary<Shader, ShaderProgram> programs = [];
    private readonly DeviceTextures textures = new();
    private readonly uint indices = QuadBuffer.LoadIndices();

    // A buffer is written again only two frames later, when the card has long drawn it.
    private readonly List<QuadBuffer>[] buffers = [[], []];
    /// <summary>
    /// Kept in a field, because passing the method itself would create a new delegate for each
    /// batch.
    /// </summary>
    private readonly Func<Texture?, uint> textureId;
    private int frame;
    private int buffer;
    private Matrix4x4 worldToClip;
    private Vector4 light;

    public WindowDevice() => textureId = textures.IdOf;

    public override int Width => Math.Max(Raylib.GetRenderWidth(), 1);

    public override int Height => Math.Max(Raylib.GetRenderHeight(), 1);

    public override float PixelsPerCentimetre
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            var millimetres = Raylib.GetMonitorPhysicalWidth(monitor);
            // In pixels per centimetre: 1920 pixels on 530 millimetres give about 36. An unknown
            // width gives 0, which is outside the accepted range and so leads to the base value.
            var density = millimetres > 0 ? Raylib.GetMonitorWidth(monitor) * 10f / millimetres : 0;
            // Screens without a true size report nonsense.
            return density is >= 15 and <= 300 ? density : base.PixelsPerCentimetre;
        }
    }

    public override void BeginFrame()
    {
        frame ^= 1;
        buffer = 0;
        foreach (var filled in buffers[frame])
            filled.Clear();
        // What no camera covers is black.
        Aim(new PixelArea(0, 0, Width, Height));
        Clear(Color.Black);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
    }

    public override void Begin(in CameraView view)
    {
        worldToClip = view.WorldToClip;
        light = new Vector4(view.Light.R, view.Light.G, view.Light.B, 1);
        if (view.Target == null)
            Rlgl.DisableFramebuffer();
        else
            Rlgl.EnableFramebuffer(textures.FrameOf(view.Target));
        Aim(view.Area);
        if (view.Clear is { } color)
            Clear(color);
    }

    public override void Draw(ReadOnlySpan<Vertex> corners, ReadOnlySpan<DrawBatch> batches)
    {
        // Batches go in the order of their quads, so both are walked through together, buffer by buffer.
        var total = corners.Length / 4;
        // With 20000 quads in two batches of 10000 and a fresh buffer of 16384, the first round
        // draws the first batch and 6384 quads of the second. The next round draws the other 3616
        // from another buffer.
        for (int first = 0, batch = 0; first < total;)
        {
            var target = NextBuffer(total - first);
            var until = Math.Min(first + target.Free, total);
            // Converts a position in the corners to one in the buffer. It is negative if the
            // buffer starts with later quads: quad 16384 at position 0 gives -16384.
            var shift = target.Add(corners[(first * 4)..(until * 4)]) - first;
            for (; batch < batches.Length && batches[batch].FirstQuad < until; batch++)
            {
                var (from, end) = (Math.Max(batches[batch].FirstQuad, first), batches[batch].FirstQuad + batches[batch].QuadCount);
                // A picture whose texture was destroyed would flash up as a white box.
                if (batches[batch].Texture is not { } texture || texture.Exists())
                {
                    Apply(batches[batch]);
                    target.Draw(from + shift, Math.Min(end, until) - from);
                }
                // The batch continues in the next buffer, so the index must stay on it.
                if (end > until)
                    break;
            }
            first = until;
        }
    }

    public override void EndFrame()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        // Apply leaves the slot of its last texture active.
        Rlgl.ActiveTextureSlot(0);
        Aim(new PixelArea(0, 0, Width, Height));
        textures.UnloadGone();
    }

    public override void Prepare(Texture texture) => textures.IdOf(texture);

    public override void Dispose()
    {
        textures.UnloadAll();
        foreach (var program in programs.Values)
            program.Unload();
        foreach (var filled in buffers.SelectMany(b => b))
            filled.Unload();
        // The vertex buffers share these indices, so they are deleted last.
        Rlgl.UnloadVertexBuffer(indices);
        base.Dispose();
    }

    private static void Aim(PixelArea area)
    {
        Rlgl.Viewport(area.X, area.Y, area.Width, area.Height);
        Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
    }

    /// <summary>
    /// Clearing ignores the viewport but obeys the scissor test, which is therefore on just for
    /// this call and limits it to the area of the last Aim. In the packed colour, red is the lowest
    /// byte and alpha the highest.
    /// </summary>
    private static void Clear(Color color)
    {
        var rgba = color.ToRgba32();
        Rlgl.EnableScissorTest();
        Rlgl.ClearColor((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableScissorTest();
    }

    /// <summary>One that takes all the quads, where a fresh one could.</summary>
    private QuadBuffer NextBuffer(int quads)
    {
        var ready = buffers[frame];
        // Quads are split only if they exceed a whole buffer: 100 need 100 free places, but 20000
        // need an empty buffer. One step forward is enough, because the buffers after the current
        // one are still empty in this frame.
        if (buffer < ready.Count && ready[buffer].Free < Math.Min(quads, QuadBuffer.Capacity))
            buffer++;
        if (buffer == ready.Count)
            ready.Add(new QuadBuffer(indices));
        return ready[buffer];
    }

    /// <summary>
    /// Normal blending weakens what is already there by the alpha of the new colour, while additive
    /// blending keeps it in full. The alpha channel is treated alike in both cases: 0.5 drawn over
    /// 0.5 gives 0.75.
    /// </summary>
    private void Apply(in DrawBatch batch)
    {
        var shader = batch.Material.Shader;
        if (!programs.TryGetValue(shader, out var program))
            programs.Add(shader, program = new ShaderProgram(shader));
        // A change of the blending also makes the library forget the shader, so that comes after it.
        Rlgl.SetBlendFactorsSeparate(SourceAlpha, batch.Material.Additive ? One : OneMinusSourceAlpha, One, OneMinusSourceAlpha, Add, Add);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        program.Apply(batch, worldToClip, light, textureId);
    }
}
