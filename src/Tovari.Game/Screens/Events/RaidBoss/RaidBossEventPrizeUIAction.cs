/*
 * Presents the prizes of a raid event in three tabs: an info page, the prizes for total points and
 * those for the total ranking. The info tab has an action and view of its own, while the other two
 * share one pair and differ by the Tab value. Both actions get the same header from
 * GetHeaderSettings, and its callbacks perform a new action for the chosen tab.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

public class RaidBossEventPrizeUIAction : EventPrizeUIAction<RaidBossEventPrizeUIView, RaidBossEventPlayer, RaidBossEventPrizeUIAction.Tab>
{
    private RaidBossEventPrizeUIAction(RaidBossEventPlayer eventPlayer, Tab selectTab) : base(eventPlayer, selectTab)
        => Properties.AddRange([.. GetHeaderSettings(View, eventPlayer, selectTab)]);

    public enum Tab : byte
    {
        /// <summary>
        /// Numbering starts at 1, so a default value of 0 matches no tab.
        /// </summary>
        Info = 1,

        /// <summary>Prizes for the total points in the event.</summary>
        TotalAchievement,
        TotalRanking,
    }

    public static void CreateAndPerform(RaidBossEventPlayer eventPlayer, Tab selectTab, SceneObject? sender = null)
        => new RaidBossEventPrizeUIAction(eventPlayer, selectTab).Perform(sender);

    /// <summary>
    /// CreateTabs gets two callbacks because the info tab opens a different action, which needs no
    /// Tab value.
    /// </summary>
    public static IEnumerable<GUIInfo> GetHeaderSettings(GUIStackableView view, RaidBossEventPlayer eventPlayer, Tab selectTab)
        => PrizeTabs.CreateTabs(view, selectTab, () => RaidBossEventPrizeInfoUIAction.CreateAndPerform(eventPlayer), tab => CreateAndPerform(eventPlayer, tab));
}

public class RaidBossEventPrizeUIView() : EventPrizeUIView<RaidBossEventPlayer, RaidBossEventPrizeUIAction.Tab>(GUITemplatePaths.RAIDBOSS_EVENT_PRIZE_HEADER)
{
    public override void Initialize(RaidBossEventPlayer eventPlayer, RaidBossEventPrizeUIAction.Tab tab)
    {
        // The event must be present on the player, since nothing here handles null.
        var raid = eventPlayer.Event!;
        // Point prizes need only the total that eventPlayer already holds, so the rows are built
        // at once and no rank is requested.
        if (tab == RaidBossEventPrizeUIAction.Tab.TotalAchievement)
        {
            Show(PrizeRow.CreatePointRows(raid.PointPrizes, eventPlayer.TotalEventPoint), isForRanks: false);
            return;
        }
        // The player's rank comes through a callback, so the rows are built there and may appear
        // after this method has returned.
        RaidBossEventRankingCache.Instance.GetMyRank(raid.Id, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All, rank =>
            Show(PrizeRow.CreateRankRows(raid.TotalPointRankingPrizes.Items, rank), isForRanks: true));
    }
}

public class RaidBossEventPrizeInfoUIAction : EventPrizeInfoUIAction<RaidBossEventPrizeInfoUIView>
{
    private RaidBossEventPrizeInfoUIAction(RaidBossEventPlayer eventPlayer) : base(URLType.RaidBossEvent_Prize, eventPlayer.EventId)
        => Properties.AddRange([.. RaidBossEventPrizeUIAction.GetHeaderSettings(View, eventPlayer, RaidBossEventPrizeUIAction.Tab.Info)]);

    public static void CreateAndPerform(RaidBossEventPlayer eventPlayer, SceneObject? sender = null) => new RaidBossEventPrizeInfoUIAction(eventPlayer).Perform(sender);
}

public class RaidBossEventPrizeInfoUIView : EventPrizeInfoUIView;
