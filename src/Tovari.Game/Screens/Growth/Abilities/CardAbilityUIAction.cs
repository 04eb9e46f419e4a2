using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows the abilities that a card can learn, and what the learned ones add to its values.</summary>
public class CardAbilityUIAction : GUISharedViewAction<CardAbilityUIView>
{
    /// <param name="generalPassivePlayer">The player whose generals' bonuses are included in the values; null for values without them.</param>
    public CardAbilityUIAction(Card ownerCard, Player? generalPassivePlayer, Team? generalPassiveTeam)
    {
        (View.OwnerCard, View.GeneralPassivePlayer, View.GeneralPassiveTeam) = (ownerCard, generalPassivePlayer, generalPassiveTeam);
        OnClick("LeftArrowButton", _ => View.TurnSheet(-1));
        OnClick("RightArrowButton", _ => View.TurnSheet(1));
        OnClick("MaterialBoxButton", static it => ItemBoxUIAction.CreatePerform(it, [ItemBox.CategoryType.CardAbilityMaterial]));
        OnClick("PlatoonStatusButton", _ => View.ChangeStatusParamaters(CardAbilityUIView.UnitInformationType.PlatoonPotential));
        OnClick("UnitStatusButton", _ => View.ChangeStatusParamaters(CardAbilityUIView.UnitInformationType.UnitPotential));
        OnClick("SkillStatusButton", _ => View.ChangeStatusParamaters(CardAbilityUIView.UnitInformationType.SkillPotential));
        OnClick("SummaryButton", static _ => new CardAbilitySummaryUIAction().Perform());
    }

    /// <summary>Called when a card is selected in a card box. Returns false, so that the box stays open behind this screen.</summary>
    public static bool OpenFromBox(Card? card)
    {
        if (card is { CardAbility.IsAvailable: true })
            new CardAbilityUIAction(card, GameEnvironment.GetCurrentPlayer(), null).Perform();
        return false;
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.ChangeStatusParamaters(CardAbilityUIView.UnitInformationType.PlatoonPotential);
    }
}
