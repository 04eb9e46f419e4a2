/*
 * Checks how BattleHintSequencer.ReadItem turns one XML element into a hint item. Read parses the
 * given text and passes on its root element; most results are compared as whole items, so a wrong
 * value in any field fails the test.
 */
using System.Xml;

namespace Tovari;

public class HintScriptTests
{
    [Fact]
    public void Missing_or_invalid_attributes_have_default_values()
    {
        Assert.Equal(new BattleHintSequencer.ScrollHintItem(Rate: 0), Read("<scroll/>"));
        // An unreadable rate counts as 0. Waiting is the default: the value TRUE turns it off, but
        // yes doesn't.
        Assert.Equal(new BattleHintSequencer.ScrollHintItem(Rate: 0, Wait: false), Read("<scroll rate='abc' nowait='TRUE'/>"));
        Assert.Equal(new BattleHintSequencer.ScrollHintItem(Rate: 0), Read("<scroll nowait='yes'/>"));
        // An element that yields no hint gives null instead of an error.
        Assert.Null(Read("<wait/>"));
    }

    /// <summary>
    /// In the text x runs from 5 to 2; the item holds the smaller value 2 first and 5 as the end.
    /// </summary>
    [Fact]
    public void Corners_of_an_area_can_be_given_in_any_order()
        => Assert.Equal(
            new BattleHintSequencer.StartEffectsHintItem("a", 2, 1, 5, 4, false, true, false, 0, 0),
            Read("<starteffects id='a' start_x='5' end_x='2' start_y='1' end_y='4' blink='true'/>"));

    [Fact]
    public void Backslash_n_in_a_text_becomes_a_line_break()
        => Assert.Equal("はい\nどうぞ", ((BattleHintSequencer.TalkHintItem)Read("<talk name='エルナ'>はい\\nどうぞ</talk>")!).CreateNavigationTextInfo().Text);

    [Theory]
    [InlineData("<starteffect id='a' y='1'/>", "Element \"starteffect\" is required attribute \"x\".")]
    [InlineData("<starteffect id='a@b' x='1' y='1'/>", "startEffectの読み込みに失敗。a@bはIdとして使えません。")]
    [InlineData("<starteffects id='all' start_x='1'/>", "startEffectsの読み込みに失敗。allはIdとして使えません。")]
    public void Invalid_hint_throws_an_error_that_describes_the_mistake(string item, string message)
        => Assert.Equal(message, Assert.Throws<InvalidDataException>(() => Read(item)).Message);

    private static BattleHintSequencer.IBattleHintItem? Read(string item)
    {
        var document = new XmlDocument();
        document.LoadXml(item);
        return BattleHintSequencer.ReadItem(document.DocumentElement!);
    }
}
