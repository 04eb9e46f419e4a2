namespace Tovari;

/// <summary>
/// A value that grows with a card's level: fast at first and ever slower up to the regular maximum level. Each limit break adds further levels, in
/// which the value grows linearly.
/// </summary>
public readonly record struct LevelProportionalValue(
    int MaxLevel, int InitValue, int MaxValue, int LevelPerExtension, int[] ExtensionMaxValues)
{
    /// <summary>Returns the value at the highest level after all limit breaks. <see cref="MaxValue"/> is the maximum without limit breaks.</summary>
    public int GetMaxValue() => ExtensionMaxValues[^1];

    public int GetValue(int level)
    {
        if (level > MaxLevel)
            return GetExtendedValue(level);
        if (MaxLevel == 1)
            return InitValue;
        // The upper half of the smoothstep curve (3x² − 2x³), in fixed-point numbers with 8 fraction bits.
        var x = 128 + ((level - 1) << 8) / (2 * MaxLevel - 2);
        var growth = 2 * (x * x * (768 - 2 * x) >> 16) - 256;
        return growth * (MaxValue - InitValue) + (InitValue << 8) + 128 >> 8;
    }

    /// <summary>Returns the value at a level above <see cref="MaxLevel"/>. An extension consists of the levels that one limit break adds.</summary>
    private int GetExtendedValue(int level)
    {
        var extensionIndex = (level - MaxLevel - 1) / LevelPerExtension;
        var startValue = extensionIndex == 0 ? MaxValue : ExtensionMaxValues[extensionIndex - 1];
        var levelInExtension = level - MaxLevel - LevelPerExtension * extensionIndex;
        return startValue + ((ExtensionMaxValues[extensionIndex] - startValue) * levelInExtension + (LevelPerExtension >> 1)) / LevelPerExtension;
    }
}
