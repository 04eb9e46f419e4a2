using Tovari.Engine;

namespace Tovari;

/// <summary>The row of buttons of one element of the base, under its name. The home screen makes room for it.</summary>
public abstract class ElementGroupButtonUIView : GUIGroupButtonView
{
    protected string buildingName = "";
    protected MapElement? mapElement;

    protected override string BaseLogName => $"{base.BaseLogName},{buildingName},{mapElement?.FieldSequenceId}";

    /// <summary>The outermost thing on the left, by which others see how far the row reaches.</summary>
    protected virtual SceneObject LeftButton => RootObject!;

    protected void SetElement(MapElement element)
        => (mapElement, buildingName) = (element, BuildingGroupButtonUIView.CreateWindowTextString(element));

    protected SceneObject? FindButton(string templatePath)
        => RootObject!.FindInChildren(UIUtils.GetObjectNameFromTemplateName(templatePath));

    protected override void OnCreated()
    {
        base.OnCreated();
        Window!.Text = buildingName;
        GUIViewUtils.GroupButtonsOpened(LeftButton);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GUIViewUtils.GroupButtonsClosed();
    }
}
