using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>On the field of another player everything can only be looked at.</summary>
public class VisitorGroupButtonUIAction : GUISharedViewAction<VisitorGroupButtonUIView>
{
    public VisitorGroupButtonUIAction(MapElementComponent component)
    {
        var element = component.MapElement!;
        View.SetGroupButtonUIView(element);
        OnClick("InfoButton", button => new BuildingInfoUIAction(element).Perform(button));
    }
}

/// <summary>No home screen shows there that would have to make room.</summary>
public class VisitorGroupButtonUIView : GUIGroupButtonView
{
    /// <summary>As high as the speeds of a replay, which lie where the row would.</summary>
    private static readonly Vector2 OverSpeeds = new(0, 92);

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
            Window.WindowObject!.GetComponentInParent<SideAnchor>()!.Offset += OverSpeeds;
    }
}
