/*
 * Adds collect, boost and boost-all buttons to a selected resource producer, but only while it is
 * in its normal state. The view supplies the templates and the name of the collect button; the
 * action describes the buttons by name and turns their clicks into two events. Later changes of
 * the enabled states go through the view's setters, which look up each button component on first
 * use and then keep it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The buttons of a selected building that produces a resource.</summary>
public class ResourceProductionGroupButtonUIAction : BuildingGroupButtonUIAction<ResourceProductionGroupButtonUIView>
{
    public ResourceProductionGroupButtonUIAction(MapElementComponent mapElementComponent) : base(mapElementComponent)
    {
        var producer = (ResourceProduceBuilding)mapElementComponent.MapElement!;
        // The view adds the button templates under the same condition. Both checks must agree, or
        // the entries below would name buttons that have no template.
        if (producer.GetBuildingState() != BuildingState.Normal)
            return;
        // Copies CollectResourceButtonName, so the view must have set it by now; until then it is
        // empty.
        Properties.Add(GetCollectResourceGUIControllerInfo());
        Properties.Add(GetBoostResourceGUIControllerInfo(producer));
        Properties.Add(GetBoostAllResourceGUIControllerInfo(producer));
    }

    public event Action<VKUIElementComponent> ClickGroupCollectButton = static _ => { };

    /// <summary>Raised when a boost button is clicked, with true if it is for all producers of the same type.</summary>
    public event Action<VKUIElementComponent, bool> ClickGroupBoostButton = static (_, _) => { };

    /// <summary>Returns whether there are several producers of this type and at least one of them can be boosted now.</summary>
    public static bool CanBoostAll(ResourceProduceBuilding producer)
    {
        // The count includes the producer itself if it is on the field. A single boostable
        // producer gives false; two give true as soon as one is boostable, even if the other
        // isn't.
        var (count, isAnyBoostable) = (0, false);
        foreach (var element in producer.Field.MapElements)
        {
            if (element.BuildingType != producer.BuildingType)
                continue;
            count++;
            isAnyBoostable |= element is ResourceProduceBuilding { IsBoostable: true };
        }
        return count >= 2 && isAnyBoostable;
    }

    private GUIControllerInfo GetCollectResourceGUIControllerInfo() => new()
    {
        Name = View.CollectResourceButtonName,
        // If the button is disabled because the storages are full, a click explains that.
        CallDisableButtonEvent = true,
        ClickEvent = button => ClickGroupCollectButton(button),
    };

    private GUIControllerInfo GetBoostResourceGUIControllerInfo(ResourceProduceBuilding producer) => new()
    {
        Name = ResourceProductionGroupButtonUIView.BoostButtonName,
        Enabled = !producer.IsBoosted,
        ClickEvent = button => ClickGroupBoostButton(button, false),
    };

    private GUIControllerInfo GetBoostAllResourceGUIControllerInfo(ResourceProduceBuilding producer) => new()
    {
        Name = ResourceProductionGroupButtonUIView.BoostAllButtonName,
        Enabled = CanBoostAll(producer),
        ClickEvent = button => ClickGroupBoostButton(button, true),
    };
}

public class ResourceProductionGroupButtonUIView : BuildingGroupButtonUIView
{
    public const string BoostButtonName = "BoostButton";
    public const string BoostAllButtonName = "BoostAllButton";

    private VKUIButtonComponent? collectButtonComponent;
    private VKUIButtonComponent? boostButtonComponent;
    private VKUIButtonComponent? boostAllButtonComponent;

    public string CollectResourceButtonName { get; private set; } = "";

    public override void SetGroupButtonUIView(MapElement element)
    {
        base.SetGroupButtonUIView(element);
        var type = ((ResourceBuilding)element).GetDisplayResourceType();
        if (element.GetBuildingState() == BuildingState.Normal)
        {
            TemplatePathList.Add(ProducerAppearance.Get(type).CollectButton);
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_BOOST);
            TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_BOOST_ALL);
        }
        // Runs in every building state, so the collect button's name is known even when no
        // templates were added.
        SetGroupButtonName(type);
    }

    public void SetGroupButtonName(ResourceType type) => CollectResourceButtonName = ProducerAppearance.Get(type).CollectButtonName;

    public void SetCollectResourceButtonState(bool enable) => SetState(ref collectButtonComponent, CollectResourceButtonName, enable);

    public void SetBoostButtonsState(bool enableBoost, bool enableBoostAll)
    {
        SetState(ref boostButtonComponent, BoostButtonName, enableBoost);
        SetState(ref boostAllButtonComponent, BoostAllButtonName, enableBoostAll);
    }

    /// <summary>
    /// Fills the given field on the first successful lookup, and ignores the name from then on. The
    /// view must have been created before, because the search starts at RootObject.
    /// </summary>
    private void SetState(ref VKUIButtonComponent? button, string name, bool enable)
    {
        // Inactive children are searched too, so a button that is currently hidden is still found.
        button ??= RootObject!.GetComponentInNamedChild<VKUIButtonComponent>(name, includeInactive: true);
        // Does nothing if the button doesn't exist or already has the requested state.
        if (button.Exists() && button.IsEnabled != enable)
            button.IsEnabled = enable;
    }
}
