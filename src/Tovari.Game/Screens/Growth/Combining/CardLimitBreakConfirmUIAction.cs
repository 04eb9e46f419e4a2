namespace Tovari;

/// <summary>Asks for confirmation before a limit break, and shows its effect and the cards that are used up.</summary>
public class CardLimitBreakConfirmUIAction : GUISharedViewAction<CardLimitBreakConfirmUIView>
{
    public CardLimitBreakConfirmUIAction(Card card, List<Card> materials, Action<VKUIElementComponent> okAction)
    {
        (View.Card, View.NeedCount, View.SelectedMaterials) = (card, card.GetLimitBreakMaterialCount(), materials);
        View.SetOKCancelButton();
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = okAction });
        OnClick("CancelButton", View.Close);
    }
}

public class CardLimitBreakConfirmUIView : GUIPopupView
{
    public CardLimitBreakConfirmUIView()
    {
        WindowTitle = UIStrings.Get("LIMIT_BREAK_CONFIRM");
        TemplatePathList.Add(GUITemplatePaths.LIMIT_BREAK_CONFIRM);
    }

    /// <summary>Kinds of progress that the player loses with a card that is used up.</summary>
    public enum WarningType
    {
        EXP,
        EVOLVE,
        LIMIT_BREAK,
        UNLOCKED_ABILITIES,
    }

    public Card? Card { get; set; }

    public int NeedCount { get; set; }

    public List<Card> SelectedMaterials { get; set; } = [];

    /// <summary>Returns up to three warnings about the progress that the player would lose, one per line.</summary>
    public string GetWarning()
    {
        var warnings = new SortedSet<WarningType>();
        foreach (var card in SelectedMaterials)
        {
            if (card.Exp > 0)
                warnings.Add(WarningType.EXP);
            if (card.Type.EvolutionLevel() > 1)
                warnings.Add(WarningType.EVOLVE);
            if (card.LimitBreakCount > 0)
                warnings.Add(WarningType.LIMIT_BREAK);
            if (card.CardAbility.HasUnlockedAbilities)
                warnings.Add(WarningType.UNLOCKED_ABILITIES);
        }
        // Leaves out the experience, so that there are at most three lines.
        if (warnings.Contains(WarningType.UNLOCKED_ABILITIES))
            warnings.Remove(WarningType.EXP);
        return string.Concat(warnings.Select(static warning => warning switch
        {
            WarningType.EXP => "注意：強化済みの将兵が消費されます。\n",
            WarningType.EVOLVE => "注意：鍛錬済みの将兵が消費されます。\n",
            WarningType.UNLOCKED_ABILITIES => "注意：研鑽済みの将兵が消費されます。\n",
            _ => "注意：上限突破済みの将兵が消費されます。\n",
        }));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var (card, count) = (Card!, Card!.LimitBreakCount);
        RootObject!.FindInChildren("LeaderIcon")!.GetComponentInChildren<SquareCardComponent>()!.SetCard(card, "");
        CardSquares.AddToGrid(this, SelectedMaterials);
        UpdateProperties(
        [
            Text("CardLevelLabel", $"{card.Level}/{card.CurrentMaxLevel}"),
            Text("NextCardLevelLabel", card.Level + "/"),
            Text("DiffMaxCardLevelLabel", card.GetMaxLevelByLimitBreakCount(count + 1).ToString()),
            Text("LimitBreakLabel", $"{count}/{Card.MAX_COUNT_OF_LIMIT_BREAK}"),
            Text("DiffLimitBreakLabel", (count + 1).ToString()),
            Text("NextLimitBreakLabel", "/" + Card.MAX_COUNT_OF_LIMIT_BREAK),
            Text("WarningLabel", GetWarning()),
        ]);
    }
}
