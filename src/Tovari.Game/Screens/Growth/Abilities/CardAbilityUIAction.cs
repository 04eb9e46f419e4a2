using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>What a card can learn, sheet by sheet, and what it has gained by that.</summary>
public class CardAbilityUIAction : GUISharedViewAction<CardAbilityUIView>
{
    /// <param name="generalPassivePlayer">Whose generals count for the values; null for the plain ones.</param>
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

    /// <summary>For a box of cards: it stays open below the abilities.</summary>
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
