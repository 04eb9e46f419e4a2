namespace Tovari;

[Collection("Clock")]
public sealed class MissingTextTests : InterfaceTest
{
    [Fact]
    public void A_text_that_nobody_has_written_shows_its_key_and_stands_once_in_the_log()
    {
        using var notes = new LogNotes();
        Assert.Equal("NOBODY_WROTE_THIS", UIStrings.Get("NOBODY_WROTE_THIS"));
        Assert.Equal("NOBODY_WROTE_THIS", UIStrings.Get("NOBODY_WROTE_THIS", 3));
        Assert.Contains("NOBODY_WROTE_THIS", Assert.Single(notes.Complaints));
        Assert.Null(UIUtils.GetUIString("NOBODY_WROTE_THIS"));
    }
}
