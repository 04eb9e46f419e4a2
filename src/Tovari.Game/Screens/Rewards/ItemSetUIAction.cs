using Tovari.Engine;

namespace Tovari;

/// <summary>Gives rewards to the player, and shows which ones he has received.</summary>
public static class ItemSetUIAction
{
    /// <inheritdoc cref="ReceiveItemSet(SceneObject?, ItemSet, Action?, Action{ItemSet}?, bool, bool)"/>
    public static void ReceiveItemSet(SceneObject? screen, ItemSet itemSet, Action<ItemSet>? resultCallback, bool isForceEmpty, bool silent)
        => ReceiveItemSet(screen, itemSet, null, resultCallback, isForceEmpty, silent);

    /// <param name="massageBoxCallback">Called when the player has confirmed the message.</param>
    /// <param name="resultCallback">Called with the rewards that the player has received, without those that exceed his storage.</param>
    /// <param name="isForceEmpty">
    /// Whether to empty the set afterwards, because the server sends the remaining rewards by mail. Otherwise they stay in the set.
    /// </param>
    /// <param name="silent">Whether to show no message.</param>
    public static void ReceiveItemSet(
        SceneObject? screen, ItemSet itemSet, Action? massageBoxCallback, Action<ItemSet>? resultCallback, bool isForceEmpty, bool silent)
    {
        var result = itemSet.Give(Player.Instance!, false, ResourceChangeReason.UNKNOWN);
        if (!silent)
            CreateResultPopup(screen, itemSet, result, isForceEmpty, massageBoxCallback);
        if (isForceEmpty)
            itemSet.SetEmpty();
        resultCallback?.Invoke(result);
    }

    public static void CreateResultPopup(SceneObject? screen, ItemSet itemSet, ItemSet result, bool isForceEmpty, Action? callback)
    {
        var isNothingReceived = result.IsEmpty();
        if (!isNothingReceived)
            SoundManager.PlayCommonSE(SEClips.AcceptPrize);
        var (title, introduction, listsRemainingRewards) = GetResultTexts(itemSet, isNothingReceived, isForceEmpty);
        var remainingSuffix = isForceEmpty ? "は伝書箱に送られました)" : "は未受け取りとして残ります)";
        var remainingTexts = itemSet.Contents.Where(content => listsRemainingRewards && content.Amount.CurrentAmount >= 1)
            .Select(content => $"(所持数オーバーの{FormatContent(content)}{remainingSuffix}");
        var text = string.Join('\n', [.. introduction, .. remainingTexts]);
        if (isNothingReceived)
            MessageBoxUIAction.CreatePopup(title, text, callback, visibleCloseButton: callback == null);
        else
            new RewardUIAction(title, result, text, callback).Perform(screen);
    }

    private static (string Title, string[] Introduction, bool ListsRemainingRewards) GetResultTexts(ItemSet itemSet, bool isNothingReceived, bool isExcessMailed)
    {
        var cardCount = itemSet.Contents.Count(static content => content.Data is ItemSet.CardData);
        var resources = itemSet.Contents.FindAll(static content => content.Data is ItemSet.ResourceData);
        var cardWord = UIStrings.Get("CHARACTER");
        // If nothing fits into the player's storage, the text contains 獲得しました (received) only if the server sends the rewards by mail.
        return (cardCount, resources.Count, isNothingReceived) switch
        {
            (>= 1, 0, false) => (UIStrings.Get("CHARACTER_ACQUISITION"), [], true),
            (>= 1, 0, true) => (
                UIStrings.Get("CHARACTER_ACQUISITION_FAILURE"),
                isExcessMailed ? [cardWord + "を獲得しました。", $"({cardWord}枠オーバー分は伝書箱に送られました)"] : ["所属将兵が上限に達しています。"],
                false),
            (0, 1, false) => (UIUtils.GetDisplayResourceType(((ItemSet.ResourceData)resources[0].Data).Type) + "獲得", [], true),
            (0, 1, true) => ("資源が一杯です", isExcessMailed ? [FormatReceived(resources[0])] : [], true),
            (0, >= 2, false) => ("資源獲得", [], true),
            (0, >= 2, true) => ("資源が一杯です", isExcessMailed ? [.. itemSet.Contents.Select(FormatReceived)] : [], true),
            (_, _, false) => ("報酬獲得", [], true),
            _ => ("報酬獲得失敗", [UIStrings.Get("CHARACTER_BOX_FULL"), "資源が一杯です。"], false),
        };
    }

    private static string FormatReceived(ItemSet.Content content) => content.Data.GetDisplayName(false) + "を獲得しました。";

    private static string FormatContent(ItemSet.Content content) => UIUtils.GetDescription(content, true, true);
}
