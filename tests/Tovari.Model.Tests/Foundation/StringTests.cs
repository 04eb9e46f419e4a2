/*
 * Checks text helpers that must treat BBCode tags, surrogate pairs and full-width spaces as units
 * of their own.
 */
namespace Tovari;

public class StringTests
{
    /// <summary>
    /// The text is cut as soon as enough visible characters are taken: with 3, the closing tag is
    /// dropped, and with 10 it is kept because the count isn't reached.
    /// </summary>
    [Theory]
    [InlineData("[b]abc[/b]", 2, "[b]ab")]
    [InlineData("[b]abc[/b]", 3, "[b]abc")]
    [InlineData("[b]abc[/b]", 10, "[b]abc[/b]")]
    [InlineData("abc[-]", 6, "abc[-]")]
    [InlineData("ab[c", 9, "ab[c")]
    public void Substrings_do_not_count_BBCode_tags(string text, int count, string expected)
        => Assert.Equal(expected, text.IgnoreBBCodeSubString(0, count));

    /// <summary>
    /// Adjacent tags are passed in one go. Moving back gives −1 if no character precedes the tag,
    /// and an unclosed tag moves the index to the text length, 3.
    /// </summary>
    [Theory]
    [InlineData("[b][i]x", 0, true, 6)]
    [InlineData("x[b][i]", 6, false, 0)]
    [InlineData("[b]x", 2, false, -1)]
    [InlineData("x[b", 1, true, 3)]
    public void An_index_inside_a_BBCode_tag_is_moved_out_of_it(string text, int index, bool after, int expected)
    {
        Assert.True(text.TryIgnoreBBCodeIndex(ref index, after));
        Assert.Equal(expected, index);
    }

    /// <summary>
    /// Removing the inner tag of [[b]b]x leaves [b]x, a new tag that has to go as well.
    /// </summary>
    [Theory]
    [InlineData("[b]太字[/b]と[d31631]赤[-]", "太字と赤")]
    [InlineData("[url=http://x]here[/url]", "here")]
    [InlineData("[[b]b]x", "x")]
    [InlineData("[[-]url=http://x]y", "y")]
    [InlineData("a[1]b", "a[1]b")]
    public void Removing_BBCode_leaves_no_tag_behind(string text, string expected) => Assert.Equal(expected, text.RemoveBBCode());

    [Fact]
    public void Shortening_a_message_never_splits_a_surrogate_pair()
    {
        Assert.Equal(140, new string('あ', 200).CleanUpString(false).Length);
        // The emoji takes two chars, so a cut at 140 would keep half of it.
        Assert.Equal(139, (new string('あ', 139) + "😀").CleanUpString(false).Length);
        Assert.Equal("", "　 ".CleanUpString(true));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("　　 ", true)]
    [InlineData("\t", false)]
    [InlineData("\n", false)]
    public void Only_spaces_of_any_width_count_as_blank(string text, bool blank) => Assert.Equal(blank, text.IsAllSpace());
}
