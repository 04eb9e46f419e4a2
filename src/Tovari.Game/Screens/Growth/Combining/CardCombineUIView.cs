using Tovari.Engine;

namespace Tovari;

/// <summary>The card that is to become stronger, with what it would gain, beside those that are used up for it.</summary>
public class CardCombineUIView : GUIStackableView
{
    private const string addSpriteName = "barrack_add";
    private const string WarningColor = "d31631";

    public CardCombineUIView()
    {
        WindowTitle = UIStrings.Get("STRENGTHEN_CHARACTER");
        TemplatePathList.Add(GUITemplatePaths.CARD_COMBINE_MENU);
    }

    public Card? BaseCard { get; set; }

    /// <summary>By slot; null for an empty one.</summary>
    public List<Card?> TargetCards { get; } = [.. new Card?[CardCombineCommand.MAX_TO_COMBINE]];

    /// <summary>The slot for which the player chooses a card.</summary>
    public int CardEdited { get; set; }

    /// <summary>What lies in the slots.</summary>
    public List<Card> Materials => [.. TargetCards.OfType<Card>()];

    /// <summary>For the present base card.</summary>
    public CombineForecast Forecast => new(BaseCard!, Materials);

    /// <summary>Always true: the card box closes then.</summary>
    public bool UpdateInfo(Card? card)
    {
        BaseCard = card;
        if (card != null)
            UpdateView(true);
        return true;
    }

    /// <inheritdoc cref="UpdateInfo"/>
    public bool UpdateTargetInfo(Card? card)
    {
        TargetCards[CardEdited] = card;
        UpdateView(true);
        return true;
    }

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
            new GUIViewInfo
            {
                Name = "MilkLabel",
                Text = UIUtils.GetResourceAmountStringForBitMap(ResourceType.Milk, forecast.MilkCost, milk.CanAfford(forecast.MilkCost), WarningColor),
            },
            new GUIViewInfo { Name = "GetExpLabel", Text = UIUtils.ToAmount(forecast.Exp) },
            new GUIViewInfo { Name = "NextExperienceBar", Value = forecast.Rate },
        ]);
        for (var i = 0; i < TargetCards.Count; i++)
            FindSquare("Card" + i).SetCardAndLabel(TargetCards[i], "レベル" + TargetCards[i]?.Level, addSpriteName, -1);
    }

    /// <summary>Cards can have been locked or sent to a team meanwhile.</summary>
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
        // From its details the card may have learned something.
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
            new GUIViewInfo { Name = "NameLabel", Text = type.Name },
            new GUIViewInfo { Name = "AbilityTitleLabel", Visible = hasAbility },
            new GUIViewInfo { Name = "AbilityDescLabel", Text = type.RoleDescription, Visible = hasAbility },
            new GUIViewInfo { Name = "CostLabel", Text = card.Size(Player, null).ToString() },
            new GUIViewInfo { Name = "HpLabel", Text = UIUtils.ToAmount(card.Hp(Player, null)) },
            new GUIViewInfo { Name = "LevelLabel", Text = level.ToString(), Visible = !isMax },
            new GUIViewInfo { Name = "LevelLabel_Max", Text = level.ToString(), Visible = isMax },
            new GUIViewInfo { Name = "MaxLevelWarning", Text = "最大レベルです。" + GrowthTexts.AfterMaxLevel(card), Visible = isMax },
            new GUIViewInfo { Name = "Experience", Visible = !isMax },
            new GUIViewInfo { Name = "MaxLevelLabel", Text = card.CurrentMaxLevel.ToString() },
            new GUIViewInfo { Name = "SpecialParamLabel", Text = GrowthTexts.Ability(card, level), Visible = hasAbility },
            new GUIViewInfo { Name = "TargetLabel", Text = "対象: " + UIUtils.GetFavoriteTargetString(type.Favorite) },
            new GUIViewInfo { Name = "SkillLabel", Text = type.AbilityValueDescription, Visible = hasAbility },
            new GUIViewInfo { Name = "ExpLabel", Text = UIUtils.ToAmount(card.GetNextLevelExp() - card.Exp) },
            new GUIControllerInfo { Name = "CombineButton", Enabled = !isMax },
            new GUIViewInfo { Name = "NextHpLabel", Text = GrowthTexts.HpGain(card, level, next), Visible = isRising },
            new GUIViewInfo { Name = "NextLevelLabel", Text = GrowthTexts.Gain(next - level), Visible = isRising },
            new GUIViewInfo { Name = "NextSpecialParamLabel", Text = GrowthTexts.AbilityGain(card, level, next), Visible = isRising && hasAbility },
        ]);
        FindSquare("BaseCard").SetCard(card, "");
    }

    private SquareCardComponent FindSquare(string name)
        => RootObject!.FindInChildren(name, includeInactive: true)!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!;
}
