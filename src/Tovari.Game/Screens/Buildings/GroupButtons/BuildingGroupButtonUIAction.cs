/*
 * Builds the row of buttons for a selected building, with ballistas and walls as special cases. An
 * action's constructor first lets its view collect button templates and label values, then
 * attaches the click handlers. Derived actions run the base constructor first, so the common
 * buttons are in place before the ballista or wall button is appended. The building's state is
 * read during construction only, so a row that is already open doesn't follow a later change by
 * itself.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>The buttons of a selected building, which depend on its kind and state.</summary>
public class BuildingGroupButtonUIAction<T> : GUISharedViewAction<T> where T : BuildingGroupButtonUIView, new()
{
    public BuildingGroupButtonUIAction(MapElementComponent component)
    {
        var element = component.MapElement!;
        // Must run before the handlers are attached: the upgrade branch below looks in the
        // template list that this call fills.
        View.SetGroupButtonUIView(element);
        OnClick("InfoButton", button => new BuildingInfoUIAction(element).Perform(button));
        var state = element.GetBuildingState();
        if (state is BuildingState.UnderConstruction or BuildingState.Upgrading)
        {
            OnClick("FinishUpgradeButton", button => new FinishUpgradeUIAction(element).Perform(button));
            OnClick("CancelUpgradeButton", button => new UpgradeCancelBuildingUIAction(element).Perform(button));
        }
        else if (View.ContainsPrefabPathList(GUITemplatePaths.GROUP_BUTTONS_UPGRADE))
            OnClick("UpgradeButton", button => new UpgradeBuildingUIAction(component).Perform(button));

        // A building under construction gets no special commands, while one that is being upgraded
        // keeps them.
        if (state is not (BuildingState.Normal or BuildingState.Upgrading))
            return;
        if (element is ReinforcementCastle castle)
            OnClick("RequestUnitsButton", _ => RequestUnitsUIAction.CreateUI(castle, View.RootObject));
        else if (element is Railgun railgun)
            OnClick("RotateButton", _ => GameLogicComponent.ExecutePlayerCommandIfAllowed(new RotateRailgunCommand { Building = railgun }));
    }
}

/// <summary>
/// Collects templates and values before the row exists. The info template goes in first and in any
/// state, which is why its button serves as the leftmost one.
/// </summary>
public class BuildingGroupButtonUIView : ElementGroupButtonUIView
{
    protected override SceneObject LeftmostButton => FindButton(GUITemplatePaths.GROUP_BUTTONS_INFO) ?? base.LeftmostButton;

    /// <summary>Returns the title that is shown above the buttons of an element.</summary>
    public static string CreateWindowTextString(MapElement element)
    {
        // A level 3 building gets "name (レベル 3)", and with support tools enabled also " (ID 12)"
        // if 12 is its sequence id. Decorative elements have no level in their title.
        var text = NameUtils.GetElementDisplayName(element);
        if (!element.IsDecorative)
            text += $" (レベル {UIUtils.GetDisplayLevel(element)})";
        return GameEnvironment.GetGameLogicComponent()!.EnableSupportTools() ? $"{text} (ID {element.FieldSequenceId})" : text;
    }

    /// <summary>Returns whether the row contains the button with this template.</summary>
    public bool ContainsPrefabPathList(string path)
    {
        // The action decides by this search whether to attach the upgrade handler, so the
        // conditions for offering an upgrade stand only in SetGroupButtonUIView.
        for (var i = 0; i < TemplatePathList.size; i++)
        {
            if (TemplatePathList[i] == path)
                return true;
        }
        return false;
    }

    /// <summary>Adds the buttons for the element in its current state, and their prices.</summary>
    public virtual void SetGroupButtonUIView(MapElement element)
    {
        SetElement(element);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_INFO);
        var state = element.GetBuildingState();
        if (state is BuildingState.UnderConstruction or BuildingState.Upgrading)
        {
            // These values fill the label and icon of the finish button, whose template is added
            // next.
            Array.ForEach(GetFinishUpgradeGUIViewInfo(element), Properties.Add);
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_FINISH_UPGRADE);
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_CANCEL_UPGRADE);
        }
        else if (state == BuildingState.Normal && element.GetUpgradeMaster() is { } next && MapElementExtensions.GetIsReleased(next))
        {
            // Reached only in the normal state, when a next level exists and is released. The
            // price belongs to that next level, not to the current one.
            var (type, amount) = MapElementExtensions.GetPrice(next, element.Field);
            SetPrice("UpgradeCostLabel", type, amount);
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_UPGRADE);
        }
        // The pattern covers both states, so a castle with free room can request units during an
        // upgrade too, but not while it is under construction.
        if (element is ReinforcementCastle { IsFull: false } && state is BuildingState.Normal or BuildingState.Upgrading)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_REQUEST_UNITS);
        if (element is Railgun)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_ROTATE);
    }

    /// <summary>Returns the price and the icon of the finish button. The price is in tickets if the player has any, otherwise in gems.</summary>
    public static GUIViewInfo[] GetFinishUpgradeGUIViewInfo(MapElement element)
    {
        // Only the number of tickets matters here, not whether they suffice. With 0 tickets and a
        // cost of 12, the label shows 12 gems with "finish_button"; with 3 tickets, gems stay 0
        // and it shows 3 tickets with "finish_button2".
        Player.Instance!.ItemBox.GetConstructionTimeTicket().CanInstantCompete(element, out var tickets);
        var gems = tickets == 0 ? element.GetInstantCompletionCost() : 0;
        return
        [
            Text("FinishUpgradeCostLabel", gems >= 1
                ? UIUtils.GetResourceAmountStringForBitMap(ResourceType.Gems, gems)
                : UIUtils.GetItemAmountStringForBitMap(ItemBox.CategoryType.ConstructionTimeTicket, tickets)),
            new() { Name = "FinishUpgradeButtonIcon", SpriteName = gems >= 1 ? "finish_button" : "finish_button2" },
        ];
    }
}

/// <summary>The buttons of a ballista, which can switch between normal and fire arrows.</summary>
public class BallistaGroupButtonUIAction : BuildingGroupButtonUIAction<BallistaGroupButtonUIView>
{
    public BallistaGroupButtonUIAction(MapElementComponent component) : base(component)
    {
        var ballista = (Ballista)component.MapElement!;
        View.SetBallistaGroupButtonUIView(ballista);
        OnClick("BallistaButton", _ =>
        {
            // The icon is refreshed after the command and from the ballista's actual mode, so it
            // stays correct even if the command wasn't allowed.
            GameLogicComponent.ExecutePlayerCommandIfAllowed(new SwitchModeBallistaCommand { Building = ballista });
            View.UpdateModeButton();
        });
    }
}

public class BallistaGroupButtonUIView : BuildingGroupButtonUIView
{
    /// <summary>
    /// Null until SetBallistaGroupButtonUIView has run; the methods that build the mode icon rely
    /// on it.
    /// </summary>
    private Ballista? ballista;

    public void SetBallistaGroupButtonUIView(MapElement element)
    {
        ballista = (Ballista)element;
        // Outside the normal state the mode button is left out, though the ballista is already
        // stored.
        if (element.GetBuildingState() != BuildingState.Normal)
            return;
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_BALLISTA);
        Properties.Add(GetChangeModeGUIViewInfo());
    }

    public GUIViewInfo GetChangeModeGUIViewInfo() => Picture("ChangeModeIcon", ballista!.Mode == BallistaMode.Fire ? "popup_button16" : "popup_button15");

    public void UpdateModeButton() => UpdateProperties([GetChangeModeGUIViewInfo()]);
}

/// <summary>The buttons of a wall. One of them extends the selection along the row of walls.</summary>
public class WallGroupButtonUIAction : BuildingGroupButtonUIAction<WallGroupButtonUIView>
{
    public WallGroupButtonUIAction(MapElementComponent component) : base(component)
    {
        // Appends to the list that the base constructor has filled through SetGroupButtonUIView,
        // so it mustn't set the element or add the common buttons again.
        View.SetWallGroupButtonUIView(component.MapElement!);
        OnClick("WallMultiSelectButton", _ => component.ExtendSelection());
    }
}

public class WallGroupButtonUIView : BuildingGroupButtonUIView
{
    public void SetWallGroupButtonUIView(MapElement element)
    {
        if (element.GetBuildingState() == BuildingState.Normal)
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_WALL_MULTI_SELECT);
    }
}
