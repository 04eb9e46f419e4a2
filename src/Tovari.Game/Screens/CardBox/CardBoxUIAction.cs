/*
 * Connects the buttons, clicks and drags of the card box window to an InventoryState, whose
 * callbacks decide what the chosen cards are used for. Once the view has created its list,
 * OnCreatedList sets up the page arrows and the drag handlers. A click on a card leads to its
 * details, to the single-choice callback or to the multi-selection, depending on the callback and
 * the mode. The displayed range lives in the state, so sorting and page turning change it there
 * first and then call List.Create to show it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The card box, in which the player views his cards or selects some for a task.</summary>
public partial class CardBoxUIAction : InventoryUIAction<CardBoxUIView, Card>
{
    /// <summary>Minimum momentum of a drag that turns the page, in units per 1/60 of a second.</summary>
    private const float FlickMomentum = 5;

    private readonly InventoryState<Card> state;
    /// <summary>
    /// Keeps OnCreatedList from subscribing to TouchEnded again when it runs for a rebuilt list;
    /// two handlers would turn two pages for one flick.
    /// </summary>
    private bool hasDragHandlers;

    public CardBoxUIAction(InventoryState<Card> stat, CardBoxType cardBoxType) : base(stat)
    {
        (state, View.CardBoxType) = (stat, cardBoxType);
        Properties.Add(new GUIControllerInfo { Name = "OrderButton", ClickEvent = OnClickedOrderButton });
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = OnClickedOkButton, Visible = View.IsMultiSelect });
        Properties.Add(new GUIControllerInfo { Name = "ClearButton", ClickEvent = OnClickedOClearButton, Visible = View.IsMultiSelect });
        Properties.Add(GetExtensionButtonInfo());
        Properties.Add(Visible("ScrollRightButton", false));
        Properties.Add(Visible("ScrollLeftButton", false));
        View.CreatedSuviewObservers += OnCreatedList;
    }

    /// <summary>
    /// Null until the view has created its subview, so code that uses it must not run earlier.
    /// </summary>
    private CardBoxSubview List => View.CardBoxSubview!;

    /// <summary>
    /// Does not call toggleCallback; a caller whose listener needs the emptied selection must do so
    /// itself, as OnClickedOClearButton does.
    /// </summary>
    public void ClearSelections()
    {
        List.ResetMultiSelection();
        View.RefreshAll();
    }

    /// <summary>Updates the extension button, which is disabled when the box has reached its maximum size.</summary>
    public void UpdateExtensionButton() => UpdateProperties([GetExtensionButtonInfo()]);

    protected void OnClickedExtensionButton(VKUIElementComponent sender)
    {
        // The button reports clicks even while it is disabled (CallDisableButtonEvent), so the
        // limit is checked again here to tell the player why nothing can be extended.
        if (Player.IsFinalExpendedMaxCardCount())
            new MessageBoxUIAction("情報", "最大まで拡張済みです。").Perform();
        else
            new ExpendMaxCardUIAction(this).Perform();
    }

    /// <summary>Lets the player select a sort order. If it has changed, shows the first page.</summary>
    protected void OnClickedOrderButton(VKUIElementComponent sender) => List.SelectSortType(type =>
    {
        if (type == List.SelectedSortOrder)
            return;
        // The range must be reset before List.Create reads it, and the new order assigned before
        // SetSortType stores it.
        state.DisplayRangeStart = 0;
        List.SelectedSortOrder = type;
        View.SetSortType();
        List.Create();
        View.UpdateInformations();
    });

    protected void OnClickedOkButton(VKUIElementComponent sender)
    {
        multiSelectCallback?.Invoke(List.MultiSelectionCards);
        if (IsBackByOkButton)
            View.Back();
    }

    protected void OnClickedOClearButton(VKUIElementComponent sender)
    {
        ClearSelections();
        toggleCallback?.Invoke(List.MultiSelectionCards);
    }

    protected override void OnClickCardBoxElement(VKUIElementComponent component)
    {
        if (Player.TutorialData.IsNotOver)
            List.SelectedSortOrder = CardBoxSubview.SortType.Default;
        // Without a callback the box is only for viewing, so a click does the same as a long
        // press.
        if (selectCallback == null)
        {
            OnHoldCardBoxElement(component);
            return;
        }
        var card = List.GetCardBoxElementBy(component.Index);
        if (card != null && View.GetDisplayLevel(card) == CardBoxDisableLevel.Disabled)
        {
            if (state.GetDisabledReason is { } getReason)
                View.UpdateFooterLabel(getReason(card));
            return;
        }
        if (card != null && View.IsMultiSelect)
        {
            // With a maximum of 5 and 5 cards selected, a click on a sixth shows the message,
            // while a click on one of the five does not, because that only deselects it.
            if (List.IsMultiSelectable() && List.MultiSelectionSet.Count >= List.MaxSelectionAmount && !List.MultiSelectionSet.Contains(card))
                View.UpdateFooterLabel($"一度に選べるのは{List.MaxSelectionAmount}人までです。");
            List.ToggleSelection(card);
            toggleCallback?.Invoke(List.MultiSelectionCards);
            View.RefreshAll();
        }
        else if (selectCallback(card))
        {
            // The callback decides by returning true that the box closes. It receives null if the
            // clicked element holds no card.
            View.Back();
        }
    }

    protected override void OnHoldCardBoxElement(VKUIElementComponent component)
    {
        if (Player.TutorialData.IsNotOver || List.GetCardBoxElementBy(component.Index) is not { } card)
            return;
        var details = new CardDetailsUIAction(card, state.Owner, View.Team, previewMode: false);
        details.View.CloseObservers += () => OnClosedDetails(card);
        details.Perform(View.RootObject);
    }

    protected override void OnDestroyedUI()
    {
        // Reports the new cards seen here in one command, then restores the badge count that
        // OnCreatedList has set to 0.
        if (View.DisableBatchCards.Count > 0)
            GameLogicComponent.ExecutePlayerCommand(new LookCardCommand([.. View.DisableBatchCards]));
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.NewCardCount, Player.GetNewCardCount());
    }

    private GUIControllerInfo GetExtensionButtonInfo() => new()
    {
        Name = "ExtensionButton", Enabled = !Player.IsFinalExpendedMaxCardCount(), CallDisableButtonEvent = true, ClickEvent = OnClickedExtensionButton,
    };

    /// <summary>Deselects a card that can no longer be selected, for example because the player has locked it in the details.</summary>
    private void OnClosedDetails(Card card)
    {
        // The box itself may have been destroyed while the details were open.
        if (!View.RootObject.Exists())
            return;
        // Remove runs only for a disabled card and returns false if it wasn't selected, so the
        // listener is told only about real changes.
        if (View.GetDisplayLevel(card) != CardBoxDisableLevel.Disabled || !List.MultiSelectionSet.Remove(card))
            return;
        toggleCallback?.Invoke(List.MultiSelectionCards);
        View.RefreshAll();
    }

    private void OnCreatedList()
    {
        // Hides the badges for new cards while the list is open.
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.NewCardCount, 0);
        if (!state.IsPaging)
            return;
        UpdateProperties([
            new GUIControllerInfo
            {
                // DisplayRangeEnd is the index of the last card shown: with 25 cards, a page
                // ending at 9 has a successor (10 < 25), one ending at 24 has none.
                Name = "ScrollRightButton", Visible = state.DisplayRangeEnd + 1 < List.InventoryBoxElements.Count, ClickEvent = _ => TurnPage(1),
            },
            new GUIControllerInfo { Name = "ScrollLeftButton", Visible = state.DisplayRangeStart > 0, ClickEvent = _ => TurnPage(-1) },
        ]);
        if (hasDragHandlers)
            return;
        hasDragHandlers = true;
        List.ViewCamera!.TurnPage = TurnPage;
        List.ViewCamera.TouchEnded += list =>
        {
            // The length covers both axes, so a momentum of (3, 4) reaches 5 and turns the page. X
            // only gives the direction; with X at 0, there would be none.
            if (list.Momentum.Length() >= FlickMomentum && list.Momentum.X != 0)
                TurnPage(Math.Sign(list.Momentum.X));
            // A page fits into its area. Without this call, its cards would stay where the drag has moved them, even out of sight.
            list.ScrollToStart();
        };
    }

    private void TurnPage(int direction)
    {
        // With 25 cards and 10 per page, the start moves from 0 to 10 to 20 and stays there, as 30
        // is past the end. Going back from 5 gives −5, which is raised to 0.
        var start = state.DisplayRangeStart + direction * state.ItemsPerPage;
        if (!View.Visible || start >= List.InventoryBoxElements.Count || (direction < 0 && state.DisplayRangeStart <= 0))
            return;
        state.DisplayRangeStart = Math.Max(start, 0);
        List.Create();
    }
}
