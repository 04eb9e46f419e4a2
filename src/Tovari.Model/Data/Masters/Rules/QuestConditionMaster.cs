namespace Tovari;

public partial class QuestConditionMaster
{
    // A condition id contains the type in its lowest 8 bits and the parameters above them. A single parameter has 24 bits, several share 22.
    private const int FIRST_PARAMETER_SHIFT = 8;
    private const int BITS_OF_SINGLE_PARAMETER = 24;
    private const int BITS_OF_SEVERAL_PARAMETERS = 22;

    /// <summary>Returns the key under which events of this type with these parameters are counted.</summary>
    public static int CalculateConditionId(QuestConditionType conditionType, params ReadOnlySpan<int> subElems)
    {
        var key = (int)conditionType;
        var step = subElems.Length > 1 ? BITS_OF_SEVERAL_PARAMETERS / subElems.Length : BITS_OF_SINGLE_PARAMETER;
        var shift = FIRST_PARAMETER_SHIFT;
        foreach (var parameter in subElems)
        {
            key ^= parameter << shift;
            shift += step;
        }
        return key;
    }

    /// <summary>Returns the text that shows how much is still missing. Empty if the condition has no such text.</summary>
    /// <param name="formatTime">Formats a time span for the UI.</param>
    public string FormatFlavorText(int count, Func<TimeSpan, string> formatTime)
    {
        if (string.IsNullOrEmpty(FlavorText))
            return "";
        var remaining = Math.Max(0, CompleteCount - count);
        if (FlavorText.Contains("{1}", StringComparison.Ordinal))
            return string.Format(FlavorText, remaining, Level);
        return ConditionType == QuestConditionType.PlayTime
            ? string.Format(FlavorText, formatTime(TimeSpan.FromSeconds(remaining)))
            : string.Format(FlavorText, remaining);
    }
}
