using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The two buttons below a building that the player is placing: one buys it, the other cancels.</summary>
public class PurchaseBuildingHoverButtonUIAction : GUISharedViewAction<PurchaseBuildingHoverButtonUIView>, IPurchaseButtons
{
    private readonly MapElementComponent mapElementComponent;
    private bool isActive = true;

    public PurchaseBuildingHoverButtonUIAction(MapElementComponent mapElementComponent)
    {
        this.mapElementComponent = mapElementComponent;
        (View.Target, View.Width) = (mapElementComponent.TransCache, mapElementComponent.MapElement!.Width);
        OnClick("PurchaseButton", OnClickedPurchaseButton);
        OnClick("CancelPurchaseButton", () => CancelPurchaseBuilding(mapElementComponent));
    }

    /// <summary>Enables or disables the purchase, which requires a valid position.</summary>
    public void ActivePurchaseButton(bool active)
    {
        if (!IsPerformed || isActive == active)
            return;
        isActive = active;
        UpdateProperties([new GUIControllerInfo { Name = "PurchaseButton", Enabled = active }]);
    }

    /// <summary>Pays for a building, or for the removal of an obstacle, and starts the work. If something is missing, informs the player.</summary>
    public static void PurchaseBuilding(MapElementComponent component, SceneObject? sender)
    {
        var element = component.MapElement!;
        var (missing, amount) = element.ConfirmPayment(element.Field, element, true);
        switch (missing)
        {
            case ResourceType.None:
                SoundManager.PlayCommonSE(SEClips.StartBuilding);
                component.EndMovement(false);
                TryBuildMore(component);
                DebugLog.Log("建物を購入して建築を開始しました。");
                break;
            case ResourceType.Builders:
            case ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk when NeedMoreBuildersUIAction.AreBuildersMissing(element):
                new NeedMoreBuildersUIAction(component, () => component.EndMovement(false)).Perform(sender);
                break;
            case ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk:
                var (type, price) = element.GetPrice(element.Field);
                var shortage = new NeedMoreResourceUIAction(type, price, Tovari.Player.Instance!.Resources.GetResourceAmountByType(type));
                shortage.CallNextActionEvent += () => PurchaseBuilding(component, sender);
                shortage.CallCancelActionEvent += () => component.EndMovement(false);
                shortage.Perform(sender);
                break;
            case ResourceType.Gems:
                component.EndMovement(false);
                new NotEnoughGemsUIAction(amount, null).Perform(sender);
                break;
            case ResourceType.CastleLevel:
                component.EndMovement(false);
                new NeedUpgradeBuildingLevelUIAction(MapType.Castle, ResourceType.CastleLevel, amount).Perform(sender);
                break;
            default:
                DebugLog.LogError(missing + " の処理は定義されていません。");
                break;
        }
    }

    public override void Close()
    {
        View.Target = null;
        base.Close();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.RootObject!.GetComponentInNamedChild<VKUIElementComponentNGUI>("PurchaseButton")!.AllowsRepeatedClicks = mapElementComponent.MapElement is Wall;
        ActivePurchaseButton(mapElementComponent.IsTemporaryPositionValid());
    }

    /// <summary>After the purchase of a wall, lets the player place the next one, up to the limit, because walls are built in rows.</summary>
    private static void TryBuildMore(MapElementComponent component)
    {
        var (wall, field) = (component.MapElement!, Tovari.Player.Instance!.Field);
        if (wall.MapType != MapType.Wall || !field.CanPlaceableMyField(wall))
            return;
        component.DeregisterMapElementComponent(true);
        var next = NextWallPlacement.CalculateNextWallPosition(field, wall, RandomUtils.RangeNonSync);
        GameEnvironment.GetFieldComponent()?.TryBuildMapElement(wall.Master, field.Map.GetFixedPointPositionFromMapPosition(next));
    }

    private void OnClickedPurchaseButton(SceneObject button)
    {
        if (mapElementComponent.FieldComponent!.IsMovementValid() || mapElementComponent.ValidPlacement())
            PurchaseBuilding(mapElementComponent, button);
    }

    private void CancelPurchaseBuilding(MapElementComponent component)
    {
        SoundManager.PlayCommonSE(SEClips.Cancel);
        component.MapElement!.CancelBuild();
        Close();
    }
}

public class PurchaseBuildingHoverButtonUIView : GUIHoverView
{
    public PurchaseBuildingHoverButtonUIView()
    {
        IsTopMost = true;
        TemplatePathList.Add(GUITemplatePaths.PURCHASE_BUILDING_HOVER_BUTTON);
    }

    /// <summary>Width of the building, in cells.</summary>
    public int Width { get; set; }

    /// <summary>
    /// The corner of the building that is nearest to the viewer, so that the buttons don't cover its picture. The building's centre is one cell in x
    /// and z from the origin of its view.
    /// </summary>
    public override Vector3 Anchor => new Vector3(FieldComponent.TILE_W, 0, FieldComponent.TILE_H) * (1 - Width / 2f);

    public override bool IsBelowAnchor => true;

    /// <summary>Makes the home screen hide its advice, which can overlap the buttons.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        GUIViewUtils.GroupButtonsOpened(null);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GUIViewUtils.GroupButtonsClosed();
    }
}
