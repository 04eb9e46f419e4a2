using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The steps of a draw: confirmation, request to the server, animation, list of cards. The price is deducted locally only after the server's answer.
/// If the connection is lost before that, the next login loads what the server has done.
/// </summary>
public partial class PremiumGachaUIAction
{
    private bool isPlayingGacha;

    private static string Gacha => UIStrings.Get("GACHA");

    public void OnClickedPlayButton(GachaBaseSetting baseSetting, GachaPriceSetting priceSetting)
    {
        if (View.Subview!.IsScrolling || isPlayingGacha)
            return;
        var checker = new GachaPlayableChecker(baseSetting, priceSetting);
        if (!checker.CanVisiblePlay)
            MessageBoxUIAction.CreatePopup("情報", $"現在ご利用できない{Gacha}です");
        else if (checker.CanNotPlayShortageResource)
            OfferMissingResource(checker);
        else if (!Player.CanAddCard(priceSetting.Number))
            MessageBoxUIAction.CreatePopup(Gacha, $"{UIStrings.Get("CHARACTER_BOX_FULL")}\n{priceSetting.Number}人分の空きが必要です。");
        else
            ShowConfirmation(checker);
    }

    public void PlayGacha(GachaPlayableChecker checker)
    {
        if (isPlayingGacha)
            return;
        isPlayingGacha = true;
        GameLogicComponent.StartCoroutine(PlayGachaInternal(checker));
    }

    /// <summary>Applies the server's result to the local player data, and shows it.</summary>
    public void ProcessGachaResult(PlayGachaResult result, GachaPlayableChecker checker)
    {
        if (checker.Pay() is { Type: ResourceType.Gems } spent)
            AttributionUtils.TrackUsedGems(spent, $"{checker.BaseSetting.Id}_{checker.PriceSetting.Id}");
        result.UpdatePlayCounters(checker.BaseSetting);
        CreateResultEffect(checker.BaseSetting, result.GetCardTypes(), () =>
        {
            result.AddCards(Player);
            GUIViewUtils.FireEventPlayedGacha();
        });
    }

    /// <param name="callback">Adds the cards to the player. Called last, because the list of drawn cards marks those that are new to him.</param>
    public void CreateResultEffect(GachaBaseSetting baseSetting, List<CardType> cardTypes, Action callback)
        => new PremiumGachaEffectUIAction(cardTypes, () =>
        {
            if (!new GachaPlayableMultiChecker(baseSetting).CanLineup)
                Lineup?.BaseSettings.Remove(baseSetting.Id);
            try
            {
                // This screen may have been closed during the animation.
                if (!View.RootObject.Exists())
                    return;
                // Replaces this screen.
                new PremiumGachaUIAction(baseSetting.Id, -1).Perform();
                if (cardTypes.Count > 1)
                    new PremiumGachaResultUIAction(cardTypes).Perform();
                else if (cardTypes.Count == 1)
                    ShowDetails(cardTypes[0]);
            }
            finally
            {
                // Called even if a screen throws an exception, because the cards have been paid for.
                callback();
            }
        }).Perform();

    /// <summary>Shows the details of a card as it was when drawn.</summary>
    internal static void ShowDetails(CardType type) => new CardDetailsUIAction(CreateCard(type), null, null, previewMode: true).Perform();

    internal static Card CreateCard(CardType type) => new(Tovari.Player.Instance!.Id, type, 0, 0, null, 0);

    private void OfferMissingResource(GachaPlayableChecker checker)
    {
        var (type, price) = (checker.PriceSetting.Resource, checker.Price);
        var amount = Player.Resources.GetResourceAmountByType(type);
        if (type == ResourceType.Gems)
            new NotEnoughGemsStackableUIAction(price - amount, null, checker.PriceSetting.IsLimitedPurchaseGems).Perform();
        else
            new NeedMoreResourceUIAction(type, price, amount).Perform();
    }

    private void ShowConfirmation(GachaPlayableChecker checker)
    {
        var type = checker.PriceSetting.Resource;
        var isPaid = checker.PriceSetting.IsPlayerResource;
        // The message box replaces the name of the resource's type, such as "Gems", by an icon.
        var price = isPaid ? $"　{NameUtils.GetDisplayName(type)}{type}{checker.Price}個を使って、" : "";
        new MessageBoxUIAction(
            Gacha + "確認", $"{price}{Gacha}を行います。", () => PlayGacha(checker), MessageBoxType.OkCancel, visibleCloseButton: false, isIncludeIcon: isPaid)
            .Perform(View.RootObject);
    }

    private IEnumerator PlayGachaInternal(GachaPlayableChecker checker)
    {
        var load = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        var command = new PlayGachaCommand(checker.BaseSetting.Id, checker.PriceSetting.Id);
        var response = GameLogicComponent.ExecuteGachaService(command)!;
        GameLogicComponent.AddFutureBlockingObservers(response, () =>
        {
            load.Dispose();
            isPlayingGacha = false;
            if (response.Exception == null)
                ProcessGachaResult(response.Result, checker);
        });
    }
}
