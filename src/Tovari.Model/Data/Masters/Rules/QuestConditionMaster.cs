namespace Tovari;

public partial class QuestConditionMaster
{
    private const int FIRST_SHIFT = 8;
    private const int SHIFT_OF_ONE = 24;
    private const int SHIFT_OF_ALL = 22;

    /// <summary>The key under which events of this type with these parameters are counted.</summary>
    public static int CalculateConditionId(QuestConditionType conditionType, params ReadOnlySpan<int> subElems)
    {
        var key = (int)conditionType;
        var step = subElems.Length > 1 ? SHIFT_OF_ALL / subElems.Length : SHIFT_OF_ONE;
        var shift = FIRST_SHIFT;
        foreach (var parameter in subElems)
        {
            // A shift counts modulo 32.
            key ^= parameter << shift;
            shift += step;
        }
        return key;
    }

    /// <summary>What is left to do. Once it is done nothing is left, however much more was counted.</summary>
    /// <param name="formatTime">Writes a span of time as the screens do.</param>
    public string FormatFlavorText(int count, Func<TimeSpan, string> formatTime)
    {
        if (string.IsNullOrEmpty(FlavorText))
            return "";
        var left = Math.Max(0, CompleteCount - count);
        if (FlavorText.Contains("{1}", StringComparison.Ordinal))
            return string.Format(FlavorText, left, Level);
        return ConditionType == QuestConditionType.PlayTime
            ? string.Format(FlavorText, formatTime(TimeSpan.FromSeconds(left)))
            : string.Format(FlavorText, left);
    }
}
