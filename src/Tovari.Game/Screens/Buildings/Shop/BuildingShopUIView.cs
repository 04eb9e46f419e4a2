namespace Tovari;

/// <summary>A window of the building shop: pages with the buildings of one category.</summary>
public abstract class BuildingShopUIView : GUIStackableView
{
    private readonly bool storageMode;

    protected BuildingShopUIView(string windowTitle, bool storageMode = false)
    {
        this.storageMode = storageMode;
        WindowTitle = windowTitle;
        TemplatePathList.Add(GUITemplatePaths.BUILDING_SHOP_MENU);
        Properties.Add(Text("LongPressLabel", "建物を長押しで詳細を確認できます"));
        Properties.Add(Button("LeftArrowButton", () => Subview!.OnPressedArrow(-1)));
        Properties.Add(Button("RightArrowButton", () => Subview!.OnPressedArrow(1)));
    }

    public BuildingItemShopSelecterSubview? Subview { get; private set; }

    protected override BGMClips? Music => BGMClips.Shop;

    /// <summary>Returns whether a building belongs to the category of this window.</summary>
    public abstract bool CheckMapElementType(MapElementMaster master);

    public void JumpToMapElement(MapElementMaster master) => Subview!.JumpToMapElement(master);

    /// <summary>Stores the current page, to show it again when the player returns to this window.</summary>
    public void UpdateIndex() => Subview!.ReturnToIndex = Subview.LastUpdatedIndex;

    /// <summary>Shows only the arrows that lead to other pages.</summary>
    public void UpdateView(int page) => UpdateProperties(
    [
        Visible("LeftArrowButton", page > 0),
        Visible("RightArrowButton", page + 1 < Subview!.PageCount),
    ]);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Cancels a building that the player is placing but hasn't paid for. Otherwise it would count towards the limit, and the player might not be
        // able to select its type again.
        if (GameEnvironment.GetFieldComponent() is { SelectedMapElements: [{ MapElement: { } held }, ..] } field && held.IsAwaitingPurchase())
            field.Deselect();
        Subview = new BuildingItemShopSelecterSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject,
            storageMode ? "UI/Prefabs/VKUIBase/StorageScrollItem" : "UI/Prefabs/VKUIBase/BuildingScrollItem", storageMode);
        Subview.ViewUpdateEvent += UpdateView;
        Subview.Create();
        UpdateView(0);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        Subview?.UpdateScreen();
    }
}

public class BuildersHutShopUIView() : BuildingShopUIView("大工小屋")
{
    public override bool CheckMapElementType(MapElementMaster master) => master.BuildingType == (int)VKBuildingType.BuildersHut;
}

public class TrapShopUIView() : BuildingShopUIView("罠")
{
    public override bool CheckMapElementType(MapElementMaster master) => MapElementExtensions.IsTrap(master);
}

public class DefenceBuildingShopUIView() : BuildingShopUIView("防衛施設")
{
    public override bool CheckMapElementType(MapElementMaster master) => MapElementExtensions.IsDefenceBuilding(master);
}

public class ResourceBuildingShopUIView() : BuildingShopUIView("資源施設")
{
    public override bool CheckMapElementType(MapElementMaster master) => MapElementExtensions.IsResourceBuilding(master);
}

public class OtherBuildingShopUIView() : BuildingShopUIView("その他施設")
{
    public override bool CheckMapElementType(MapElementMaster master) => MapElementExtensions.IsOtherBuilding(master);
}

/// <summary>Shows the statues that aren't placed on the base. Opening the window marks new ones as seen.</summary>
public class StorageUIView : BuildingShopUIView
{
    public StorageUIView() : base("保管所", storageMode: true)
    {
        if (Player.Instance is { StorageData.NewCount: > 0 })
            GameEnvironment.GetGameLogicComponent()!.ExecutePlayerCommand(new ClearNewStoredCountCommand());
    }

    public override bool CheckMapElementType(MapElementMaster master) => MapElementExtensions.CalculateMapType(master) == MapType.Decoration;
}
