namespace Tovari;

/// <summary>Shows the opponent of the running round, or when the next one can be entered.</summary>
public class TournamentMainUIView : BeforeBattleUIView
{
    private readonly List<ITextureData> pictures = [];
    private TournamentCurrentData currentData = null!;
    private bool isEditTeamByPopup;

    public TournamentMainUIView() => TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_MAIN);

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Tournament;

    protected override bool UseBasePrefabPath => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        UpdateView();
    }

    /// <summary>The player comes back to the popup that led him there.</summary>
    public void OpenedEditTeamByPopup() => isEditTeamByPopup = true;

    public void UpdateView()
    {
        var round = currentData.LastRound is { IsFinished: false } running ? running : null;
        UpdateProperties([
            Show("EntryMode", round == null),
            Show("RoundMode", round != null),
            Show("CancelEntryArea", currentData.HasRound || currentData.IsEntry),
            new GUIViewInfo
            {
                Name = "EntryLabel",
                Text = (currentData.HasRound ? "階級戦を勝ち抜き中です" : "参戦中です") + "\n次の開催をお待ちください",
            },
            new GUIControllerInfo
            {
                Name = "EntryButton", Visible = !currentData.HasRound && !currentData.IsEntry, Enabled = currentData.EntryStartDate <= TimeService.UtcNow,
            },
            new GUIControllerInfo { Name = "CancelEntryButton", Enabled = currentData.CanCancelEntry },
            new GUIControllerInfo { Name = "ScoutButton", Enabled = currentData.CanAttack },
            new GUIControllerInfo { Name = "BattleButton", Enabled = currentData.CanAttack },
            new GUIViewInfo { Name = "RateLabel", Text = currentData.TournamentUser.TournamentRate.ToString() },
            new GUIViewInfo { Name = "ClassLabel", Text = UIUtils.GetName(currentData.TournamentUser.TournamentClass) },
            .. GetClassRecords("Class", currentData.TournamentUser.TournamentClass, isSmall: false),
            new GUIViewInfo { Name = "WayLabel", Text = DescribeWay(currentData) },
            GetResourceRecord(),
            // The header's own button is for other windows.
            Show("HeaderButton_Single", false),
        ]);
        if (round != null)
            ShowRound(round);
        else
            ShowEntryTimes();
    }

    public void UpdatePlayerPropaty(string name, TournamentRoundUser roundUser, CardType? leaderCardType)
    {
        var picture = leaderCardType == null ? null : UnitTextureManager.Instance.GetUnitTextureData(leaderCardType);
        if (picture != null)
            pictures.Add(picture);
        UpdateProperties([
            new GUIViewInfo { Name = name + "LeaderTexture", UnitTextureData = picture, Visible = picture != null },
            new GUIViewInfo { Name = name + "NameLabel", Text = roundUser.Name, SupportEncoding = false },
            new GUIViewInfo { Name = name + "RateLabel", Text = roundUser.TournamentRate.ToString() },
            .. GetClassRecords(name + "Class", roundUser.TournamentClass, isSmall: true),
        ]);
    }

    /// <summary>The badge of a class, and its step.</summary>
    internal static GUIViewInfo[] GetClassRecords(string name, TournamentClass value, bool isSmall) =>
    [
        new() { Name = name + "Icon", SpriteName = isSmall ? UIUtils.GetClassMiniSpriteName(value) : UIUtils.GetClassSpriteName(value), MakePixelPerfect = false },
        new() { Name = name + "Number", SpriteName = UIUtils.GetClassSpriteNum(value), MakePixelPerfect = false, Visible = value != TournamentClass.Champion },
    ];

    protected override void OnReturn()
    {
        base.OnReturn();
        // He may have another leader now.
        UpdateView();
        if (!isEditTeamByPopup)
            return;
        isEditTeamByPopup = false;
        // He may have taken longer than the round.
        if (currentData.LastRound is { IsEnd: false } round)
            new TournamentBattleConfirmPopupAction(round, OpenedEditTeamByPopup).Perform();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        pictures.ForEach(static picture => (picture as UnitTextureData)?.Destroy());
        TournamentRibbonComponent.Instance?.UpdateRibbon(currentData.SummaryData);
    }

    /// <summary>What is missing to the next class.</summary>
    private static string DescribeWay(TournamentCurrentData data)
        => data.TournamentUser.NextTournamentClass is { } next && data.ClassRates.TryGetValue(next, out var band)
            ? $"{UIUtils.GetName(next)}まで、あと{Math.Max(0, band.RateLow - data.TournamentUser.TournamentRate)}"
            : "最高の階級です！";

    private static GUIViewInfo Show(string name, bool isVisible) => new() { Name = name, Visible = isVisible };

    private GUIViewInfo GetResourceRecord() => new() { Name = "ResourceLabel", Text = UIUtils.ToAmount(Player.Resources.TournamentPrizeResource.Amount) };

    private void ShowRound(TournamentRound round)
    {
        var own = round.MyRoundUser;
        UpdateProperties([
            new GUIViewInfo { Name = "RibbonSprite", SpriteName = UIUtils.GetTournamentRoundRibbonSpriteName(round.Round), MakePixelPerfect = false },
            new GUIViewInfo { Name = "RoundRemainingCaption", Visible = !round.IsEnd, Text = own.IsAttacked ? "結果まで" : "残り時間" },
            new GUIViewInfo
            {
                Name = "RoundRemainingLabel", Visible = !round.IsEnd,
                Text = UIUtils.RemainingTime(round.EndDate - TimeService.UtcNow, TimeLabelStyle.Standard, true, false),
            },
            Show("RoundAggregatingCaption", round.IsEnd),
            Show("EnemyArea", round.EnemyRoundUser != null),
            Show("EmptyEnemyArea", round.EnemyRoundUser == null),
            Show("BattleResult", own.IsAttacked),
            new GUIViewInfo { Name = "BrokenLabel", Text = own.BrokenRate + "%" },
            new GUIViewInfo { Name = "BattleTimeLabel", Text = UIUtils.ToBattleTimeString(own.BattleTime) },
            .. Enumerable.Range(1, BattleResult.MAX_STARS).Select(star => new GUIViewInfo
            {
                Name = "StarIcon" + star, SpriteName = own.Stars >= star ? "quest_star_on" : "quest_star_off", MakePixelPerfect = false,
            }),
        ]);
        UpdatePlayerPropaty("My", own, Player.LeaderCard?.Type);
        if (round.EnemyRoundUser is { } enemy)
            UpdatePlayerPropaty("Enemy", enemy, enemy.LeaderCardType);
    }

    private void ShowEntryTimes()
    {
        var isOpen = currentData.CanCancelEntry;
        UpdateProperties([
            new GUIViewInfo { Name = "EntryTimeLabel", Text = GetTerm(currentData.EntryStartDate, currentData.EntryEndDate) },
            new GUIViewInfo { Name = "RoundTimeLabel", Text = GetTerm(currentData.RoundStartDate, currentData.RoundEndDate) },
            new GUIViewInfo { Name = "RoundTimeCaption", Text = UIUtils.GetTournamentRoundName(currentData.SummaryData.FinishedRoundCount + 1) },
            Show("EntryModeEntryTime", isOpen),
            Show("EntryModeRoundTime", isOpen),
            Show("RoundModeRoundTime", !isOpen),
        ]);
    }

    private static string GetTerm(DateTime start, DateTime end)
        => UIUtils.DateTermToSimpleString(TimeService.ConvertFromUtc(start), TimeService.ConvertFromUtc(end));
}
