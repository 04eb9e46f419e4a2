using Tovari.Engine;

namespace Tovari;

/// <summary>At the start, anchors the selected sides of a widget to the panel that contains the component.</summary>
public class VKUIAnchors : Component
{
    [TemplateField] private Widget? TargetWidget;
    [TemplateField] private bool SetRightAnchor;
    [TemplateField] private bool SetLeftAnchor;
    [TemplateField] private bool SetTopAnchor;
    [TemplateField] private bool SetBottomAnchor;

    protected override void OnStart()
    {
        if (!TargetWidget.Exists() || SceneObject.GetComponentInParent<Panel>() is not { } panel)
            return;
        var anchors = TargetWidget.SceneObject.GetOrAddComponent<EdgeAnchors>();
        anchors.RightTarget = SetRightAnchor ? panel.Transform : anchors.RightTarget;
        anchors.LeftTarget = SetLeftAnchor ? panel.Transform : anchors.LeftTarget;
        anchors.TopTarget = SetTopAnchor ? panel.Transform : anchors.TopTarget;
        anchors.BottomTarget = SetBottomAnchor ? panel.Transform : anchors.BottomTarget;
        // Without a distance in the template, the side is placed at the edge of the panel.
        anchors.Right ??= SetRightAnchor ? new AnchoredEdge(0) : null;
        anchors.Left ??= SetLeftAnchor ? new AnchoredEdge(0) : null;
        anchors.Top ??= SetTopAnchor ? new AnchoredEdge(0) : null;
        anchors.Bottom ??= SetBottomAnchor ? new AnchoredEdge(0) : null;
        anchors.Place();
    }
}
