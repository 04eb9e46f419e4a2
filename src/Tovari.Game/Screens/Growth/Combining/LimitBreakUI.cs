using Tovari.Engine;

namespace Tovari;

/// <summary>The way through a limit break: the card, those of its kind that are used up, the question, and the show.</summary>
public class LimitBreakUI
{
    private readonly Card baseCard;
    private CardBoxUIAction? cardBoxAction;

    private LimitBreakUI(Card baseCard) => this.baseCard = baseCard;

    private static Player Owner => Player.Instance!;

    public static void CreatePerform(SceneObject? sender)
    {
        var state = CardBoxUIAction.GetSelectLimitBreakBaseCardState(OnSelectBaseCard, CheckBaseCard);
        state.GetTag = static _ => "最大";
        state.GetReason = static card => $"{card.Type.NameShort}はもう、これ以上は上限突破できません。";
        new CardBoxUIAction(state, CardBoxType.LimitBreakSource).Perform(sender);
    }

    /// <summary>A card that only lacks others of its kind may be looked at.</summary>
    public static CardBoxDisableLevel CheckBaseCard(Card? card)
    {
        if (card == null || !card.IsEnableLimitBreak || card.IsMaxLimitBreak)
            return CardBoxDisableLevel.Disabled;
        return Owner.HasFreeLimitBreakingMaterial(card) ? CardBoxDisableLevel.Enabled : CardBoxDisableLevel.DisplayDisabled;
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
        var (getTag, getReason) = (state.GetTag!, state.GetReason!);
        state.GetTag = card => card == baseCard ? "突破対象" : getTag(card);
        state.GetReason = card => card == baseCard ? $"{card.Type.NameShort}を上限突破します。" : getReason(card);
        // There is only one card box at a time, so this one has taken the place of the other.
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
            Break(selectedMaterials);
        });
        question.Perform();
    }

    /// <summary>What is refused leaves the player where he was.</summary>
    private void Break(List<Card> materials)
    {
        var oldCount = baseCard.LimitBreakCount;
        GameEnvironment.GetGameLogicComponent()!.ExecutePlayerCommand(
            new CardLimitBreakCommand { BaseCardId = baseCard.Id, MaterialIds = materials.ConvertAll(static card => card.Id) }, false);
        cardBoxAction!.Close();
        new CardLimitBreakResultUIAction(baseCard, oldCount).Perform();
    }
}
