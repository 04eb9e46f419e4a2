/*
 * Lets the player spend one recovery item on an event's resource. CreateAndPerform first fetches
 * the event player that fits the item's resource type, and the popup opens when that data arrives.
 * Use passes the item to EventRefill, and Finish handles the outcome. Unlike the gem dialog, this
 * popup stays open behind the success message and closes together with it.
 */
using Tovari.Engine;
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Asks whether to use an item that refills an event's resource.</summary>
public class UseResourceRecoveryPopupUIAction : GUISharedViewAction<UseResourceRecoveryPopupUIView>
{
    private readonly ResourceRecoveryItem item;
    /// <summary>
    /// Null if no event player was fetched for the item; Use then shows an error and attempts no
    /// refill.
    /// </summary>
    private readonly IEventPlayer? eventPlayer;
    private readonly Action? onUsed;
    private readonly Action? nextAction;

    public UseResourceRecoveryPopupUIAction(ResourceRecoveryItem item, IEventPlayer? eventPlayer, Action? onUsed, Action? nextAction)
    {
        (this.item, this.eventPlayer, this.onUsed, this.nextAction) = (item, eventPlayer, onUsed, nextAction);
        OnClick("CancelButton", View.Close);
        // CanUse is evaluated here once, for the button's initial state, so Use has to check it
        // again at the click.
        Properties.Add(Button("OkButton", Use, CanUse));
    }

    private bool CanUse => item.Any && item.CanUse();

    /// <param name="onUsed">Called immediately after the item was used.</param>
    /// <param name="nextAction">Called when the player has closed the message about the refill.</param>
    public static void CreateAndPerform(ResourceRecoveryItem item, Action? onUsed, Action? nextAction)
    {
        // For both resource types, IntParam1 identifies the event. An item whose score event has
        // no playable chapter, or a raid item without network use, still opens the popup, but with
        // no event player.
        if (item.Type.ResourceType == ResourceType.ScoreEventResource && ScoreEventStoryData.GetPlayableChapter(Player.Instance, item.Type.IntParam1) is { } chapter)
            ScoreEventPlayerCache.Instance.GetData(chapter.Id, eventPlayer => new UseResourceRecoveryPopupUIAction(item, eventPlayer, onUsed, nextAction).Perform());
        else if (item.Type.ResourceType == ResourceType.RaidBossEventResource && GameEnvironment.GetGameLogicComponent()!.UseNetwork())
            RaidBossEventPlayerCache.GetData(item.Type.IntParam1, eventPlayer => new UseResourceRecoveryPopupUIAction(item, eventPlayer, onUsed, nextAction).Perform());
        else
            new UseResourceRecoveryPopupUIAction(item, null, onUsed, nextAction).Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.WindowTitle = UIUtils.ToUseTitle(item);
        View.Create();
        View.UpdateInfo(item, eventPlayer);
        EventEndComponent.CloseOnEnd(View, eventPlayer);
    }

    private void Use()
    {
        // This error leaves the popup open, whereas a failed refill closes it in Finish.
        if (CanUse && eventPlayer != null)
            EventRefill.RefillByItem(eventPlayer, item.TypeId, Finish);
        else
            ShowError();
    }

    /// <summary>
    /// Gets the result of the local refill. If the server refuses, it isn't called, so the popup
    /// stays open and no callback runs.
    /// </summary>
    private void Finish(bool isRefilled)
    {
        if (!isRefilled)
        {
            ShowError();
            View.Close();
            return;
        }
        // Runs while the popup is still open, so that a caller's item counts are updated before
        // the message appears.
        onUsed?.Invoke();
        MessageBoxUIAction.CreatePopup("回復しました", $"{NameUtils.GetDisplayName(item.Type.ResourceType)}が{item.Type.Value}回復しました", () =>
        {
            // The popup closes before nextAction, which may close the list below or start the
            // action that the player couldn't pay for.
            View.Close();
            nextAction?.Invoke();
        }, visibleCloseButton: false);
    }

    private void ShowError() => new NotificationLabelUIAction(item.DisplayName + "を使用できませんでした", UIUtils.WARNING_COLOR).Perform();
}
