/*
 * Checks that a user ID can be turned into its displayed form, four groups of three digits, and
 * read back, and that other text is refused.
 */
namespace Tovari;

public class UserIdTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1001)]
    [InlineData((1L << 39) - 1)]
    public void A_displayed_user_id_can_be_converted_back(long id)
    {
        var shown = UserIdUtils.GetDisplayUserId(id);
        Assert.Matches(@"^\d{3}\.\d{3}\.\d{3}\.\d{3}$", shown);
        Assert.True(UserIdUtils.TryGetRealUserId(shown, out var found));
        Assert.True(UserIdUtils.TryGetRealUserId(shown.Replace(".", ""), out var plain));
        // Moves the dots along with the digits: '.' is two places below '0', so it becomes the
        // full-width '．'.
        Assert.True(UserIdUtils.TryGetRealUserId(string.Concat(shown.Select(static sign => (char)(sign - '0' + '０'))), out var wide));
        Assert.Equal((id, id, id), (found, plain, wide));
    }

    /// <summary>
    /// 549755813888 is 2^39, one more than the largest ID tested above.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("...")]
    [InlineData("-1")]
    [InlineData("12a")]
    [InlineData("549.755.813.888")]
    [InlineData("99999999999999999999")]
    public void Invalid_user_ids_are_refused(string typed) => Assert.False(UserIdUtils.TryGetRealUserId(typed, out _));
}
