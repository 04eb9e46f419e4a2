using Tovari.Engine;

namespace Tovari;

/// <summary>Ties sides of a widget to the panel in which it lies, once.</summary>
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
        // Each side keeps its present distance unless the template gives one.
        anchors.Right ??= SetRightAnchor ? new AnchoredEdge(0) : null;
        anchors.Left ??= SetLeftAnchor ? new AnchoredEdge(0) : null;
        anchors.Top ??= SetTopAnchor ? new AnchoredEdge(0) : null;
        anchors.Bottom ??= SetBottomAnchor ? new AnchoredEdge(0) : null;
        anchors.Place();
    }
}
