using System.Globalization;

namespace Tovari;

/// <summary>Converts user IDs to the twelve digits that players see, which don't reveal the order of the IDs.</summary>
public static class UserIdUtils
{
    private const long SECRET_KEY = 0x35_A71C_96D3;

    // IDs have 39 bits, because larger numbers could have more than twelve digits.
    private const long ID_LIMIT = 1L << 39;

    public static long EncodeUserId(long val) =>
        val is >= 0 and < ID_LIMIT ? ReverseBits(val ^ SECRET_KEY) : throw new ArgumentOutOfRangeException(nameof(val), "Invalid user id! " + val);

    public static long DecodeUserId(long val) =>
        val is >= 0 and < ID_LIMIT ? ReverseBits(val) ^ SECRET_KEY : throw new ArgumentOutOfRangeException(nameof(val), "Invalid user id hash! " + val);

    public static string GetDisplayUserId(long userId) =>
        EncodeUserId(userId).ToString("D12").Insert(9, ".").Insert(6, ".").Insert(3, ".");

    /// <summary>Converts the result of <see cref="GetDisplayUserId"/>, with or without its dots, back to the user ID.</summary>
    public static long GetRealUserId(string displayId) => DecodeUserId(long.Parse(ToDigits(displayId), CultureInfo.InvariantCulture));

    /// <summary>Returns false if the text can't be an ID. Doesn't check whether a player has this ID.</summary>
    public static bool TryGetRealUserId(string displayId, out long userId)
    {
        userId = 0;
        if (!long.TryParse(ToDigits(displayId), NumberStyles.None, CultureInfo.InvariantCulture, out var digits) || digits >= ID_LIMIT)
            return false;
        userId = DecodeUserId(digits);
        return true;
    }

    private static string ToDigits(string displayId)
        => string.Concat(displayId.Where(static sign => sign is not ('.' or '．' or '。'))).ConvertDigitsToAscii();

    private static long ReverseBits(long val)
    {
        var reversed = 0L;
        for (var bit = ID_LIMIT >> 1; bit > 0; bit >>= 1, val >>= 1)
            reversed |= (val & 1) * bit;
        return reversed;
    }
}
