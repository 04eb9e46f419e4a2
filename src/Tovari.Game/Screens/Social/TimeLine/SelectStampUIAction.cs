/*
 * Opens a window with two tabs of stamps, passes the id of the tapped stamp to a callback and
 * closes. The action picks the first tab in its constructor, and creating the view finds the
 * subview and fills its grid through ChangeMode. View.MenuType is the state they share: the action
 * derives the tab buttons from it, and the subview chooses its stamps by it. A tab change
 * therefore has to set MenuType, refill the grid and refresh the buttons. A visit to the shop ends
 * in a new action that takes over callback and tab.
 */
using Tovari.Engine;
using static Tovari.SelectStampUIView;

namespace Tovari;

/// <summary>Lets the player select one of his stamps, from the recently used ones or from all.</summary>
public class SelectStampUIAction : GUISharedViewAction<SelectStampUIView>
{
    /// <summary>With fewer recently used stamps, the window opens with the list of all stamps.</summary>
    private const int MinHistoryCount = 4;

    private readonly Action<int> selectedCallback;

    public SelectStampUIAction(Action<int> selectedCallback)
    {
        this.selectedCallback = selectedCallback;
        // 3 recent stamps open the full list, 4 open the recent ones. Only MenuType is set here;
        // the grid is filled when the view is created.
        View.MenuType = View.StampData.History.Count >= MinHistoryCount ? MenuContents.History : MenuContents.All;
    }

    /// <summary>Whether the player can switch to the recently used stamps. False if they are displayed already.</summary>
    private bool IsHistoryAvailable => View.MenuType != MenuContents.History && View.StampData.History.Count > 0;

    /// <summary>
    /// The full list can be opened even if it is empty, unlike the recent stamps, which need at
    /// least one entry.
    /// </summary>
    private bool IsAllAvailable => View.MenuType != MenuContents.All;

    protected override void OnPerform(SceneObject? sender)
    {
        foreach (var record in GetProperties())
            Properties.Add(record);
        View.Create();
        // Has to follow Create, because StampSubview is null until OnCreated has found it.
        View.StampSubview!.OnSelectStamp += selectedCallback;
    }

    private GUIInfo[] GetProperties() =>
    [
        new GUIControllerInfo { Name = "Group1Button", Enabled = IsHistoryAvailable, ClickEvent = OnHistoryButtonPressed },
        new GUIControllerInfo { Name = "Group2Button", Enabled = IsAllAvailable, ClickEvent = OnAllButtonPressed },
        new GUIControllerInfo { Name = "Group3Button", ClickEvent = OnShopButtonPressed },
        Visible("Group1ButtonOn", View.MenuType == MenuContents.History),
        Visible("Group2ButtonOn", View.MenuType == MenuContents.All),
    ];

    private void OnHistoryButtonPressed(VKUIElementComponent button) => ShowStamps(IsHistoryAvailable, MenuContents.History);

    private void OnAllButtonPressed(VKUIElementComponent button) => ShowStamps(IsAllAvailable, MenuContents.All);

    /// <summary>Opens the shop for stamps, which closes this window. The window is reopened with the same tab when the player goes back.</summary>
    private void OnShopButtonPressed(VKUIElementComponent button)
    {
        // The top of the window stack is noted before the shop opens, to be compared when the shop
        // is destroyed.
        var (previousWindow, shop) = (GUIStackableView.LastViewStack(), new PrizeShopUIAction(PrizeShop.STAMP_SHOP_ID));
        shop.View.DestroyedObservers += () =>
        {
            // Reopens only if the same window is on top again; if the player has gone elsewhere,
            // nothing appears. The initializer runs after the constructor, so the old tab replaces
            // the one chosen by the size of the history.
            if (!GUIStackableView.IsWindowStackEmpty && GUIStackableView.LastViewStack() == previousWindow)
                new SelectStampUIAction(selectedCallback) { View = { MenuType = View.MenuType } }.Perform();
        };
        shop.Perform();
    }

    private void ShowStamps(bool isAvailable, MenuContents mode)
    {
        if (!isAvailable)
            return;
        View.ChangeMode(mode);
        // Comes after ChangeMode, because GetProperties reads the new MenuType to decide which
        // button is enabled and which tab is highlighted.
        UpdateProperties(GetProperties());
    }
}

public class SelectStampUIView : GUIPopupView
{
    public SelectStampUIView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "スタンプを使用する");
        TemplatePathList.Add(GUITemplatePaths.SELECT_STAMP_MENU);
    }

    public enum MenuContents
    {
        All,
        History,
    }

    /// <summary>
    /// Setting this alone doesn't redraw anything. Before creation it selects the first tab;
    /// afterwards ChangeMode has to be used.
    /// </summary>
    public MenuContents MenuType { get; set; }

    public SelectStampSubview? StampSubview { get; private set; }

    public StampDatabase StampData => Player.StampDatabase;

    public void ChangeMode(MenuContents mode)
    {
        MenuType = mode;
        StampSubview!.Create(this);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        StampSubview = RootObject!.GetComponentInChildren<SelectStampSubview>();
        ChangeMode(MenuType);
    }
}

/// <summary>Shows the stamps of the open tab. A tap on a stamp selects it and closes the window.</summary>
public class SelectStampSubview : Component
{
    [TemplateField] private ScrollView scrollView;
    [TemplateField] private UISortedGrid grid;

    public event Action<int>? OnSelectStamp;

    public void Create(SelectStampUIView view)
    {
        // The children are copied first, because detaching them changes the collection being
        // walked. Detaching also takes the old cells out of the grid at once, although their
        // removal isn't immediate, so that Reposition doesn't lay them out with the new ones.
        foreach (var element in grid.Transform.Children.ToArray())
        {
            element.SetParent(null);
            view.RemoveObject(element.SceneObject, isImmediate: false);
        }
        // The history holds ids. Those without a stamp in the master data become null, and OfType
        // drops them.
        var stamps = view.MenuType == MenuContents.History
            ? view.StampData.History.Select(Master<Stamp>.GetOrDefault).OfType<Stamp>()
            : view.StampData.SortedArray;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.STAMP_SCROLL_ITEM);
        foreach (var stamp in stamps)
        {
            var element = view.AddChild(grid.SceneObject, template).GetComponentInChildren<VKUIDragPanelContentComponent>()!;
            element.texture!.Texture = Resources2.Load<Texture>(UIUtils.ToFullPath(stamp), allowNull: true);
            element.Index = stamp.Id;
            element.ClickEvent += _ =>
            {
                // The callback gets the id before the window closes.
                OnSelectStamp?.Invoke(stamp.Id);
                view.Close();
            };
        }
        grid.Reposition();
        scrollView.ResetPosition();
    }
}
