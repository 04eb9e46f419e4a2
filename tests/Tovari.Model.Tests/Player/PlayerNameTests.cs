namespace Tovari;

public class PlayerNameTests
{
    [Theory]
    [InlineData("ミラ", true)]
    [InlineData("一二三四五六七八九十", true)]
    [InlineData("一二三四五六七八九十一", false)]
    [InlineData("", false)]
    [InlineData("　 ", false)]
    [InlineData("ミラ\n", false)]
    // The game's font has no glyph for this character.
    [InlineData("ミラ😀", false)]
    public void A_name_is_short_and_can_be_read(string name, bool isValid)
    {
        Assert.Equal(isValid, Player.IsValidUserName(name, out var reason));
        Assert.Equal(isValid, reason.Length == 0);
    }

    [Theory]
    [InlineData("1980", "7", true)]
    [InlineData("１９８０", "０７", true)]
    [InlineData("1980", "七", false)]
    public void A_month_of_birth_may_be_typed_in_wide_digits(string typedYear, string typedMonth, bool isValid)
    {
        Assert.Equal(isValid, Player.IsValidBirthDate(typedYear, typedMonth, out var year, out var month, out _));
        Assert.Equal(isValid, (year, month) == (1980, 7));
    }
}
