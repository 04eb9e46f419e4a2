using System.Numerics;

namespace Tovari.Engine;

public sealed partial class ParticleEmitter
{
    private Quaternion facing = Quaternion.Identity;

    protected override bool FillsWorld => true;

    void IDrawable.Draw(DrawList list)
    {
        var rotation = Flat ? Transform.Rotation : list.Camera.Transform.Rotation;
        if (rotation != facing)
        {
            facing = rotation;
            Refresh();
        }
        DrawTo(list);
    }

    protected override void Fill(Quads to)
    {
        if (Sprites.Length == 0 || count == 0)
            return;
        to.Texture = Sprites[0].Texture;
        var (right, up) = (Vector3.Transform(Vector3.UnitX, facing), Vector3.Transform(Vector3.UnitY, facing));
        var scale = WorldSpace ? 1 : Transform.WorldScale.X;
        var corners = to.Add(count);
        for (var i = 0; i < count; i++)
            Fill(corners.Slice(i * 4, 4), particles[i], right, up, scale);
    }

    private void Fill(Span<Vertex> quad, in Particle particle, Vector3 right, Vector3 up, float scale)
    {
        var share = particle.Age / particle.Life;
        var sprite = Sprites[MixesSprites ? particle.Sprite : Math.Min((int)(share * Sprites.Length), Sprites.Length - 1)];
        var (from, to) = (sprite.UvTopLeft, sprite.UvBottomRight);
        var size = new Vector2(sprite.Width, sprite.Height)
            * (particle.Size * (SizeOverLife?.At(share) ?? 1) * scale / Math.Max(sprite.Width, sprite.Height));
        var color = particle.Color * Color;
        if (ColorOverLife != null)
            color *= ColorOverLife.At(share);
        var rgba = color.ToRgba32();

        var (sin, cos) = MathF.SinCos(particle.Rotation);
        var wide = (right * cos + up * sin) * size.X;
        var high = (up * cos - right * sin) * size.Y;
        var corner = ToWorld(particle.Position) - wide * sprite.Pivot.X - high * sprite.Pivot.Y;
        quad[0] = new Vertex(corner, new Vector2(from.X, to.Y), rgba);
        quad[1] = new Vertex(corner + high, from, rgba);
        quad[2] = new Vertex(corner + high + wide, new Vector2(to.X, from.Y), rgba);
        quad[3] = new Vertex(corner + wide, to, rgba);
    }
}
