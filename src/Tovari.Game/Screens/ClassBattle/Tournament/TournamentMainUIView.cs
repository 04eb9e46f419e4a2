/*
 * Fills the main tournament screen from a TournamentCurrentData, in one of two modes: the running
 * round with both players, or the times for registration and the next round. Initialize stores the
 * data and calls UpdateView, which chooses the mode and passes on to ShowRound or ShowEntryTimes.
 * UpdateView can be called again at any time after that, as OnReturn does when the player comes
 * back from another window. The view also remembers whether the battle popup has to open again,
 * and holds the leader pictures until it is destroyed.
 */
namespace Tovari;

/// <summary>Shows the player's current round or, if there is none, the time of the next one.</summary>
public class TournamentMainUIView : BeforeBattleUIView
{
    /// <summary>
    /// Filled by UpdatePlayerPropaty and released in OnDestroyed. Don't destroy a picture earlier
    /// while a widget still shows it.
    /// </summary>
    private readonly List<ITextureData> leaderPictures = [];
    /// <summary>
    /// Null until Initialize has run, so UpdateView, OnReturn and OnDestroyed rely on that call.
    /// </summary>
    private TournamentCurrentData currentData = null!;
    private bool reopensBattleConfirmation;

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

    /// <summary>Makes the dialog before a battle open again when the player returns from editing his team.</summary>
    public void OpenedEditTeamByPopup() => reopensBattleConfirmation = true;

    public void UpdateView()
    {
        // A round that has ended but isn't finished still counts as running here, so the screen
        // stays in round mode and ShowRound shows the aggregating caption. Without a round, or
        // with a finished one, the registration mode is shown.
        var round = currentData.LastRound is { IsFinished: false } running ? running : null;
        // The registration button and the cancel area exclude each other: a player with HasRound
        // or IsEntry sees only the area, others only the button. The button is visible but
        // disabled before EntryStartDate. If both flags are set, HasRound decides the text.
        UpdateProperties([
            Visible("EntryMode", round == null),
            Visible("RoundMode", round != null),
            Visible("CancelEntryArea", currentData.HasRound || currentData.IsEntry),
            Text("EntryLabel", (currentData.HasRound ? "階級戦を勝ち抜き中です" : "参戦中です") + "\n次の開催をお待ちください"),
            new GUIControllerInfo
            {
                Name = "EntryButton", Visible = !currentData.HasRound && !currentData.IsEntry, Enabled = currentData.EntryStartDate <= TimeService.UtcNow,
            },
            new GUIControllerInfo { Name = "CancelEntryButton", Enabled = currentData.CanCancelEntry },
            new GUIControllerInfo { Name = "ScoutButton", Enabled = currentData.CanAttack },
            new GUIControllerInfo { Name = "BattleButton", Enabled = currentData.CanAttack },
            Text("RateLabel", currentData.TournamentUser.TournamentRate.ToString()),
            Text("ClassLabel", UIUtils.GetName(currentData.TournamentUser.TournamentClass)),
            .. GetClassViewInfos("Class", currentData.TournamentUser.TournamentClass, isSmall: false),
            Text("WayLabel", GetNextClassText(currentData)),
            GetResourceViewInfo(),
            // This button of the shared header isn't used here.
            Visible("HeaderButton_Single", false),
        ]);
        if (round != null)
            ShowRound(round);
        else
            ShowEntryTimes();
    }

    /// <summary>
    /// The name is the prefix of the widgets to fill, so "Enemy" leads to "EnemyNameLabel" and
    /// "EnemyRateLabel". Without a leader card type no picture is requested, and the texture is
    /// hidden.
    /// </summary>
    public void UpdatePlayerPropaty(string name, TournamentRoundUser roundUser, CardType? leaderCardType)
    {
        var picture = leaderCardType == null ? null : UnitTextureManager.Instance.GetUnitTextureData(leaderCardType);
        if (picture != null)
            leaderPictures.Add(picture);
        UpdateProperties([
            Picture(name + "LeaderTexture", picture, picture != null),
            PlainText(name + "NameLabel", roundUser.Name),
            Text(name + "RateLabel", roundUser.TournamentRate.ToString()),
            .. GetClassViewInfos(name + "Class", roundUser.TournamentClass, isSmall: true),
        ]);
    }

    /// <summary>Returns the pictures for the badge of a class and its number.</summary>
    internal static GUIViewInfo[] GetClassViewInfos(string name, TournamentClass value, bool isSmall) =>
    [
        Picture(name + "Icon", isSmall ? UIUtils.GetClassMiniSpriteName(value) : UIUtils.GetClassSpriteName(value)),
        Picture(name + "Number", UIUtils.GetClassSpriteNum(value), value != TournamentClass.Champion),
    ];

    protected override void OnReturn()
    {
        base.OnReturn();
        // Updated, because the player may have selected another leader.
        UpdateView();
        if (!reopensBattleConfirmation)
            return;
        // Cleared before the round is checked, so that one visit to the team editor opens the
        // popup at most once. The popup's own edit button sets it again.
        reopensBattleConfirmation = false;
        // The round may have ended while the player was editing his team.
        if (currentData.LastRound is { IsEnd: false } round)
            new TournamentBattleConfirmPopupAction(round, OpenedEditTeamByPopup).Perform();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Only pictures of the type UnitTextureData are destroyed; others in the list are left
        // alone.
        leaderPictures.ForEach(static picture => (picture as UnitTextureData)?.Destroy());
        TournamentRibbonComponent.Instance?.UpdateRibbon(currentData.SummaryData);
    }

    /// <summary>Returns a text with the rating that the player still needs for the next class, or a message that he is in the highest one.</summary>
    private static string GetNextClassText(TournamentCurrentData data)
        => data.TournamentUser.NextTournamentClass is { } next && data.ClassRates.TryGetValue(next, out var rating)
            ? $"{UIUtils.GetName(next)}まで、あと{Math.Max(0, rating.RateLow - data.TournamentUser.TournamentRate)}"
            : "最高の階級です！";

    private GUIViewInfo GetResourceViewInfo() => Text("ResourceLabel", UIUtils.ToAmount(Player.Resources.TournamentPrizeResource.Amount));

    private void ShowRound(TournamentRound round)
    {
        var own = round.MyRoundUser;
        // The remaining time is hidden once the round has ended, so a negative time is never
        // visible. After his attack the player sees the same time as the wait for the result. With
        // 2 stars, StarIcon1 and StarIcon2 are drawn as won and higher ones as not won.
        UpdateProperties([
            Picture("RibbonSprite", UIUtils.GetTournamentRoundRibbonSpriteName(round.Round)),
            Text("RoundRemainingCaption", own.IsAttacked ? "結果まで" : "残り時間", !round.IsEnd),
            Text("RoundRemainingLabel", UIUtils.RemainingTime(round.EndDate - TimeService.UtcNow), !round.IsEnd),
            Visible("RoundAggregatingCaption", round.IsEnd),
            Visible("EnemyArea", round.EnemyRoundUser != null),
            Visible("EmptyEnemyArea", round.EnemyRoundUser == null),
            Visible("BattleResult", own.IsAttacked),
            Text("BrokenLabel", own.BrokenRate + "%"),
            Text("BattleTimeLabel", UIUtils.ToBattleTimeString(own.BattleTime)),
            .. Enumerable.Range(1, BattleResult.MAX_STARS).Select(star => Picture("StarIcon" + star, UIUtils.GetStarSpriteName(own.Stars >= star))),
        ]);
        // The player's own leader comes from his current team and not from the round, so a new
        // leader appears as soon as he returns. The enemy's comes from the round data.
        UpdatePlayerPropaty("My", own, Player.LeaderCard?.Type);
        if (round.EnemyRoundUser is { } enemy)
            UpdatePlayerPropaty("Enemy", enemy, enemy.LeaderCardType);
    }

    private void ShowEntryTimes()
    {
        // Players who can't register or cancel any more only see the time of the next round.
        var isOpen = currentData.CanCancelEntry;
        // The caption names the round after the finished ones: with a FinishedRoundCount of 2, it
        // is round 3.
        UpdateProperties([
            Text("EntryTimeLabel", GetTerm(currentData.EntryStartDate, currentData.EntryEndDate)),
            Text("RoundTimeLabel", GetTerm(currentData.RoundStartDate, currentData.RoundEndDate)),
            Text("RoundTimeCaption", UIUtils.GetTournamentRoundName(currentData.SummaryData.FinishedRoundCount + 1)),
            Visible("EntryModeEntryTime", isOpen),
            Visible("EntryModeRoundTime", isOpen),
            Visible("RoundModeRoundTime", !isOpen),
        ]);
    }

    /// <summary>
    /// Both dates are in UTC and are converted before they are formatted, so callers must not
    /// convert them first.
    /// </summary>
    private static string GetTerm(DateTime start, DateTime end)
        => UIUtils.DateTermToSimpleString(TimeService.ConvertFromUtc(start), TimeService.ConvertFromUtc(end));
}
