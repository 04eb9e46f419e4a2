/*
 * Shows one general in detail together with the list from GeneralSubview. The view's General is
 * the shared state: the constructor sets it, a tap in the list replaces it, and UpdateView redraws
 * the details from it. It must be set before the view is created, because OnCreated fills the
 * list, whose items compare themselves with it. On return from another screen both details and
 * list are redrawn, and going back from this one runs BackCallback.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a general, with buttons for training or unlocking him.</summary>
[UIAction(UIActionType.GeneralUIAction)]
public class GeneralUIAction : GUISharedViewAction<GeneralUIView>
{
    /// <summary>Starts with the general of the current team.</summary>
    public GeneralUIAction() : this(Player.Instance!.CurrentTeamGeneral())
    {
    }

    public GeneralUIAction(General general)
    {
        View.General = general;
        // Both handlers read View.General at the time of the click, since the selection may have
        // changed after this constructor ran.
        OnClick("GrowupButton", () => new GeneralAbilityUIAction(View.General).Perform());
        // Relies on the matching list item having stored itself in SelectedGeneralComp. That item
        // later plays the unlock animation.
        OnClick("UnlockButton", () => new GeneralUnlockConfirmUIAction(View.General.Type, View.SelectedGeneralComp!, View).Perform());
    }

    protected override void OnPerform(SceneObject? sender)
    {
        // Creation comes first, because UpdateView looks for components below RootObject.
        View.Create();
        View.UpdateView();
    }
}

/// <summary>The screen that a list of generals belongs to.</summary>
public interface GeneralScrollItemOwnerView
{
    General General { get; set; }

    /// <summary>
    /// The item that carries the selection mark. Items register themselves in their UpdateView;
    /// null until one matches General.
    /// </summary>
    GeneralScrollItemComponent? SelectedGeneralComp { get; set; }

    void UpdateView();
}

public class GeneralUIView : GUIStackableView, GeneralScrollItemOwnerView
{
    private const int MAX_SKILL_GAUGE_ICON = 10;

    /// <summary>
    /// Bound to the general given to its constructor, so UpdateView replaces it instead of
    /// refreshing it. Null before the first update.
    /// </summary>
    private GeneralPassiveAbilitySubview? passiveAbilitySubview;

    public GeneralUIView()
    {
        WindowTitle = UIStrings.Get("GENERAL_TRAINING");
        TemplatePathList.Add(GUITemplatePaths.GENERAL_MENU);
    }

    public General General { get; set; } = null!;

    public GeneralSubview? Subview { get; private set; }

    public GeneralScrollItemComponent? SelectedGeneralComp { get; set; }

    public Action? BackCallback { get; set; }

    protected override bool IsEnableFooter => false;

    protected override bool IsEnableFooterGauges => false;

    /// <summary>
    /// Redraws the details only. The list has its own update, so callers that change levels or
    /// unlock generals must also call Subview.UpdateView.
    /// </summary>
    public void UpdateView()
    {
        var (player, type) = (Player, General.Type);
        // Feeds both the label and the gauge. With a power of 3, Gauge01 to Gauge03 are visible
        // and Gauge04 to Gauge10 are not; above 10, all ten are visible and just the label tells
        // the value.
        var power = BattlePlayer.CalcDisplayMaxSkillPower(player, General);
        var isUnlocked = player.IsUnlockedGeneral(General.TypeId);
        UpdateProperties(
        [
            Text("GeneralNameLabel", type.Name),
            Text("GeneralLevelLabel", General.Level.ToString()),
            Text("GeneralMaxLevelLabel", type.MaxLevel.ToString()),
            Text("HpLabel", UIUtils.ToAmount(General.MaxHp(player))),
            Text("SkillGaugeLabel", power.ToString()),
            Text("HqAbilityLabel", UIUtils.GetHqLongFlavor(General, player)),
            Visible("NoTraits", General.UnlockedAbilities.Values.All(static ability => ability.Type.Usage != GeneralAbilityUsage.Passive)),
            Text("ResourceLabel", UIUtils.ToAmount(player.Resources.GeneralResource.Amount)),
            new GUIViewInfo
            {
                Name = "GeneralTexture",
                UnitTextureData = GeneralTextureManager.Instance.GetTextureDataSetCache(type).MainTextureData,
                Color = isUnlocked ? UIUtils.ENABLED_COLOR : UIUtils.LOCKED_COLOR,
            },
            Visible("GrowupButton", isUnlocked),
            Visible("UnlockButton", !isUnlocked),
            GeneralPrice.GetInfo("UnlockCostLabel_Subview", type.UnlockCost),
            Picture("HqGeometryTexture", Resources2.Load<Texture>(UIUtils.GetHqGeometryTexturePath(type.HqAbilityType!), allowNull: false)),
            .. Enumerable.Range(1, MAX_SKILL_GAUGE_ICON).Select(i => Visible($"Gauge{i:00}", power >= i)),
        ]);
        RootObject!.GetComponentInChildren<GeneralEquipmentAbilitiesComponent>()!.Initialize(General, null);
        // Removes the previous general's list, which would otherwise stay in the view beside the
        // new one.
        passiveAbilitySubview?.Destroy();
        passiveAbilitySubview = new GeneralPassiveAbilitySubview(this, General, GUITemplatePaths.GENERAL_PASSIVE_ABILITY_SCROLL, isTeamEdit: false);
        passiveAbilitySubview.Create();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = FirstordefaultComponent<GeneralSubview>();
        Subview!.Initialize(this);
    }

    /// <summary>
    /// The screen that was open above may have changed levels, abilities or resources.
    /// </summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateView();
        Subview!.UpdateView();
    }

    protected override void OnBackAndClosed()
    {
        base.OnBackAndClosed();
        BackCallback?.Invoke();
    }
}
