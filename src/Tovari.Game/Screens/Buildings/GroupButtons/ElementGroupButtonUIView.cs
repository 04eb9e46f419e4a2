using Tovari.Engine;

namespace Tovari;

/// <summary>The buttons of a selected element on the player's base, with its name above them. The home screen makes room for them.</summary>
public abstract class ElementGroupButtonUIView : GUIGroupButtonView
{
    protected string buildingName = "";
    protected MapElement? mapElement;

    private (string Label, ResourceType Type, int Amount)? price;
    private BaseResource? observedResource;

    protected override string BaseLogName => $"{base.BaseLogName},{buildingName},{mapElement?.FieldSequenceId}";

    /// <summary>The home screen hides its quest button if this object covers it.</summary>
    protected virtual SceneObject LeftmostButton => RootObject!;

    protected void SetElement(MapElement element)
        => (mapElement, buildingName) = (element, BuildingGroupButtonUIView.CreateWindowTextString(element));

    protected SceneObject? FindButton(string templatePath)
        => RootObject!.FindInChildren(UIUtils.GetObjectNameFromTemplateName(templatePath));

    /// <summary>Shows a price, in red while the player can't afford it.</summary>
    protected void SetPrice(string label, ResourceType type, int amount)
    {
        price = (label, type, amount);
        if (IsCreated)
            SubscribeToResource(type);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Window!.Text = buildingName;
        GUIViewUtils.GroupButtonsOpened(LeftmostButton);
        if (price is { } known)
            SubscribeToResource(known.Type);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GUIViewUtils.GroupButtonsClosed();
        observedResource?.RemoveValueChangeObserver(ShowPrice);
    }

    private void SubscribeToResource(ResourceType type)
    {
        observedResource?.RemoveValueChangeObserver(ShowPrice);
        observedResource = Player.Resources.GetResourceByType(type);
        // Also calls ShowPrice immediately.
        observedResource?.AddValueChangeObserver(ShowPrice);
    }

    private void ShowPrice(BaseResource resource)
    {
        var (label, type, amount) = price!.Value;
        UpdateProperty(Text(label, UIUtils.GetResourceAmountStringForBitMap(type, amount)));
    }
}
