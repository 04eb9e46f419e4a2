using Raylib_cs;

namespace Tovari.Engine;

/// <summary>The textures on the graphics card: loaded when first drawn, unloaded when destroyed or forgotten.</summary>
internal sealed unsafe class DeviceTextures
{
    private readonly List<Loaded> all = [];
    private readonly uint white = Rlgl.GetTextureIdDefault();

    /// <summary>The texture on the card with its present pixels; white where there is none.</summary>
    public uint IdOf(Texture? texture) => texture.Exists() ? Load(texture).Id : white;

    /// <summary>What to draw to so that the picture lands in the texture.</summary>
    public uint FrameOf(Texture texture)
    {
        var loaded = Load(texture);
        if (loaded.Frame != 0)
            return loaded.Frame;
        loaded.Frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(loaded.Frame, loaded.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return loaded.Frame;
    }

    public void UnloadGone()
    {
        for (var i = all.Count - 1; i >= 0; i--)
        {
            if (all[i].Texture.TryGetTarget(out var texture) && texture.Exists())
                continue;
            all[i].Unload();
            all.RemoveAt(i);
        }
    }

    public void UnloadAll()
    {
        foreach (var loaded in all)
            loaded.Unload();
        all.Clear();
    }

    private Loaded Load(Texture texture)
    {
        if (texture.DeviceData is Loaded known && known.Owner == this)
        {
            if (known.Version != texture.Version)
                Update(texture, known);
            return known;
        }
        var loaded = new Loaded(this, texture);
        loaded.Id = Upload(texture);
        Rlgl.TextureParameters(loaded.Id, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(loaded.Id, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(loaded.Id, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(loaded.Id, Rlgl.TEXTURE_MIN_FILTER,
            texture.HasMipMaps ? Rlgl.TEXTURE_FILTER_MIP_LINEAR : Rlgl.TEXTURE_FILTER_LINEAR);
        texture.TakeChangedRows();
        loaded.Version = texture.Version;
        texture.DeviceData = loaded;
        all.Add(loaded);
        return loaded;
    }

    private static void Update(Texture texture, Loaded loaded)
    {
        var (first, count) = texture.TakeChangedRows();
        fixed (byte* pixels = texture.Pixels)
        {
            Rlgl.UpdateTexture(loaded.Id, 0, first, texture.Width, count,
                PixelFormat.UncompressedR8G8B8A8, pixels + first * texture.Width * 4);
        }
        MakeMipMaps(texture, loaded.Id);
        loaded.Version = texture.Version;
    }

    private static uint Upload(Texture texture)
    {
        using var finished = texture.TakeFinished();
        if (finished != null)
            return GraphicsCard.Load(finished);
        fixed (byte* pixels = texture.Pixels)
        {
            var id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
            MakeMipMaps(texture, id);
            return id;
        }
    }

    private static void MakeMipMaps(Texture texture, uint id)
    {
        var levels = 0;
        if (texture.HasMipMaps)
            Rlgl.GenTextureMipmaps(id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &levels);
    }

    private sealed class Loaded(DeviceTextures owner, Texture texture)
    {
        public readonly DeviceTextures Owner = owner;
        public readonly WeakReference<Texture> Texture = new(texture);
        public uint Id;
        public uint Frame;
        public int Version;

        public void Unload()
        {
            if (Frame != 0)
                Rlgl.UnloadFramebuffer(Frame);
            Rlgl.UnloadTexture(Id);
        }
    }
}
