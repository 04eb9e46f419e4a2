namespace Tovari;

/// <summary>Counts events for quests, and creates the parameters that distinguish events of one type.</summary>
public static class QuestConditionUtils
{
    // Removes the lower 8 bits of a building type, which are reserved for the level.
    private const int BUILDING_TYPE_SHIFT = 8;

    public static int[] GetDefenceBuildingLevel(int level) => [level];

    public static int[] GetMapTypeLevel(MapType type, int level) => [(int)type, level];

    public static int[] GetTeamCard(int rarity, int count) => [rarity, count];

    public static int[] GetClearSingleArea(int areaId) => [areaId];

    public static int[] GetEvolutionLevel(CardElement elem, int level) => [(int)elem, level];

    public static int[] GetCardLevel(int level) => [level];

    /// <summary>Counts a win for the opponent's castle level and all lower ones.</summary>
    public static void UpdateBeatCastleLevelCondition(Player player, int castleLevel)
    {
        for (var level = castleLevel; level >= 0; level--)
            player.QuestData.Update(QuestConditionType.WonAgainstCastleLevel, [level]);
    }

    /// <summary>Counts a win for the team's size and all larger ones.</summary>
    public static void UpdateWonWithTeamSize(Player player, int teamSize)
    {
        for (var size = teamSize; size <= Team.MAX_MEMBER_COUNT; size++)
            player.QuestData.Update(QuestConditionType.WonWithTeamSize, [size]);
    }

    public static void UpdateBreakBuildingCondition(IReadOnlyDictionary<VKBuildingType, int> breakCount, Player attacker)
    {
        foreach (var (type, count) in breakCount)
        {
            attacker.QuestData.UpdateWithCount(QuestConditionType.DestroyedSpecificBuilding, count, [(int)type >> BUILDING_TYPE_SHIFT]);
            attacker.QuestData.UpdateWithCount(QuestConditionType.BreakBuildingByMulti, count, [(int)MapElementExtensions.ToMapType(type)]);
        }
    }

    public static void UpdateConsecutiveWinCondition(Player player, bool isWin)
    {
        if (isWin)
            player.QuestData.Update(QuestConditionType.ConsecutiveWin, []);
        else
            player.QuestData.ResetCount(QuestConditionType.ConsecutiveWin, []);
    }

    /// <summary>Counts the buildings that cards of this type have destroyed.</summary>
    public static void UpdateDefeatedByCardType(Player player, CardType cardType, int count)
    {
        player.QuestData.UpdateWithCount(QuestConditionType.CharaDestroyedBuilding, count, [cardType.CharaId]);
        player.QuestData.UpdateWithCount(QuestConditionType.BranchDestroyedBuilding, count, [(int)cardType.Branch]);
    }

    /// <summary>Counts the loot of a battle and the trophies won.</summary>
    public static void UpdateStolenResourceCondition(Player player, Dictionary<ResourceType, BaseResource> stolenResources)
    {
        foreach (var (type, resource) in stolenResources)
            player.QuestData.UpdateWithCount(QuestConditionType.StealResource, resource.Amount, [(int)type]);
    }

    public static void UpdateTrophy(Player player) => player.QuestData.IncreaseCountTo(QuestConditionType.TrophyCount, player.Trophy);
}

[WireType]
public class UpdateTrophyQuestConditionCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => QuestConditionUtils.UpdateTrophy(player);
}
