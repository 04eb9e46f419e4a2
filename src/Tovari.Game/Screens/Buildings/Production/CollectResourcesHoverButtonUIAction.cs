namespace Tovari;

/// <summary>The bubble over a producer that has something to collect.</summary>
public class CollectResourcesHoverButtonUIAction : GUISharedViewAction<CollectResourcesHoverButtonUIView>
{
    private const string ButtonName = "CollectHoverButton";

    /// <summary>Name of the bubble's sprite while the storages have room.</summary>
    private readonly string resourcesName;

    private string oldResourcesName = "";

    public CollectResourcesHoverButtonUIAction(ResourceProductionComponent component)
    {
        var look = ProducerAppearance.Get(((ResourceBuilding)component.MapElement!).GetDisplayResourceType());
        resourcesName = look.BubbleSprite;
        View.TemplatePathList.Add(look.BubbleTemplate);
        View.PlaceAbove(component);
        Properties.Add(new GUIControllerInfo { Name = ButtonName, ClickEvent = button => ClickHoverButton(button) });
    }

    public event Action<VKUIElementComponent> ClickHoverButton = static _ => { };

    /// <summary>Shows whether the player's storages for this resource are full.</summary>
    public void ChangeSprite(bool isFull)
    {
        var name = isFull ? resourcesName + "_full" : resourcesName;
        if (!IsPerformed || name == oldResourcesName)
            return;
        oldResourcesName = name;
        UpdateProperties([Picture(ButtonName, name)]);
    }
}

public class CollectResourcesHoverButtonUIView : GUIHoverView;
