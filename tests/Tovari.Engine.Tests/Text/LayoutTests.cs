/*
 * Tests how TextLayout measures text, breaks it into lines and fits it into a box. The tests set
 * properties, read Size or Lines, and rely on the layout being up to date at that moment.
 * Full-width letters are as wide as the font size, so at size 20 limits and widths can be counted
 * in letters. JoinLines shows the breaks as bars, and MeasureWidth compares texts where the exact
 * width doesn't matter.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class LayoutTests
{
    /// <summary>The width is a number of full-width letters.</summary>
    [Theory]
    [InlineData(null, 0, 0)]
    [InlineData("", 0, 0)]
    [InlineData("城を築け", 4, 1)]
    [InlineData("城を\n築け！", 3, 2)]
    [InlineData("城を\r\n築け！", 3, 2)]
    [InlineData("　城　", 3, 1)]
    [InlineData("城\n", 1, 2)]
    [InlineData("[b]城[/b]を[ff0000]築け[-]", 4, 1)]
    [InlineData("𠮷野", 2, 1)]
    [InlineData("城\uFE00を\u200B築け\u0007", 4, 1)]
    [InlineData("葛\U000E0100城", 2, 1)]
    public void A_text_is_measured_as_soon_as_it_is_set(string? text, int width, int lines)
    {
        var layout = new TextLayout { FontSize = 20, LineSpacing = 1.5f, Text = "前のもっと長いテキスト" };
        // The eleven letters are measured first, so a layout that kept its old size after the
        // change of text would fail below.
        Assert.Equal(220, layout.Size.X, 0.01);

        layout.Text = text;
        Assert.Equal(width * 20, layout.Size.X, 0.01);
        // The first line counts 20 and each further one 20 * 1.5 = 30, so two lines give 50. A
        // trailing line break opens a second line, while null and empty text have no height at
        // all.
        Assert.Equal(lines == 0 ? 0 : 20 + (lines - 1) * 30, layout.Size.Y, 0.01);
    }

    [Fact]
    public void Spaces_invalid_characters_and_brackets_that_are_not_tags_have_a_width()
    {
        Assert.True(MeasureWidth(" -") > MeasureWidth("-"));
        Assert.True(MeasureWidth("a  b") > MeasureWidth("a b"));
        // Half of a surrogate pair is no valid character, but it still has to take up space.
        Assert.True(MeasureWidth("\uD842城") > MeasureWidth("城"));
        Assert.True(MeasureWidth("[作戦Lv5]") > MeasureWidth("作戦Lv5"));
        // Without markup the tag is plain text, as wide as the same letter in round brackets; the
        // widths are compared to one decimal place.
        Assert.Equal(MeasureWidth("(b)城", markup: false), MeasureWidth("[b]城", markup: false), 1);
    }

    [Theory]
    [InlineData("城")]
    [InlineData("[")]
    [InlineData("[b]")]
    [InlineData("\n")]
    public void Layout_of_a_text_with_millions_of_characters_is_limited_and_fast(string part)
    {
        // Dividing by the length keeps the total near two million characters for each part: "[b]"
        // is repeated 666,666 times.
        var layout = new TextLayout { Width = 400, Height = 300, Overflow = TextOverflow.Shrink, Text = string.Concat(Enumerable.Repeat(part, 2_000_000 / part.Length)) };
        // Started after the text has been built and assigned, and measured in CPU time of this
        // thread, so other work on the machine hardly disturbs the limit.
        var start = CpuClock.ThreadMilliseconds;
        Assert.InRange(layout.Lines.Count, 1, 20_001);
        Assert.InRange(CpuClock.ThreadMilliseconds - start, 0, 1000);
    }

    /// <summary>The limit is a number of full-width letters.</summary>
    [Theory]
    [InlineData(4, "兵を集めて城へ", "兵を|集めて|城へ")]
    [InlineData(4, "城築いた、敵へ", "城築い|た、敵へ")]
    [InlineData(4, "敵は「城」へ", "敵は|「城」へ")]
    [InlineData(4, "いまはちょっと", "いまは|ちょっと")]
    [InlineData(4, "もう終り……だ", "もう|終り……|だ")]
    [InlineData(3, "城 castle は", "城 |castle |は")]
    [InlineData(4, "価格は１２３", "価格は|１２３")]
    [InlineData(4, "城を築け　敵", "城を築け　|敵")]
    [InlineData(4, "　城を築け", "　城を|築け")]
    [InlineData(4, "城を\n\n築け", "城を||築け")]
    [InlineData(2, "ABCDEFGH", "ABC|DEF|GH")]
    [InlineData(4, "castles城", "castles|城")]
    [InlineData(4, "[ff0000]兵を[-]集めて城へ", "兵を[-]|集めて|城へ")]
    public void Lines_break_by_the_rules_of_Japanese(int limit, string text, string expected)
    {
        var layout = new TextLayout { FontSize = 20, Width = limit * 20, Text = text };
        // Closing marks and small kana don't start a line, opening brackets don't end one, and
        // numbers and words stay whole. Only a word longer than the line, like ABCDEFGH, is split.
        Assert.Equal(expected, JoinLines(layout));
        Assert.All(layout.Lines, l => Assert.InRange(l.Width, 0, limit * 20 + 0.1f));
    }

    /// <summary>
    /// A line may end well before the limit to keep a phrase whole: the first case breaks after 7
    /// of 10 letters. Without a suitable place the line is filled, as in the last case, which
    /// breaks after exactly 8.
    /// </summary>
    [Theory]
    [InlineData(10, "集めた品は全てストレージに入ります", "集めた品は全て|ストレージに入ります")]
    [InlineData(14, "戦いで集めた品は全てストレージに入ります", "戦いで集めた品は全て|ストレージに入ります")]
    [InlineData(12, "遠くの村から新しい建築資材が届く", "遠くの村から新しい|建築資材が届く")]
    [InlineData(12, "城の改良が終わり、金庫も広くなった", "城の改良が終わり、金庫も|広くなった")]
    [InlineData(12, "城の改良が終わった。金庫も広くなる", "城の改良が終わった。|金庫も広くなる")]
    [InlineData(10, "次に建てるものは「弓兵矢倉」です", "次に建てるものは|「弓兵矢倉」です")]
    [InlineData(10, "兵を集める場所は城下町広場の前です", "兵を集める場所は|城下町広場の前です")]
    [InlineData(23, "インターネット接続を確認して、もう一度お試しください。", "インターネット接続を確認して、|もう一度お試しください。")]
    [InlineData(22, "ストレージ残量を確認してもう一度お試しください。", "ストレージ残量を確認してもう一度|お試しください。")]
    [InlineData(17, "セーブデータの保存先が見つかりません。", "セーブデータの保存先が|見つかりません。")]
    [InlineData(12, "傷ついた味方をいやす衛生兵。", "傷ついた味方をいやす|衛生兵。")]
    [InlineData(23, "※所持上限に達したため一部受け取れませんでした。", "※所持上限に達したため|一部受け取れませんでした。")]
    [InlineData(23, "それは、お礼を……「お茶、おいしかったです」と。", "それは、お礼を……「お茶、|おいしかったです」と。")]
    [InlineData(18, "手前の施設からこわして、士気をためましょう。", "手前の施設からこわして、|士気をためましょう。")]
    [InlineData(15, "施設をこわすのをいそがないでください。", "施設をこわすのを|いそがないでください。")]
    [InlineData(8, "もう探しています。", "もう探してい|ます。")]
    [InlineData(8, "スーパーストレージサービス", "スーパーストレー|ジサービス")]
    public void Lines_preferably_break_between_phrases(int limit, string text, string expected)
        => Assert.Equal(expected, JoinLines(new TextLayout { FontSize = 20, Width = limit * 20, Text = text }));

    [Fact]
    public void Lines_break_inside_phrases_if_MaxLines_would_be_exceeded_otherwise()
    {
        // The text has 24 letters and a line holds 12. Breaking between phrases takes 8 + 11 + 5
        // letters on three lines.
        var layout = new TextLayout { FontSize = 20, Width = 240, Text = "集めた品を今すぐストレージへ運ぶため、馬を呼ぶよ" };
        Assert.Equal("集めた品を今すぐ|ストレージへ運ぶため、|馬を呼ぶよ", JoinLines(layout));
        // Two lines can hold 24 letters only if both are completely full, so the break has to fall
        // inside a word.
        layout.MaxLines = 2;
        Assert.Equal("集めた品を今すぐストレー|ジへ運ぶため、馬を呼ぶよ", JoinLines(layout));
    }

    [Theory]
    [InlineData(TextOverflow.Shrink, 0, 100, 50, 2)]
    [InlineData(TextOverflow.Shrink, 1, 100, 50, 1)]
    [InlineData(TextOverflow.Clip, 0, 100, 50, 2)]
    [InlineData(TextOverflow.Resize, 0, 100, 68, 3)]
    [InlineData(TextOverflow.Resize, 2, 100, 44, 2)]
    [InlineData(TextOverflow.ResizeHeight, 0, 110, 68, 3)]
    public void Overflowing_text_shrinks_is_clipped_or_enlarges_its_box(TextOverflow overflow, int maxLines, float width, float height, int lines)
    {
        // Twelve letters make three lines of at most five, which need 20 + 2 * 24 = 68 units of
        // height. Clip keeps the two lines that fit into 50, and Resize ignores the 50 and grows
        // to 68, or to 44 with two lines.
        var layout = new TextLayout { FontSize = 20, Text = "一二三四五六七八九十一二", Overflow = overflow, MaxLines = maxLines, Height = 50 };
        // Five letters fill 100, so a box of 110 that stays 110 shows that ResizeHeight keeps the
        // given width instead of taking that of the text.
        layout.Width = overflow == TextOverflow.ResizeHeight ? 110 : 100;

        Assert.Equal(new Vector2(width, height), Vector2.Round(layout.Size));
        Assert.Equal(lines, layout.Lines.Count);
        if (overflow == TextOverflow.Shrink)
        {
            // The lower bound makes sure that the text isn't shrunk much more than the box
            // demands. On a single line the size can be at most 100 / 12, about 8.3.
            Assert.InRange(layout.TextSize.X, 80, 100);
            Assert.InRange(layout.TextSize.Y, 0, 50);
            Assert.True(layout.ShownFontSize < 20);
        }
    }

    [Theory]
    [InlineData(Pivot.TopLeft, 0, -20)]
    [InlineData(Pivot.Top, -50, -20)]
    [InlineData(Pivot.TopRight, -100, -20)]
    [InlineData(Pivot.Left, 0, -10)]
    [InlineData(Pivot.Center, -50, -10)]
    [InlineData(Pivot.BottomRight, -100, 0)]
    public void The_pivot_lies_on_the_origin(Pivot pivot, float x, float bottom)
    {
        // Five letters make a box of 100 by 20, so the centre pivot puts the left edge at -50 and
        // the bottom at -10.
        var layout = new TextLayout { FontSize = 20, Text = "一二三四五", Pivot = pivot };
        Assert.Equal((x, bottom), (layout.Lines[0].X, layout.Lines[0].Bottom));
    }

    [Fact]
    public void Alignment_moves_lines_within_a_box_of_fixed_size()
    {
        var layout = new TextLayout { FontSize = 20, Text = "一二\n三", Width = 100, Height = 100, Overflow = TextOverflow.Shrink, Alignment = Pivot.BottomRight };
        // Two letters end at the right edge, so they start at 100 - 40 = 60. The last line rests
        // on the bottom at -100, and this one is 24 higher.
        Assert.Equal((60, -76), (layout.Lines[0].X, layout.Lines[0].Bottom));
        Assert.Equal((80, -100), (layout.Lines[1].X, layout.Lines[1].Bottom));
    }

    /// <summary>
    /// Cuts the lines out of the raw text, so tags within a line stay visible, while line breaks
    /// and tags before its start are missing.
    /// </summary>
    private static string JoinLines(TextLayout layout)
        => string.Join('|', layout.Lines.Select(line => layout.Text!.Substring(line.Start, line.Length)));

    private static float MeasureWidth(string text, bool markup = true) => new TextLayout { Text = text, Markup = markup }.Size.X;
}
