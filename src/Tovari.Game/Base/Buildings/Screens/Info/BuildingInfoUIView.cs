/*
 * Collects what the window shows as a list of records and applies it when the window is created.
 * Initialize sets the element, the title and the list, and must run before OnCreated, which passes
 * the list to UpdateProperties. ResetContants first hides the rows, then UpdateInfo shows each one
 * it fills. The resulting columnIndex decides at the end whether the dialog or the centred picture
 * is seen. Derived views can replace the template, the title and the steps.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The picture of an element, its story, and up to six rows of figures, some with a bar. Which rows there are follows from
/// the figures that the element has.
/// </summary>
public partial class BuildingInfoUIView : GUIPopupView
{
    private const int RowCount = 6;

    private readonly List<GUIInfo> propertyList = [];
    private SceneObject? dialog;
    private SceneObject? centeredPicture;

    /// <summary>
    /// Index of the last row added: three rows leave it at 2, and −1 means none.
    /// </summary>
    protected int columnIndex = -1;

    public BuildingInfoUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(guiPrefabPaths);
    }

    /// <summary>How a row shows its figure.</summary>
    public enum ContantType
    {
        Default,
        GreenSlider,
        OrangeSlider,
    }

    public MapElement MapElement { get; private set; } = null!;

    /// <summary>
    /// The constructor reads this, so an override runs before the body of the derived constructor
    /// and mustn't rely on what that sets.
    /// </summary>
    protected virtual string guiPrefabPaths => GUITemplatePaths.BUILDING_INFO_DIALOG;

    /// <summary>
    /// Reads MapElement, so SetMapElement must have run.
    /// </summary>
    protected virtual string windowTitle
        => NameUtils.GetElementDisplayName(MapElement) + (MapElement.IsDecorative ? "" : " レベル" + UIUtils.GetDisplayLevel(MapElement));

    /// <summary>Only a building that is looked at by itself shows what is out of the ordinary.</summary>
    private bool IsPlainInfo => GetType() == typeof(BuildingInfoUIView);

    public void Initialize(MapElement element)
    {
        SetMapElement(element);
        WindowTitle = windowTitle;
        SetPropertyList();
    }

    public void SetPropertyList()
    {
        // Without this, a second call would add its records behind the old ones.
        propertyList.Clear();
        ResetContants();
        UpdateCommonInfos(MapElement, true);
        UpdateInfos();
    }

    protected virtual void SetMapElement(MapElement element) => MapElement = element;

    protected virtual void ResetContants()
    {
        // Hides Contant0 to Contant5. UpdateInfo later adds a visible record under the same name,
        // so this must run before the rows are added.
        for (var row = 0; row < RowCount; row++)
            Add(new GUIViewInfo { Name = "Contant" + row, Visible = false });
    }

    protected virtual void UpdateCommonInfos(MapElement element, bool visibleFlavor)
    {
        var picture = BuildingThumbnail.Load(element);
        Add(new GUIViewInfo { Name = "BuildingTexture", Texture = picture });
        Add(new GUIViewInfo { Name = "BuildingTextureCentered", Texture = picture });
        Add(new GUIViewInfo { Name = "FlavorLabel", Text = element.Master.Flavor ?? "", Visible = visibleFlavor });
    }

    protected void Add(GUIInfo record) => propertyList.Add(record);

    protected void UpdateInfo(string name, int value, ContantType type = ContantType.Default, float gaugeValue = 1, bool valueIsRed = false)
        => UpdateInfo(name, value.ToString(), type, gaugeValue, valueIsRed);

    /// <summary>Adds a row. The template has six; more find no place.</summary>
    protected void UpdateInfo(string name, string value, ContantType type = ContantType.Default, float gaugeValue = 1, bool valueIsRed = false)
    {
        // Red appears only in the plain window; a derived one shows the same value in the normal
        // label. Value and ValueRed get the same text, and exactly one of them is visible.
        var (row, isRed, hasGauge) = (++columnIndex, valueIsRed && IsPlainInfo, type != ContantType.Default);
        Add(new GUIViewInfo { Name = "MainLabel" + row, Text = name });
        Add(new GUIViewInfo { Name = "Value" + row, Text = value, Visible = !isRed });
        Add(new GUIViewInfo { Name = "ValueRed" + row, Text = value, Visible = isRed });
        Add(new GUIViewInfo { Name = "BackSprite" + row, Visible = !hasGauge });
        // A share above the maximum, such as 1.2, fills the bar and no more.
        Add(new GUIViewInfo { Name = "Gauge" + row, Visible = hasGauge, Value = Math.Clamp(gaugeValue, 0, 1) });
        Add(new GUIViewInfo
        {
            Name = "Foreground" + row,
            SpriteName = type == ContantType.OrangeSlider ? "gauge_orange" : "gauge_green2",
            MakePixelPerfect = false,
        });
        Add(new GUIViewInfo { Name = "Contant" + row, Visible = true });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties(propertyList);
        // The dialog is whatever holds the picture, so moving BuildingTexture to another parent in
        // the template changes what SetMode hides.
        dialog = RootObject!.FindInChildren("BuildingTexture", includeInactive: true)?.Transform.Parent?.SceneObject;
        centeredPicture = RootObject.FindInChildren("BuildingTextureCentered", includeInactive: true);
        SetMode();
    }

    private void SetExButton()
    {
        var castle = MapElement as ReinforcementCastle;
        // Added for every element, so that the button is hidden unless it is a
        // ReinforcementCastle. It takes no row.
        Add(new GUIControllerInfo { Name = "ExButton", Visible = castle != null });
    }

    /// <summary>An element without figures shows its picture alone.</summary>
    private void SetMode()
    {
        dialog?.SetActive(columnIndex >= 0);
        centeredPicture?.SetActive(columnIndex < 0);
    }
}
