/*
 * Previews the next level of the ability selected on the root screen and raises the ability on
 * confirmation. The action sets the title and the button, while the view fills in the cost, the
 * balance and one row per parameter with its increase. After the training succeeds, the root
 * screen updates its icons and shows the result.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks for confirmation before an ability is raised to its next level, and shows the changes.</summary>
public class GeneralAbilityLevelUpUIAction : GUISharedViewAction<GeneralAbilityLevelUpUIView>
{
    /// <summary>
    /// Needs a selected ability that has a child, because the title and the view both read
    /// ChildType.
    /// </summary>
    public GeneralAbilityLevelUpUIAction(GeneralAbilityUIView rootView)
    {
        (View.RootView, View.WindowTitle) = (rootView, GeneralAbilityUnlockUIAction.GetKindName(rootView.SelectedAbilityType!.ChildType) + "を強化する");
        OnClick("LevelUpButton", RaiseLevel);
        Properties.Add(new GUIControllerInfo { Name = "CancelButton" });
    }

    /// <summary>
    /// The callback gets the old level, because the root screen's icons still hold that type and
    /// are found by it.
    /// </summary>
    private void RaiseLevel()
    {
        var root = View.RootView;
        // Each level is a separate ability type. The child is the next level.
        if (root.SelectedAbilityType is { HasChild: true } type)
            GeneralTraining.UnlockAbility(root.General, type.ChildId, () => root.PlayAbilityAnimation(GeneralAbilityEffectType.LevelUp, type));
    }
}

public class GeneralAbilityLevelUpUIView : GUISinglePopupView
{
    public GeneralAbilityLevelUpUIView() => TemplatePathList.Add(GUITemplatePaths.GENERAL_ABILITY_LEVEL_UP_DIALOG);

    public GeneralAbilityUIView RootView { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Parameters are paired by position and numbered from 1, so both levels must list them in
        // the same order.
        var old = RootView.SelectedAbilityType!;
        var next = old.ChildType;
        UpdateProperties(
        [
            Text("InfoLabel", GeneralAbilityUnlockUIAction.GetKindName(next) + "を強化しますか？"),
            Text("NameLabel", next.Name),
            Text("LevelLabel", next.Level.ToString()),
            GeneralPrice.GetInfo("CostLabel", next.UnlockCost),
            GeneralPrice.GetBalanceInfo(next.UnlockCost),
            .. old.ParamaterInfos.Zip(next.ParamaterInfos).SelectMany(static (pair, i) => GetStatusViewInfos(i + 1, pair.First, pair.Second)),
        ]);
        GeneralAbilityIconComponent.Create(RootObject!.GetComponentInNamedChild<Grid>("AbilityIconGrid")!).Initialize(RootView.General, next, isForceUnlocked: true);
    }

    /// <summary>
    /// Values of 10 and 12 give the new value 12 and "(+2)". A parameter without a name hides its
    /// row.
    /// </summary>
    private static GUIViewInfo[] GetStatusViewInfos(int row, GeneralParamaterInfo old, GeneralParamaterInfo next) =>
    [
        Visible("Status" + row, old.Name.Length > 0),
        Text("StatusCaption" + row, old.Name),
        Text("StatusLabel" + row, next.Value + old.Unit),
        Text("StatusPlusLabel" + row, $"(+{next.Value - old.Value})"),
    ];
}
