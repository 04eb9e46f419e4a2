/*
 * Sells a full refill of an event's resource for gems. CreateAndPerform skips the dialog if the
 * resource is full; otherwise OK leads to TryRecovery, which checks again and hands the refill to
 * EventRefill. Finish receives the outcome and shows either the success message or the dialog for
 * missing gems. If the server refuses, Finish isn't called and this dialog stays open.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks whether to refill an event's resource for gems.</summary>
public class ScoreEventRecoverCostPopupAction : GUISharedViewAction<UseResourceRecoveryPopupUIView>
{
    private readonly IEventPlayer eventPlayer;
    private readonly Action? onRecovery;
    private readonly Action? nextAction;

    private ScoreEventRecoverCostPopupAction(IEventPlayer eventPlayer, Action? onRecovery, Action? nextAction)
    {
        (this.eventPlayer, this.onRecovery, this.nextAction) = (eventPlayer, onRecovery, nextAction);
        OnClick("OkButton", TryRecovery);
        OnClick("CancelButton", View.Close);
    }

    /// <summary>
    /// Looked up at each use, so that Finish computes the shortfall from the current amount.
    /// </summary>
    private static PrioritizedResources Gems => Player.Instance!.Resources.Gems!;

    private string ResourceName => NameUtils.GetDisplayName(eventPlayer.ChallengeResource.Type);

    /// <param name="onRecovery">Called immediately after the refill.</param>
    /// <param name="nextAction">Called when the player has closed the message about the refill, or immediately if the resource is already
    /// full.</param>
    public static void CreateAndPerform(IEventPlayer eventPlayer, Action? onRecovery, Action? nextAction)
    {
        if (eventPlayer.ChallengeResource.IsMax())
            nextAction?.Invoke();
        else
            new ScoreEventRecoverCostPopupAction(eventPlayer, onRecovery, nextAction).Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        var (cost, resource) = (eventPlayer.ChallengeResourceInfo.RecoveryGemCost, eventPlayer.ChallengeResource);
        View.WindowTitle = ResourceName + "を回復";
        // The title is set before the view is created, and the details are filled in afterwards.
        View.Create();
        View.UpdateInfo(
            Gems, cost, $"を{cost}個消費して{ResourceName}を最大まで回復します。",
            "上限を越えて回復はできません。", resource.Type, resource.MaxAmount, eventPlayer);
        EventEndComponent.CloseOnEnd(View, eventPlayer);
    }

    /// <summary>
    /// Ends in one of three ways: a full resource costs nothing and continues with nextAction,
    /// enough gems start the refill, and too few go straight to Finish as a failure.
    /// </summary>
    private void TryRecovery()
    {
        if (eventPlayer.ChallengeResource.IsMax())
        {
            // The resource has been refilled automatically while the dialog was open.
            View.Close();
            nextAction?.Invoke();
        }
        else if (eventPlayer.HasEnoughRecoveryCost(Player.Instance!))
            EventRefill.RefillByGems(eventPlayer, Finish);
        else
            Finish(isRefilled: false);
    }

    private void Finish(bool isRefilled)
    {
        View.Close();
        if (!isRefilled)
        {
            // Passes the number of missing gems: at a cost of 100 with 30 owned, that is 70.
            // Neither callback runs in this case.
            new NotEnoughGemsUIAction(eventPlayer.ChallengeResourceInfo.RecoveryGemCost - Gems.Amount, null).Perform();
            return;
        }
        // Runs before the message opens, so a list behind it can update its rows first. The
        // message then takes over nextAction, which may close that list.
        onRecovery?.Invoke();
        MessageBoxUIAction.CreatePopup("回復しました", $"{ResourceName}が{eventPlayer.ChallengeResource.MaxAmount}回復しました", nextAction, visibleCloseButton: false);
    }
}
