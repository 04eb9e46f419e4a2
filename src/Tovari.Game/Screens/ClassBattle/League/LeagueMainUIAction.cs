using Tovari.Engine;

namespace Tovari;

/// <summary>The main screen of the league, with the player's group, his attacks and buttons for other pages.</summary>
public class LeagueMainUIAction : GUISharedViewAction<LeagueMainUIView>
{
    /// <summary>Delay after the end of a group before the screen requests new data, so that the server can evaluate the group first.</summary>
    private static readonly TimeSpan EvaluationTime = TimeSpan.FromSeconds(3);

    private LeagueCurrentData currentData;

    public LeagueMainUIAction(LeagueCurrentData currentData)
    {
        this.currentData = currentData;
        Properties.AddRange(GetButtonInfos());
    }

    private LeagueMatchingUser? OwnUser => currentData.Matching?.Users.GetValueOrDefault(Player.Id);

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    /// <param name="callback">Called after the story scene, or immediately if the player has already read it, for example in the tournament.</param>
    public static void PlayLeagueScenario(Action<StoryEndState> callback)
    {
        var scene = new LeagueScenarioSettings();
        if (Session.StoryDatabase?.IsRead(scene.GetCategory(), scene.GetId(), scene.IsEpilogue()) == true)
            callback(StoryEndState.NoStory);
        else
            StoryManager.TryPerformStoryUtageUIAction(scene, callback);
    }

    public static void CreateAndPerform()
    {
        // Checked before the castle level, because a higher level wouldn't help offline.
        if (OnlineFeatures.WarnIfOffline())
            return;
        var castle = Player.Instance!.Field.Castle!;
        if (!castle.IsReleasedLeague)
        {
            var level = Castle.GetReleaseLeagueLevel(castle.MapElementMasterType) + 1;
            new NotificationLabelUIAction(UIStrings.Get("LEAGUE_PLEASE_UPGRADE_CASTLE", level), UIUtils.WARNING_COLOR).Perform();
            return;
        }
        LeagueDataGetter.Instance.GetCurrentData(Open);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        ShowData();
    }

    private static void Open(LeagueCurrentData data)
    {
        if (data.IsMaintenance)
        {
            MessageBoxUIAction.CreatePopup("情報", UIStrings.Get("LEAGUE_MAINTENANCE"));
            return;
        }
        var seen = LeagueFirstViewManager.Instance;
        if (seen.Data.IsFirstView)
        {
            // Stores the class, so that the player is informed only of later changes.
            (seen.Data.IsFirstView, seen.Data.LastViewClass) = (false, data.LeagueUser.LeagueClass);
            seen.Save();
            ShowIntroduction(data);
            return;
        }
        new LeagueMainUIAction(data).Perform();
        ShowNewResult(data);
    }

    /// <summary>Shows the result of the player's last group, but only once and only while he is in a new group.</summary>
    private static void ShowNewResult(LeagueCurrentData data)
    {
        var seen = LeagueFirstViewManager.Instance;
        if (data.Matching is not { IsEnd: false } || data.PrizeMatchingUserId <= 0 || data.PrizeMatchingUserId == seen.Data.LastPrizeMatchingId)
            return;
        seen.Data.LastPrizeMatchingId = data.PrizeMatchingUserId;
        seen.Save();
        LeagueResultPopupAction.CreateAndPerform(data, data.PrizeMatchingUserId, null);
    }

    private static void ShowIntroduction(LeagueCurrentData data)
    {
        PlayLeagueScenario(end =>
        {
            if (end == StoryEndState.NoStory)
                Show();
            else
                Session.ReturnToBuildMode(false, Show);
        });

        void Show()
        {
            new LeagueMainUIAction(data).Perform();
            new LeagueSummaryUIAction(data).Perform();
        }
    }

    /// <summary>Returns the buttons. Their handlers use the data at the time of the click, because the group may have changed by then.</summary>
    private GUIControllerInfo[] GetButtonInfos() =>
    [
        Button("LeagueHistoryButton", static () => new LeagueHistoryUIAction().Perform()),
        Button("AttackHistoryButton", static () => new AttackHistoryUIAction().Perform()),
        Button("DefenceHistoryButton", static () => new DefenceHistoryUIAction().Perform()),
        Button("AttackButton", () => new LeagueBattleConfirmPopupAction(currentData.Matching, OwnUser!).Perform()),
        Button("RankingButton", ShowRanking),
        Button("HelpButton", () => new LeagueSummaryUIAction(currentData).Perform()),
        Button("PrizeButton", () => new LeaguePrizeUIAction(currentData).Perform()),
        Button("TournamentButton", static () => TournamentMainUIAction.CreateAndPerform()),
    ];

    private void UpdateButtons()
    {
        var matching = currentData.Matching;
        UpdateProperties(
        [
            .. new[] { "AttackHistoryButton", "DefenceHistoryButton", "RankingButton", "HelpButton", "PrizeButton" }
                .Select(name => new GUIControllerInfo { Name = name, Enabled = matching != null }),
            new GUIControllerInfo { Name = "AttackButton", Enabled = OwnUser is { IsAttackable: true } && matching!.IsPlayable },
        ]);
    }

    private void ShowData()
    {
        UpdateButtons();
        View.Initialize(currentData);
        if (currentData.Matching is not { } group)
            return;
        var now = TimeService.UtcNow;
        // If the group has ended, the server may still be waiting for running battles, so the screen requests the data again soon. The group's start
        // can lie in the future, because the clocks of server and client differ.
        var refreshTime = group.StartDate > now ? group.StartDate : (group.IsEnd ? now + EvaluationTime : group.EndDate) + EvaluationTime;
        View.RootObject!.GetOrAddComponent<EventEndComponent>().SetHandler(() => TimeService.UtcNow > refreshTime && !GameLogicComponent.IsWaitingFuture, Refresh);
    }

    /// <summary>Updates the screen after the start or end of the group.</summary>
    private void Refresh() => LeagueDataGetter.Instance.GetCurrentData(data =>
    {
        if (!View.RootObject.Exists())
            return;
        currentData = data;
        ShowData();
        ShowNewResult(data);
    });

    private void ShowRanking()
    {
        if (currentData.Matching!.IsEnd)
            MessageBoxUIAction.CreatePopup("ランキング", UIStrings.Get("LEAGUE_WAITING"), null, MessageBoxType.OkCancel, visibleCloseButton: false, textPivot: Pivot.Center);
        else
            new LeagueRankingPopupAction(currentData, currentData.Matching).Perform();
    }
}

/// <summary>The story scene for players who are new to the league.</summary>
public class LeagueScenarioSettings : TournamentScenarioSettings;

public class LeagueMainUIView : BeforeBattleUIView
{
    private const string ATTACK_ENABLE_ICON = "league_icon_attack_enable";
    private const string ATTACK_DISABLE_ICON = "league_icon_attack_disable";
    private const string DEFEND_ENABLE_ICON = "league_icon_defense_enable";
    private const string DEFEND_DISABLE_ICON = "league_icon_defense_disable";

    public LeagueMainUIView() => TemplatePathList.Add(GUITemplatePaths.LEAGUE_MAIN);

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Tournament;

    protected override bool UseBasePrefabPath => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(LeagueCurrentData currentData)
    {
        var matching = currentData.Matching is { IsEnd: false } running ? running : null;
        UpdateProperties([
            Visible("HeaderButton_Single", false),
            Visible("MainContant", matching != null),
            Visible("EmptyContant", matching == null),
            Text("EmptyLabel", UIStrings.Get("LEAGUE_WAITING")),
        ]);
        if (matching == null)
            return;
        var own = matching.Users[Player.Id];
        UpdateProperties([
            .. GetClassViewInfos(currentData.LeagueUser.LeagueClass),
            GetPeriodViewInfo("RemainingTimeLabel", matching),
            .. GetResultViewInfos(matching, own, currentData.LeagueUser.LeagueRate),
            GetCostViewInfo(),
            .. GetIconViewInfos("AttackIcon", currentData.MaxAttackCount, i => i <= own.AttackCount ? ATTACK_ENABLE_ICON : ATTACK_DISABLE_ICON),
            .. GetIconViewInfos("DefendIcon", currentData.MaxDefendCount, i => i <= own.DefendedCount ? DEFEND_DISABLE_ICON : DEFEND_ENABLE_ICON),
        ]);
        FirstordefaultComponent<LeagueMainUIComponent>()!.Initialize(matching);
    }

    internal static GUIViewInfo[] GetClassViewInfos(LeagueClass value) =>
    [
        Picture("LeagueBanner", NameUtils.ToDisplayClassBanner(value)),
        Text("ClassNameLabel", UIUtils.GetName(value)),
        Picture("RankIcon", UIUtils.GetClassSpriteName(value)),
        Picture("RankNum", UIUtils.GetClassSpriteNum(value), value != LeagueClass.Champion),
    ];

    internal static GUIViewInfo GetPeriodViewInfo(string name, LeagueMatching matching) => Text(
        name, $"{UIUtils.RemainingJSPTimeWithDayOfWeek(matching.StartDate, false)} ～ {UIUtils.RemainingJSPTimeWithDayOfWeek(matching.EndDate, false)}");

    /// <summary>Returns the texts for the player's results in a group.</summary>
    internal static GUIViewInfo[] GetResultViewInfos(LeagueMatching matching, LeagueMatchingUser own, int rate) =>
    [
        Text("AverageRateLabel", decimal.Truncate(matching.AverageLeagueRate).ToString()),
        Text("MyRateLabel", rate.ToString()),
        Text("MyOrderLabel", RankerStatus.GetRankText(own, matching.IsEnd)),
        Text("MyPointLabel", UIUtils.ToAmount(own.Point) + "pt"),
        Text("MyBrokenLabel", UIUtils.ToAveragePercentageString(own.AverageAttackedBrokenRate)),
        Text("MyDefendLabel", UIUtils.ToAveragePercentageString(own.AverageDefendedBrokenRate)),
        Text("MyBattleTimeLabel", UIUtils.ToBattleTimeString(own.AverageBattleTime)),
    ];

    /// <summary>Updates the cost of a battle, because the player may have changed his team.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateProperty(GetCostViewInfo());
    }

    private GUIViewInfo GetCostViewInfo() => Text("UseResourceLabel", UIUtils.ToAmount(Player.GetBattleCost()));

    private static IEnumerable<GUIViewInfo> GetIconViewInfos(string name, int count, Func<int, string> getSprite)
        => Enumerable.Range(1, count).Select(i => Picture(name + i, getSprite(i)));
}

/// <summary>Shows the first ranks of a group.</summary>
public class LeagueMainUIComponent : Component
{
    /// <summary>In the order of the ranks, starting with the first.</summary>
    [TemplateField] private RankerStatus[] rankers = [];

    public void Initialize(LeagueMatching matching)
    {
        var members = matching.Users.Values.OrderBy(static member => member.RankingOrder).ToList();
        for (var i = 0; i < rankers.Length; i++)
        {
            if (i < members.Count)
                rankers[i].Set(members[i], isEnd: false);
            else
                rankers[i].SetVoid();
        }
    }
}
