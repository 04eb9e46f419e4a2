/*
 * Takes one card through a strengthening: a card box picks the base card, the screen opens for it,
 * material cards fill its slots, and a confirmed combination runs a command and then shows the
 * effect. The view holds the shared state (base card, slots and the slot being edited), and the
 * card boxes write to it through the view's callbacks. The screen must be performed before it gets
 * its base card, because performing it clears the base card.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The screen where the player strengthens a card by using up others.</summary>
public class CardCombineUIAction : GUISharedViewAction<CardCombineUIView>
{
    public CardCombineUIAction()
    {
        Properties.Add(new GUIControllerInfo { Name = "BaseCard", ClickEvent = _ => OnClickedBaseCard(), HoldEvent = _ => ShowDetails(View.BaseCard) });
        OnClick("CombineButton", ConfirmCombination);
        OnClick("MuitiSelectButton", OnClickedMultiSelectButton);
        for (var i = 0; i < CardCombineCommand.MAX_TO_COMBINE; i++)
        {
            // A for loop has one variable for all its passes, so the lambdas need a copy. Without
            // it, they would all use the final value, MAX_TO_COMBINE, which is one past the last
            // slot.
            var index = i;
            Properties.Add(new GUIControllerInfo
            {
                Name = "Card" + index, ClickEvent = _ => OnClickedMaterialCard(index), HoldEvent = _ => ShowDetails(View.TargetCards[index]),
            });
        }
    }

    /// <summary>Lets the player select the card to strengthen, and then opens the screen.</summary>
    public static void CreateCardBoxLeadingToCardCombine()
        => CreateBaseCardBox(CreateCardCombineWithBaseCard, DisableTestForCreateCardCombineWithBaseCard).Perform();

    public void ConfirmCombination()
    {
        // Materials builds a new list on each access, so the list checked here stays intact for
        // Combine, even when the slots change.
        var materials = View.Materials;
        if (View.BaseCard is not { } baseCard)
            return;
        if (materials.Count == 0)
        {
            new NotificationLabelUIAction("素材にする将兵を選んでください。", UIUtils.WARNING_COLOR).Perform();
            return;
        }
        var (price, milk) = (View.Forecast.MilkCost, Player.Resources.Milk);
        if (!milk.CanAfford(price))
        {
            NeedMoreResourceUIAction.Create(Player, ResourceType.Milk, price, ConfirmAfterPurchase, null);
            return;
        }
        ConsumptionCardComfirmUIAction.ExecuteOrConfirm(materials, () => Combine(baseCard, materials), View.RootObject, ConsumptionType.Combine);
    }

    /// <summary>Called when the player has bought the missing wine. Updates the price, which was red until then, and continues.</summary>
    private void ConfirmAfterPurchase()
    {
        View.UpdateView(false);
        ConfirmCombination();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.BaseCard = null;
    }

    /// <summary>Creates the window in which the player selects the card to strengthen.</summary>
    private static CardBoxUIAction CreateBaseCardBox(Func<Card?, bool> select, Func<Card?, CardBoxDisableLevel> check)
    {
        var state = CardBoxUIAction.GetSelectCombineBaseCardState(select, check);
        // Both callers disable a card for just two reasons, so one that isn't at its maximum level
        // must be in a slot. If both apply, the level decides the text.
        state.GetDisabledTag = static card => card.IsMaxLevel ? "最大" : "素材";
        state.GetDisabledReason = static card => card.IsMaxLevel
            ? $"{card.Type.NameShort}はもう最大レベルです。" + GrowthTexts.GetHintAfterMaxLevel(card)
            : $"{card.Type.NameShort}は素材に選ばれています。";
        return new CardBoxUIAction(state, CardBoxType.CombineSource);
    }

    /// <summary>Opens the screen with the selected card after the card box has closed.</summary>
    private static bool CreateCardCombineWithBaseCard(Card? card)
    {
        DelayLoadComponent.GetOrAddComponent(GameEnvironment.GetGameLogicComponent()!.SceneObject).Perform(nameof(CardCombineUIAction), () =>
        {
            var combine = new CardCombineUIAction();
            combine.Perform();
            combine.View.UpdateInfo(card);
        });
        return true;
    }

    private static CardBoxDisableLevel DisableTestForCreateCardCombineWithBaseCard(Card? card) => ToDisableLevel(card is { IsMaxLevel: true });

    private static CardBoxDisableLevel ToDisableLevel(bool isUnfit) => isUnfit ? CardBoxDisableLevel.Disabled : CardBoxDisableLevel.Enabled;

    private void Combine(Card baseCard, List<Card> materials)
    {
        // Read before the command, which changes the card's level and experience, and before the
        // slots are emptied, since the forecast is computed from them. For a rise from 5 to 8, the
        // effect needs both numbers; afterwards, the card's own level is already 8.
        var (level, exp, next) = (baseCard.Level, baseCard.Exp, View.Forecast.Level);
        GameLogicComponent.ExecutePlayerCommand(
            new CardCombineCommand { BaseCardId = baseCard.Id, TargetCardIds = [.. materials.Select(static card => card.Id)] });
        // Emptied before the redraw, which would otherwise still show the used-up cards and count
        // them in the forecast.
        View.ResetMaterials();
        View.UpdateInfo(baseCard);
        new CardCombineUIEffectUIAction(baseCard, level, next, exp).Perform();
    }

    /// <summary>
    /// Disables the cards in the slots too, so that no card becomes both base and material.
    /// </summary>
    private void OnClickedBaseCard()
        => CreateBaseCardBox(View.UpdateInfo, card => ToDisableLevel(card != null && (card.IsMaxLevel || View.TargetCards.Contains(card)))).Perform(View.RootObject);

    /// <summary>
    /// The slot's own card stays selectable. For slot 2, a card found at 0 is disabled, but one at
    /// 2, or one not found (-1), is enabled. CardEdited must be set because UpdateTargetInfo writes
    /// to that slot.
    /// </summary>
    private void OnClickedMaterialCard(int index)
    {
        View.CardEdited = index;
        // The card to strengthen and the cards in other slots can't be selected.
        var state = CardBoxUIAction.GetCombineMaterialsState(
            View.UpdateTargetInfo,
            card => ToDisableLevel(card != null && (card == View.BaseCard || View.TargetCards.IndexOf(card) is >= 0 and var slot && slot != index)),
            allowEmpty: View.TargetCards[index] != null);
        OpenMaterialBox(state);
    }

    private void OnClickedMultiSelectButton()
    {
        // Cards in the slots stay enabled here, unlike in the box for one slot, because they form
        // the initial selection.
        var state = CardBoxUIAction.GetMultiCombineMaterialsState(
            View.BaseCard!, View.UpdateTargetInfo, card => ToDisableLevel(card == View.BaseCard), View.MultiSelect);
        state.MultiSelectionSet = View.Materials;
        OpenMaterialBox(state).IsBackByOkButton = true;
    }

    private CardBoxUIAction OpenMaterialBox(InventoryState<Card> state)
    {
        // The state must already have both texts, which remain the fallback. They are read before
        // being replaced, because lambdas that asked the state for them later would call
        // themselves.
        var (getTag, getReason) = (state.GetDisabledTag!, state.GetDisabledReason!);
        state.GetDisabledTag = card => card == View.BaseCard ? "強化対象" : View.TargetCards.Contains(card) ? "選択済み" : getTag(card);
        state.GetDisabledReason = card => card == View.BaseCard ? $"{card.Type.NameShort}を強化します。"
            : View.TargetCards.Contains(card) ? $"{card.Type.NameShort}はもう選ばれています。"
            : getReason(card);
        var box = new CardBoxUIAction(state, CardBoxType.CombineMaterial);
        box.Perform(View.RootObject);
        return box;
    }

    private void ShowDetails(Card? card)
    {
        if (card != null)
            new CardDetailsUIAction(card, Player, null, previewMode: false).Perform(View.RootObject);
    }
}
