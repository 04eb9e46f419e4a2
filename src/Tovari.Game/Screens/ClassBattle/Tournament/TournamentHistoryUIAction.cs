/*
 * Lists the tournaments in which the player took part and opens the result of one of them on
 * request. CreateAndPerform requests the histories and opens the page only when they arrive;
 * OnPerform then creates the view, which builds the subview with one row for each record. The
 * subview sorts the records and scrolls to the focused one. The rows keep a reference to their
 * TournamentTermUser and change it when its prize is received.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the player's tournaments, the newest first. Each has a button for its rounds and its prize.</summary>
public class TournamentHistoryUIAction(List<TournamentTermUser> termUsers, long focusTermUserId) : GUISharedViewAction<TournamentHistoryUIView>
{
    /// <param name="focusTermUserId">Id of the tournament to scroll to; -1 for none.</param>
    public static void CreateAndPerform(Action? createdCallback, long focusTermUserId) => TournamentDataGetter.Instance.GetTournamentHistories(terms =>
    {
        new TournamentHistoryUIAction(terms, focusTermUserId).Perform();
        // Called after the page has been performed, so whatever the callback opens comes later
        // than this page.
        createdCallback?.Invoke();
    });

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(termUsers, focusTermUserId);
    }
}

public class TournamentHistoryUIView : GUIStackableView
{
    public TournamentHistoryUIView()
    {
        WindowTitle = "過去の階級戦";
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_HISTORY);
    }

    public TournamentHistorySubview? Subview { get; private set; }

    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(List<TournamentTermUser> termUsers, long focusTermUserId)
    {
        UpdateProperty(Visible("EmptyLabel", termUsers.Count == 0));
        Subview = new TournamentHistorySubview(this, termUsers, focusTermUserId);
        Subview.Create();
    }
}

public class TournamentHistorySubview(GUIWindowedView view, List<TournamentTermUser> termUsers, long focusTermUserId)
    : GUIRecordListSubview<TournamentTermUser>(view, GUITemplatePaths.TOURNAMENT_HISTORY_SCROLL)
{
    /// <summary>
    /// The rows don't follow the order of termUsers, so a row must be found by its id with
    /// FindIndex and not by its position in that list.
    /// </summary>
    protected override IEnumerable<TournamentTermUser> GetRecords() => termUsers.OrderByDescending(static term => term.StartDate);

    protected override long GetId(TournamentTermUser record) => record.TermUserId;

    protected override string GetRowTemplatePath(TournamentTermUser record) => GUITemplatePaths.TOURNAMENT_HISTORY_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, TournamentTermUser record) => row.GetComponent<TournamentHistoryItemComponent>()!.Initialize(record);

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        // For -1, or an id that isn't in the list, no row is found and the list doesn't scroll.
        // This relies on no tournament having the id -1.
        if (FindIndex(focusTermUserId) is >= 0 and var index)
            ScrollToElement(ObjectList[index]);
    }
}

public class TournamentHistoryItemComponent : Component
{
    [TemplateField] private SpriteWidget mainIcon;
    [TemplateField] private Label timeLabel;
    [TemplateField] private Label battleLabel;
    [TemplateField] private SpriteWidget classIcon;
    [TemplateField] private SpriteWidget classNumberSprite;
    [TemplateField] private Label classLabel;
    [TemplateField] private Label beforeRateLabel;
    [TemplateField] private Label afterRateLabel;
    [TemplateField] private VKUIButtonComponent detailButton;
    [TemplateField] private Widget rateWidget;
    [TemplateField] private Label prizeLabel;
    /// <summary>
    /// Only the width is set here. ShowIcon derives the height from the sprite, so one of 192 by
    /// 128 is shown as 96 by 64.
    /// </summary>
    [TemplateField] private int mainIconWidth = 96;

    public void Initialize(TournamentTermUser termUser)
    {
        TournamentPrizeItemComponent.ShowIcon(mainIcon, UIUtils.GetTournamentHistoryIconName(termUser), mainIconWidth);
        timeLabel.Text = "開始時間:" + UIUtils.DateTimeToString(TimeService.ConvertFromUtc(termUser.StartDate));
        // The opposite of rateWidget below: a tournament that is still running shows this label, a
        // finished one its ratings before and after.
        battleLabel.Enabled = !termUser.IsFinished;
        classIcon.SpriteName = UIUtils.GetClassMiniSpriteName(termUser.TournamentClass);
        classNumberSprite.SpriteName = UIUtils.GetClassSpriteNum(termUser.TournamentClass);
        classLabel.Text = UIUtils.GetName(termUser.TournamentClass);
        beforeRateLabel.Text = termUser.StartTournamentRate + "→";
        afterRateLabel.Text = termUser.EndTournamentRate.ToString();
        rateWidget.SceneObject.SetActive(termUser.IsFinished);
        // Visible only while a finished tournament has a prize that the player hasn't received.
        prizeLabel.Enabled = termUser is { IsFinished: true, IsReceivedPrize: false };
        // Adds a handler without removing an earlier one, so Initialize must run only once for
        // each row; a second call would make one click open the result twice.
        detailButton.ClickEvent += _ => TournamentResultPopupAction.CreateAndPerform(termUser.TermUserId, termUser.Round, () =>
        {
            // Set on the shared record as well as on the label, so that a row filled later from
            // the same record doesn't offer the prize again.
            termUser.IsReceivedPrize = true;
            // The list may have been closed before the callback runs, and its label must not be
            // touched then.
            if (this.Exists())
                prizeLabel.Enabled = false;
        }, null, null);
    }
}
