/*
 * Checks widget geometry, sizing, colours, sliders and copying in a scene that ToolkitScene
 * supplies. A test adds widgets, sets their properties and then either reads the result directly
 * or calls World.Step first, because drawing and anchored layout are checked only after a step.
 * What was drawn is read with ColorAt, where null stands for nothing visible at that point. The
 * sprite tests share one static atlas, which they only read.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class WidgetTests : ToolkitScene
{
    /// <summary>
    /// The natural size of a sprite is its pixel size divided by PixelsPerUnit: "gold" gives 40/2
    /// by 20/2 = 20 by 10, and "gem" stays 30 by 30. The sizes expected below rest on these
    /// numbers.
    /// </summary>
    private static readonly SpriteAtlas Atlas = new("Icons",
    [
        new Sprite("gold", new Texture("Page", 64, 64), 0, 0, 40, 20) { PixelsPerUnit = 2 },
        new Sprite("gem", new Texture("Page", 64, 64), 0, 0, 30, 30) { PixelsPerUnit = 1 },
    ]);

    /// <summary>
    /// The two numbers are the offset from the pivot to the bottom left corner of a widget of 200
    /// by 50. With Center that is half the size, (-100, -25); with TopLeft the widget hangs below
    /// its position, so only the height is subtracted.
    /// </summary>
    [Theory]
    [InlineData(Pivot.TopLeft, 0, -50)]
    [InlineData(Pivot.Top, -100, -50)]
    [InlineData(Pivot.Right, -200, -25)]
    [InlineData(Pivot.Center, -100, -25)]
    [InlineData(Pivot.BottomLeft, 0, 0)]
    [InlineData(Pivot.BottomRight, -200, 0)]
    public void WorldCorners_are_clockwise_from_the_bottom_left_and_respect_the_pivot(Pivot pivot, float left, float bottom)
    {
        var widget = Add<Widget>();
        (widget.Pivot, widget.Size) = (pivot, new Vector2(200, 50));
        widget.Transform.LocalPosition = new Vector3(10, 20, 0);

        // The screen is 720 units high in the UI and 2 units high in the world.
        const float unit = 2f / 720;
        // Bottom left corner in UI units. For Center it is (10 - 100, 20 - 25) = (-90, -5), which
        // is -0.25 in the world horizontally, as one unit is 1/360.
        var low = new Vector3(10 + left, 20 + bottom, 0);
        var corners = widget.WorldCorners;
        AssertNear(low * unit, corners[0]);
        AssertNear((low + new Vector3(0, 50, 0)) * unit, corners[1]);
        AssertNear((low + new Vector3(200, 50, 0)) * unit, corners[2]);
        AssertNear((low + new Vector3(200, 0, 0)) * unit, corners[3]);
        AssertNear((low + new Vector3(100, 25, 0)) * unit, widget.WorldCenter);
    }

    [Fact]
    public void The_thumb_of_a_slider_follows_its_bar_when_the_window_resizes()
    {
        var bar = Add<SpriteWidget>();
        bar.Size = new Vector2(100, 10);
        // At value 1 the thumb belongs at the right end of the bar. The anchors keep the bar 100
        // units inside both window edges, so that end is at 1280/2 - 100 = 540 and then at 800/2 -
        // 100 = 300. A thumb that still used the width of 100 set above would be at 50.
        var slider = Add<Slider>();
        (slider.Bar, slider.Thumb, slider.Value) = (bar, Add<Widget>().Transform, 1);
        var anchors = bar.SceneObject.AddComponent<EdgeAnchors>();
        (anchors.Left, anchors.Right) = (new AnchoredEdge(100), new AnchoredEdge(-100));
        foreach (var width in new[] { 1280, 800 })
        {
            Resize(width, 720);
            World.Step();
            World.Step();
            Assert.Equal(width / 2 - 100, slider.Thumb.LocalPosition.X, 0.1f);
        }
    }

    [Fact]
    public void Setting_SpriteName_updates_the_natural_size_and_accepts_unknown_names()
    {
        var icon = Add<SpriteWidget>(Panel);
        icon.Atlas = Atlas;
        // No size has been set yet, so the widget takes the natural size of the sprite.
        icon.SpriteName = "gold";
        Assert.Equal(new Vector2(20, 10), icon.Size);

        // An explicit size ends the automatic sizing: the next sprite changes only NaturalSize.
        icon.Size = new Vector2(90, 90);
        icon.SpriteName = "gem";
        Assert.Equal((new Vector2(90, 90), new Vector2(30, 30)), (icon.Size, icon.NaturalSize));
        World.Step();
        Assert.NotNull(ColorAt(0, 0));

        // Without a sprite there is no natural size to apply, so MakePixelPerfect must leave 90 by
        // 90 alone, and nothing may be drawn.
        foreach (var name in (string?[])["none", "", null])
        {
            icon.SpriteName = name;
            icon.MakePixelPerfect();
            World.Step();
            Assert.Equal((null, new Vector2(90, 90)), (ColorAt(0, 0), icon.Size));
        }
        // A sprite assigned directly must not block a later choice by name.
        icon.Sprite = Atlas.Find("gold");
        icon.SpriteName = "gem";
        Assert.Same(Atlas.Find("gem"), icon.Sprite);
    }

    [Fact]
    public void A_side_without_a_size_follows_the_picture_or_the_aspect()
    {
        var icon = Add<SpriteWidget>(Panel);
        // Only the width is fixed here, so the height still comes from "gold", which is 10. With
        // an aspect of 4 it becomes 60/4 = 15, and once the width follows the height, 30 * 4 =
        // 120.
        icon.Width = 60;
        (icon.Atlas, icon.SpriteName) = (Atlas, "gold");
        Assert.Equal(new Vector2(60, 10), icon.Size);
        icon.Aspect = 4;
        Assert.Equal(new Vector2(60, 15), icon.Size);
        (icon.WidthFollowsHeight, icon.Height) = (true, 30);
        Assert.Equal(new Vector2(120, 30), icon.Size);
    }

    [Fact]
    public void Widgets_have_the_expected_default_shaders_and_colours()
    {
        var (icon, picture, label) = (Add<SpriteWidget>(), Add<TextureWidget>(), Add<Label>());
        Assert.Equal("Unlit/Transparent Colored UI", icon.Shader);
        Assert.Equal("Unlit/Transparent Colored UI", picture.Shader);
        Assert.Equal("Unlit/Transparent Colored UI Text", label.Shader);
        Assert.Equal((Color.Neutral, Color.Neutral, Color.White), (icon.Color, picture.Color, label.Color));
    }

    [Fact]
    public void Destroying_the_texture_of_a_widget_hides_it()
    {
        var picture = AddColoredWidget(Panel, Color.White);
        World.Step();
        Assert.NotNull(ColorAt(0, 0));
        Scene.DestroyNow(picture.Texture);
        World.Step();
        Assert.Null(ColorAt(0, 0));
    }

    [Theory]
    [InlineData(0.25f, 0.25f)]
    [InlineData(7f, 1f)]
    [InlineData(-1f, 0f)]
    [InlineData(float.NaN, 0f)]
    [InlineData(float.PositiveInfinity, 1f)]
    public void A_slider_limits_its_value_to_the_range_from_0_to_1(float value, float shown)
    {
        var bar = Add<SpriteWidget>(Panel);
        (bar.Sprite, bar.Size) = (Atlas.Find("gem"), new Vector2(200, 20));
        var slider = Add<Slider>(Panel);
        var raised = new List<float>();
        slider.Changed += raised.Add;
        // Set while the slider has neither bar nor thumb: the event must be raised all the same,
        // and both parts must pick up the current value later.
        slider.Value = 0.5f;
        slider.Bar = bar;
        slider.Thumb = Add<Widget>(Panel).Transform;

        slider.Value = value;
        // The repeated assignment must not raise the event again. This needs a comparison with the
        // limited value: 7 differs from the stored 1, and NaN differs even from itself.
        slider.Value = value;
        World.Step();

        Assert.Equal([0.5f, shown], raised);
        // The bar is 200 wide and centred, so 0.25 puts the thumb at 200 * 0.25 - 100 = -50. The
        // two points checked next lie just inside the ends of the bar: the left one is painted for
        // any value above 0, the right one only at 1.
        AssertNear(new Vector3(200 * shown - 100, 0, 0), slider.Thumb.LocalPosition);
        Assert.Equal(shown > 0, ColorAt(-99.5f, 0) != null);
        Assert.Equal(shown == 1, ColorAt(99, 0) != null);
    }

    [Fact]
    public void Alpha_of_panels_and_widgets_also_applies_to_their_children()
    {
        var frame = Add<Widget>(Panel);
        var paint = AddColoredWidget(frame, new Color(1, 0, 0, 0.8f));
        (Panel.Alpha, frame.Alpha) = (0.5f, 0.5f);
        World.Step();
        // The factors multiply along the hierarchy: 0.8 * 0.5 * 0.5 = 0.2.
        Assert.Equal(0.2f, ColorAt(0, 0)!.Value.A, 2);
        Assert.True(paint.IsVisible);

        Panel.Alpha = 0;
        World.Step();
        Assert.Null(ColorAt(0, 0));
        Assert.False(paint.IsVisible);
    }

    [Fact]
    public void A_copied_widget_keeps_its_appearance_and_its_automatic_size()
    {
        var label = Add<Label>(Panel);
        (label.Text, label.Color, label.FontSize) = ("兵", Color.Black, 30);
        var icon = Add<SpriteWidget>(label);
        (icon.Atlas, icon.SpriteName, icon.Shader) = (Atlas, "gold", "Unlit/Transparent Colored UI");

        var copy = Scene.Instantiate(label.SceneObject, Panel.Transform).GetComponent<Label>()!;
        var copiedIcon = copy.SceneObject.GetComponentInChildren<SpriteWidget>()!;

        Assert.Equal(("兵", Color.Black), (copy.Text, copy.Color));
        Assert.Equal("Unlit/Transparent Colored UI", copiedIcon.Shader);
        // Four equal characters must be four times as wide as one, which holds only if the copy
        // still derives its width from its text. The copied icon likewise takes the 30 by 30 of
        // its new sprite.
        var narrow = copy.Width;
        copy.Text = "兵兵兵兵";
        Assert.Equal(narrow * 4, copy.Width, 2);
        copiedIcon.SpriteName = "gem";
        Assert.Equal(new Vector2(30, 30), copiedIcon.Size);
    }
}
