using Tovari.Engine;

namespace Tovari;

/// <summary>The two buttons over a building from the shop that the player is placing: buy it, or give it up.</summary>
public partial class PurchaseBuildingHoverButtonUIAction : GUISharedViewAction<PurchaseBuildingHoverButtonUIView>
{
    private readonly MapElementComponent mapElementComponent;
    private bool isActive = true;

    public PurchaseBuildingHoverButtonUIAction(MapElementComponent mapElementComponent)
    {
        this.mapElementComponent = mapElementComponent;
        View.Target = mapElementComponent.TransCache;
        Properties.Add(new GUIControllerInfo { Name = "PurchaseButton", ClickEvent = _ => OnClickedPurchaseButton() });
        Properties.Add(new GUIControllerInfo { Name = "CancelPurchaseButton", ClickEvent = _ => CancelPurchaseBuilding() });
    }

    /// <summary>The purchase can only be pressed where the building may stand.</summary>
    public void ActivePurchaseButton(bool active)
    {
        if (!IsPerformed || isActive == active)
            return;
        isActive = active;
        UpdateProperties([new GUIControllerInfo { Name = "PurchaseButton", Enabled = active }]);
    }

    /// <summary>Pays for the building and starts its construction. What is missing leaves it in the player's hand.</summary>
    public static void PurchaseBuilding(MapElementComponent component)
    {
        var element = component.MapElement!;
        if (element.ConfirmPayment(element.Field, element, true).Type != ResourceType.None)
            return;
        SoundManager.PlayCommonSE(SEClips.StartBuilding);
        component.EndMovement(false);
        DebugLog.Log("建物を購入して建築を開始しました。");
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        ActivePurchaseButton(mapElementComponent.IsTemporaryPositionValid());
    }

    private void OnClickedPurchaseButton()
    {
        if (mapElementComponent.FieldComponent!.IsMovementValid() || mapElementComponent.ValidPlacement())
            PurchaseBuilding(mapElementComponent);
    }

    private void CancelPurchaseBuilding()
    {
        mapElementComponent.MapElement!.CancelBuild();
        Close();
    }
}

public partial class PurchaseBuildingHoverButtonUIView : GUIHoverView
{
    public PurchaseBuildingHoverButtonUIView()
    {
        IsTopMost = true;
        TemplatePathList.Add(GUITemplatePaths.PURCHASE_BUILDING_HOVER_BUTTON);
    }
}
