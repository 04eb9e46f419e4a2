/*
 * Opens the windows for teams, cards and generals from one menu, with a handler for each button.
 * Selling is the only flow that continues here: the card box passes the selected cards to a
 * confirmation, and a completed sale opens a new box. The view keeps the badge for evolvable cards
 * up to date whenever the menu appears.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>The menu for cards and generals.</summary>
[UIAction(UIActionType.CardMenuUIAction, AllowedInNewsPages = true)]
public class CardMenuUIAction : GUISharedViewAction<CardMenuUIView>
{
    public CardMenuUIAction()
    {
        OnClick("EditTeamButton", static it => new EditTeamUIAction(isTutorialMode: false, -1).Perform(it));
        OnClick("CardBoxButton", static it => new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList).Perform(it));
        OnClick("EvolutionButton", EvolutionLaboratoryComponent.ShowEvolutionDialog);
        OnClick("UpgradeCardButton", static _ => CardCombineUIAction.CreateCardBoxLeadingToCardCombine());
        OnClick("LimitBreakButton", LimitBreakUI.CreatePerform);
        // Enables every card for selection. It uses the same CardBoxType as the plain card box
        // above, so both share one stored sort order.
        OnClick("CardAbilityButton", static it => new CardBoxUIAction(
            CardBoxUIAction.GetSelectCardAbilityUpgradeCardState(CardAbilityUIAction.OpenFromBox, static _ => CardBoxDisableLevel.Enabled), CardBoxType.CardList).Perform(it));
        OnClick("SellCardsButton", ShowSellCardBox);
        OnClick("TrainingGeneralButton", static it => new GeneralUIAction().Perform(it));
        OnClick("EvolutionMaterialBoxButton", static it => ItemBoxUIAction.CreatePerform(it, [ItemBox.CategoryType.EvolutionMaterial]));
        Properties.Add(OnlineFeatures.GetButton("GachaButton", static it => new PremiumGachaUIAction(-1, -1).Perform(it)));
    }

    /// <summary>Opens the card box for selling cards, and again after each sale.</summary>
    public static void ShowSellCardBox(SceneObject? sender)
    {
        // Each call builds a new state, so a box opened after a sale doesn't take over the display
        // range of the previous one.
        var state = CardBoxUIAction.GetSellCardState(static _ => true, static _ => CardBoxDisableLevel.Enabled, static cards =>
        {
            // OK can be clicked with nothing selected; the player then gets a hint instead of an
            // empty confirmation.
            if (cards.Count > 0)
                new SellCardConfirmUIAction(cards, OnConfirmed).Perform();
            else
                new NotificationLabelUIAction(UIStrings.Get("CHARACTER_SALE_INSTRUCTION"), UIUtils.WARNING_COLOR).Perform();
        });
        new CardBoxUIAction(state, CardBoxType.SellCard).Perform(sender);

        static void OnConfirmed(bool isSold)
        {
            // After a cancelled confirmation, no further box is opened. There is no sender for the
            // repeated call, hence null.
            if (isSold)
                ShowSellCardBox(null);
        }
    }
}

public class CardMenuUIView : GUIGridMenuView
{
    public CardMenuUIView()
    {
        WindowTitle = UIStrings.Get("CHARACTER");
        TemplatePathList.Add(GUITemplatePaths.CARD_OVERALL_MENU);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        RefreshBadge();
    }

    /// <summary>
    /// Windows opened from this menu can change the count while the menu itself stays created, so
    /// OnCreated alone would leave an outdated badge.
    /// </summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        RefreshBadge();
    }

    /// <summary>Updates the number of cards that can evolve, because resources and cards may have changed since the last time.</summary>
    private static void RefreshBadge()
        => BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.EvolutionCardCardCount, Player.Instance!.GetEvolvableCardCount());
}
