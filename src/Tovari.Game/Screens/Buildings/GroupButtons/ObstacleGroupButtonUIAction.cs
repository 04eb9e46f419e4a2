/*
 * Offers the removal of a selected obstacle: the view shows the price on the button, and the
 * action asks for confirmation before it starts the purchase.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The button of an obstacle, such as a tree, which can be removed for a price.</summary>
public class ObstacleGroupButtonUIAction : GUISharedViewAction<ObstacleGroupButtonUIView>
{
    public ObstacleGroupButtonUIAction(MapElementComponent component)
    {
        var obstacle = (Obstacle)component.MapElement!;
        View.SetGroupButtonUIView(obstacle);
        // Computed in the same way as the view's label, so the question and the button name the
        // same price.
        var (type, amount) = obstacle.GetPrice(obstacle.Field);
        OnClick("RemoveObstacleButton", button => new MessageBoxUIAction(
            "障害物除去",
            $"{NameUtils.GetDisplayName(type)}を{UIUtils.ToAmount(amount)}消費して障害物を取り除きますか？",
            () => PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(component, button),
            MessageBoxType.OkCancel).Perform(button));
    }
}

public class ObstacleGroupButtonUIView : ElementGroupButtonUIView
{
    public virtual void SetGroupButtonUIView(Obstacle obstacle)
    {
        SetElement(obstacle);
        var (type, amount) = obstacle.GetPrice(obstacle.Field);
        // Before the view is created this only stores the price; OnCreated then subscribes to the
        // resource.
        SetPrice("CostGoldLabel", type, amount);
        TemplatePathList.Add(GUITemplatePaths.GROUP_BUTTONS_REMOVE_OBSTACLE);
    }

    protected override void OnDestroyed()
    {
        DebugLog.Log("Obstacle.Close");
        // Needed to stop observing the resource and to notify the home screen.
        base.OnDestroyed();
    }
}
