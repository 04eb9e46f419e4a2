using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The button that shows information about an element on another player's field or in a replay.</summary>
public class VisitorGroupButtonUIAction : GUISharedViewAction<VisitorGroupButtonUIView>
{
    public VisitorGroupButtonUIAction(MapElementComponent component)
    {
        var element = component.MapElement!;
        View.SetGroupButtonUIView(element);
        OnClick("InfoButton", button => new BuildingInfoUIAction(element).Perform(button));
    }
}

/// <summary>Not derived from <see cref="ElementGroupButtonUIView"/>, which notifies the home screen: that screen is closed here.</summary>
public class VisitorGroupButtonUIView : GUIGroupButtonView
{
    /// <summary>Offset that moves the buttons above the speed buttons of a replay.</summary>
    private static readonly Vector2 ReplayOffset = new(0, 92);

    private string buildingName = "";
    private MapElement? mapElement;

    protected override string BaseLogName => $"{base.BaseLogName},{buildingName},{mapElement?.FieldSequenceId}";

    public virtual void SetGroupButtonUIView(MapElement element)
    {
        (mapElement, buildingName) = (element, BuildingGroupButtonUIView.CreateWindowTextString(element));
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_INFO);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Window!.Text = buildingName;
        if (GameLogicComponent.IsReplayMode)
            Window.WindowObject!.GetComponentInParent<SideAnchor>()!.Offset += ReplayOffset;
    }
}
