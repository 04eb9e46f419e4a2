/*
 * Shows the ability selected on the root screen with its bonuses, its cost and the balance, and
 * unlocks it on confirmation. The action sets the title and the button, and the view fills the
 * dialog when it is created. Once the training succeeds, the root screen plays the animation and
 * updates its icons.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks for confirmation before a general learns an ability.</summary>
public class GeneralAbilityUnlockUIAction : GUISharedViewAction<GeneralAbilityUnlockUIView>
{
    /// <summary>
    /// Needs a selected ability, since the title depends on its kind.
    /// </summary>
    public GeneralAbilityUnlockUIAction(GeneralAbilityUIView rootView)
    {
        (View.RootView, View.WindowTitle) = (rootView, GetKindName(rootView.SelectedAbilityType!) + "を解放する");
        OnClick("UnlockButton", Unlock);
        Properties.Add(new GUIControllerInfo { Name = "CancelButton" });
    }

    /// <summary>Returns the Japanese word for "trait" if the ability is passive, otherwise the one for "command".</summary>
    public static string GetKindName(GeneralAbilityType type) => type.Usage == GeneralAbilityUsage.Passive ? "特性" : "号令";

    private void Unlock()
    {
        // The type is captured before the training starts, so the callback reports this ability
        // even if the selection changes in the meantime.
        var root = View.RootView;
        if (root.SelectedAbilityType is { } type)
            GeneralTraining.UnlockAbility(root.General, type.Id, () => root.PlayAbilityAnimation(GeneralAbilityEffectType.UnLock, type));
    }
}

public class GeneralAbilityUnlockUIView : GUISinglePopupView
{
    public GeneralAbilityUnlockUIView() => TemplatePathList.Add(GUITemplatePaths.GENERAL_ABILITY_UNLOCK_DIALOG);

    public GeneralAbilityUIView RootView { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        var type = RootView.SelectedAbilityType!;
        UpdateProperties(
        [
            Text("InfoLabel", GeneralAbilityUnlockUIAction.GetKindName(type) + "を解放しますか？"),
            Text("NameLabel", type.Name),
            Text("DescriptionLabel", type.Description),
            Text("ValueLabel", GeneralGrowthShowUIAction.Describe(type)),
            GeneralPrice.GetInfo("CostLabel", type.UnlockCost),
            GeneralPrice.GetBalanceInfo(type.UnlockCost),
        ]);
        // The general hasn't learned the ability yet, so without the forced state the preview
        // would show the lock.
        GeneralAbilityIconComponent.Create(RootObject!.GetComponentInNamedChild<Grid>("AbilityIconGrid")!).Initialize(RootView.General, type, isForceUnlocked: true);
    }
}
