/*
 * Checks the validation of typed player names and birth dates, including the reason and the parsed
 * values that it returns.
 */
namespace Tovari;

public class PlayerNameTests
{
    /// <summary>
    /// Ten characters are the most allowed. A name of only spaces, even full-width ones, or with a
    /// line break is refused.
    /// </summary>
    [Theory]
    [InlineData("ミラ", true)]
    [InlineData("一二三四五六七八九十", true)]
    [InlineData("一二三四五六七八九十一", false)]
    [InlineData("", false)]
    [InlineData("　 ", false)]
    [InlineData("ミラ\n", false)]
    // Characters that consist of two UTF-16 units aren't allowed.
    [InlineData("ミラ😀", false)]
    public void Player_names_must_be_short_and_displayable(string name, bool isValid)
    {
        Assert.Equal(isValid, Player.IsValidUserName(name, out var reason));
        Assert.Equal(isValid, reason.Length == 0);
    }

    [Theory]
    [InlineData("1980", "7", true)]
    [InlineData("１９８０", "０７", true)]
    [InlineData("1980", "七", false)]
    public void Birth_dates_may_be_entered_in_full_width_digits(string typedYear, string typedMonth, bool isValid)
    {
        Assert.Equal(isValid, Player.IsValidBirthDate(typedYear, typedMonth, out var year, out var month, out _));
        // A refused month such as 七 must not come out as 7.
        Assert.Equal(isValid, (year, month) == (1980, 7));
    }
}
