using System.Globalization;

namespace Tovari;

/// <summary>The rules for the names and birth dates of players.</summary>
public partial class Player
{
    public const int CHANGE_NAME_SPAN_DAYS = 14;

    /// <summary>The minimum castle level for a change of name, counted from 0.</summary>
    public const int CHANGE_NAME_LEVEL = 4;

    private const int MAX_NAME_LENGTH = 10;
    private const int FIRST_BIRTH_YEAR = 1900;

    public DateTime LastChangeNameDate => lastChangeNameDate;

    /// <param name="reason">The error message for the player; empty if the input is valid.</param>
    public static bool IsValidUserName(string name, out string reason)
    {
        reason = name.Length == 0 ? "名前が未入力です"
            : name.Length > MAX_NAME_LENGTH ? "名前は全角10文字までです"
            : name.All(static c => char.GetUnicodeCategory(c) == UnicodeCategory.SpaceSeparator) ? "名前はすべて空白にすることはできません"
            : name.Any(static c => char.IsControl(c) || char.IsSurrogate(c)) ? "名前に利用できない文字が含まれています"
            : "";
        return reason.Length == 0;
    }

    /// <inheritdoc cref="IsValidUserName"/>
    public static bool IsValidBirthDate(string inputYear, string inputMonth, out int year, out int month, out string reason)
    {
        month = 0;
        var areNumbers = int.TryParse(inputYear.ConvertDigitsToAscii(), out year) && int.TryParse(inputMonth.ConvertDigitsToAscii(), out month);
        var today = TimeService.ConvertFromUtc(TimeService.UtcNow);
        reason = !areNumbers ? "生年月には数字を入力してください"
            : month is < 1 or > 12 ? "月は1～12の範囲で入力してください"
            : year < FIRST_BIRTH_YEAR ? "生年月が小さすぎます"
            : (year, month).CompareTo((today.Year, today.Month)) > 0 ? "生年月が大きすぎます"
            : "";
        return reason.Length == 0;
    }

    /// <summary>Changes the name, and stores the time, because players can't change it again for a while.</summary>
    public void ChangeName(string name) => (Name, lastChangeNameDate) = (name, TimeService.UtcNow);

    public bool IsPermitChangeNameTime() => TimeService.UtcNow - lastChangeNameDate >= TimeSpan.FromDays(CHANGE_NAME_SPAN_DAYS);

    public bool IsPermitChangeNameLevel() => Field.GetCastleLevel() >= CHANGE_NAME_LEVEL;
}

/// <summary>Advances the id for the next notification about a building.</summary>
[WireType]
public class IncrementAlertSequenceCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.AlertIdAllocator.IncrementAlertSequence();
}

public static class UserPlatformTypeExtension
{
    /// <summary>Returns the kind of purchased gems that can be spent on the platform.</summary>
    public static ResourcePlatformType ToResourcePlatformType(this UserPlatformType arg) =>
        Enum.IsDefined(arg) ? (ResourcePlatformType)arg : throw new ArgumentException("Unexpected Type : " + arg);
}
