using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A draw: question, answer, show, cards. The price is paid when the answer has come, so that a line that breaks before costs
/// nothing here; the next login brings whatever the server did.
/// </summary>
public partial class PremiumGachaUIAction
{
    private bool isDrawing;

    private static string Gacha => UIStrings.Get("GACHA");

    public void OnClickedPlayButton(GachaBaseSetting baseSetting, GachaPriceSetting priceSetting)
    {
        if (View.Subview!.IsScrolling || isDrawing)
            return;
        var checker = new GachaPlayableChecker(baseSetting, priceSetting);
        if (!checker.CanVisiblePlay)
            MessageBoxUIAction.CreatePopup("情報", $"現在ご利用できない{Gacha}です");
        else if (checker.CanNotPlayShortageResource)
            OfferResource(checker);
        else if (!Player.CanAddCard(priceSetting.Number))
            MessageBoxUIAction.CreatePopup(Gacha, $"{UIStrings.Get("CHARACTER_BOX_FULL")}\n{priceSetting.Number}人分の空きが必要です。");
        else
            Confirm(checker);
    }

    public void PlayGacha(GachaPlayableChecker checker)
    {
        if (isDrawing)
            return;
        isDrawing = true;
        GameLogicComponent.StartCoroutine(PlayGachaInternal(checker));
    }

    /// <summary>Takes over what the server did, and shows it.</summary>
    public void ProcessGachaResult(PlayGachaResult result, GachaPlayableChecker checker)
    {
        if (checker.Pay() is { Type: ResourceType.Gems } spent)
            AttributionUtils.TrackUsedGems(spent, $"{checker.BaseSetting.Id}_{checker.PriceSetting.Id}");
        result.UpdatePlayeds(checker.BaseSetting);
        CreateResultEffect(checker.BaseSetting, result.GetCardTypes(), () =>
        {
            result.AddCards(Player);
            GUIViewUtils.FireEventPlayedGacha();
        });
    }

    /// <param name="callback">Comes after the cards are listed: until then those that the player never had count as new.</param>
    public void CreateResultEffect(GachaBaseSetting baseSetting, List<CardType> cardTypes, Action callback)
        => new PremiumGachaEffectUIAction(cardTypes, () =>
        {
            if (!new GachaPlayableMultiChecker(baseSetting).CanLineup)
                Lineup?.BaseSettings.Remove(baseSetting.Id);
            try
            {
                // Gone when the player was led elsewhere.
                if (!View.RootObject.Exists())
                    return;
                // Takes the place of this one.
                new PremiumGachaUIAction(baseSetting.Id, -1).Perform();
                if (cardTypes.Count > 1)
                    new PremiumGachaResultUIAction(cardTypes).Perform();
                else if (cardTypes.Count == 1)
                    ShowDetails(cardTypes[0]);
            }
            finally
            {
                // They are paid for, whatever becomes of the screens.
                callback();
            }
        }).Perform();

    /// <summary>The card as it comes, before the player has it.</summary>
    internal static void ShowDetails(CardType type) => new CardDetailsUIAction(CreateCard(type), null, null, previewMode: true).Perform();

    internal static Card CreateCard(CardType type) => new(Tovari.Player.Instance!.Id, type, 0, 0, null, 0);

    private void OfferResource(GachaPlayableChecker checker)
    {
        var (type, price) = (checker.PriceSetting.Resource, checker.Price);
        var amount = Player.Resources.GetResourceAmountByType(type);
        if (type == ResourceType.Gems)
            new NotEnoughGemsStackableUIAction(price - amount, null, checker.PriceSetting.IsLimitedPurchaseGems).Perform();
        else
            new NeedMoreResourceUIAction(type, price, amount).Perform();
    }

    private void Confirm(GachaPlayableChecker checker)
    {
        var type = checker.PriceSetting.Resource;
        var isPaid = checker.PriceSetting.IsPlayerResource;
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
        var answer = GameLogicComponent.ExecuteGachaService(command)!;
        GameLogicComponent.AddFutureBlockingObservers(answer, () =>
        {
            load.Dispose();
            isDrawing = false;
            if (answer.Exception == null)
                ProcessGachaResult(answer.Result, checker);
        });
    }
}
