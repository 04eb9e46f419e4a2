namespace Tovari;

/// <summary>The parameters by which quests tell occurrences of one kind apart.</summary>
public static partial class QuestConditionUtils
{
    public static int[] GetDefenceBuildingLevel(int level) => [level];

    public static int[] GetMapTypeLevel(MapType type, int level) => [(int)type, level];

    public static int[] GetTeamCard(int rarity, int count) => [rarity, count];

    /// <summary>Counts the loot of a battle.</summary>
    public static void UpdateStolenResourceCondition(Player player, Dictionary<ResourceType, BaseResource> stolenResources) =>
        throw new NotImplementedException();
}
