namespace Tovari;

/// <summary>The parameters by which quests tell occurrences of one kind apart.</summary>
public static partial class QuestConditionUtils
{
    public static int[] GetDefenceBuildingLevel(int level) => [level];

    public static int[] GetMapTypeLevel(MapType type, int level) => [(int)type, level];
}
