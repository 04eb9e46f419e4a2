/*
 * Presents one tournament term round by round: the action holds the term and the selected round,
 * and the view turns them into labels, sprites and button states. CreateAndPerform fetches the
 * term and opens the popup, whose constructor registers the buttons. OnPerform then creates the
 * view and selects the first round. Later selections also go through UpdateRound, which stores the
 * round before the view redraws it, so the replay buttons follow the selection.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the rounds of one of the player's tournaments, with a button for receiving the prize.</summary>
public class TournamentResultPopupAction : GUISharedViewAction<TournamentResultPopupView>
{
    private readonly TournamentTerm term;
    private readonly Action? receivePrizeCallback;
    private readonly int firstViewRound;
    /// <summary>
    /// Null until OnPerform assigns an empty round; the replay handlers dereference it, so they
    /// must not run earlier.
    /// </summary>
    private TournamentRound? round;

    /// <param name="firstViewRound">The round to show first, from 1.</param>
    /// <param name="closedCallback">Called when the popup closes, unless a replay begins.</param>
    public TournamentResultPopupAction(TournamentTerm term, int firstViewRound, Action? receivePrizeCallback, Action? closedCallback)
    {
        (this.term, this.firstViewRound, this.receivePrizeCallback) = (term, firstViewRound, receivePrizeCallback);
        // A null prize set counts as no prize. With a prize waiting, ReceiveButton is visible and
        // CloseButton hidden until the prize has been received.
        var hasPrize = !term.TermUser.IsReceivedPrize && term.PrizeItemSet?.IsEmpty() == false;
        View.CloseObservers += () =>
        {
            // Read at closing time, so a move to battle that began while the popup was open
            // suppresses the callback.
            if (!BeforeBattleUIView.IsMoveBattle)
                closedCallback?.Invoke();
        };
        AddButton("ReceiveButton", ReceivePrize, hasPrize);
        Properties.Add(Visible("ReceivedLabel", term.TermUser.IsReceivedPrize));
        AddButton("CloseButton", View.Close, !hasPrize);
        AddButton("MyReplayButton", () => PlayReplay(round!.MyRoundUser.ReplayId));
        AddButton("EnemyReplayButton", () => PlayReplay(round!.EnemyRoundUser!.ReplayId));
        for (var i = 1; i <= term.TermUser.TotalRount; i++)
        {
            // The lambda needs its own copy, because a for loop has a single shared variable: with
            // 3 rounds, every button would otherwise select round 4.
            var number = i;
            AddButton("RoundButton" + number, () => UpdateRound(number));
        }
    }

    /// <summary>
    /// Limits the wanted round to the existing ones: 5 becomes 3 if there are 3 rounds. With none
    /// it becomes 0, which UpdateRound ignores, so the empty round from OnPerform stays.
    /// </summary>
    public static void CreateAndPerform(long termUserId, int firstViewRound, Action? receivePrizeCallback, Action? createdCallback, Action? closedCallback)
        => TournamentDataGetter.Instance.GetHistoryTerm(termUserId, term =>
        {
            new TournamentResultPopupAction(term, Math.Min(firstViewRound, term.Rounds.Count), receivePrizeCallback, closedCallback).Perform();
            createdCallback?.Invoke();
        });

    public void UpdateRound(int number)
    {
        // Rounds count from 1 and list indices from 0. A number outside the list leaves the
        // present selection as it is.
        if (term.Rounds.ElementAtOrDefault(number - 1) is not { } selected)
            return;
        round = selected;
        View.UpdateRound(selected, term);
    }

    /// <summary>Plays a replay, then returns the player to this round.</summary>
    public void PlayReplay(long replayId)
    {
        // Copied now because the callbacks run later, when another round may be selected.
        var (session, termUserId, roundNumber) = (GameLogicComponent, term.TermUser.TermUserId, round!.Round);
        // Rebuilds the screens from the bottom up once the main UI is ready: tournament, history,
        // then this popup, each opened by the previous one's callback. The reopened popup gets no
        // callbacks of its own.
        session.PlayReplay(replayId, BattleMode.Tournament, () => session.FinishBuildMainUIOnlyOnceObservers += () =>
            TournamentMainUIAction.CreateAndPerform(() => TournamentHistoryUIAction.CreateAndPerform(
                () => CreateAndPerform(termUserId, roundNumber, null, null, null), termUserId)));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.ShowTerm(term.TermUser);
        // Starts with an empty round, in case the tournament has no rounds.
        View.UpdateRound(round = new(), term);
        UpdateRound(firstViewRound);
    }

    private void AddButton(string name, Action onClick, bool? isVisible = null)
        => Properties.Add(new GUIControllerInfo { Name = name, Visible = isVisible, ClickEvent = _ => onClick() });

    /// <summary>
    /// Shows the items only after the server has answered. The PrizeItemSet is taken as non-null
    /// because ReceiveButton is visible only with a prize.
    /// </summary>
    private void ReceivePrize() => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new ReceiveTournamentPrizeCommand(term.TermUser.TermUserId)), _ =>
        {
            ItemSetUIAction.ReceiveItemSet(View.RootObject, term.PrizeItemSet!, _ => UpdateProperties([
                Visible("ReceiveButton", false),
                Visible("ReceivedLabel", true),
                Visible("CloseButton", true),
            ]), isForceEmpty: true, silent: false);
            receivePrizeCallback?.Invoke();
        });
}

public class TournamentResultPopupView : GUIPopupView
{
    public TournamentResultPopupView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "");
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_RESULT);
    }

    public void ShowTerm(TournamentTermUser user)
    {
        var emblem = RootObject!.GetComponentInNamedChild<SpriteWidget>("TermEmblem")!;
        TournamentPrizeItemComponent.ShowIcon(emblem, UIUtils.GetTournamentHistoryIconName(user), (int)emblem.Size.X);
        // A finished term with 3 wins uses the key TOURNAMENT_TERM_WINS_3, so each possible win
        // count needs its own text.
        UpdateProperty(Text("TermLabel", UIStrings.Get(user.IsFinished ? "TOURNAMENT_TERM_WINS_" + user.WinCount : "TOURNAMENT_TERM_RUNNING")));
    }

    public void UpdateRound(TournamentRound round, TournamentTerm term)
    {
        var (own, enemy) = (round.MyRoundUser, round.EnemyRoundUser);
        // Until the player attacks or the round finishes, his present leader card is shown instead
        // of the one stored in the round.
        UpdatePlayer("My", own, round, own.IsAttacked || round.IsFinished ? own.LeaderCardType : Player.LeaderCard?.Type, own.IsWin);
        UpdatePlayer("Enemy", enemy, round, enemy?.LeaderCardType, enemy is { IsWin: true } && !own.IsWin);
        // With 5 rounds in total, the term in round 3 and round 2 selected, buttons 1 to 3 are
        // visible and only button 2 among them is disabled.
        for (var i = 1; i <= term.TermUser.TotalRount; i++)
            UpdateProperties([new GUIControllerInfo { Name = "RoundButton" + i, Visible = term.TermUser.Round >= i, Enabled = i != round.Round }]);
        UpdateProperty(Picture("RoundRibbon", UIUtils.GetTournamentRoundRibbonSpriteName(round.Round)));
    }

    /// <summary>
    /// Accepts a null user, as in a round without an opponent: the name becomes a placeholder, the
    /// results become dashes, and no star shows because comparing null with a number gives false.
    /// </summary>
    public void UpdatePlayer(string name, TournamentRoundUser? roundUser, TournamentRound round, CardType? leaderCardType, bool isWin)
    {
        RootObject!.GetComponentInNamedChild<RectangleCardTypeThumbnailComponent>(name + "LeaderCard", includeInactive: true)!.SetCardType(leaderCardType);
        var hasAttacked = roundUser?.IsAttacked == true;
        UpdateProperties([
            Picture(name + "JudgeSprite", isWin ? "record_win" : "record_lose", roundUser != null && round is { IsFinished: true, IsForceFinished: false }),
            PlainText(name + "NameLabel", roundUser?.Name ?? (round.IsForceFinished ? "（シーズン終了）" : "（対戦者不在）")),
            Text(name + "BrokenLabel", hasAttacked ? roundUser!.BrokenRate + "%" : "-"),
            Text(name + "TimeLabel", hasAttacked ? UIUtils.ToBattleTimeString(roundUser!.BattleTime) : "-"),
            new GUIControllerInfo { Name = name + "ReplayButton", Visible = hasAttacked, Enabled = GameLogicComponent.CanReplay(roundUser) },
            .. Enumerable.Range(1, BattleResult.MAX_STARS).Select(star => Visible($"{name}StarSprite{star}", roundUser?.Stars >= star)),
        ]);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The screens below may show outdated data after this popup; either can be absent.
        GetFirstView<TournamentHistoryUIView>()?.Subview?.AdjustScroll();
        GetFirstView<TournamentMainUIView>()?.UpdateView();
    }
}
