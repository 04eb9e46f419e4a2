using Tovari.Engine;

namespace Tovari;

/// <summary>What a score event pays.</summary>
public class ScoreEventPrizeUIAction : GUISharedViewAction<ScoreEventPrizeUIView>
{
    private readonly ScoreEventPlayer eventPlayer;
    private readonly Tab selectTab;

    private ScoreEventPrizeUIAction(ScoreEventPlayer eventPlayer, Tab selectTab)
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
        HighScoreRanking,
    }

    public static void CreateAndPerform(ScoreEventPlayer eventPlayer, Tab selectTab, SceneObject? sender = null) =>
        new ScoreEventPrizeUIAction(eventPlayer, selectTab).Perform(sender);

    public static IEnumerable<GUIInfo> GetHeaderSettings(GUIStackableView view, ScoreEventPlayer eventPlayer, Tab selectTab) =>
        PrizeTabs.Get(view, Enum.GetValues<Tab>().Length, (int)selectTab, tab =>
        {
            if ((Tab)tab == Tab.Info)
                ScoreEventPrizeInfoUIAction.CreateAndPerform(eventPlayer);
            else
                CreateAndPerform(eventPlayer, (Tab)tab);
        });

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(eventPlayer, selectTab);
    }
}

public class ScoreEventPrizeUIView : PrizeUIView
{
    public ScoreEventPrizeUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_PRIZE_HEADER);
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_PRIZE);
    }

    protected override bool IsEnableWindowTitle => false;

    public void Initialize(ScoreEventPlayer eventPlayer, ScoreEventPrizeUIAction.Tab tab)
    {
        var chapter = eventPlayer.Event;
        switch (tab)
        {
            case ScoreEventPrizeUIAction.Tab.TotalAchievement:
                Show(PrizeRow.ForPoints(chapter.PointPrizes, eventPlayer.TotalEventPoint), isForRanks: false);
                break;
            case ScoreEventPrizeUIAction.Tab.TotalRanking:
                ShowRanks(chapter.TotalPointRankingPrizes, ScoreEventRankingType.TotalScore);
                break;
            case ScoreEventPrizeUIAction.Tab.HighScoreRanking:
                ShowRanks(chapter.HighScoreRankingPrizes, ScoreEventRankingType.HighScore);
                break;
            default:
                throw new InvalidOperationException("Unexpected state !!");
        }

        void ShowRanks(IntRangeDictionary<List<ItemSet>> prizes, ScoreEventRankingType type) =>
            ScoreEventRankingCache.Instance.GetMyRank(chapter.Id, type, ScoreEventRankingFocusType.All, rank => Show(PrizeRow.ForRanks(prizes.Items, rank), isForRanks: true));
    }
}

/// <summary>How prizes are won, in words.</summary>
public class ScoreEventPrizeInfoUIAction : GUISharedViewAction<ScoreEventPrizeInfoUIView>
{
    private ScoreEventPrizeInfoUIAction(ScoreEventPlayer eventPlayer)
    {
        View.SetTitleAndURL(URLType.ScoreEvent_Prize, eventPlayer.EventId);
        Properties.AddRange([.. ScoreEventPrizeUIAction.GetHeaderSettings(View, eventPlayer, ScoreEventPrizeUIAction.Tab.Info)]);
    }

    public static void CreateAndPerform(ScoreEventPlayer eventPlayer, SceneObject? sender = null) => new ScoreEventPrizeInfoUIAction(eventPlayer).Perform(sender);

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class ScoreEventPrizeInfoUIView : GUIWebView
{
    protected override bool IsChangeCloseToHome => true;
}
