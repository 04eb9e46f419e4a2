/*
 * Turns the destination of a row of advice into the window or the building that it leads to.
 * ProcessAction only returns a method; the caller runs it with the player and the sender. Since
 * the game may have changed after the advice was chosen, several actions search again when they
 * run, and some refresh the advice if their target is gone. The general build and upgrade actions
 * instead use canBuildBuildingCache and canUpgradeBuildingCache, which the conditions for the
 * advice share. GoToBuildingForStory is a separate entry that needs no advice.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The actions of the button next to the advice.</summary>
public partial class NaviSystem
{
    /// <summary>The values for the column DESTINATION in the table of advice.</summary>
    public enum ActionType
    {
        NONE,
        NORMAL_GACHA,
        SHOP_WHEAT_PRODUCER,
        SHOP_GOLD_PRODUCER,
        SHOP_BUILDERS_HUT,
        SHOP_CANNON,
        /// <summary>
        /// Finds only a storage at level 1 as shown to players, whereas SELECT_CASTLE accepts any
        /// level.
        /// </summary>
        SELECT_GOLD_STORAGE,
        MAIN_STORY_VIEW,
        SELECT_CASTLE,
        /// <summary>
        /// Reads canBuildBuildingCache when the action runs, not when it is looked up. If the cache
        /// is null, the general shop menu opens.
        /// </summary>
        SHOP_BUILD_BUILDING,
        /// <summary>
        /// Reads canUpgradeBuildingCache when the action runs; null refreshes the advice instead.
        /// </summary>
        SELECT_UPGRADE_BUILDING,
        SUB_STORY_VIEW,
        MULTI_BATTLE_VIEW,
        COMBINE_VIEW,
        TIMELINE_VIEW,
        /// <summary>
        /// Does the same as SHOP_BUILD_BUILDING.
        /// </summary>
        TEST,
        NEWS_UI,
        FRIEND_UI,
        EVOLVE_UI,
        /// <summary>
        /// Opens the same window as MULTI_BATTLE_VIEW.
        /// </summary>
        MULTI_BATTLE_UI,
        REQUEST_REINFORCEMENT_UI,
        EDIT_TEAM_UI,
        BUILDING_SHOP_FOR_STORY,
        /// <summary>
        /// Selects only a building whose upgrade can start now, and otherwise refreshes the advice.
        /// GoToBuildingForStory falls back to another building in that case.
        /// </summary>
        SELECT_BUILDING_FOR_STORY,
        TOURNAMENT_UI,
    }

    /// <summary>Returns the method that performs the action; null for <see cref="ActionType.NONE"/>.</summary>
    public Action<Player, SceneObject?>? ProcessAction(ActionType destType) => destType switch
    {
        ActionType.NORMAL_GACHA => static (_, sender) => GachaCache.Instance.GetLineup(lineup =>
        {
            // The lineup arrives through a callback, so the free gacha is searched for only then.
            // If there is none, no window opens.
            if (FindFreeGacha(lineup) is { } gacha)
                new PremiumGachaUIAction(gacha.Id, -1).Perform(sender);
        }),
        ActionType.SHOP_WHEAT_PRODUCER => static (player, sender) => ShowBuildingShop(player, VKBuildingType.WheatField, sender),
        ActionType.SHOP_GOLD_PRODUCER => static (player, sender) => ShowBuildingShop(player, VKBuildingType.GoldMine, sender),
        ActionType.SHOP_BUILDERS_HUT => static (player, sender) =>
            new BuildingsShopUIAction<BuildersHutShopUIView>(GetMaster(player, VKBuildingType.BuildersHut)).Perform(sender),
        ActionType.SHOP_CANNON => static (player, sender) => ShowBuildingShop(player, VKBuildingType.Cannon, sender),
        ActionType.SELECT_GOLD_STORAGE => static (player, _) => SelectBuilding(player, VKBuildingType.GoldStorage, 1),
        ActionType.MAIN_STORY_VIEW => static (_, sender) => new CheckAttackMenuUIAction().Perform(sender),
        ActionType.SELECT_CASTLE => static (player, _) => SelectBuilding(player, VKBuildingType.Castle, -1),
        ActionType.SHOP_BUILD_BUILDING or ActionType.TEST => (_, sender) => ShowBuildingShop(canBuildBuildingCache, sender),
        ActionType.SELECT_UPGRADE_BUILDING => (_, _) => SelectBuilding(canUpgradeBuildingCache),
        ActionType.SUB_STORY_VIEW => static (_, sender) => SelectSideStoryAreaUIAction.Open(sender),
        ActionType.MULTI_BATTLE_VIEW or ActionType.MULTI_BATTLE_UI => static (_, sender) => new SelectEvolutionMaterialTypeUIAction().Perform(sender),
        ActionType.COMBINE_VIEW => static (_, _) => CardCombineUIAction.CreateCardBoxLeadingToCardCombine(),
        ActionType.TIMELINE_VIEW => static (_, sender) => TimeLineUIAction.CreateForOwnTimeline().Perform(sender),
        ActionType.NEWS_UI => static (_, sender) => DirectMessageUIAction.CreateForNewestLetters().Perform(sender),
        ActionType.FRIEND_UI => static (_, sender) => new FriendMenuUIAction().Perform(sender),
        ActionType.EVOLVE_UI => CreateEvolutionDialog,
        ActionType.REQUEST_REINFORCEMENT_UI => static (player, sender) =>
        {
            if (player.Field.GetAnyMapElement<ReinforcementCastle>() is { } castle)
                RequestUnitsUIAction.CreateUI(castle, sender);
            else
                DebugLog.LogWarning("Not found ReinforcementCastle.");
        },
        ActionType.EDIT_TEAM_UI => static (_, sender) =>
        {
            new CardMenuUIAction().Perform(sender);
            new EditTeamUIAction(false, -1).Perform(sender);
        },
        ActionType.BUILDING_SHOP_FOR_STORY => ShowBuildingShopForStory,
        ActionType.SELECT_BUILDING_FOR_STORY => static (player, _) => SelectBuilding(GetNeedUpgradeBuildingForStory(player)),
        ActionType.TOURNAMENT_UI => static (_, _) => TournamentMainUIAction.CreateAndPerform(),
        _ => null,
    };

    /// <summary>Selects the building that the next stage requires, or opens the shop that sells it. The player must be in his base.</summary>
    public static void GoToBuildingForStory(Player player)
    {
        // There is nothing to go to if there is no next stage, or if its condition is absent or
        // names no building.
        if (GetNextStageReleaseCondition(player) is not { BuildingType: not null } condition)
            return;
        // The number of buildings is checked before their levels, because an upgrade can't make up
        // for a building that is still to be built.
        if (!condition.CheckBuildingCountByKind(player))
            ShowBuildingShopForStory(player, null);
        // If no required upgrade can start now, selects a building anyway, so that the player can see what is missing.
        else
            SelectBuilding(GetNeedUpgradeBuildingForStory(player) ?? GetBuildingsNearestToRequiredLevel(player, condition).First());
    }

    /// <summary>
    /// Serves both the advice and GoToBuildingForStory. It doesn't check whether the building is
    /// affordable or still missing, so callers decide when the shop makes sense.
    /// </summary>
    private static void ShowBuildingShopForStory(Player player, SceneObject? sender)
    {
        if (GetNextStageReleaseCondition(player)?.BuildingType is { } type)
            ShowBuildingShop(player, type, sender);
    }

    private static void CreateEvolutionDialog(Player player, SceneObject? sender)
    {
        // Searches for the card and the idle laboratory again, because either may have become
        // unavailable since the advice appeared. The dialog needs both.
        if (FindEvolvableCard(player) is { } card && EvolutionLaboratory.FindIdle(player.Field) is { } laboratory)
            new EvolutionDialogUIAction(card, laboratory).Perform(sender);
        else
            UpdateNaviMessage();
    }

    /// <summary>
    /// The numeric value of a building type is also its id among the masters, so the cast is enough
    /// for the lookup.
    /// </summary>
    private static MapElementMaster GetMaster(Player player, VKBuildingType type) => MapElementMasterGetter.Get((int)type, player.Field.MapElementMasterType);

    private static void ShowBuildingShop(Player player, VKBuildingType type, SceneObject? sender) => ShowBuildingShop(GetMaster(player, type), sender);

    private static void ShowBuildingShop(MapElementMaster? master, SceneObject? sender)
    {
        // The first matching kind decides which shop opens, so the order of the checks matters for
        // a master that fits several. A master of no listed kind leads to the general menu, just
        // like null.
        GUIController shop = master switch
        {
            null => new ShopMenuUIAction(),
            _ when MapElementExtensions.IsResourceBuilding(master) => new BuildingsShopUIAction<ResourceBuildingShopUIView>(master),
            _ when MapElementExtensions.IsDefenceBuilding(master) => new BuildingsShopUIAction<DefenceBuildingShopUIView>(master),
            _ when MapElementExtensions.IsOtherBuilding(master) => new BuildingsShopUIAction<OtherBuildingShopUIView>(master),
            _ when MapElementExtensions.IsTrap(master) => new BuildingsShopUIAction<TrapShopUIView>(master),
            _ => new ShopMenuUIAction(),
        };
        shop.Perform(sender);
    }

    /// <param name="level">Level as shown to players, from 1; −1 for any.</param>
    private static void SelectBuilding(Player player, VKBuildingType buildingType, int level)
    {
        // Element.Level counts from 0, so the 1 is added before comparing: level 1 matches a
        // stored 0. If several buildings match, the first is taken; if none does, nothing is
        // selected.
        if (player.Field.GetBuildingsByBuildingType(buildingType).FirstOrDefault(element => level == -1 || element.Level + 1 == level) is { } found)
            SelectBuilding(found);
    }

    private static void SelectBuilding(MapElement? target)
    {
        // Three cases refresh the advice: no target, no field component, and a selection that
        // doesn't return true. Comparing with true covers the last two, because a missing
        // component yields null.
        if (target == null || GameEnvironment.GetFieldComponent()?.SelectBuilding(target, null) != true)
            UpdateNaviMessage();
    }

    /// <summary>Replaces advice that can't be followed any more.</summary>
    private static void UpdateNaviMessage() => GUIViewNGUI.GetFirstView<BuildMainUIView>()?.OpenNavigationContents();
}
