/*
 * Checks the text engine at two levels: the vertex colours that a layout produces, and the pixels
 * that a software renderer paints. The colour test reads a layout's batches through
 * GetLetterColors and compares one hexadecimal string per letter. The other tests draw layouts on
 * a canvas of a known background colour, then query its painted bounds or single pixels. Text
 * sizes are in units, while canvas positions are in pixels with y growing downwards, so tests
 * convert with PixelsPerUnit where it is set.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TextPictureTests : IDisposable
{
    private static readonly Color NightColor = new(0.16f, 0.2f, 0.28f);

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so a case has a world of its
    /// own, which Dispose ends.
    /// </summary>
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <param name="expected">The colour of each displayed character. Invalid tags are displayed as text.</param>
    [Theory]
    [InlineData("a[ff0000]b[00ff00]c[-]d[-]e", "ffffff ff0000 00ff00 ff0000 ffffff")]
    [InlineData("[-][-]a[0000ff]b", "ffffff 0000ff")]
    [InlineData("[0000FF80]a[-]b", "0000ff80 ffffff")]
    [InlineData("[ff000]a", "ffffff ffffff ffffff ffffff ffffff ffffff ffffff ffffff")]
    public void Closing_a_colour_tag_restores_the_previous_colour(string text, string expected)
    {
        // The fourth case has only five digits in its brackets, so all eight characters of
        // "[ff000]a" become letters in the default white. In the second case, surplus closing tags
        // leave the base colour in place.
        var layout = new TextLayout { Text = text };
        Assert.Equal(expected, string.Join(' ', GetLetterColors(layout)));

        // Letters keep the colours of the markup even if the text is black.
        layout.Color = new Color(0, 0, 0);
        // Only the letters outside colour tags show the base colour, so only "ffffff" becomes
        // "000000" in the expected list.
        Assert.Equal(expected.Replace("ffffff", "000000"), string.Join(' ', GetLetterColors(layout)));

        // The alpha of the base colour also applies to letters with a colour of their own, so
        // transparent text hides the marked-up letters too.
        layout.Color = new Color(1, 1, 1, 0);
        Assert.All(GetLetterColors(layout), c => Assert.EndsWith("00", c));
    }

    [Fact]
    public void Letters_are_drawn_within_the_measured_area()
    {
        // The size is measured in units, but the bounds are in pixels. At scale 3, a font size of
        // 24 gives squares of 72 pixels, and the rim allowed between a glyph and its square is 72
        // * 0.14, about 10 pixels.
        foreach (var scale in new[] { 1, 1.5f, 3 })
        {
            var canvas = new SoftwareTextRenderer(300, 200, NightColor);
            var text = new TextLayout { Text = "国国国\n国国国", FontSize = 24, PixelsPerUnit = scale };
            canvas.Draw(text, 10, 20);

            // The character 国 nearly fills its square.
            var (left, top, right, bottom) = canvas.GetPaintedBounds();
            var (width, height, rim) = (text.Size.X * scale, text.Size.Y * scale, 24 * scale * 0.14f);
            Assert.InRange(left, 10, 10 + rim);
            Assert.InRange(top, 20, 20 + rim);
            Assert.InRange(right, 10 + width - rim, 10 + width);
            Assert.InRange(bottom, 20 + height - rim, 20 + height);
        }
    }

    [Fact]
    public void Outline_and_shadow_lie_under_all_letters()
    {
        var canvas = new SoftwareTextRenderer(120, 60, Color.White);
        var text = new TextLayout
        {
            Text = "■■", FontSize = 40, Color = new Color(1, 0, 0), OutlineWidth = 4, OutlineColor = new Color(0, 1, 0),
            ShadowColor = new Color(0, 0, 1), ShadowOffset = new Vector2(6, -6),
        };
        canvas.Draw(text, 10, 10);
        var (left, top, right, bottom) = canvas.GetPaintedBounds();

        // The shadow offset of -6 points down and lengthens the painted area by 6 pixels at the
        // bottom. Subtracting them gives the middle row of the letters themselves.
        var middle = (top + bottom - 6) / 2;
        // From the left edge, the outline takes 4 pixels, so 2 pixels in is outline and 6 is
        // letter. At the right edge, the shadow sticks out 6 pixels beyond the outline, so 2
        // pixels in is shadow.
        Assert.Equal(text.OutlineColor, canvas.ColorAt(left + 2, middle));
        Assert.Equal(text.Color, canvas.ColorAt(left + 6, middle));
        Assert.Equal(text.ShadowColor, canvas.ColorAt(right - 2, middle));
        // The first letter must not be covered by its own shadow.
        Assert.Equal(text.Color, canvas.ColorAt(10 + 33, middle));
    }

    [Fact]
    public void Text_samples_stay_inside_their_picture()
    {
        var canvas = new SoftwareTextRenderer(900, 560, NightColor);
        var y = 10f;
        foreach (var size in new[] { 12, 14, 16, 20, 24, 32, 40 })
        {
            canvas.Draw(new TextLayout { Text = $"{size}px トヴァリ戦記、城を築け！ Castle 1,234", FontSize = size }, 20, y);
            // The line pitch is 1.3 times the font size, rounded up to whole pixels: the line of
            // size 12 takes 16 pixels, so the next begins at y = 26.
            y += MathF.Ceiling(size * 1.3f);
        }

        canvas.Draw(new TextLayout
        {
            Text = "[ffd840]攻撃[-]開始 Lv.25 [b]太字[/b] [i]斜体[/i]", FontSize = 28,
            OutlineWidth = 2, OutlineColor = new Color(0.3f, 0.1f, 0), ShadowColor = new Color(0, 0, 0, 0.5f), ShadowOffset = new Vector2(2, -2),
        }, 20, 240);
        canvas.Draw(new TextLayout
        {
            Text = "戦記トヴァリ", Font = new Font(Font.SerifFamilies), Bold = true, FontSize = 64, OutlineWidth = 3,
            GradientTop = new Color(1, 1, 0.8f), GradientBottom = new Color(0.95f, 0.6f, 0.1f),
            ShadowColor = new Color(0, 0, 0, 0.6f), ShadowOffset = new Vector2(3, -4),
        }, 20, 280);
        canvas.Draw(new TextLayout { Text = "小さな縁取り 16px Lv.3", FontSize = 16, OutlineWidth = 1 }, 500, 245);
        canvas.Draw(new TextLayout { Text = "H[sub]2[/sub]O m[sup]2[/sup] [u]下線 under[/u] [s]取消[/s] [ff8080]赤[80ff80]緑[-]赤[-]白", FontSize = 22 }, 460, 280);

        var prices = new TextLayout { Font = PictureFont.Read(), FontSize = 26, Text = "d12,300  a[d31631]800[-]  e5  s3 攻撃力", OutlineWidth = 1.5f };
        canvas.Draw(prices, 460, 320);

        const string Story = "「敵の城を攻めるには、まず兵を集めよ。」と将軍は言った。城壁（じょうへき）の高さは１２３メートル、Tovari Castleの門はかたく閉ざされている……";
        // One story is laid out three times at a width of 300: without a height, shrunk into a
        // height of 70, and clipped at a height of 60.
        canvas.Draw(new TextLayout { Text = Story, FontSize = 22, Width = 300 }, 20, 376);
        canvas.Draw(new TextLayout { Text = Story, FontSize = 30, Width = 300, Height = 70, Overflow = TextOverflow.Shrink }, 360, 380);
        canvas.Draw(new TextLayout { Text = Story, FontSize = 22, Width = 300, Height = 60, Overflow = TextOverflow.Clip, Alignment = Pivot.Center }, 360, 480);
        // The picture is saved before the assertion, so that it can be looked at when the check of
        // the bounds fails.
        canvas.Save("text.png");

        var (left, top, right, bottom) = canvas.GetPaintedBounds();
        // The leftmost texts start at x = 20, which leaves 4 pixels for outlines. On the right and
        // at the bottom, the paint must end before the last pixels of the 900 × 560 picture.
        Assert.True(left >= 16 && top >= 10 && right < 899 && bottom < 559, $"a text is drawn outside its area: the painted pixels reach from {left}, {top} to {right}, {bottom}");
    }

    /// <summary>Returns the colour of each letter as hexadecimal RGB, or RGBA if it isn't opaque.</summary>
    private static IEnumerable<string> GetLetterColors(TextLayout layout)
    {
        var colors = new List<string>();
        foreach (var batch in layout.Batches)
        {
            for (var i = 0; i < batch.Vertices.Length; i += 4)
            {
                var bytes = BitConverter.GetBytes(batch.Vertices[i].Rgba);
                // The fourth byte is alpha. It is left out when it is 255, so opaque red reads
                // "ff0000" and half-transparent blue "0000ff80".
                colors.Add(Convert.ToHexStringLower(bytes, 0, bytes[3] == 255 ? 3 : 4));
            }
        }
        return colors;
    }
}
