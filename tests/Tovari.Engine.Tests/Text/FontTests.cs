/*
 * Tests how fonts choose glyphs and pictures, how font descriptions are parsed, and how the glyph
 * atlas and TextLayout use memory. Reading Batches makes a layout prepare its quads, so loops read
 * it even if they need no result. SoftwareTextRenderer turns the quads into pixels that can be
 * compared. The atlas belongs to the World, which must exist during a test and is disposed after
 * it.
 */
namespace Tovari.Engine.Tests;

public sealed class FontTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Pictures_in_text_keep_their_colours_unless_they_are_tinted()
    {
        var canvas = new SoftwareTextRenderer(100, 40, Color.White);
        var text = new TextLayout { Font = PictureFont.Read(), FontSize = 32, Color = new Color(0, 0, 1), Text = "d■s" };
        canvas.Draw(text, 0, 4);

        // The coin's advance of 34 is scaled by 1.1 to 37.4. The square and the star take 32 each,
        // 101.4 in all.
        Assert.Equal(34 * 1.1f + 32 + 32, text.Size.X, 0.01);
        Assert.Equal(PictureFont.Gold.ToRgba32(), canvas.ColorAt(16, 20).ToRgba32());
        // The square is an ordinary letter from 37.4 to 69.4, so x = 53 hits its middle, and 85
        // hits that of the star. Both take the text colour, the star because it is marked as
        // tinted.
        Assert.Equal(text.Color, canvas.ColorAt(53, 20));
        Assert.Equal(text.Color, canvas.ColorAt(85, 20));
    }

    [Theory]
    [InlineData("d coin\nx", "line 2: Expected a value after \"x\"")]
    [InlineData("d banana", "line 1: There is no picture banana")]
    [InlineData("size large", "line 1: Expected a number after \"size\"")]
    [InlineData("d coin offset 3", "line 1: Expected a number after \"3\"")]
    [InlineData("coin d", "line 1: coin is neither a single character nor one of the words \"letters\" and \"size\"")]
    public void Mistakes_in_a_font_description_are_reported_with_their_line(string description, string message)
        => Assert.Equal(message, Assert.Throws<FormatException>(() => Font.Parse(description, PictureFont.CreateSpriteLookup())).Message);

    [Fact]
    public void Characters_missing_in_a_font_are_taken_from_another_font()
    {
        // Without this font installed the test ends here and passes without checking anything.
        if (InstalledFonts.Find("DejaVu Sans", false) is not { } latin)
            return;
        var font = new Font(["DejaVu Sans"]);
        Assert.Equal(latin, font.GetGlyph('A', false).Face);
        var kanji = font.GetGlyph('城', false);
        Assert.NotEqual(latin, kanji.Face);
        Assert.NotEqual(0, kanji.Id);
        Assert.False(kanji.Face.IsBold);
        // A character that no font has gets the glyph for missing characters, not an error.
        Assert.Equal(0, font.GetGlyph(0x10FFFD, false).Id);
    }

    [Fact]
    public void Glyph_pages_stay_limited_and_unchanged_text_survives_their_removal()
    {
        var resting = new TextLayout { Text = "城を築け", FontSize = 24 };
        // Drawn before the atlas comes under pressure, as the reference for the last assertion.
        var before = Draw(resting);
        var atlas = world.Module<GlyphAtlas>();
        var growing = new TextLayout { Text = "攻撃開始！" };
        // About 1330 sizes of five characters would be more than 6000 glyphs if each size had its
        // own, yet two pages have to suffice.
        for (var size = 20f; size < 60; size += 0.03f)
        {
            growing.FontSize = size;
            Assert.False(growing.Batches.IsEmpty);
        }
        Assert.InRange(atlas.PageCount, 1, 2);

        var large = new TextLayout { FontSize = 250 };
        for (var i = 0; i < 400; i++)
        {
            // Each new character gets a frame of its own, so pages that earlier frames used can be
            // dropped. The 400 large glyphs must not push the atlas beyond 9 pages.
            world.Step(1);
            large.Text = ((char)('一' + i)).ToString();
            Assert.False(large.Batches.IsEmpty);
        }
        Assert.InRange(atlas.PageCount, 8, 9);
        Assert.True(atlas.Generation > 0);
        // The text was never set again, so the layout itself has to notice that its glyphs may be
        // gone and fetch them anew.
        Assert.Equal(before, Draw(resting));
    }

    [Fact]
    public void A_label_that_changes_every_frame_allocates_nothing()
    {
        string[] texts = ["残り 12:34 [ff0000]急げ[-]", "残り 12:33 [ff0000]急げ[-]", "城を築け、敵が来る前に"];
        var layout = new TextLayout { Width = 100, Height = 40, Overflow = TextOverflow.Shrink, OutlineWidth = 1 };
        // Measures only inside its own loop and on the current thread, so the LINQ calls around it
        // don't count. The texts are created beforehand for the same reason.
        long Change(int times)
        {
            var start = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < times; i++)
            {
                layout.Text = texts[i % texts.Length];
                layout.Color = new Color(1, 1, i % 2);
                _ = layout.Batches;
            }
            return GC.GetAllocatedBytesForCurrentThread() - start;
        }
        // Warms up first: 30 rounds go through the six pairs of text and colour five times, so
        // buffers have grown and code has been compiled before measuring.
        Change(30);
        // The best of several runs, because the runtime itself may allocate occasionally.
        Assert.Equal(0, Enumerable.Range(0, 5).Min(_ => Change(300)));
    }

    /// <summary>
    /// Lists the 100 by 30 pixels row by row, so that Assert.Equal compares pictures by content;
    /// entry 250 is the pixel at x = 50, y = 2.
    /// </summary>
    private static Color[] Draw(TextLayout text)
    {
        var canvas = new SoftwareTextRenderer(100, 30, Color.Black);
        canvas.Draw(text, 0, 0);
        return Enumerable.Range(0, 3000).Select(i => canvas.ColorAt(i % 100, i / 100)).ToArray();
    }
}
