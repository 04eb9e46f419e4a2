using Tovari.Engine;

namespace Tovari;

/// <summary>The row of buttons of a building that stands.</summary>
public partial class BuildingGroupButtonUIAction<T> : GUISharedViewAction<T> where T : BuildingGroupButtonUIView, new()
{
    public BuildingGroupButtonUIAction(MapElementComponent component)
    {
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public partial class BuildingGroupButtonUIView : GUIGroupButtonView;

/// <summary>The row of buttons on the field of another player.</summary>
public partial class VisitorGroupButtonUIAction : GUISharedViewAction<VisitorGroupButtonUIView>
{
    public VisitorGroupButtonUIAction(MapElementComponent component)
    {
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public partial class VisitorGroupButtonUIView : GUIGroupButtonView;

/// <summary>The row of buttons of something that can be cleared away.</summary>
public partial class ObstacleGroupButtonUIAction : GUISharedViewAction<ObstacleGroupButtonUIView>
{
    public ObstacleGroupButtonUIAction(MapElementComponent component)
    {
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public partial class ObstacleGroupButtonUIView : GUIGroupButtonView;
