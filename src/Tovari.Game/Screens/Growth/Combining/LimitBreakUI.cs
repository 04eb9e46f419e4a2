using Tovari.Engine;

namespace Tovari;

/// <summary>The steps of a limit break: selection of the card, selection of the cards to use up, confirmation, and result.</summary>
public class LimitBreakUI
{
    private readonly Card baseCard;
    private CardBoxUIAction? cardBoxAction;

    private LimitBreakUI(Card baseCard) => this.baseCard = baseCard;

    private static Player Owner => Player.Instance!;

    /// <summary>Opens the card box, in which the player selects the card for a limit break.</summary>
    public static void CreatePerform(SceneObject? sender)
    {
        var state = CardBoxUIAction.GetSelectLimitBreakBaseCardState(OnSelectBaseCard, CheckBaseCard);
        state.GetDisabledTag = static _ => "最大";
        state.GetDisabledReason = static card => $"{card.Type.NameShort}はもう、これ以上は上限突破できません。";
        new CardBoxUIAction(state, CardBoxType.LimitBreakSource).Perform(sender);
    }

    /// <summary>
    /// Returns whether a card can be selected. If only the cards to use up are missing, the card looks disabled, but can still be selected.
    /// </summary>
    public static CardBoxDisableLevel CheckBaseCard(Card? card)
    {
        if (card == null || !card.IsEnableLimitBreak || card.IsMaxLimitBreak)
            return CardBoxDisableLevel.Disabled;
        return Owner.HasEnoughUnprotectedLimitBreakingMaterial(card) ? CardBoxDisableLevel.Enabled : CardBoxDisableLevel.DisplayDisabled;
    }

    private static bool OnSelectBaseCard(Card? card)
    {
        new LimitBreakUI(card!).Create();
        return false;
    }

    private void Create()
    {
        var state = CardBoxUIAction.GetLimitBreakMaterialsMultiState(
            baseCard, static _ => true, GetDisplayLevelForMulti, OnToggle, Submit, baseCard.GetLimitBreakMaterialCount());
        var (getTag, getReason) = (state.GetDisabledTag!, state.GetDisabledReason!);
        state.GetDisabledTag = card => card == baseCard ? "突破対象" : getTag(card);
        state.GetDisabledReason = card => card == baseCard ? $"{card.Type.NameShort}を上限突破します。" : getReason(card);
        // There is only one card box at a time, so going back must open the previous one again.
        state.BackCallback = static () => CreatePerform(null);
        cardBoxAction = new CardBoxUIAction(state, CardBoxType.LimitBreakSource);
        cardBoxAction.Properties.Add(new GUIControllerInfo { Name = "OkButton", Enabled = false });
        cardBoxAction.Perform();
    }

    private CardBoxDisableLevel GetDisplayLevelForMulti(Card? card)
        => card != null && (card == baseCard || !baseCard.IsLimitBreakMaterial(card)) ? CardBoxDisableLevel.Disabled : CardBoxDisableLevel.Enabled;

    private void OnToggle(List<Card> cards)
        => cardBoxAction!.UpdateProperties([new GUIControllerInfo { Name = "OkButton", Enabled = cards.Count >= baseCard.GetLimitBreakMaterialCount() }]);

    private void Submit(List<Card> selectedMaterials)
    {
        if (!baseCard.CanLimitBreak(Owner) || selectedMaterials.Count < baseCard.GetLimitBreakMaterialCount())
            return;
        CardLimitBreakConfirmUIAction? question = null;
        question = new CardLimitBreakConfirmUIAction(baseCard, selectedMaterials, _ =>
        {
            question!.Close();
            ExecuteLimitBreak(selectedMaterials);
        });
        question.Perform();
    }

    /// <summary>Executes the limit break and shows the result. If the command throws an exception, the card box stays open.</summary>
    private void ExecuteLimitBreak(List<Card> materials)
    {
        var oldCount = baseCard.LimitBreakCount;
        GameEnvironment.GetGameLogicComponent()!.ExecutePlayerCommand(
            new CardLimitBreakCommand { BaseCardId = baseCard.Id, MaterialIds = materials.ConvertAll(static card => card.Id) });
        cardBoxAction!.Close();
        new CardLimitBreakResultUIAction(baseCard, oldCount).Perform();
    }
}
