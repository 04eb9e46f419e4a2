using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the card to strengthen, with its expected gains, and the cards to use up.</summary>
public class CardCombineUIView : GUIStackableView
{
    private const string addSpriteName = "barrack_add";

    public CardCombineUIView()
    {
        WindowTitle = UIStrings.Get("STRENGTHEN_CHARACTER");
        TemplatePathList.Add(GUITemplatePaths.CARD_COMBINE_MENU);
    }

    public Card? BaseCard { get; set; }

    /// <summary>The cards to use up, by slot; null for an empty slot.</summary>
    public List<Card?> TargetCards { get; } = [.. new Card?[CardCombineCommand.MAX_TO_COMBINE]];

    /// <summary>Index of the slot for which the player is selecting a card.</summary>
    public int CardEdited { get; set; }

    /// <summary>The cards to use up, without empty slots.</summary>
    public List<Card> Materials => [.. TargetCards.OfType<Card>()];

    /// <summary>The gains and the price with the selected cards. Needs a base card.</summary>
    public CombineForecast Forecast => new(BaseCard!, Materials);

    /// <summary>Sets the card to strengthen. Always returns true, so that the card box closes after the selection.</summary>
    public bool UpdateInfo(Card? card)
    {
        BaseCard = card;
        if (card != null)
            UpdateView(true);
        return true;
    }

    /// <summary>
    /// Puts a card into the slot <see cref="CardEdited"/>, or empties the slot if the card is null. Always returns true, so that the card box closes
    /// after the selection.
    /// </summary>
    public bool UpdateTargetInfo(Card? card)
    {
        TargetCards[CardEdited] = card;
        UpdateView(true);
        return true;
    }

    /// <summary>Replaces the cards to use up by the selected ones.</summary>
    public void MultiSelect(List<Card> selectedCards)
    {
        ResetMaterials();
        for (var i = 0; i < selectedCards.Count; i++)
            TargetCards[i] = selectedCards[i];
        UpdateView(true);
    }

    public void ResetMaterials()
    {
        for (var i = 0; i < TargetCards.Count; i++)
            TargetCards[i] = null;
    }

    public void UpdateView(bool updateCardInfo)
    {
        if (updateCardInfo)
            UpdateBaseCardInfo();
        var (forecast, milk) = (Forecast, Player.Resources.Milk);
        UpdateProperties(
        [
            Text("MilkLabel", UIUtils.GetResourceAmountStringForBitMap(ResourceType.Milk, forecast.MilkCost, milk.CanAfford(forecast.MilkCost))),
            Text("GetExpLabel", UIUtils.ToAmount(forecast.Exp)),
            new GUIViewInfo { Name = "NextExperienceBar", Value = forecast.Rate },
        ]);
        for (var i = 0; i < TargetCards.Count; i++)
            FindSquare("Card" + i).SetCardAndLabel(TargetCards[i], "レベル" + TargetCards[i]?.Level, addSpriteName, -1);
    }

    /// <summary>Removes cards to use up that the player has meanwhile locked or put to use, for example in a team.</summary>
    public void CheckTargetAndSelectInfo()
    {
        var free = Materials.FindAll(card => !card.IsCanNotConsumption(Player));
        if (free.Count == Materials.Count)
            return;
        DebugLog.LogWarning("素材将兵の中で部隊に配属されているものがいるため除外");
        MultiSelect(free);
        new MessageBoxUIAction("情報", UIStrings.Get("COMBINE_IGNORE_PROTECTED_CARD")).Perform();
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        CheckTargetAndSelectInfo();
        // From the card's details, the player can unlock its abilities, which change its values.
        if (BaseCard != null)
            UpdateView(true);
    }

    protected override void OnBackAndClosed()
    {
        base.OnBackAndClosed();
        CardCombineUIAction.CreateCardBoxLeadingToCardCombine();
    }

    private void UpdateBaseCardInfo()
    {
        var (card, type, level) = (BaseCard!, BaseCard!.Type, BaseCard!.Level);
        var (next, isMax, hasAbility) = (Forecast.Level, card.IsMaxLevel, type.HasAbilityValueDescription());
        var isRising = next != level;
        UpdateProperties(
        [
            new GUIViewInfo { Name = "ExperienceBar", Value = new CombineForecast(card, []).Rate },
            Text("NameLabel", type.Name),
            Visible("AbilityTitleLabel", hasAbility),
            Text("AbilityDescLabel", type.RoleDescription, hasAbility),
            Text("CostLabel", card.Size(Player, null).ToString()),
            Text("HpLabel", UIUtils.ToAmount(card.Hp(Player, null))),
            Text("LevelLabel", level.ToString(), !isMax),
            Text("LevelLabel_Max", level.ToString(), isMax),
            Text("MaxLevelWarning", "最大レベルです。" + GrowthTexts.GetHintAfterMaxLevel(card), isMax),
            Visible("Experience", !isMax),
            Text("MaxLevelLabel", card.CurrentMaxLevel.ToString()),
            Text("SpecialParamLabel", GrowthTexts.FormatAbilityValue(card, level), hasAbility),
            Text("TargetLabel", "対象: " + UIUtils.GetFavoriteTargetString(type.Favorite)),
            Text("SkillLabel", type.AbilityValueDescription, hasAbility),
            Text("ExpLabel", UIUtils.ToAmount(card.GetNextLevelExp() - card.Exp)),
            new GUIControllerInfo { Name = "CombineButton", Enabled = !isMax },
            Text("NextHpLabel", GrowthTexts.FormatHpGain(card, level, next), isRising),
            Text("NextLevelLabel", GrowthTexts.FormatGain(next - level), isRising),
            Text("NextSpecialParamLabel", GrowthTexts.FormatAbilityGain(card, level, next), isRising && hasAbility),
        ]);
        FindSquare("BaseCard").SetCard(card, "");
    }

    private SquareCardComponent FindSquare(string name)
        => RootObject!.FindInChildren(name, includeInactive: true)!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!;
}
