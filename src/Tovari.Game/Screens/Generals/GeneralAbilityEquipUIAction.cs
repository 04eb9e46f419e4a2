/*
 * Shows the general's equipment slots in a popup. A tap on a slot that can be changed sends the
 * equip command for the ability selected on the root screen, refreshes that screen and closes the
 * popup.
 */
namespace Tovari;

/// <summary>Lets the player select a slot for the selected ability.</summary>
public class GeneralAbilityEquipUIAction : GUISharedViewAction<GeneralAbilityEquipUIView>
{
    public GeneralAbilityEquipUIAction(GeneralAbilityUIView rootView) => View.RootView = rootView;
}

public class GeneralAbilityEquipUIView : GUISinglePopupView
{
    public GeneralAbilityEquipUIView()
    {
        WindowTitle = "号令をセットする";
        TemplatePathList.Add(GUITemplatePaths.GENERAL_ABILITY_EQUIP_DIALOG);
    }

    public GeneralAbilityUIView RootView { get; set; } = null!;

    public void OnClickSlot(int slot)
    {
        var general = RootView.General;
        if (!general.CanEquipAbility(slot))
            return;
        GameLogicComponent.ExecutePlayerCommand(new EquipGeneralAbilityCommand(general.TypeId, RootView.SelectedAbilityType!.Id, slot));
        RootView.UpdateView();
        Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Passing this view makes the icons send their taps to OnClickSlot and mark the slots that
        // can't be changed.
        RootObject!.GetComponentInChildren<GeneralEquipmentAbilitiesComponent>()!.Initialize(RootView.General, this);
    }
}
