using Velmora;

namespace Tovari;

/// <summary>The conditions for showing a row of advice.</summary>
public partial class NaviSystem
{
    // Ids of the daily quests in QuestMaster.csv that the advice refers to.
    private const int SINGLE_WIN_QUEST_ID = 0;
    private const int WINS_QUEST_ID = 2;
    private const int COMBINE_QUEST_ID = 3;
    private const int TWEET_QUEST_ID = 4;

    private MapElementMaster? canBuildBuildingCache;
    private MapElement? canUpgradeBuildingCache;

    /// <summary>The values for the column CONDITION in the table of advice.</summary>
    public enum ConditionType
    {
        GET_WHEAT,
        GET_GOLD,
        GET_MILK,
        NORMAL_GACHA,
        BUILD_WHEAT_PRODUCER,
        BUILD_GOLD_PRODUCER,
        BUILD_BUILDERS_HUT,
        BUILD_CANNON,
        UPGRADE_GOLD_STORAGE,
        MOVE_MAIN_STORY,
        UPGRADE_CASTLE,
        BUILD_BUILDING,
        UPGRADE_BUILDING,
        NOT_CLEAR_MAIN_STORY_AND_CHECK_CASTLE,
        NOT_CLEAR_MAIN_STORY,
        NOT_CLEAR_SUB_STORY,
        COMPLETE_BATTLE_DAILY_QUEST_1,
        COMPLETE_BATTLE_DAILY_QUEST_5,
        COMPLETE_COMBINE_DAILY_QUEST,
        COMPLETE_TWEET_DAILY_QUEST,
        CHECK_BATTLE_COST,
        HINT,
        RECEIVED_FRIEND_REQUEST,
        CREATE_FRIENDS,
        EVOLVE_CARD,
        COLLECT_EVOLUTION_MATERIALS,
        LEVELING_CARD,
        REQUEST_REINFORCEMENT,
        SEND_REINFORCEMENT,
        HAS_FRIEND_REQUESTS,
        FEW_A_FRIENDS,
        SEND_REINFORCEMENT_UNOPENED_TIMELINE,
        EDIT_TEAM,
        BUILD_BUILDING_FOR_STORY,
        UPGRADE_BUILDING_FOR_STORY,
        RECOMMENDED_TO_TOURNAMENT,
        ENTRY_TOURNAMENT,
    }

    private static SinglePlayerData Story => SinglePlayerData.Instance;

    /// <summary>Returns the method that checks the condition.</summary>
    public Func<Player, bool>? CheckVisible(ConditionType conType) => conType switch
    {
        ConditionType.GET_WHEAT => static player => IsVisibleGetResource(player, ResourceType.Wheat),
        ConditionType.GET_GOLD => static player => IsVisibleGetResource(player, ResourceType.Gold),
        ConditionType.GET_MILK => static player => IsVisibleGetResource(player, ResourceType.Milk),
        ConditionType.NORMAL_GACHA => static player =>
            (player.Field.GetCastleLevel() > 0 || player.Field.Castle!.IsUpgrading()) && GachaCache.Instance.CanUseLineupCache
            && FindFreeGacha(GachaCache.Instance.GetLineupCache()) is { } gacha
            && gacha.PriceSettings.Values.Take(1).Any(step => new GachaPlayableChecker(gacha, step).CanVisiblePlay),
        ConditionType.BUILD_WHEAT_PRODUCER => static player => HasOnlyOneBuilding(player, VKBuildingType.WheatField),
        ConditionType.BUILD_GOLD_PRODUCER => static player => HasOnlyOneBuilding(player, VKBuildingType.GoldMine),
        ConditionType.BUILD_BUILDERS_HUT => static player => HasOnlyOneBuilding(player, VKBuildingType.BuildersHut),
        ConditionType.BUILD_CANNON => static player => HasOnlyOneBuilding(player, VKBuildingType.Cannon) && Story.IsClearStage(player, 0, 0),
        ConditionType.UPGRADE_GOLD_STORAGE => static player => player.Field.MapElements.Exists(
            element => element.GetId() == (int)VKBuildingType.GoldStorage && (element.IsUpgrading() || element.CanUpgrade() && CanPayUpgrade(player, element))),
        ConditionType.MOVE_MAIN_STORY => static player =>
            !Story.IsClearAreaByAreaIndex(player, 0) && CanFightNextStage(player),
        ConditionType.UPGRADE_CASTLE => static player => CanStartUpgrade(player, player.Field.Castle!),
        ConditionType.BUILD_BUILDING => _ => canBuildBuildingCache != null,
        ConditionType.UPGRADE_BUILDING => _ => canUpgradeBuildingCache != null,
        ConditionType.NOT_CLEAR_MAIN_STORY_AND_CHECK_CASTLE => static player =>
            player.Field.Castle!.CanUpgrade() && player.CanAffordBattle() && Story.HasNewMainStage(player),
        ConditionType.NOT_CLEAR_MAIN_STORY => static player => player.CanAffordBattle() && Story.HasNewMainStage(player),
        ConditionType.NOT_CLEAR_SUB_STORY => static player =>
            player.CanAffordBattle() && SideStoryData.HasNotClearSideStory(player) && SideStageAdvice.GetWinnableStageIds(player).Any(),
        ConditionType.COMPLETE_BATTLE_DAILY_QUEST_1 => static player =>
            CanStartFreeBattle(player) && IsVisibleQuestNavi(player, SINGLE_WIN_QUEST_ID),
        ConditionType.COMPLETE_BATTLE_DAILY_QUEST_5 => static player => CanStartFreeBattle(player) && IsVisibleQuestNavi(player, WINS_QUEST_ID),
        ConditionType.COMPLETE_COMBINE_DAILY_QUEST => static player => CanTrain(player) && IsVisibleQuestNavi(player, COMBINE_QUEST_ID),
        ConditionType.COMPLETE_TWEET_DAILY_QUEST => static player => IsVisibleQuestNavi(player, TWEET_QUEST_ID),
        ConditionType.CHECK_BATTLE_COST => static player => player.CanAffordBattle(),
        ConditionType.HINT => static _ => true,
        ConditionType.RECEIVED_FRIEND_REQUEST => static player => Story.IsClearStage(player, 0, 0) && Friends.FriendIsEmpty() && Friends.HasFriendRequests(),
        ConditionType.CREATE_FRIENDS => static player => HasEmptyReinforcementCastle(player, out _) && Friends.FriendIsEmpty() && ShouldSuggestFriendRequests,
        ConditionType.REQUEST_REINFORCEMENT => static player =>
            HasEmptyReinforcementCastle(player, out var castle) && castle.IsReinforcementAvailable && !Friends.FriendIsEmpty(),
        ConditionType.SEND_REINFORCEMENT => static player => (player.Field.GetCastleLevel() >= 1 || player.Field.Castle!.IsUpgrading())
            && HasReinforcementRequestsFromFriends && player.Field.GetAnyMapElement<ReinforcementCastle>() is { LastRequestDate.Ticks: 0 },
        ConditionType.HAS_FRIEND_REQUESTS => static player => Friends.HasSpace(player) && Friends.HasFriendRequests(),
        ConditionType.FEW_A_FRIENDS => static _ => ShouldSuggestFriendRequests && Friends.Elements.Count <= FewFriendsLimit,
        ConditionType.SEND_REINFORCEMENT_UNOPENED_TIMELINE => _ => HasReinforcementRequestsFromFriends && !IsOpenedTimeline,
        ConditionType.EVOLVE_CARD => static player => EvolutionLaboratory.FindIdle(player.Field) != null && FindEvolvableCard(player) != null,
        ConditionType.COLLECT_EVOLUTION_MATERIALS => player =>
            CanStartFreeBattle(player) && EvolutionLaboratory.FindIdle(player.Field) != null && FindCardLackingMaterials(player) != null,
        ConditionType.LEVELING_CARD => static player => GameEnvironment.GetGameLogicComponent()!.IsLastBattleDefeated
            && player.Teams.Any(static team => team.CardList.Exists(static card => !card.IsMaxLevel)) && CanTrain(player),
        ConditionType.EDIT_TEAM => player => !IsOpenedEditTeam && !Story.IsClearAreaByAreaIndex(player, 0)
            && player.Teams.Exists(team => CanAddCard(player, team)),
        ConditionType.BUILD_BUILDING_FOR_STORY => static player => HasFreeBuilder(player)
            && GetNextStageReleaseCondition(player) is { BuildingType: { } type } condition && !condition.CheckBuildingCountByKind(player)
            && CanBuildBuilding(player, (int)type),
        ConditionType.UPGRADE_BUILDING_FOR_STORY => static player => HasFreeBuilder(player)
            && GetNextStageReleaseCondition(player)?.CheckCondition(player) == false && GetNeedUpgradeBuildingForStory(player) != null,
        ConditionType.RECOMMENDED_TO_TOURNAMENT => _ => !IsOpenedTournament && isStartedTournament && canAttackToutnament,
        ConditionType.ENTRY_TOURNAMENT => player => GameEnvironment.GetGameLogicComponent()!.UseNetwork() && player.Field.Castle!.IsReleasedLeague && !isEntryTournamentMatching,
        _ => null,
    };

    /// <summary>Returns the text that replaces "[PROPERTY]" in the message.</summary>
    private string GetProperty(ConditionType type, Player player) => type switch
    {
        ConditionType.BUILD_BUILDING => UIUtils.GetElementDisplayName(canBuildBuildingCache!),
        ConditionType.UPGRADE_BUILDING => NameUtils.GetElementDisplayName(canUpgradeBuildingCache!),
        ConditionType.COMPLETE_BATTLE_DAILY_QUEST_5 => CountMissingWins(player).ToString(),
        ConditionType.EVOLVE_CARD => FindEvolvableCard(player)?.DisplayName ?? "",
        ConditionType.COLLECT_EVOLUTION_MATERIALS => FindCardLackingMaterials(player) is { } card ? GetMissingMaterialName(player, card) : "",
        ConditionType.BUILD_BUILDING_FOR_STORY or ConditionType.UPGRADE_BUILDING_FOR_STORY
            when GetNextStageReleaseCondition(player)?.BuildingType is { } building => NameUtils.GetDisplayName(building),
        _ => "",
    };

    private static bool CanFightNextStage(Player player)
        => Story.IsOpenedLatestStage(player) && !Story.IsClearLatestStage(player) && player.CanAffordBattle();

    private static bool CanStartFreeBattle(Player player) => player.Field.Castle!.IsReleasedFreeBattle && player.CanAffordBattle();

    /// <summary>
    /// Returns whether the player can train a card: he needs a card to use up, another one that can still gain levels, and enough wine (Milk).
    /// </summary>
    private static bool CanTrain(Player player)
        => player.Cards.Exists(card => !card.IsCanNotConsumption(player) && player.Resources.Milk.CanAfford(card.GetCombinationMilkCost())
            && player.Cards.Exists(other => other != card && !other.IsMaxLevel));

    /// <summary>
    /// Returns the building with the lowest <see cref="MapElementMaster.Price"/> that can be built now and takes time to build. Traps come last, and
    /// are left out if the player can fight the next story battle.
    /// </summary>
    private static MapElementMaster? SelectCanBuildElement(Player player, GameLogicComponent gameLogic) => !HasFreeBuilder(player)
        ? null
        : MapElement.GetPurchasableBuildingItems(player.Field.MapElementMasterType, gameLogic.CurrentServerTime)
            .OrderBy(MapElementExtensions.IsTrap).ThenBy(static master => master.Price).ThenBy(MapElementExtensions.GetTotalBuildTime)
            .FirstOrDefault(master => MapElementExtensions.GetTotalBuildTime(master) > TimeSpan.Zero && CanBuildBuilding(player, master.Id)
                && !(MapElementExtensions.IsTrap(master) && CanFightNextStage(player)));

    /// <summary>Returns the building with the lowest level that can be upgraded now. Ignores those without a build time, such as walls.</summary>
    private static MapElement? SelectCanUpgradeBuildElement(Player player) => !HasFreeBuilder(player)
        ? null
        : player.Field.MapElements.OrderBy(static element => element.Level).ThenBy(static element => element.Price)
            .FirstOrDefault(element => element.BuildDurationSpan > TimeSpan.Zero && CanStartUpgrade(player, element));

    private static GachaBaseSetting? FindFreeGacha(GachaLineup lineup) => lineup.GetBaseSettingsByPriority().Find(static gacha => gacha.IsFree);

    private static bool HasFreeBuilder(Player player) => player.Resources.Builders.Amount > 0;

    private static bool CanPay(Player player, MapElementMaster master)
    {
        var (type, amount) = MapElementExtensions.GetPrice(master, player.Field);
        return player.Resources.GetResourceByType(type)?.CanAfford(amount) == true;
    }

    private static bool CanPayUpgrade(Player player, MapElement element) => element.GetUpgradeMaster() is { } next && CanPay(player, next);

    private static bool CanStartUpgrade(Player player, MapElement element) => element.IsCompleted() && element.CanUpgrade()
        && CanPayUpgrade(player, element) && player.Resources.Builders.CanAfford(MapElementExtensions.GetBuilderCost(element.GetUpgradeMaster()!));

    private static bool CanBuildBuilding(Player player, int id)
        => MapElement.GetMaster(id, player.Field.MapElementMasterType) is { } master && player.Field.CanPlaceableMyField(master) && CanPay(player, master)
            && player.Resources.Builders.CanAfford(MapElementExtensions.GetBuilderCost(master));

    /// <summary>Returns whether a producer of the resource is at least half full, and the stores have room for more of it.</summary>
    private static bool IsVisibleGetResource(Player player, ResourceType type) => player.Resources.GetResourceByType(type)?.IsMax() == false
        && player.Field.MapElements.OfType<ResourceProduceBuilding>().Any(producer =>
            producer.StoredResources.Exists(stock => stock.Type == type && stock.Amount >= stock.MaxAmount / 2));

    private static bool HasOnlyOneBuilding(Player player, VKBuildingType type) => player.Field.GetBuildingsByBuildingType(type).Count() == 1;

    private static bool IsVisibleQuestNavi(Player player, int questId)
        => player.QuestData.GetQuest(questId) is { } quest && !quest.IsCompleted(player.QuestData);

    private static int CountMissingWins(Player player)
    {
        var winsCondition = player.QuestData.GetQuest(WINS_QUEST_ID)?.Conditions.FirstOrDefault(static condition => condition.ConditionType == QuestConditionType.WinBattle);
        return winsCondition == null ? 0 : Math.Max(0, winsCondition.CompleteCount - winsCondition.GetCount(player.QuestData));
    }

    private static CampaignReleaseCondition? GetNextStageReleaseCondition(Player player) => Story.GetLatestStage(player)?.ReleaseCondition;

    /// <summary>
    /// Returns the first building of <see cref="GetBuildingsNearestToRequiredLevel"/> that is below the required level and can be upgraded now.
    /// </summary>
    private static MapElement? GetNeedUpgradeBuildingForStory(Player player) => GetNextStageReleaseCondition(player) is { } condition
        ? GetBuildingsNearestToRequiredLevel(player, condition).FirstOrDefault(element => element.Level < condition.Level - 1 && CanStartUpgrade(player, element))
        : null;

    /// <summary>Returns the buildings that need the fewest upgrades for the stage, at most as many as it requires, by ascending level.</summary>
    private static IEnumerable<MapElement> GetBuildingsNearestToRequiredLevel(Player player, CampaignReleaseCondition condition) => condition.BuildingType is { } type
        ? player.Field.GetBuildingsByBuildingType(type).OrderByDescending(static element => element.Level).ThenByDescending(static element => element.IsUpgrading())
            .Take(condition.ConstructionNum).OrderBy(static element => element.Level)
        : [];

    /// <summary>
    /// Returns a card that can evolve and may then open a stage of its side story; if several, the one with the highest type id.
    /// </summary>
    private static Card? FindEvolvableCard(Player player) => player.Cards.OrderByDescending(static card => card.Type.Id)
        .FirstOrDefault(card => card.CheckSelectEvolution(player) == CanEvolveType.Ok && OpensSideStory(player, card));

    /// <summary>
    /// Returns a card that lacks materials for its evolution, if the player can win them and the evolution may open a stage of its side story.
    /// Ignores evolutions that cost more than his stores can hold.
    /// </summary>
    private Card? FindCardLackingMaterials(Player player) => player.Cards.Find(card =>
        card.CheckSelectEvolution(player) == CanEvolveType.MaterialsMissing && card.GetEvolutionResource() is var (type, amount)
        && player.Resources.GetResourceByType(type)?.MaxAmount >= amount && OpensSideStory(player, card) && CanGetEvolutionMaterials(player, card));

    /// <summary>Returns the name of a missing material. If several are missing, returns the one with the lowest id.</summary>
    private static string GetMissingMaterialName(Player player, Card card) => card.GetEvolutionMaterialTypes()
        .Where(need => player.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, need.Key.Id) < need.Value)
        .MinBy(static need => need.Key.Id).Key.Name ?? "";

    /// <summary>Returns whether the evolution of the card may open a stage of its side story.</summary>
    private static bool OpensSideStory(Player player, Card card) => SideStoryData.HasSideStory(card.Type)
        && card.Type.NextCardType() is { } next && !SideStoryData.IsUnlockStage(player, next);

    /// <summary>Returns whether free battles offer all materials for the card's evolution at the player's castle level.</summary>
    private bool CanGetEvolutionMaterials(Player player, Card card)
    {
        var offer = GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true ? gettableEvolutionMaterials : FreeBattleRewards.GetMaterialKinds();
        return card.GetEvolutionMaterialTypes().Keys.All(type => offer?.IsReleased(type.MaterialKind, player.Field.GetCastleLevel()) == true);
    }

    /// <summary>Returns whether a card without a team could join this team: its cost must fit, and its character must be new to the team.</summary>
    private static bool CanAddCard(Player player, Team team)
    {
        var remainingMana = player.GetMaxMana() - team.TotalCost(player);
        return team.IsActive && !team.IsMax && player.Cards.Exists(card => !card.IsJoinTeam(player)
            && !team.ContainsFirstCardTypeId(card.Type.FirstCardTypeId()) && card.Size(player, team) <= remainingMana);
    }
}
