using Silk.NET.OpenGL;

namespace Tovari.Engine;

/// <summary>
/// The textures on the graphics card. A texture is uploaded when it is first requested, and deleted after it was destroyed or garbage-collected.
/// </summary>
internal sealed unsafe class DeviceTextures
{
    private readonly GL gl;
    private readonly List<UploadedTexture> uploadedTextures = [];

    /// <summary>For deleting textures. Assumes that a frame may take 33 milliseconds.</summary>
    private readonly FrameBudget budget = new(33);

    private readonly uint whiteTextureId;

    public DeviceTextures(GL gl)
    {
        this.gl = gl;
        whiteTextureId = gl.GenTexture();
        var pixel = uint.MaxValue;
        BindAndConfigure(whiteTextureId, hasMipMaps: false);
        SetPixels(0, 1, 1, &pixel);
    }

    /// <summary>
    /// Returns the id of the texture on the card, after uploading its current pixels if necessary. For null and for destroyed textures, returns the
    /// id of a white one.
    /// </summary>
    public uint GetId(Texture? texture) => texture.Exists() ? Load(texture).Id : whiteTextureId;

    /// <summary>Returns the framebuffer that draws into the texture.</summary>
    public uint GetFramebuffer(Texture texture)
    {
        var loaded = Load(texture);
        if (loaded.Framebuffer != 0)
            return loaded.Framebuffer;
        loaded.Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, loaded.Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, loaded.Id, 0);
        return loaded.Framebuffer;
    }

    /// <summary>
    /// Deletes textures that no longer exist in the game: one per frame, and more if there is time. After a change of scenes, there can be dozens of
    /// large ones.
    /// </summary>
    public void UnloadDestroyed()
    {
        for (var i = uploadedTextures.Count - 1; i >= 0; i--)
        {
            if (uploadedTextures[i].Texture.TryGetTarget(out var texture) && texture.Exists())
                continue;
            Unload(uploadedTextures[i]);
            uploadedTextures.RemoveAt(i);
            if (budget.IsSpent)
                return;
        }
    }

    public void UnloadAll()
    {
        uploadedTextures.ForEach(Unload);
        uploadedTextures.Clear();
        gl.DeleteTexture(whiteTextureId);
    }

    private UploadedTexture Load(Texture texture)
    {
        if (texture.DeviceData is UploadedTexture known && known.Owner == this)
        {
            if (known.Version != texture.Version)
                Update(texture, known);
            return known;
        }
        var loaded = new UploadedTexture(this, texture, gl.GenTexture());
        BindAndConfigure(loaded.Id, texture.HasMipMaps);
        Upload(texture);
        texture.TakeChangedRows();
        loaded.Version = texture.Version;
        texture.DeviceData = loaded;
        uploadedTextures.Add(loaded);
        return loaded;
    }

    private void BindAndConfigure(uint id, bool hasMipMaps)
    {
        gl.BindTexture(TextureTarget.Texture2D, id);
        Set(TextureParameterName.TextureWrapS, GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureMagFilter, GLEnum.Linear);
        Set(TextureParameterName.TextureMinFilter, hasMipMaps ? GLEnum.LinearMipmapLinear : GLEnum.Linear);

        void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
    }

    private void Update(Texture texture, UploadedTexture loaded)
    {
        var (first, count) = texture.TakeChangedRows();
        gl.BindTexture(TextureTarget.Texture2D, loaded.Id);
        fixed (byte* pixels = texture.Pixels)
        {
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)count,
                PixelFormat.Rgba, PixelType.UnsignedByte, pixels + first * texture.Width * 4);
        }
        if (texture.HasMipMaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        loaded.Version = texture.Version;
    }

    private void Upload(Texture texture)
    {
        using var picture = texture.DetachDecodedPicture();
        if (picture != null)
        {
            Upload(picture);
            return;
        }
        fixed (byte* pixels = texture.Pixels)
            SetPixels(0, texture.Width, texture.Height, pixels);
        if (texture.HasMipMaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void Upload(MipMappedImage picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var levels = MipMaps.CountLevels(width, height);
        // Without the number of levels, some drivers first allocate memory for the largest one only, and then again for all of them.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, levels - 1);
        var pixels = picture.Start;
        for (var level = 0; level < levels; level++)
        {
            SetPixels(level, width, height, pixels);
            pixels += width * height * 4;
            (width, height) = (MipMaps.Halve(width), MipMaps.Halve(height));
        }
    }

    private void SetPixels(int level, int width, int height, void* pixels)
        => gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);

    private void Unload(UploadedTexture loaded)
    {
        if (loaded.Framebuffer != 0)
            gl.DeleteFramebuffer(loaded.Framebuffer);
        gl.DeleteTexture(loaded.Id);
    }

    private sealed class UploadedTexture(DeviceTextures owner, Texture texture, uint id)
    {
        public readonly DeviceTextures Owner = owner;
        public readonly WeakReference<Texture> Texture = new(texture);
        public readonly uint Id = id;
        public uint Framebuffer;
        public int Version;
    }
}
