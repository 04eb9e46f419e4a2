/*
 * Connects the buttons of the training screen to dialogs and commands, while the view holds the
 * selection and draws the state. Buttons that cost resources check the price at the time of the
 * tap and open either the dialog or a notice about the missing resources.
 */
namespace Tovari;

/// <summary>The screen for training a general: raising his level, and unlocking and improving his abilities.</summary>
public class GeneralAbilityUIAction : GUISharedViewAction<GeneralAbilityUIView>
{
    public GeneralAbilityUIAction(General general)
    {
        View.General = general;
        // Without enough resources, the next three buttons look disabled, but a tap shows what is missing.
        OnClick("GeneralLevelUpButton", () => OpenIfAffordable(general.LevelUpCost, () => new GeneralLevelUpUIAction(View).Perform()));
        // The price is that of the next level, which is a separate type with its own UnlockCost.
        OnClickForSelectedAbility("AbilityLevelUpButton", type => OpenIfAffordable(GeneralAbilityUIView.GetNextType(type).UnlockCost, () => new GeneralAbilityLevelUpUIAction(View).Perform()));
        OnClickForSelectedAbility("AbilityUnlockButton", type => OpenIfAffordable(type.UnlockCost, () => new GeneralAbilityUnlockUIAction(View).Perform()));
        OnClickForSelectedAbility("AbilityEquipButton", _ => new GeneralAbilityEquipUIAction(View).Perform());
        OnClickForSelectedAbility("AbilityUnEquipButton", type =>
        {
            // Removing an ability means equipping the empty ID in its slot, so the slot is looked
            // up before the command changes it.
            var slot = general.GetEquipmentAbilitySlot(type.Id);
            GameLogicComponent.ExecutePlayerCommand(new EquipGeneralAbilityCommand(general.TypeId, General.ABILITY_SLOT_EMPTY_ID, slot));
            View.UpdateView();
        });
        OnClick("FilterAllButton", () => View.SetFilterMode(GeneralAbilityFilterMode.All));
        OnClick("FilterActiveButton", () => View.SetFilterMode(GeneralAbilityFilterMode.Active));
        OnClick("FilterPassiveButton", () => View.SetFilterMode(GeneralAbilityFilterMode.Passive));
    }

    /// <summary>
    /// Reads the selection when the button is tapped, and does nothing without one. The dialogs
    /// opened from here rely on a selected ability.
    /// </summary>
    private void OnClickForSelectedAbility(string name, Action<GeneralAbilityType> action) => OnClick(name, () =>
    {
        if (View.SelectedAbilityType is { } type)
            action(type);
    });

    private void OpenIfAffordable(int price, Action open)
    {
        if (Player.Resources.GeneralResource.CanAfford(price))
            open();
        else
            new NeedMoreGeneralResourceUIAction(price).Perform();
    }
}
