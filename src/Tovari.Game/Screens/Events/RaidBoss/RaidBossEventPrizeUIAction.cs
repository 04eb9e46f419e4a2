using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>What a raid pays.</summary>
public class RaidBossEventPrizeUIAction : GUISharedViewAction<RaidBossEventPrizeUIView>
{
    private readonly RaidBossEventPlayer eventPlayer;
    private readonly Tab selectTab;

    private RaidBossEventPrizeUIAction(RaidBossEventPlayer eventPlayer, Tab selectTab)
    {
        (this.eventPlayer, this.selectTab) = (eventPlayer, selectTab);
        Properties.AddRange([.. GetHeaderSettings(View, eventPlayer, selectTab)]);
    }

    public enum Tab : byte
    {
        Info = 1,

        /// <summary>For the points of the whole event.</summary>
        TotalAchievement,
        TotalRanking,
    }

    public static void CreateAndPerform(RaidBossEventPlayer eventPlayer, Tab selectTab, SceneObject? sender = null)
        => new RaidBossEventPrizeUIAction(eventPlayer, selectTab).Perform(sender);

    public static IEnumerable<GUIInfo> GetHeaderSettings(GUIStackableView view, RaidBossEventPlayer eventPlayer, Tab selectTab)
        => PrizeTabs.Get(view, Enum.GetValues<Tab>().Length, (int)selectTab, tab =>
        {
            if ((Tab)tab == Tab.Info)
                RaidBossEventPrizeInfoUIAction.CreateAndPerform(eventPlayer);
            else
                CreateAndPerform(eventPlayer, (Tab)tab);
        });

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(eventPlayer, selectTab);
    }
}

public class RaidBossEventPrizeUIView : PrizeUIView
{
    public RaidBossEventPrizeUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_PRIZE_HEADER);
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_PRIZE);
    }

    protected override bool IsEnableWindowTitle => false;

    public void Initialize(RaidBossEventPlayer eventPlayer, RaidBossEventPrizeUIAction.Tab tab)
    {
        var raid = eventPlayer.Event!;
        if (tab == RaidBossEventPrizeUIAction.Tab.TotalAchievement)
        {
            Show(PrizeRow.ForPoints(raid.PointPrizes, eventPlayer.TotalEventPoint), isForRanks: false);
            return;
        }
        RaidBossEventRankingCache.Instance.GetMyRank(raid.Id, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All, rank =>
            Show(PrizeRow.ForRanks(raid.TotalPointRankingPrizes.Items, rank), isForRanks: true));
    }
}

/// <summary>How prizes are won, in words.</summary>
public class RaidBossEventPrizeInfoUIAction : GUISharedViewAction<RaidBossEventPrizeInfoUIView>
{
    private RaidBossEventPrizeInfoUIAction(RaidBossEventPlayer eventPlayer)
    {
        View.SetTitleAndURL(URLType.RaidBossEvent_Prize, eventPlayer.EventId);
        Properties.AddRange([.. RaidBossEventPrizeUIAction.GetHeaderSettings(View, eventPlayer, RaidBossEventPrizeUIAction.Tab.Info)]);
    }

    public static void CreateAndPerform(RaidBossEventPlayer eventPlayer, SceneObject? sender = null) => new RaidBossEventPrizeInfoUIAction(eventPlayer).Perform(sender);

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class RaidBossEventPrizeInfoUIView : GUIWebView
{
    protected override bool IsChangeCloseToHome => true;
}
