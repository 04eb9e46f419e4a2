/*
 * Drives the evolution dialog: OnPerform picks one of the view's three menus from the state of the
 * laboratory and the card, and the buttons registered in the constructor lead through message
 * boxes to the player commands. The card and the laboratory are kept in the view, which this class
 * and the view both read, so the constructor fills them first. The state can change while a
 * message box is open, so the callbacks check IsExecuteEvolution again just before they execute a
 * command.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The dialog for evolving a card in a laboratory, and for finishing a running evolution with gems.</summary>
public class EvolutionDialogUIAction : GUISharedViewAction<EvolutionDialogUIView>
{
    private const string ConfirmationTitle = "確認";
    private const string TeamCostWarning = "[1d1c19]この将兵を鍛錬すると最大兵糧を超過する部隊があります。[-][a60404]鍛錬を行いますか？[-]";

    /// <param name="parentAction">The card box to which the player can go back; null for none.</param>
    public EvolutionDialogUIAction(Card card, EvolutionLaboratory labo, CardBoxUIAction? parentAction = null)
    {
        (View.BaseElem, View.Labo, View.HasParent) = (card, labo, parentAction != null);
        // CallDisableButtonEvent lets a tap through while the button looks disabled; without it,
        // the handler couldn't offer the resources that are missing.
        Properties.Add(new GUIControllerInfo
        {
            Name = "StartEvolutionButton", ClickEvent = OnClickStartEvolutionButton, CallDisableButtonEvent = true,
        });
        Properties.Add(new GUIControllerInfo
        {
            Name = "FinishButton", ClickEvent = OnClickFinishEvolutionButton, CallDisableButtonEvent = true,
        });
        Properties.Add(new GUIControllerInfo { Name = "QuestDetailsButton", ClickEvent = OnClickedQuestDetails });
    }

    private Card Card => View.BaseElem!;

    private EvolutionLaboratory Labo => View.Labo!;

    private static string FormatEvolutionTime(Card card) => UIUtils.RemainingTime(card.EvolutionTime);

    protected override void OnPerform(SceneObject? sender)
    {
        // Must come first, because the menu methods below use the dialog component that the view
        // looks up in OnCreated.
        View.Create();
        if (Labo.IsExecuteEvolution)
            View.CreateRunningInfos();
        else if (Card.CheckSelectEvolution(Player) == CanEvolveType.QuestNotCompleted)
            View.CreateUnreleasedInfos();
        else
            View.CreateWaitingInfos();
    }

    private void OnClickStartEvolutionButton(VKUIElementComponent sender)
    {
        if (Labo.IsExecuteEvolution)
            return;
        // Uses the result last shown to the player, which CheckWaitingInfos refreshes. For results
        // without a case here, the tap does nothing.
        switch (View.CanEvolveType)
        {
            // Example: with a maximum of 100 and a team cost of 95, 5 remain. If the evolution
            // raises InitialMana from 10 to 16, it needs 6, and 5 < 6 brings up the warning; with
            // exactly 6 left it wouldn't. Accepting the warning leads to the usual question about
            // the time.
            case CanEvolveType.Ok when Player.Teams.Exists(ExceedsMaxCostAfterEvolution):
                ShowConfirmation(ConfirmationTitle, TeamCostWarning, ConfirmStart);
                break;
            case CanEvolveType.Ok:
                ConfirmStart();
                break;
            case CanEvolveType.ResourcesTooLow:
                var (type, amount) = Card.GetEvolutionResource();
                NeedMoreResourceUIAction.Create(Player, type, amount, View.CheckWaitingInfos, View.RootObject);
                break;
        }
    }

    /// <summary>Returns whether the card is in the team, and the team's cost after the evolution would be too high to fight.</summary>
    private bool ExceedsMaxCostAfterEvolution(Team team) => team.CardList.Contains(Card)
        && Player.GetMaxMana() - team.TotalCost(Player) < Card.Type.NextCardType()!.InitialMana - Card.Type.InitialMana;

    private void ConfirmStart() => ShowConfirmation(ConfirmationTitle, UIStrings.Get("CONFIRM_EVOLUTION", FormatEvolutionTime(Card)), () =>
    {
        // The command throws an exception if the laboratory is already in use.
        if (Labo.IsExecuteEvolution)
            return;
        GameLogicComponent.ExecutePlayerCommand(new BeginEvolutionCommand { Building = Labo, BaseCardId = Card.Id });
        // Switches the open dialog to the running menu and starts the timer that follows the
        // evolution.
        View.CreateRunningInfos();
    });

    private void OnClickFinishEvolutionButton(VKUIElementComponent sender)
    {
        if (!Labo.IsExecuteEvolution)
            return;
        ShowConfirmation(
            UIStrings.Get("COMPLETE_EVOLUTION_CONFIRMATION_TITLE"),
            UIStrings.Get("COMPLETE_EVOLUTION_CONFIRMATION", UIUtils.GetDisplayResourceType(ResourceType.Gems), Labo.FinishGems),
            FinishEvolution);
    }

    private void FinishEvolution()
    {
        // The command throws an exception if the evolution is already complete.
        if (!Labo.IsExecuteEvolution)
            return;
        // The price is read once, after the confirmation, so that the check and the shortfall
        // agree: with 30 gems and a price of 50, the player is asked for 20.
        var (gems, price) = (Player.Resources.Gems!, Labo.FinishGems);
        if (!gems.CanAfford(price))
        {
            new NotEnoughGemsUIAction(price - gems.Amount, View.CheckRunningInfos).Perform(View.RootObject);
            return;
        }
        GameLogicComponent.ExecutePlayerCommand(new FinishEvolutionByGemsCommand { Building = Labo });
        new EvolutionResultUIAction(Card).Perform(View.RootObject);
    }

    private void OnClickedQuestDetails(VKUIElementComponent button)
    {
        // An ID of 0 or less opens nothing.
        if (Card.Type.EvolutionQuestId > 0)
            new QuestListUIAction(QuestListSubview.QuestCategory.NORMAL, Card.Type.EvolutionQuestId).Perform(button.SceneObject);
    }

    private void ShowConfirmation(string title, string question, Action okAction)
        => new MessageBoxUIAction(title, question, okAction, MessageBoxType.OkCancel).Perform(View.RootObject);
}
