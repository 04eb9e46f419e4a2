using System.Buffers;

namespace Tovari.Engine;

/// <summary>Where a Japanese line may end. Words of Latin letters and numbers stay whole.</summary>
internal static class LineBreaking
{
    private static readonly SearchValues<char> NeverFirst = SearchValues.Create(
        "、。，．・：；？！゛゜ヽヾゝゞ々ー〜～…‥％℃」』）〕］｝〉》】〙〗〟’”»,.!?:;%)]}｡｣､･ﾞﾟｰ" +
        "ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ");

    private static readonly SearchValues<char> NeverLast = SearchValues.Create("「『（〔［｛〈《【〘〖〝‘“«([{｢￥＄£$＃");

    public static bool IsBlank(int c) => c is ' ' or '\t' or '　';

    public static bool MayBreakBetween(int left, int right)
    {
        // Blanks hang over the end of a line and never begin one.
        if (IsBlank(right))
            return false;
        if (IsBlank(left))
            return true;
        if (NeverFirst.Contains((char)Math.Min(right, char.MaxValue)) || NeverLast.Contains((char)Math.Min(left, char.MaxValue)))
            return false;
        var isLongDash = left == right && left is '―' or '—';
        return !isLongDash && !(IsWord(left) && IsWord(right));
    }

    private static bool IsWord(int c) => c is > ' ' and < 0x2000;
}
