/*
 * A text key without an entry comes back unchanged from UIStrings.Get, logs a single message over
 * two lookups, and yields null from UIUtils.GetUIString.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class MissingTextTests : UITest
{
    [Fact]
    public void Missing_text_shows_its_key_and_is_logged_once()
    {
        using var log = new LogCapture();
        Assert.Equal("NOBODY_WROTE_THIS", UIStrings.Get("NOBODY_WROTE_THIS"));
        Assert.Equal("NOBODY_WROTE_THIS", UIStrings.Get("NOBODY_WROTE_THIS", 3));
        Assert.Contains("NOBODY_WROTE_THIS", Assert.Single(log.Messages));
        Assert.Null(UIUtils.GetUIString("NOBODY_WROTE_THIS"));
    }
}
