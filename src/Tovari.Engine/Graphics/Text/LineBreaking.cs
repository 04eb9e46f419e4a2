using System.Buffers;

namespace Tovari.Engine;

/// <summary>The rules for line breaks in Japanese text. They allow no breaks between ASCII letters or digits.</summary>
internal static class LineBreaking
{
    private static readonly SearchValues<char> NeverFirstInLine = SearchValues.Create(
        "、。，．・：；？！゛゜ヽヾゝゞ々ー〜～…‥％℃」』）〕］｝〉》】〙〗〟’”»,.!?:;%)]}｡｣､･ﾞﾟｰ" +
        "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ");

    private static readonly SearchValues<char> NeverLastInLine = SearchValues.Create("「『（〔［｛〈《【〘〖〝‘“«([{｢￥＄£$＃");

    private static readonly SearchValues<char> ClosingCharacters = SearchValues.Create("、。，．・：；？！…」』）〕］｝〉》】,.!?:;)]}");

    /// <summary>Japanese words of one letter that usually end a phrase, so that a line break after them looks natural.</summary>
    private static readonly SearchValues<char> GrammarParticles = SearchValues.Create("はがをにでともへのや");

    public static bool IsBlank(int c) => c is ' ' or '\t' or '　';

    public static bool MayBreakBetween(int left, int right)
    {
        // Lines don't break before a blank: it stays at the end of the line, even if it doesn't fit.
        if (IsBlank(right))
            return false;
        if (IsBlank(left))
            return true;
        if (Contains(NeverFirstInLine, right) || Contains(NeverLastInLine, left))
            return false;
        var isLongDash = left == right && left is '―' or '—';
        return !isLongDash && !(IsWesternCharacter(left) && IsWesternCharacter(right));
    }

    /// <summary>Guesses from two letters whether a phrase ends or a word begins between them.</summary>
    public static bool IsGoodBreakBetween(int left, int right)
    {
        if (IsBlank(left) || Contains(ClosingCharacters, left) || Contains(NeverLastInLine, right))
            return true;
        // A letter that can be a particle, but is followed by hiragana, is probably part of another word, or of a longer particle such as "には".
        return IsKatakana(right) ? !IsKatakana(left) : Contains(GrammarParticles, left) && !IsHiragana(right);
    }

    /// <summary>
    /// Guesses, without a dictionary, whether a word begins between left and right: after "を", at a kanji after hiragana, or at an "お" before a
    /// kanji. The prefixes "お" and "ご" belong to the kanji after them. A single hiragana between two kanji, as in "受け取る", counts as the middle of a
    /// word. Less reliable than <see cref="IsGoodBreakBetween"/>.
    /// </summary>
    public static bool MayBeginWord(int before, int left, int right, int next)
        => left == 'を' || (right == 'お' ? IsKanji(next) : IsHiragana(left) && left is not ('お' or 'ご') && IsKanji(right) && !IsKanji(before));

    /// <summary>Whether the character is a usual closing bracket or punctuation mark.</summary>
    public static bool IsClosing(int c) => Contains(ClosingCharacters, c);

    private static bool Contains(SearchValues<char> set, int c) => set.Contains((char)Math.Min(c, char.MaxValue));

    private static bool IsHiragana(int c) => c is >= 'ぁ' and <= 'ゟ';

    private static bool IsKanji(int c) => c is >= '一' and <= '鿿';

    private static bool IsKatakana(int c) => c is >= 'ァ' and <= 'ヺ' or 'ー';

    private static bool IsWesternCharacter(int c) => c is > ' ' and < 0x2000;
}
