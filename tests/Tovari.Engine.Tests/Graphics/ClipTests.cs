/*
 * Checks that sprites are cut to the area of a Clip, by measuring the geometry that reaches the
 * device. Each test sets a clip's rectangle with a matrix, gives it to a 4 × 4 sprite, steps the
 * world once and then reads the corners. Rotated clips are judged by area, nested ones by bounding
 * box and texture coordinates.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class ClipTests
{
    /// <summary>The expected area is the visible part of a 4 × 4 square around the origin.</summary>
    [Theory]
    [InlineData(0, 1, 3, 16)]
    [InlineData(0, 1, 1, 4)]
    [InlineData(45, 1, 1, 4)]
    [InlineData(30, 2, 1, 13.525f)]
    [InlineData(0, -1, 1, 4)]
    [InlineData(0, 0, 1, 0)]
    public void Sprites_are_clipped_at_the_edges_of_rotated_and_scaled_panels(float degrees, float scale, float halfPanelSize, float area)
    {
        using var scene = new SampleScene();
        var panel = new SceneObject("Panel").Transform;
        panel.LocalEulerAngles = new Vector3(0, 0, degrees);
        panel.LocalScale = new Vector3(scale, scale, 1);
        var sprite = scene.Add(1);
        sprite.Size = new Vector2(4, 4);
        sprite.Clip = new Clip();
        sprite.Clip.Set(panel.LocalToWorld, new Vector2(-halfPanelSize), new Vector2(halfPanelSize));
        scene.World.Step();
        // Turned by 30° and scaled to 4 × 4, the panel cuts a triangle of about 0.619 off each
        // corner of the sprite: 16 - 4 × 0.619 = 13.525. A mirrored panel must clip like a normal
        // one, and a panel scaled to 0 hides everything.
        Assert.Equal(area, GetArea(scene.Device.Corners), 0.01f);
    }

    [Fact]
    public void Nested_clips_crop_a_sprite_to_their_common_area()
    {
        using var scene = new SampleScene();
        var (outer, inner) = (new Clip(), new Clip());
        outer.Set(Matrix4x4.Identity, new Vector2(-1, -1), new Vector2(1, 1));
        // The inner area reaches from (-0.5, -0.5) to (1.5, 3) in the world. The outer one cuts it
        // at 1 on both axes.
        inner.Set(Matrix4x4.CreateTranslation(0.5f, 0, 0), new Vector2(-1, -0.5f), new Vector2(1, 3), outer);
        var sprite = scene.Add(1);
        sprite.Size = new Vector2(4, 4);
        sprite.Clip = inner;
        scene.World.Step();
        var (min, max) = scene.Device.BoundingBox;
        Assert.True(Vector2.Distance(min, new Vector2(-0.5f, -0.5f)) + Vector2.Distance(max, new Vector2(1, 1)) < 0.001f, $"The sprite covers {min} to {max}");
        // The texture is cropped, not scaled.
        var corner = scene.Device.Corners.MaxBy(c => c.Position.X + c.Position.Y);
        // The corner at (1, 1) is 3 of 4 units from the left and 1 of 4 from the top, where V
        // starts. A scaled texture would give (1, 0).
        Assert.True(Vector2.Distance(corner.Uv, new Vector2(0.75f, 0.25f)) < 0.001f, $"The upper right corner has the texture coordinates {corner.Uv}");
    }

    private static float GetArea(IEnumerable<Vertex> corners)
    {
        var area = 0f;
        foreach (var quad in corners.Chunk(4))
        {
            // The diagonal from corner 0 to corner 2 splits the quad into two triangles, each half
            // the length of a cross product. The length ignores the winding, so mirrored quads
            // count as positive.
            area += Vector3.Cross(quad[1].Position - quad[0].Position, quad[2].Position - quad[0].Position).Length() / 2;
            area += Vector3.Cross(quad[2].Position - quad[0].Position, quad[3].Position - quad[0].Position).Length() / 2;
        }
        return area;
    }
}
