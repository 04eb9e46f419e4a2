/*
 * Checks the size of labels, how they fit text into a given space, and the resolution at which
 * letters are drawn. The size must be right as soon as the text is set, whereas the resolution
 * follows from the cameras and scales and is therefore checked after stepping the world. At the
 * default window size, one unit of the interface equals one pixel, so a PixelsPerUnit of 1 means
 * full sharpness there.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class LabelTests : ToolkitScene
{
    [Fact]
    public void A_label_has_its_size_as_soon_as_its_text_is_set()
    {
        var label = Add<Label>(Panel);
        // An inactive label that is never stepped shows that the size is calculated without
        // drawing.
        label.SceneObject.SetActive(false);
        label.FontSize = 20;
        label.Text = "漢字";
        Assert.Equal(new Vector2(40, 20), label.Size);
        label.Text = "[d31631]漢字[-]かな\n字";
        // Tags take up no space. The longer line has four letters of 20 units, which makes 80, and
        // two lines with a gap of 4 make 44.
        Assert.Equal(new Vector2(80, 44), label.Size);
        label.Text = null;
        Assert.Equal(Vector2.Zero, label.Size);
    }

    [Fact]
    public void A_label_with_a_fixed_size_shrinks_its_text_to_fit()
    {
        var label = Add<Label>(Panel);
        (label.Size, label.Text) = (new Vector2(100, 30), "とても長い名前の城");
        Assert.Equal(new Vector2(100, 30), label.Size);
        Assert.True(label.NaturalSize.X <= 100 && label.NaturalSize.Y <= 30);

        label.Overflow = TextOverflow.ResizeHeight;
        // The width stays fixed in this mode, and the text gets its room by growing downwards past
        // the former 30 units.
        Assert.Equal(100, label.Width);
        Assert.True(label.Height > 30);
    }

    /// <summary>
    /// The odd size puts the centre of the screen on half a pixel, and the label's own position is
    /// fractional too, so letters are aligned only if they are rounded in screen pixels.
    /// </summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1601, 901)]
    public void Letters_are_aligned_to_whole_pixels_at_any_window_size(int width, int height)
    {
        Resize(width, height);
        var label = Add<Label>(Panel);
        label.Text = "城";
        label.Transform.LocalPosition = new Vector3(10.3f, 20.7f, 0);
        World.Step();
        World.Step();

        foreach (var corner in DrawnQuads.SelectMany(q => q))
        {
            Assert.Equal(MathF.Round(corner.Position.X), corner.Position.X, 0.01f);
            Assert.Equal(MathF.Round(corner.Position.Y), corner.Position.Y, 0.01f);
        }
        // A glyph covers as many pixels on the screen as in its texture.
        var quad = Assert.Single(DrawnQuads);
        // Corners 0 and 2 are opposite. Their distance in the texture, multiplied by the side of
        // the page, is the width in texels.
        Assert.Equal((quad[2].Uv.X - quad[0].Uv.X) * GlyphPage.Side, quad[2].Position.X - quad[0].Position.X, 0.01f);
    }

    [Fact]
    public void Cameras_that_do_not_show_a_label_do_not_affect_its_resolution()
    {
        var elsewhere = new SceneObject("Elsewhere").AddComponent<Camera>();
        (elsewhere.Depth, elsewhere.Size, elsewhere.Transform.Position) = (-1, 50, new Vector3(1000, 0, 0));
        var label = Add<Label>(Panel);
        label.Text = "城";
        World.Step();
        World.Step();
        Assert.Equal(1, label.Layout.PixelsPerUnit, 0.001f);
    }

    [Fact]
    public void Letters_change_resolution_only_after_their_window_stops_scaling()
    {
        var window = Add<Widget>(Panel);
        var label = Add<Label>(window);
        label.Text = "城";
        // Each scale differs from the one before, so the window counts as still moving and the
        // letters keep resolution 1. Only the next step, without a change, lets them take 0.5.
        foreach (var scale in (float[])[0.01f, 0.4f, 1.1f, 0.5f])
        {
            window.Transform.LocalScale = new Vector3(scale);
            World.Step();
            Assert.Equal(1, label.Layout.PixelsPerUnit, 0.001f);
        }
        World.Step();
        Assert.Equal(0.5f, label.Layout.PixelsPerUnit, 0.001f);

        // The label stays in the centre of the screen, but its letters need twice the resolution.
        Resize(2560, 1440);
        World.Step();
        World.Step();
        Assert.Equal(1, label.Layout.PixelsPerUnit, 0.001f);
    }

    [Fact]
    public void Letters_in_the_world_stay_sharp_while_the_camera_approaches()
    {
        var field = new SceneObject("Field").AddComponent<Panel>();
        var label = Add<Label>(field);
        label.Text = "城";
        // Growing the field stands in for an approaching camera. Unlike in a window, the
        // resolution must follow during the movement: it may lag by up to 20 percent but not
        // exceed what is needed. At a scale of 0.8, it lies between 0.64 and 0.8.
        for (var scale = 0.5f; scale < 1; scale += 0.03f)
        {
            field.Transform.LocalScale = Root.Transform.LocalScale * scale;
            World.Step();
            Assert.InRange(label.Layout.PixelsPerUnit, 0.8f * scale, scale + 0.001f);
        }
    }
}
