using Tovari.Engine;

namespace Tovari;

/// <summary>The row of buttons of one element of the base, under its name. The home screen makes room for it.</summary>
public abstract class ElementGroupButtonUIView : GUIGroupButtonView
{
    protected string buildingName = "";
    protected MapElement? mapElement;

    private (string Label, ResourceType Type, int Amount)? price;
    private BaseResource? payingResource;

    protected override string BaseLogName => $"{base.BaseLogName},{buildingName},{mapElement?.FieldSequenceId}";

    /// <summary>The outermost thing on the left, by which others see how far the row reaches.</summary>
    protected virtual SceneObject LeftButton => RootObject!;

    protected void SetElement(MapElement element)
        => (mapElement, buildingName) = (element, BuildingGroupButtonUIView.CreateWindowTextString(element));

    protected SceneObject? FindButton(string templatePath)
        => RootObject!.FindInChildren(UIUtils.GetObjectNameFromTemplateName(templatePath));

    /// <summary>Red as long as the player can't pay it: he can collect, and spend, while the row is open.</summary>
    protected void SetPrice(string label, ResourceType type, int amount)
    {
        price = (label, type, amount);
        if (IsCreated)
            FollowResource(type);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Window!.Text = buildingName;
        GUIViewUtils.GroupButtonsOpened(LeftButton);
        if (price is { } known)
            FollowResource(known.Type);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GUIViewUtils.GroupButtonsClosed();
        payingResource?.RemoveValueChangeObserver(ShowPrice);
    }

    private void FollowResource(ResourceType type)
    {
        payingResource?.RemoveValueChangeObserver(ShowPrice);
        payingResource = Player.Resources.GetResourceByType(type);
        payingResource?.AddValueChangeObserver(ShowPrice);
    }

    private void ShowPrice(BaseResource resource)
    {
        var (label, type, amount) = price!.Value;
        UpdateProperty(Text(label, UIUtils.GetResourceAmountStringForBitMap(type, amount)));
    }
}
