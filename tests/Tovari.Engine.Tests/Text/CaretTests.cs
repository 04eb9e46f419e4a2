/*
 * Tests the conversion between text indices, caret positions and points in a TextLayout, and the
 * search for links. The origin is the top left corner of the text unless a pivot is set, and y
 * points upwards, so lower lines have smaller values.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class CaretTests
{
    /// <summary>"𠮷" takes two UTF-16 units. The caret is never between them.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 20, 0)]
    [InlineData(3, 40, 0)]
    [InlineData(4, 0, -24)]
    [InlineData(6, 40, -24)]
    [InlineData(7, 60, -24)]
    public void Caret_positions_and_text_indices_convert_both_ways(int index, float x, float drop)
    {
        // The line break has index 3, so the second line starts at 4 and lies 24 units lower.
        // Index 2 is left out because it would split the surrogate pair.
        var layout = new TextLayout { FontSize = 20, Text = "大𠮷\n城を築", Markup = false };
        var caret = layout.GetCaretPosition(index);

        Assert.Equal(new Vector2(x, -20 + drop), Vector2.Round(caret));
        // Three units to either side of the caret is less than half a letter, so both points must
        // lead back to the same index. Adding 8 moves the point up into the line.
        Assert.Equal(index, layout.FindIndexAt(caret + new Vector2(3, 8)));
        Assert.Equal(index, layout.FindIndexAt(caret + new Vector2(-3, 8)));
    }

    [Fact]
    public void Clicks_outside_the_text_find_the_nearest_start_or_end()
    {
        var layout = new TextLayout { FontSize = 20, Width = 60, Text = "城を築いて待つ\n" };
        Assert.Equal(0, layout.FindIndexAt(new Vector2(-100, 100)));
        // Seven letters and the line break make 8, the end of the text.
        Assert.Equal(8, layout.FindIndexAt(new Vector2(500, -500)));
        // A click to the right of a wrapped line must not move the caret to the next line.
        Assert.Equal(layout.Lines[0].Bottom, layout.GetCaretPosition(layout.FindIndexAt(new Vector2(500, -10))).Y);
        Assert.Equal(0, new TextLayout().FindIndexAt(Vector2.Zero));
        Assert.Equal(new Vector2(0, -20), new TextLayout().GetCaretPosition(0));
        Assert.Equal(new Vector2(0, -10), new TextLayout { Pivot = Pivot.Left }.GetCaretPosition(0));
    }

    [Theory]
    [InlineData(10, -10, null)]
    [InlineData(30, -10, "https://example.com/news?id=3")]
    [InlineData(10, -34, "https://example.com/news?id=3")]
    [InlineData(30, -34, null)]
    [InlineData(30, 5, null)]
    public void A_link_is_found_on_every_line_it_covers(float x, float y, string? address)
    {
        // Two letters fit into a width of 40, so the link covers the second letter of line one and
        // the first of line two.
        var layout = new TextLayout { FontSize = 20, Width = 40, Text = "見[url=https://example.com/news?id=3]知ら[/url]せ" };
        Assert.Equal(address, layout.FindLinkAt(new Vector2(x, y)));
    }
}
