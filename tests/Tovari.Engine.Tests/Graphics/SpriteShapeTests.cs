/*
 * Checks the quads that SpriteShapes generates for simple, sliced, tiled and filled sprites,
 * without a world or a graphics device. Each test lets one of its methods append corners to an
 * empty Quads and then compares positions, texture coordinates or counts. Corners come in groups
 * of four, in which the first and the third lie diagonally opposite.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class SpriteShapeTests
{
    /// <summary>
    /// The sprite covers x from 10 to 30 on a page 40 wide, so its u runs from 0.25 to 0.75. A
    /// wrong offset on the page would show up in the cropping test.
    /// </summary>
    private static readonly Sprite FramedSprite = new("Framed", new Texture("Page", 40, 20), 10, 0, 20, 20) { Border = new Vector4(5, 5, 5, 5) };

    /// <summary>
    /// Slicing gives 3 × 3 quads. At a width of 10 the two borders of 5 use up everything, so the
    /// middle column disappears and 2 × 3 remain. Tiling a width of 50 takes pieces of 20, 20 and
    /// 10.
    /// </summary>
    [Theory]
    [InlineData(SpriteMode.Simple, 40, 40, 1)]
    [InlineData(SpriteMode.Sliced, 40, 40, 9)]
    [InlineData(SpriteMode.Sliced, 10, 40, 6)]
    [InlineData(SpriteMode.Tiled, 50, 20, 3)]
    [InlineData(SpriteMode.Filled, 40, 40, 1)]
    public void Every_sprite_mode_fills_its_whole_rectangle(SpriteMode mode, float width, float height, int quads)
    {
        var shape = new Quads();
        var area = new SpriteArea(FramedSprite, Vector2.Zero, new Vector2(width, height), 0);
        Build(shape, mode, area);
        Assert.Equal(quads * 4, shape.VertexCount);
        Assert.Equal(width, shape.Corners.ToArray().Max(c => c.Position.X), 0.001f);
        Assert.Equal(height, shape.Corners.ToArray().Max(c => c.Position.Y), 0.001f);
        // The maximum edges alone would miss holes. A gap lowers this sum of quad areas and an
        // overlap raises it.
        var covered = shape.Corners.ToArray().Chunk(4).Sum(q => (q[2].Position.X - q[0].Position.X) * (q[2].Position.Y - q[0].Position.Y));
        Assert.Equal(width * height, covered, 0.01f);
    }

    [Fact]
    public void Sliced_borders_keep_their_size_unless_the_rectangle_is_too_small()
    {
        // At a width of 6, the borders need 5 + 5 = 10 and shrink by 6 / 10 to 3 each, which
        // leaves no middle.
        Assert.Equal([0, 5, 35, 40], GetColumnEdges(40));
        Assert.Equal([0, 3, 6], GetColumnEdges(6));
        // If the height is too small for the borders, they also become narrower, so that corners stay round.
        Assert.Equal([0, 3, 37, 40], GetColumnEdges(40, height: 6));
    }

    /// <summary>
    /// A quarter of the width of 40 is 10, and a quarter of the u range of 0.5 is 0.125, added at
    /// the left or taken from the right end. The amount 7 acts like 1.
    /// </summary>
    [Theory]
    [InlineData(0.25f, SpriteFill.FromLeft, 0, 10, 0.25f, 0.375f)]
    [InlineData(0.25f, SpriteFill.FromRight, 30, 40, 0.625f, 0.75f)]
    [InlineData(7f, SpriteFill.FromLeft, 0, 40, 0.25f, 0.75f)]
    public void A_partly_filled_sprite_crops_its_texture(float amount, SpriteFill side, float left, float right, float uvLeft, float uvRight)
    {
        var shape = new Quads();
        SpriteShapes.AddFilled(shape, new SpriteArea(FramedSprite, Vector2.Zero, new Vector2(40), 0), side, amount);
        Assert.Equal((left, right), (shape.Corners[0].Position.X, shape.Corners[2].Position.X));
        Assert.Equal((uvLeft, uvRight), (shape.Corners[0].Uv.X, shape.Corners[2].Uv.X));
    }

    [Fact]
    public void A_filled_sprite_with_a_NaN_amount_is_empty()
    {
        // Comparisons with NaN are false, so limiting the amount to a range from 0 to 1 doesn't
        // catch it.
        var shape = new Quads();
        SpriteShapes.AddFilled(shape, new SpriteArea(FramedSprite, Vector2.Zero, new Vector2(40), 0), SpriteFill.FromLeft, float.NaN);
        Assert.Equal(0, shape.VertexCount);
    }

    private static float[] GetColumnEdges(float width, float height = 40)
    {
        var shape = new Quads();
        SpriteShapes.AddSliced(shape, new SpriteArea(FramedSprite, Vector2.Zero, new Vector2(width, height), 0), 1);
        // Neighbouring quads repeat their shared edges, so the 36 corners of nine quads reduce to
        // four x values.
        return [.. shape.Corners.ToArray().Select(c => c.Position.X).Distinct().Order()];
    }

    private static void Build(Quads to, SpriteMode mode, SpriteArea area)
    {
        if (mode == SpriteMode.Simple)
            SpriteShapes.AddSimple(to, area);
        else if (mode == SpriteMode.Sliced)
            SpriteShapes.AddSliced(to, area, 1);
        else if (mode == SpriteMode.Tiled)
            SpriteShapes.AddTiled(to, area, 1);
        else
            SpriteShapes.AddFilled(to, area, SpriteFill.FromLeft, 1);
    }
}
