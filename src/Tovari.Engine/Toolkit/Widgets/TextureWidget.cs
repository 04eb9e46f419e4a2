using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Shows a whole texture or a part of it, and nothing if the texture was destroyed. Without a texture, shows the material's "_MainTex". Colours work
/// as in a <see cref="SpriteWidget"/>.
/// </summary>
public class TextureWidget : Widget
{
    public TextureWidget() => Color = Color.Neutral;

    public Texture? Texture { get; set => Change(ref field, value); }

    /// <summary>The displayed part: x and y of its bottom left corner, width and height, where 1 is the whole texture.</summary>
    public Viewport Part { get; set => Change(ref field, value); } = Viewport.Full;

    public override Vector2 NaturalSize => DisplayedTexture is { } shown
        ? new Vector2(shown.Width * Part.Width, shown.Height * Part.Height)
        : base.NaturalSize;

    /// <summary>The material's texture is only used if <see cref="Texture"/> is null, not if it was destroyed.</summary>
    private Texture? DisplayedTexture => Texture.Exists() ? Texture : Texture == null && Material?.MainTexture is { } own && own.Exists() ? own : null;

    public override void MakePixelPerfect()
    {
        if (DisplayedTexture != null)
            base.MakePixelPerfect();
    }

    private protected override Material DefaultMaterial => WidgetMaterials.Picture;

    protected override void Fill(Quads to)
    {
        if (DisplayedTexture is not { } shown)
            return;
        to.Texture = shown;
        var (min, max, color) = (Min, Max, Color.ToRgba32());
        // Texture coordinates are measured from the top, those of the part from the bottom.
        var (left, right, bottom, top) = (Part.X, Part.X + Part.Width, 1 - Part.Y, 1 - Part.Y - Part.Height);
        var corners = to.Add(1);
        corners[0] = new Vertex(new Vector3(min, 0), new Vector2(left, bottom), color);
        corners[1] = new Vertex(new Vector3(min.X, max.Y, 0), new Vector2(left, top), color);
        corners[2] = new Vertex(new Vector3(max, 0), new Vector2(right, top), color);
        corners[3] = new Vertex(new Vector3(max.X, min.Y, 0), new Vector2(right, bottom), color);
    }
}
