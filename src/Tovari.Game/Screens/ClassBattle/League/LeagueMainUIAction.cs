using Tovari.Engine;

namespace Tovari;

/// <summary>The home of the league: the player's group, his attacks, and the ways to everything else of it.</summary>
public class LeagueMainUIAction : GUISharedViewAction<LeagueMainUIView>
{
    /// <summary>The server settles a group in the first moments after it.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(3);

    private LeagueCurrentData currentData;

    public LeagueMainUIAction(LeagueCurrentData currentData)
    {
        this.currentData = currentData;
        Properties.AddRange(GetButtons());
    }

    private LeagueMatchingUser? Own => currentData.Matching?.Users.GetValueOrDefault(Player.Id);

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    /// <param name="callback">Runs at once for whoever has read the scene: the tournament shows the same.</param>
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
        // Who plays alone would raise his castle for nothing.
        if (OnlineOnly.Refuses())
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
            // Whoever has played on another machine rises or falls from there on.
            (seen.Data.IsFirstView, seen.Data.LastViewClass) = (false, data.LeagueUser.LeagueClass);
            seen.Save();
            Introduce(data);
            return;
        }
        new LeagueMainUIAction(data).Perform();
        ShowNewResult(data);
    }

    private static void ShowNewResult(LeagueCurrentData data)
    {
        var seen = LeagueFirstViewManager.Instance;
        if (data.Matching is not { IsEnd: false } || data.PrizeMatchingUserId <= 0 || data.PrizeMatchingUserId == seen.Data.LastPrizeMatchingId)
            return;
        seen.Data.LastPrizeMatchingId = data.PrizeMatchingUserId;
        seen.Save();
        LeagueResultPopupAction.CreateAndPerform(data, data.PrizeMatchingUserId, null);
    }

    private static void Introduce(LeagueCurrentData data)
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

    /// <summary>They ask for the data when they are clicked: the group may be another one by then.</summary>
    private GUIControllerInfo[] GetButtons() =>
    [
        Button("LeagueHistoryButton", static () => new LeagueHistoryUIAction().Perform()),
        Button("AttackHistoryButton", static () => new AttackHistoryUIAction().Perform()),
        Button("DefenceHistoryButton", static () => new DefenceHistoryUIAction().Perform()),
        Button("AttackButton", () => new LeagueBattleConfirmPopupAction(currentData.Matching, Own!).Perform()),
        Button("RankingButton", ShowRanking),
        Button("HelpButton", () => new LeagueSummaryUIAction(currentData).Perform()),
        Button("PrizeButton", () => new LeaguePrizeUIAction(currentData).Perform()),
        Button("TournamentButton", static () => TournamentMainUIAction.CreateAndPerform()),
    ];

    private void EnableButtons()
    {
        var matching = currentData.Matching;
        UpdateProperties(
        [
            .. new[] { "AttackHistoryButton", "DefenceHistoryButton", "RankingButton", "HelpButton", "PrizeButton" }
                .Select(name => new GUIControllerInfo { Name = name, Enabled = matching != null }),
            new GUIControllerInfo { Name = "AttackButton", Enabled = Own is { IsAttackable: true } && matching!.IsPlayable },
        ]);
    }

    private void ShowData()
    {
        EnableButtons();
        View.Initialize(currentData);
        if (currentData.Matching is not { } group)
            return;
        var now = TimeService.UtcNow;
        // The end waits for those who still fight. A group that began for this player begins a moment later by his clock.
        var next = group.StartDate > now ? group.StartDate : (group.IsEnd ? now + Margin : group.EndDate) + Margin;
        View.RootObject!.GetOrAddComponent<EventEndComponent>().Await(() => TimeService.UtcNow > next && !GameLogicComponent.IsWaitingFuture, Refresh);
    }

    /// <summary>The group has ended before the player's eyes.</summary>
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

/// <summary>What newcomers to the league are told.</summary>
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
            .. GetClassRecords(currentData.LeagueUser.LeagueClass),
            GetPeriodRecord("RemainingTimeLabel", matching),
            .. GetMatchingRecords(matching, own, currentData.LeagueUser.LeagueRate),
            GetCostRecord(),
            .. GetSlots("AttackIcon", currentData.MaxAttackCount, i => i <= own.AttackCount ? ATTACK_ENABLE_ICON : ATTACK_DISABLE_ICON),
            .. GetSlots("DefendIcon", currentData.MaxDefendCount, i => i <= own.DefendedCount ? DEFEND_DISABLE_ICON : DEFEND_ENABLE_ICON),
        ]);
        FirstordefaultComponent<LeagueMainUIComponent>()!.Initialize(matching);
    }

    internal static GUIViewInfo[] GetClassRecords(LeagueClass value) =>
    [
        Picture("LeagueBanner", NameUtils.ToDisplayClassBanner(value)),
        Text("ClassNameLabel", UIUtils.GetName(value)),
        Picture("RankIcon", UIUtils.GetClassSpriteName(value)),
        Picture("RankNum", UIUtils.GetClassSpriteNum(value), value != LeagueClass.Champion),
    ];

    internal static GUIViewInfo GetPeriodRecord(string name, LeagueMatching matching) => Text(
        name, $"{UIUtils.RemainingJSPTimeWithDayOfWeek(matching.StartDate, false)} ～ {UIUtils.RemainingJSPTimeWithDayOfWeek(matching.EndDate, false)}");

    /// <summary>How the player stands in a group.</summary>
    internal static GUIViewInfo[] GetMatchingRecords(LeagueMatching matching, LeagueMatchingUser own, int rate) =>
    [
        Text("AverageRateLabel", decimal.Truncate(matching.AverageLeagueRate).ToString()),
        Text("MyRateLabel", rate.ToString()),
        Text("MyOrderLabel", RankerStatus.GetPlace(own, matching.IsEnd)),
        Text("MyPointLabel", UIUtils.ToAmount(own.Point) + "pt"),
        Text("MyBrokenLabel", UIUtils.ToAveragePercentageString(own.AverageAttackedBrokenRate)),
        Text("MyDefendLabel", UIUtils.ToAveragePercentageString(own.AverageDefendedBrokenRate)),
        Text("MyBattleTimeLabel", UIUtils.ToBattleTimeString(own.AverageBattleTime)),
    ];

    /// <summary>The player may have changed his team.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateProperty(GetCostRecord());
    }

    private GUIViewInfo GetCostRecord() => Text("UseResourceLabel", UIUtils.ToAmount(Player.GetBattleCost()));

    private static IEnumerable<GUIViewInfo> GetSlots(string name, int count, Func<int, string> getSprite)
        => Enumerable.Range(1, count).Select(i => Picture(name + i, getSprite(i)));
}

/// <summary>The first places of a group.</summary>
public class LeagueMainUIComponent : Component
{
    /// <summary>From the first place.</summary>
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
