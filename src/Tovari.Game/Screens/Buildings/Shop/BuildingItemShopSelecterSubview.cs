/*
 * Builds the pages of a shop or storage window from the masters that fit the window's category and
 * are available. GenerateElements sorts them, splits them into pages and fills each item's labels,
 * picture and price icon by the names of child objects. Each item keeps its master in a
 * BuildingShopItemComponent, through which click handlers and BuildingShopScrollToComponent find
 * the building again. The window sets ReturnToIndex before it shows details, and UpdateScreen uses
 * it up on return.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The pages of a shop window, with up to six buildings on each.</summary>
public class BuildingItemShopSelecterSubview(GUIViewNGUI view, SceneObject? parent, string elementPrefabPath, bool isStorage)
    : GUIScrollSubviewPerPage(view, parent)
{
    private const int ItemsPerPage = 6;
    private const string DisabledSuffix = "_Disable";
    private const string UnlockLabelName = "UnlockLabel";

    private Field Field => Player.Field;

    /// <summary>
    /// Zero until GenerateElements has run. The window compares it with the current page to decide
    /// whether the right arrow is visible.
    /// </summary>
    public int PageCount { get; private set; }

    /// <summary>Index of the page to show when the player returns to the window; −1 for none.</summary>
    public int ReturnToIndex { get; set; } = -1;

    public List<MapElementMaster> GetItems()
    {
        // Read once, so that all masters are judged at the same moment.
        var now = GameLogicComponent.CurrentServerTime;
        return MapElementMasterGetter.GetList(Field.MapElementMasterType)
            .FindAll(master => ((BuildingShopUIView)View).CheckMapElementType(master) && IsAvailable(master, now));
    }

    /// <summary>
    /// In the storage, a building is available if it is a decoration with at least one piece in
    /// stock; any other kind is left out. In the shop, the server time decides together with the
    /// master.
    /// </summary>
    public bool IsAvailable(MapElementMaster master, DateTime serverTime) => isStorage
        ? GetDecorationType(master) is { } statue && Player.StorageData.Get(statue) > 0
        : MapElement.IsPurchasable(master, serverTime);

    /// <summary>Scrolls to the page <see cref="ReturnToIndex"/>, if it is set.</summary>
    public void UpdateScreen()
    {
        // Page 0 is a valid target, so only negative values mean none. The reset below keeps a
        // later return from scrolling to an outdated page.
        if (ReturnToIndex >= 0)
            ForceCenter(ReturnToIndex, 0);
        ReturnToIndex = -1;
    }

    public void JumpToMapElement(MapElementMaster master)
        => ContentObject!.GetOrAddComponent<BuildingShopScrollToComponent>().ShowBuilding(master);

    protected override void GenerateElements()
    {
        // A stored index refers to the previous set of pages.
        ReturnToIndex = -1;
        // Both templates are loaded once and reused for all pages and items. The sort below is
        // stable and puts false before true, so the order within each group is kept; in the
        // storage the key is false for all, which leaves the list as it is.
        var (item, page) = (SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath), SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.BUILDING_SHOP_ITEM_GRID));
        // In the shop, buildings that have reached their limit come last.
        var pages = GetItems().OrderBy(master => !isStorage && Field.IsMaxPurchases(master)).Chunk(ItemsPerPage).ToArray();
        // With 14 items there are pages of 6, 6 and 2; with none, the loop is skipped.
        PageCount = pages.Length;
        for (var i = 0; i < pages.Length; i++)
        {
            var sheet = View.AddChild(ContentObject, page);
            var content = sheet.GetComponent<VKUIDragPanelContentComponent>()!;
            content.Index = i;
            AddChild(content);
            var grid = sheet.GetComponentInChildren<UISortedGrid>()!;
            foreach (var master in pages[i])
                AddItem(View.AddChild(grid.SceneObject, item), master);
            // Arranges the items, so it has to follow the loop that adds them.
            grid.Reposition();
        }
    }

    private static DecorationType? GetDecorationType(MapElementMaster master)
        => master.SpecializationType == MapElementSpecialization.DecorationMaster ? master.GetSpecialization(new DecorationMaster())!.DecorationType : null;

    private void AddItem(SceneObject item, MapElementMaster master)
    {
        // BuildingsShopUIAction attaches its click and hold handlers to this name, so both must
        // change together.
        item.Name = "ShopItem";
        item.GetComponent<BuildingShopItemComponent>()!.Initialize(master);
        item.GetComponentInChildren<TextureWidget>()!.Texture = BuildingThumbnail.Load(master);
        foreach (var label in item.GetComponentsInChildren<Label>())
            label.Text = GetParameter(master, label);
        // Needs the label texts from the loop above: the unlock label is shown only if its text
        // isn't empty.
        var tag = item.FindInChildren(UnlockLabelName);
        tag?.SetActive(tag.GetComponent<Label>() is { Text.Length: > 0 });
        if (item.FindInChildren("ResourceSprite")?.GetComponent<SpriteWidget>() is { } icon)
            icon.SpriteName = UIUtils.ResourceTypeToSpriteName(MapElementExtensions.GetPrice(master, Field).Type);
        if (Field.IsMaxPurchases(master))
            Dim(item);
    }

    /// <summary>Returns the text for one of the labels of an item.</summary>
    private string GetParameter(MapElementMaster master, Label label)
    {
        var baseId = MapElementExtensions.GetBaseId(master);
        switch (label.SceneObject.Name)
        {
            case "NameLabel":
                return UIUtils.GetElementDisplayName(master);
            case "BuiltCountTitle":
                return isStorage ? "所持数：" : "建設数：";
            // Must stay before the unguarded case of the same name, which shows the built count
            // and limit, such as 3/5.
            case "BuiltCountLabel" when isStorage:
                return GetDecorationType(master) is { } statue ? Player.StorageData.Get(statue).ToString() : "?";
            case "BuiltCountLabel":
                return $"{Field.GetBuildingCount(baseId)}/{Field.GetBuildingLimit(baseId)}";
            case "PriceLabel":
                var (type, price) = MapElementExtensions.GetPrice(master, Field);
                // At the limit, the price is never marked as unaffordable. A resource the player
                // doesn't have an entry for counts as unaffordable.
                var canAfford = Field.IsMaxPurchases(master) || (Player.Resources.GetResourceByType(type)?.CanAfford(price) ?? false);
                return UIUtils.GetResourceAmountString(price, canAfford);
            case "TimeLabel":
                var time = MapElementExtensions.GetTotalBuildTime(master);
                return time < TimeSpan.FromSeconds(1) ? "なし" : UIUtils.RemainingTime(time, includeSeconds: false);
            // An empty text makes AddItem hide this label.
            case UnlockLabelName:
                if (isStorage || !Field.IsMaxPurchases(master))
                    return "";
                var unlockLevel = BuildingShop.GetUnlockLevel(Field, master);
                // The level is zero-based, so 4 is shown as castle level 5. The wording depends on
                // whether the current limit already allows some of this type or none yet. A level
                // of 0 or −1 gives the text that all are built.
                return unlockLevel > 0 ? $"城レベル{unlockLevel + 1}で{(Field.GetBuildingLimit(baseId) > 0 ? "追加" : "解放")}" : "すべて建設済み";
            default:
                return label.Text ?? "";
        }
    }

    /// <summary>Makes an item look disabled, because its building has reached its limit.</summary>
    private static void Dim(SceneObject item)
    {
        // The background switches to another sprite instead of being darkened. The suffix is
        // appended, so this method may run only once per item.
        var background = item.GetComponent<SpriteWidget>()!;
        background.SpriteName += DisabledSuffix;
        // The unlock label and its children keep their colours, because they explain why the item
        // is disabled.
        var bright = item.FindInChildren(UnlockLabelName)?.GetComponentsInChildren<Widget>() ?? [];
        foreach (var widget in item.GetComponentsInChildren<Widget>().Except([background, .. bright]))
        {
            if (widget is not Label)
                widget.Color = UIUtils.Darken(widget.Color);
        }
        item.GetComponent<VKUIButtonComponent>()!.UpdateUIButtonColor(forceRefreshColor: true);
    }
}

/// <summary>Stores which building an item of the shop represents.</summary>
public class BuildingShopItemComponent : Component
{
    private MapElementMaster? mapElement;

    public VKUIButtonComponent? Controller { get; set; }

    /// <summary>
    /// Requires that Initialize has run.
    /// </summary>
    public MapElementMaster GetMapElement() => mapElement!;

    public void Initialize(MapElementMaster master)
    {
        mapElement = master;
        // All items have the same object name, so the log also contains the name of the building.
        Controller!.LogName += "," + UIUtils.GetElementDisplayName(master);
    }
}

/// <summary>Scrolls to the page that contains a given building, after the window has opened.</summary>
public class BuildingShopScrollToComponent : Component
{
    private const float Delay = 0.2f;

    /// <summary>
    /// Compares base IDs, so the given master needn't be the same object as the one in the item.
    /// </summary>
    public void ShowBuilding(MapElementMaster master) => StartCoroutine(Show(MapElementExtensions.GetBaseId(master)));

    private IEnumerator Show(int baseId)
    {
        yield return new WaitSeconds(Delay);
        // The component must sit on the object whose direct children are the pages. If no page
        // contains the building, nothing scrolls.
        var page = Transform.Children.FirstOrDefault(page => page.SceneObject.GetComponentsInChildren<BuildingShopItemComponent>()
            .Exists(item => MapElementExtensions.GetBaseId(item.GetMapElement()) == baseId));
        if (page != null)
            SceneObject.GetOrAddComponent<CenterOnChildExtension>().ForceCenter(page.SceneObject);
    }
}
