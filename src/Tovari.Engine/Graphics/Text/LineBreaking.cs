using System.Buffers;

namespace Tovari.Engine;

/// <summary>Where a Japanese line may end. Words of Latin letters and numbers stay whole.</summary>
internal static class LineBreaking
{
    private static readonly SearchValues<char> NeverFirst = SearchValues.Create(
        "、。，．・：；？！゛゜ヽヾゝゞ々ー〜～…‥％℃」』）〕］｝〉》】〙〗〟’”»,.!?:;%)]}｡｣､･ﾞﾟｰ" +
        "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ");

    private static readonly SearchValues<char> NeverLast = SearchValues.Create("「『（〔［｛〈《【〘〖〝‘“«([{｢￥＄£$＃");

    private static readonly SearchValues<char> Closing = SearchValues.Create("、。，．・：；？！…」』）〕］｝〉》】,.!?:;)]}");

    private static readonly SearchValues<char> Particles = SearchValues.Create("はがをにでともへのやて");

    public static bool IsBlank(int c) => c is ' ' or '\t' or '　';

    public static bool MayBreakBetween(int left, int right)
    {
        // Blanks hang over the end of a line and never begin one.
        if (IsBlank(right))
            return false;
        if (IsBlank(left))
            return true;
        if (Contains(NeverFirst, right) || Contains(NeverLast, left))
            return false;
        var isLongDash = left == right && left is '―' or '—';
        return !isLongDash && !(IsWord(left) && IsWord(right));
    }

    /// <summary>Whether a phrase ends or a word begins there, as far as the two letters tell.</summary>
    public static bool ReadsWellBetween(int left, int right)
    {
        if (IsBlank(left) || Contains(Closing, left) || Contains(NeverLast, right))
            return true;
        // Inside of other words, or of endings such as "には", a particle's letter is followed by its like.
        return IsKatakana(right) ? !IsKatakana(left) : Contains(Particles, left) && !IsHiragana(right);
    }

    /// <summary>Less sure than a good end: the second half of "受け取る" looks like a word, too.</summary>
    public static bool MayBeginWordBetween(int left, int right) => IsHiragana(left) && left is not ('お' or 'ご') && IsKanji(right);

    public static bool IsHiragana(int c) => c is >= 'ぁ' and <= 'ゟ';

    public static bool IsKanji(int c) => c is >= '一' and <= '鿿';

    private static bool Contains(SearchValues<char> set, int c) => set.Contains((char)Math.Min(c, char.MaxValue));

    private static bool IsKatakana(int c) => c is >= 'ァ' and <= 'ヺ' or 'ー';

    private static bool IsWord(int c) => c is > ' ' and < 0x2000;
}
