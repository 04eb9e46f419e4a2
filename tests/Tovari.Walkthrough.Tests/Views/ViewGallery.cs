/*
 * Builds a small scene with the game's own interface, in which a walk can open sample views. Open
 * registers the template types, adds the content packs and a pack made in memory by MakePack, and
 * then creates the field, the house, the main interface and the first views. From there, clicks
 * lead on: HudAction opens the menu or the choices, MenuAction opens dialogs and the page, and
 * PageAction works on the page's list of rows. Views name their templates by paths under
 * "ViewGallery/", which must match the names in the pack.
 */
using Tovari.Engine;

namespace Tovari.Walkthrough.Tests;

/// <summary>Shows examples of the game's views on a field with one house. A menu opens most of them.</summary>
internal static class ViewGallery
{
    /// <summary>
    /// Each name stands for Views/&lt;name&gt;.xml and becomes ViewGallery/&lt;name&gt;.prefab in
    /// the pack. A new view's template must be added here, or its path leads to nothing.
    /// </summary>
    private static readonly string[] Templates = ["Menu", "Hud", "Controls", "RowItem", "Choices", "Sign"];

    /// <summary>
    /// The order matters: types and packs come before the first prefab is loaded, the field before
    /// its camera is asked for, and the main interface before the views that are placed in it.
    /// </summary>
    public static void Open(World world)
    {
        TemplateNames.Register();
        TemplateTypes.Register(typeof(ViewGallery).Assembly);
        var assets = world.Module<AssetStore>();
        assets.AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        assets.AddPack(AssetPack.Open("ViewGallery", MakePack()));
        UIUtils.LoadUIStrings();
        VKUIActionCallerComponent.InitializeControllers();
        // The player is static and outlives a world, so one left by earlier code in the same
        // process would otherwise show up here.
        Player.Instance = null;

        new SceneObject("Updates").AddComponent<MonoBehaviourManager>();
        Resources2.LoadAndInstantiatePrefab("LocalData/FieldElements/Prefabs/Swipe and Pinch");
        Resources2.LoadAndInstantiatePrefab(GameEnvironment.FieldPath);
        var house = new SceneObject("House").AddComponent<SpriteRenderer>();
        house.Sprite = assets.Load<Sprite>("FieldElements/Textures/Land:farmhouse");
        // With the camera's rotation, the flat picture stands parallel to the screen and isn't
        // seen at a slant.
        house.Transform.Rotation = GameEnvironment.GetMainCameraTransform()!.Rotation;
        Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.MAIN_SCENE_UI);
        // Has to be set before the first view is created below.
        GUIViewNGUI.UITargetObject = GameEnvironment.GetUITarget();
        new HudAction().Perform();
        new SignView { Target = house.Transform, Height = 12, Size = 0.1f }.Create();
    }

    /// <summary>
    /// Works in two passes. The parts of all files are collected first, because a view may use a
    /// part from any of them; only then is each view expanded.
    /// </summary>
    private static byte[] MakePack()
    {
        var sources = new TemplateSources();
        foreach (var file in Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "Parts"), "*.parts.xml", SearchOption.AllDirectories))
            sources.AddParts(SourceReader.Read(file, File.ReadAllText(file)));
        var memory = new MemoryStream();
        // Select is lazy, so the files are read and expanded while Write goes through the entries.
        AssetPackWriter.Write(memory, Templates.Select(name =>
        {
            var file = Path.Combine(AppContext.BaseDirectory, "Views", name + ".xml");
            var source = SourceReader.Read(file, File.ReadAllText(file));
            // The root takes the file's name, whatever the file itself says. This happens before
            // the expansion, so that the packed template has it.
            source.SetAttribute(new SourceAttribute("name", name, source.Place));
            return ($"ViewGallery/{name}.prefab", SourceSerializer.ToBytes(TemplateExpander.Expand(source, sources)));
        }));
        return memory.ToArray();
    }
}

public class HudView : GUIFixedView
{
    public HudView() => TemplatePathList.Add("ViewGallery/Hud");
}

public class HudAction : GUISharedViewAction<HudView>
{
    public HudAction()
    {
        OnClick("OpenMenu", () => new MenuAction().Perform());
        // Creates the view directly, without an action, as its only working button is handled by
        // the view itself.
        OnClick("Choose", () => new ChoicesView().Create());
    }
}

/// <summary>Shows sample buttons for the house. Only the button "Leave" has an effect.</summary>
public class ChoicesView : GUIGroupButtonView
{
    public ChoicesView()
    {
        TemplatePathList.Add("ViewGallery/Choices");
        Properties.Add(new GUIControllerInfo { Name = "Leave", ClickEvent = _ => Close() });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Needs the window, so it comes after the base method and not in the constructor.
        Window!.Text = "家 レベル3";
    }
}

/// <summary>Shows a sign that floats above the house.</summary>
public class SignView : GUIHoverView
{
    public SignView() => TemplatePathList.Add("ViewGallery/Sign");
}

public class MenuView : GUIGridMenuView
{
    public MenuView()
    {
        WindowTitle = "画面の見本";
        TemplatePathList.Add("ViewGallery/Menu");
    }
}

/// <summary>Opens the menu, whose buttons show examples such as dialogs and the loading indicator.</summary>
public class MenuAction : GUISharedViewAction<MenuView>
{
    /// <summary>
    /// The last answer or input that a dialog passed back.
    /// </summary>
    private string shownText = "";

    /// <summary>
    /// The names are those of the buttons in the template Menu. Dialogs that return something pass
    /// it to ShowText, so that a walk can check in the menu which answer arrived.
    /// </summary>
    public MenuAction()
    {
        OnClick("Message", () => MessageBoxUIAction.CreatePopup("知らせ", "城の改良が終わりました。\nさっそく見に行きましょう。"));
        OnClick("Question", () => new MessageBoxUIAction("確認", "この建物をしまいますか？", () => ShowText("はい"), () => ShowText("いいえ"), MessageBoxType.YesNo).Perform());
        OnClick("Icons", () => new MessageBoxUIAction("褒美", "Gold 1200\nと Wheat 500\nを手に入れました。", isIncludeIcon: true).Perform());
        OnClick("Spend", () => new AreYouSureConfirmationUIAction(ResourceType.Gems, 30, () => ShowText("使った")).Perform());
        OnClick("Large", () => new MessageBoxUIAction(
            "お知らせ", "大きな窓の知らせです。", type: MessageBoxType.OkCancel, popupType: GUIPopupView.PopupWindowType.Large).Perform());
        // ShowText itself is the callback and receives the text that was entered.
        OnClick("Input", () => new InputBoxUIAction("名前", ShowText).Perform());
        OnClick("Next", () => new PageAction().Perform());
        OnClick("Help", () => new GUIWebViewAction(URLType.Help).Perform());
        OnClick("Pages", () => new InfoImageMenuUIAction().Perform());
        OnClick("Line", () => new NotificationLabelUIAction("倉がいっぱいです。", UIUtils.WARNING_COLOR).Perform());
        // The coroutine belongs to the menu's root object, which exists by the time a button can
        // be clicked.
        OnClick("Load", () => View.RootObject!.StartCoroutine(Load(LoadingMode.Normal)));
        OnClick("Cover", () => View.RootObject!.StartCoroutine(Load(LoadingMode.FullScreen)));
        OnClick("Guide", () => View.RootObject!.StartCoroutine(ShowFadeAndPinchHint()));
        // Has no handler: it shows what a disabled button looks like.
        Properties.Add(new GUIControllerInfo { Name = "Closed", Enabled = false });
    }

    private static System.Collections.IEnumerator Load(LoadingMode mode)
    {
        // The using block stays open across the yield, so the loading indicator is held for 1.5
        // seconds and released when the coroutine goes on.
        using (Loader.StartLoad(mode))
            yield return new WaitSeconds(1.5f);
    }

    /// <summary>Fades out with a text, and fades in with the tutorial's hint to pinch.</summary>
    private static System.Collections.IEnumerator ShowFadeAndPinchHint()
    {
        GUIViewUtils.FadeOutScreen("その夜……");
        yield return new WaitSeconds(1.5f);
        // Comes before the fade-in, so that the hint is already there when the screen appears
        // again.
        GUIViewUtils.ShowTutorialPinchIndicator();
        GUIViewUtils.FadeInScreen();
        yield return new WaitSeconds(2);
        GUIViewUtils.HideTutorialPinchIndicator();
    }

    private void ShowText(string text)
    {
        shownText = text;
        // "Told" is the name of the text in the menu that shows the answer.
        View.UpdateProperty(ViewInfoFactory.Text("Told", shownText));
    }
}

/// <summary>A window that the menu opens, with examples of controls and a long list.</summary>
public class PageView : GUIStackableView
{
    public PageView()
    {
        WindowTitle = "部品の見本";
        TemplatePathList.Add("ViewGallery/Controls");
    }

    /// <summary>
    /// Null until OnCreated has run. PageAction uses it only in a click, when the view has been
    /// created.
    /// </summary>
    public RowList? Rows { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Rows = new RowList(this);
        Rows.Create();
    }
}

public class PageAction : GUISharedViewAction<PageView>
{
    public PageAction()
    {
        Properties.Add(new GUIViewInfo { Name = "Progress", Value = 0.7f });
        Properties.Add(new GUIControllerInfo { Name = "Refuse", Enabled = false });
        OnClick("Town", () => MessageBoxUIAction.CreatePopup("知らせ", "一覧の上の知らせです。"));
        // Adds a single row to the finished list and therefore asks for sorting at once, unlike
        // the first 50 rows.
        OnClick("More", () => View.Rows!.AddRow(isExecuteSort: true));
    }
}

public class RowList(GUIWindowedView view) : GUICameraScrollListSubview(view, ScrollType.VERTICAL, false, GUITemplatePaths.CAMERA_SCROLL)
{
    public void AddRow(bool isExecuteSort)
    {
        // The next index is the number of rows so far, so a row must be in the list before the
        // next one is made. After the first 50, the button More adds index 50, which reads
        // "51番目の行".
        var index = ObjectList.Count;
        var row = CreateScrollElement(index, "Row", Resources2.LoadPrefab("ViewGallery/RowItem", allowNull: false)!);
        var item = row.GetComponent<VKUIDragPanelContentComponent>()!;
        item.labels[0].Text = $"{index + 1}番目の行";
        // Each handler captures its own item, so a click switches the check mark of that row
        // alone.
        item.ClickEvent += _ => item.IsChecked = !item.IsChecked;
        AddChild(row, isExecuteSort);
    }

    /// <summary>
    /// Fills the list with more rows than fit on a screen, without asking for a sort after each
    /// one.
    /// </summary>
    protected override void GenerateElements()
    {
        for (var i = 0; i < 50; i++)
            AddRow(isExecuteSort: false);
    }
}
