using Tovari.Engine;

namespace Tovari;

/// <summary>A bubble over a building that has something to tell.</summary>
public partial class BuildingNotificationUIAction : GUISharedViewAction<BuildingNotificationUIView>
{
    public BuildingNotificationUIAction(MapElementHoverButtonComponent component, bool isFull) => View.Target = component.TransCache;

    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public partial class BuildingNotificationUIView : GUIHoverView;
