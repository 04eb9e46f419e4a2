using System.Globalization;
using Tovari.Engine;

namespace Tovari;

public class PremiumGachaDetailsSubview(PremiumGachaDetailsUIView view, GachaBaseSetting baseSetting, GachaPriceSetting priceSetting)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.VERTICAL, false, GUITemplatePaths.PREMIUM_GACHA_DETAILS_SCROLL)
{
    private const string SCROLL_ITEM_NAME = "PremiumGachaDetailsScrollItem";
    private const string SCROLL_HEADER_NAME = "PremiumGachaDetailsScrollHeader";

    /// <summary>Returns the rarities that can be drawn, the rarest first.</summary>
    public static IEnumerable<CardRarity> GetRarities(GachaPriceSetting step)
        => step.RarityRates.Where(static share => share.Value > 0).Select(static share => share.Key).OrderDescending();

    /// <summary>Returns a line for each rarity that can be drawn, with its probability.</summary>
    public static string DescribeRarities(GachaBaseSetting gacha, GachaPriceSetting step) => string.Concat(GetRarities(step)
        .Select(rarity => $"\n{rarity.ToRarityStars()}：{Format(GetProbability(gacha, step, rarity))}"));

    /// <summary>Returns the names and the probabilities of a rarity's cards, with one line per card.</summary>
    public static (string Names, string Rates) DescribeCards(GachaBaseSetting gacha, GachaPriceSetting step, CardRarity rarity)
    {
        var rates = GetRates(gacha, step, rarity);
        var names = rates.Select(static rate => Describe(rate.CardType!));
        return (string.Join('\n', names), string.Join('\n', rates.Select(static rate => Format(rate.Rate))));
    }

    /// <summary>Arranges the sections in the same frame. Otherwise, the sheet would be empty for a moment whenever the player turns the page.</summary>
    protected override void GenerateElements()
    {
        if (!string.IsNullOrEmpty(priceSetting.DetailsTabText))
        {
            AddElement(SCROLL_HEADER_NAME, GUITemplatePaths.PREMIUM_GACHA_DETAILS_SCROLL_HEADER, priceSetting.DetailsTabText);
        }
        var opening = $"★ごとの{UIStrings.Get("CHARACTER")}の提供割合は以下の通りです。";
        AddItem("★別提供割合", "", "", opening + DescribeRarities(baseSetting, priceSetting));
        foreach (var rarity in GetRarities(priceSetting))
        {
            var (names, rates) = DescribeCards(baseSetting, priceSetting, rarity);
            AddItem(rarity.ToRarityStars(), names, rates, "");
        }
        AddItem("注意事項", baseSetting.Caution + "\n\n\n", "", "");
        ResetPosition();
        SortPosition();
        AdjustScroll();
    }

    private static List<GachaRateData> GetRates(GachaBaseSetting gacha, GachaPriceSetting step, CardRarity rarity)
        => [.. gacha.DisplayRateMaps.GetValueOrDefault(step.Id, []).Where(rate => rate.CardType?.Rarity == rarity)];

    /// <summary>
    /// Returns the probability of a rarity: the sum of its cards' probabilities or, if not all cards are known, the rarity's own rate.
    /// </summary>
    private static decimal GetProbability(GachaBaseSetting gacha, GachaPriceSetting step, CardRarity rarity)
    {
        var areAllCardsKnown = gacha.DisplayRateMaps.GetValueOrDefault(step.Id) is { Count: > 0 } rates && rates.TrueForAll(static rate => rate.CardType != null);
        return areAllCardsKnown ? GetRates(gacha, step, rarity).Sum(static rate => rate.Rate) : step.RarityRates[rarity];
    }

    private static string Describe(CardType type) => $"<{NameUtils.GetName(type.Branch)}>[{type.NickName}]{type.NameShort}";

    private static string Format(decimal rate) => Math.Round(rate, 2).ToString("##0.00", CultureInfo.InvariantCulture) + "％";

    /// <summary>Adds a section that is high enough for its texts.</summary>
    private void AddItem(string title, string longLeft, string longRight, string shortLeft)
    {
        var item = AddElement(SCROLL_ITEM_NAME, GUITemplatePaths.PREMIUM_GACHA_DETAILS_SCROLL_ITEM, title);
        var height = 0f;
        (string, string)[] texts = [("LongLeftLabel", longLeft), ("LongRightLabel", longRight), ("ShortLeftLabel", shortLeft)];
        foreach (var (name, text) in texts)
        {
            var label = item.GetComponentInNamedChild<Label>(name, includeInactive: true)!;
            label.Text = text;
            height = Math.Max(height, text.Length > 0 ? label.Height : 0);
        }
        item.GetComponent<Widget>()!.Height += height;
    }

    private SceneObject AddElement(string name, string templatePath, string title)
    {
        var element = CreateScrollElement(ObjectList.Count, name, SafeUIUtils.LoadTemplateWithAspectRatio(templatePath));
        SafeUIUtils.SetTextLabel(element, "TitleLabel", title);
        return AddChild(element, isExecuteSort: false);
    }
}
