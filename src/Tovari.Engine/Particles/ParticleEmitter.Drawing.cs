/*
 * Turns each particle into a textured quad with corners in world space. Draw stores the rotation
 * of the pictures' plane, and Fill derives the quads' axes from it.
 */
using System.Numerics;

namespace Tovari.Engine;

public sealed partial class ParticleEmitter
{
    /// <summary>The rotation of the pictures' plane in world space: the object's if <see cref="Flat"/> is set, otherwise the camera's.</summary>
    private Quaternion pictureRotation = Quaternion.Identity;

    protected override bool FillsInWorldSpace => true;

    void IDrawable.Draw(DrawList list)
    {
        var rotation = Flat ? Transform.Rotation : list.Camera.Transform.Rotation;
        // The quads depend on the camera's rotation but not on its position, so only turning
        // requires a refresh here.
        if (rotation != pictureRotation)
        {
            pictureRotation = rotation;
            Refresh();
        }
        AddQuadsTo(list);
    }

    protected override void Fill(Quads to)
    {
        if (Sprites.Length == 0 || count == 0)
            return;
        // One texture is set for all quads, so every sprite must lie on the first sprite's
        // texture.
        to.Texture = Sprites[0].Texture;
        var (right, up) = (Vector3.Transform(Vector3.UnitX, pictureRotation), Vector3.Transform(Vector3.UnitY, pictureRotation));
        var toWorld = WorldSpace ? Matrix4x4.Identity : Transform.LocalToWorld;
        // The size of particles in world space was already scaled when they were emitted.
        var scale = WorldSpace ? 1 : Transform.WorldScale.X;
        var corners = to.Add(count);
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            var lifeProgress = particle.Age / particle.LifeSeconds;
            // With 4 sprites, progress 0.6 gives index 2. Progress 1 would give 4, which the limit
            // turns into 3.
            var sprite = Sprites[Math.Min(MixesSprites ? particle.SpriteIndex : (int)(lifeProgress * Sprites.Length), Sprites.Length - 1)];
            // The longer side gets the particle's size and the other keeps the proportions: a 64
            // by 32 sprite at size 2 becomes 2 by 1.
            var size = new Vector2(sprite.Width, sprite.Height)
                * (particle.Size * (SizeOverLife?.At(lifeProgress) ?? 1) * scale / Math.Max(sprite.Width, sprite.Height));
            var (sin, cos) = MathF.SinCos(particle.Rotation + (PointsAhead ? GetMovementAngle(particle.Velocity, toWorld, right, up) : 0));
            var wide = (right * cos + up * sin) * size.X;
            var high = (up * cos - right * sin) * size.Y;
            // Steps back from the particle's position to the bottom left corner, so that the pivot
            // lands on that position. A pivot of (0.5, 0.5) centres the picture.
            var corner = Vector3.Transform(particle.Position, toWorld) - wide * sprite.Pivot.X - high * sprite.Pivot.Y;
            var color = ColorOverLife == null ? particle.Color * Color : particle.Color * Color * ColorOverLife.At(lifeProgress);
            Fill(corners.Slice(i * 4, 4), corner, wide, high, sprite, color.ToRgba32());
        }
    }

    /// <summary>Returns the direction in which a particle moves within the plane of the pictures, in radians.</summary>
    private static float GetMovementAngle(Vector3 velocity, in Matrix4x4 toWorld, Vector3 right, Vector3 up)
    {
        // TransformNormal leaves out the translation, because a velocity is a direction. Movement
        // along right gives 0, along up a quarter turn.
        var direction = Vector3.TransformNormal(velocity, toWorld);
        return MathF.Atan2(Vector3.Dot(direction, up), Vector3.Dot(direction, right));
    }

    private static void Fill(Span<Vertex> quad, Vector3 corner, Vector3 wide, Vector3 high, Sprite sprite, uint rgba)
    {
        var (from, to) = (sprite.UvTopLeft, sprite.UvBottomRight);
        // The corners run from bottom left through top left and top right to bottom right, and the
        // texture coordinates must follow the same order.
        quad[0] = new Vertex(corner, new Vector2(from.X, to.Y), rgba);
        quad[1] = new Vertex(corner + high, from, rgba);
        quad[2] = new Vertex(corner + high + wide, new Vector2(to.X, from.Y), rgba);
        quad[3] = new Vertex(corner + wide, to, rgba);
    }
}
