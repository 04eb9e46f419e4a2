using Tovari.Engine;

namespace Tovari;

public enum ConsumptionType
{
    Combine,
    Sell,
    Other,
}

/// <summary>Asks for confirmation before valuable cards are used up or sold.</summary>
public class ConsumptionCardComfirmUIAction : GUISharedViewAction<ConsumptionCardComfirmUIView>
{
    public ConsumptionCardComfirmUIAction(List<ConsumptionErrorType> errorTypes, Action callback, ConsumptionType consumptionType)
    {
        (View.ErrorTypes, View.ConsumptionType) = (errorTypes, consumptionType);
        View.WindowTitle = UIStrings.Get(consumptionType switch
        {
            ConsumptionType.Combine => "CHARACTER_COMBINE_SELECTION",
            ConsumptionType.Sell => "CHARACTER_SELL_SELECTION",
            _ => "CHARACTER_CONSUMPTION_SELECTION",
        });
        OnClick("OkButton", () =>
        {
            View.Close();
            callback();
        });
        OnClick("CancelButton", View.Close);
    }

    /// <summary>The reasons for asking for confirmation.</summary>
    public enum ConsumptionErrorType
    {
        None,

        /// <summary>The rarity is higher than <see cref="CardRarity.UC"/>.</summary>
        RarityIsOverN,
        LimitBreaked,
        Evolved,

        /// <summary>The card has gained experience.</summary>
        Combined,

        /// <summary>Without the selected cards, the player would have no card left of a hero who has a side story.</summary>
        LastCardOfHero,

        /// <summary>The card has unlocked abilities.</summary>
        Learned,
    }

    /// <summary>Runs the action. If the cards are valuable, asks for confirmation first.</summary>
    public static void ExecuteOrConfirm(List<Card> cards, Action callback, SceneObject? sender, ConsumptionType consumptionType)
    {
        var reasons = GetConfirmationReasons(cards);
        if (reasons.Count == 0)
            callback();
        else
            new ConsumptionCardComfirmUIAction(reasons, callback, consumptionType).Perform(sender);
    }

    /// <summary>
    /// Returns the reasons for asking for confirmation, each once: first the loss of a hero, then that of abilities, then the others.
    /// </summary>
    public static List<ConsumptionErrorType> GetConfirmationReasons(List<Card> cards)
    {
        var reasons = cards.SelectMany(GetLostErrorType).Distinct().ToList();
        if (cards.Exists(static card => card.CardAbility.HasUnlockedAbilities))
        {
            // Leaves out the warning about lost experience, because the dialog only has room for five reasons.
            reasons.Remove(ConsumptionErrorType.Combined);
            reasons.Insert(0, ConsumptionErrorType.Learned);
        }
        if (Player.Instance is { } player && cards.Exists(card => IsLastCardOfHero(player, card, cards)))
            reasons.Insert(0, ConsumptionErrorType.LastCardOfHero);
        return reasons;
    }

    /// <summary>Returns whether the player has no card of this hero besides the given ones. False for heroes without a side story.</summary>
    internal static bool IsLastCardOfHero(Player player, Card card, List<Card> removedCards)
        => SideStoryData.HasSideStory(card.Type) && player.Cards.Contains(card)
            && !player.Cards.Exists(other => !removedCards.Contains(other) && other.Type.FirstCardTypeId() == card.Type.FirstCardTypeId());

    /// <summary>Returns the reasons for a confirmation that concern only this card, except its unlocked abilities.</summary>
    public static List<ConsumptionErrorType> GetLostErrorType(Card card)
    {
        var reasons = new List<ConsumptionErrorType>();
        if (card.Type.Rarity > CardRarity.UC)
            reasons.Add(ConsumptionErrorType.RarityIsOverN);
        if (card.LimitBreakCount > 0)
            reasons.Add(ConsumptionErrorType.LimitBreaked);
        if (card.Type.EvolutionLevel() > 1)
            reasons.Add(ConsumptionErrorType.Evolved);
        if (card.Exp > 0)
            reasons.Add(ConsumptionErrorType.Combined);
        return reasons;
    }
}

public class ConsumptionCardComfirmUIView : GUIPopupView
{
    public ConsumptionCardComfirmUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.CONSUMPTION_CARD_CONFIRM_MENU);
        SetOKCancelButton();
    }

    public List<ConsumptionCardComfirmUIAction.ConsumptionErrorType> ErrorTypes { get; set; } = [];

    public ConsumptionType ConsumptionType { get; set; }

    public static string GetDisplayCardLostErrorType(ConsumptionCardComfirmUIAction.ConsumptionErrorType type) => type switch
    {
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.RarityIsOverN => UIStrings.Get("RARITY_MORE_THAN_R"),
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.LimitBreaked => UIStrings.Get("CHARACTER_LIMIT_BROKE"),
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.Evolved => UIStrings.Get("EVOLUTION_DONE"),
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.Combined => UIStrings.Get("CHARACTER_COMBINED"),
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.LastCardOfHero => UIStrings.Get("CHARACTER_LAST_HERO"),
        ConsumptionCardComfirmUIAction.ConsumptionErrorType.Learned => UIStrings.Get("CHARACTER_LEARNED"),
        _ => "",
    };

    public static string GetWarning(ConsumptionCardComfirmUIAction.ConsumptionErrorType type)
        => UIStrings.Get("CHARACTER_CONSUMPTION_ERROR", GetDisplayCardLostErrorType(type));

    public string GetConfirmMessage() => UIStrings.Get(ConsumptionType switch
    {
        ConsumptionType.Sell => "CONFIRM_SELL",
        ConsumptionType.Combine => "CONFIRM_COMBINE",
        _ => "CONFIRM_CONSUMPTION",
    });

    protected override void OnCreated()
    {
        base.OnCreated();
        for (var i = 0; RootObject!.FindInChildren("MessageLabel" + i) is { } label; i++)
        {
            if (i < ErrorTypes.Count)
                label.GetComponent<Label>()!.Text = GetWarning(ErrorTypes[i]);
            else
                label.SetActive(false);
        }
        UpdateProperties(
        [
            Text("HeaderInfoLabel", UIStrings.Get("CONFIRM_INCLUDED_CHARACTERS")),
            Text("FooterInfoLabel", GetConfirmMessage()),
        ]);
    }
}
