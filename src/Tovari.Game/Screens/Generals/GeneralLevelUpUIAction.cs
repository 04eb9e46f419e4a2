/*
 * Previews what a general gains from his next level and, when the player confirms, has
 * GeneralTraining carry out the upgrade. The action hands the ability screen to the view, which
 * reads the general from it once its widgets are created. After the upgrade, the callback
 * refreshes the ability screen and starts its animation.
 */
namespace Tovari;

/// <summary>Asks for confirmation before a general is raised to his next level, and shows the changes.</summary>
public class GeneralLevelUpUIAction : GUISharedViewAction<GeneralLevelUpUIView>
{
    public GeneralLevelUpUIAction(GeneralAbilityUIView rootView)
    {
        View.RootView = rootView;
        // Captures the level when the dialog is built. Upgrade compares it with the current one,
        // so after a rise from 4 to 5 a second tap still passes 4 and does nothing.
        var (general, level) = (rootView.General, rootView.General.Level);
        OnClick("LevelUpButton", () => GeneralTraining.Upgrade(general.TypeId, level, () =>
        {
            rootView.UpdateView();
            rootView.PlayGeneralLevelUpAnimation();
        }));
        Properties.Add(new GUIControllerInfo { Name = "CancelButton" });
    }
}

public class GeneralLevelUpUIView : GUISinglePopupView
{
    public GeneralLevelUpUIView()
    {
        WindowTitle = "部隊長を強化する";
        TemplatePathList.Add(GUITemplatePaths.GENERAL_LEVEL_UP_DIALOG);
    }

    public GeneralAbilityUIView RootView { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        var general = RootView.General;
        // Both values come from the same general, so each difference is the gain of exactly one
        // level.
        var (old, next) = (new GeneralStrength(general, general.Level), new GeneralStrength(general, general.Level + 1));
        UpdateProperties(
        [
            Text("LevelLabel", next.Level.ToString()),
            Text("HpLabel", UIUtils.ToAmount(next.Hp)),
            Text("HpPlusLabel", $"(+{next.Hp - old.Hp})"),
            Text("StatusCaption", general.Type.ParamaterInfo?.Name),
            Text("StatusLabel", next.Power + general.Type.ParamaterInfo?.Unit),
            Text("StatusPlusLabel", $"(+{next.Power - old.Power})"),
            GeneralPrice.GetInfo("CostLabel", general.LevelUpCost),
            GeneralPrice.GetBalanceInfo(general.LevelUpCost),
            Picture("GeneralTexture", GeneralTextureManager.Instance.GetTextureDataSetCache(general.Type).SquareTextureData),
        ]);
    }
}
