/*
 * Checks the format rules for registering an account and changing a password, which the static
 * CheckFormat methods apply without a connection. Each of them returns a single result even if
 * several rules are broken.
 */
using Change = Tovari.ChangeAccountPasswordCommand.Result;
using Registration = Tovari.TryRegisterAccountCommand.Result;

namespace Tovari;

public class AccountFormatTests
{
    /// <summary>
    /// The first row breaks the length rules of both fields, but the mail address is reported
    /// because it is checked first. Passwords with 7 and 21 characters are too short and too long.
    /// </summary>
    [Theory]
    [InlineData("", "", Registration.MAIL_ADDRESS_LENGTH_ERROR)]
    [InlineData("mio@example", "abcd1234", Registration.INCORRECT_MAIL_ADDRESS)]
    [InlineData("mi.o-k_1@mail.example-1.jp", "abcd1234", Registration.SUCCESS)]
    [InlineData("o'mio", "abcd1234", Registration.SUCCESS)]
    [InlineData("mio@example.jp", "abcd123", Registration.PASSWORD_LENGTH_ERROR)]
    [InlineData("mio@example.jp", "abe0c7aaa803642ef48a3", Registration.PASSWORD_LENGTH_ERROR)]
    [InlineData("mio@example.jp", "abcd123!", Registration.ALPHANUMERIC_ONLY)]
    public void Registration_check_reports_the_first_format_error(string mailAddress, string password, Registration expected)
        => Assert.Equal(expected, TryRegisterAccountCommand.CheckFormat(mailAddress, password));

    /// <summary>
    /// Both passwords must have a valid length, but only the current one is checked for other
    /// characters than letters and digits.
    /// </summary>
    [Theory]
    [InlineData("abcd123", "abcd1234", Change.PASSWORD_LENGTH_ERROR)]
    [InlineData("abcd1234", "abcd123", Change.PASSWORD_LENGTH_ERROR)]
    [InlineData("abcd123!", "abcd1234", Change.ALPHANUMERIC_ONLY)]
    [InlineData("abcd1234", "!!!!!!!!", Change.SUCCESS)]
    public void The_client_does_not_check_the_characters_of_a_new_password(string password, string newPassword, Change expected)
        => Assert.Equal(expected, ChangeAccountPasswordCommand.CheckFormat(password, newPassword));
}
