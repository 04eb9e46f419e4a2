using Tovari.Engine;

namespace Tovari;

/// <summary>Takes what lies in all letters, one after another.</summary>
public partial class DirectMessageUIView
{
    /// <summary>Those still to be opened. Letters may come and go meanwhile.</summary>
    private Queue<SupportMessage>? receiving;
    private bool receivingFull;

    private bool IsReceivingAll => receiving != null;

    private void OnClickedReceiveAll()
    {
        if (!canReceiveAny || IsReceivingAll)
            return;
        SetCanReceive(false);
        (receiving, receivingFull) = (new(Letters.OfType<SupportMessage>()), false);
        ReceiveOnce();
    }

    private void ReceiveOnce()
    {
        while (receiving != null && receiving.TryDequeue(out var letter))
        {
            if (!DirectMessageSelectorSubview.CanReceiveMessage(letter, false))
                continue;
            if (DirectMessageSelectorSubview.CanReceiveMessage(letter, true))
            {
                SupportMessageScrollItemComponent.ReceiveSupportItem(RootObject, letter, true, _ => OnReceived(letter), EndReceiving);
                return;
            }
            receivingFull = true;
        }
        if (receiving == null)
            return;
        EndReceiving();
        var result = receivingFull ? "受け取り可能なものを受け取りました。\n※所持上限に達したため一部受け取れませんでした。" : "全て受け取りました。";
        new MessageBoxUIAction("一括受け取り", result, visibleCloseButton: false, textPivot: Pivot.Center).Perform(RootObject);
    }

    private void OnReceived(SupportMessage letter)
    {
        subView!.FindRow<SupportMessageScrollItemComponent>(DirectMessageSelectorSubview.GetKey(letter))?.UpdateMessageAndButton();
        ReceiveOnce();
    }

    private void EndReceiving()
    {
        receiving = null;
        if (RootObject.Exists())
            SetCanReceive(DirectMessageSelectorSubview.CanReceiveAny());
    }
}
