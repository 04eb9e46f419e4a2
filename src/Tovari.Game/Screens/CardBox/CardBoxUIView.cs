/*
 * Shows the card box window: the list of cards, its labels and, for some tasks, a side panel about
 * the selection. SetState must come first, because it creates the sorter and copies the options
 * that CreateSubview passes to the list. OnCreatedInternal then looks up the side panel and fills
 * the labels. When the player returns from another window, OnReturn reads the card source again
 * and refreshes everything. The sort order is loaded for the CardBoxType when the list is created
 * and stored again when the window is destroyed.
 */
namespace Tovari;

/// <summary>The keys under which the card box stores its sort orders.</summary>
public enum CardBoxType : byte
{
    /// <summary>
    /// The values are implicit, from 0 for Team to 10 for SideStory, so a member inserted in
    /// between shifts the numbers of those after it.
    /// </summary>
    Team,
    CardList,
    CombineSource,
    CombineMaterial,
    SellCard,
    LimitBreakSource,
    Barrack,
    TrapAmbush,
    Evolution,
    Reinforce,
    SideStory,
}

public class CardBoxUIView : InventoryBoxUIView<Card>
{
    /// <summary>The cards to list. Enumerated again whenever the player returns to this window, because they may have changed.</summary>
    private IEnumerable<Card> source = [];

    /// <summary>
    /// Calls a virtual method, so an override of Initialize runs before the constructor body of its
    /// own class.
    /// </summary>
    public CardBoxUIView() => Initialize();

    public CardBoxType CardBoxType { get; set; }

    public Team? Team { get; private set; }

    public CardBoxSubview? CardBoxSubview => Subview as CardBoxSubview;

    /// <summary>Whether the cost on a card is that of a single unit instead of the whole card.</summary>
    public bool IsUnitManaSort
    {
        // Requires SetState to have run, because the sorter is null before.
        set => Sorter!.IsUnitMana = value;
    }

    /// <summary>The panel next to the cards with information about the selected ones; null for tasks without it.</summary>
    public CardBoxInfoMenuSubview? SideMenuSubview { get; private set; }

    /// <summary>Null before <see cref="SetState"/>.</summary>
    public CardBoxSorter? Sorter { get; private set; }

    /// <summary>Ids of new cards that the player has seen here.</summary>
    public HashSet<long> DisableBatchCards { get; } = [];

    protected virtual string ScrollTemplate => GUITemplatePaths.CARD_BOX_SCROLL;

    private bool IsTutorial => Player.TutorialData.IsNotOver;

    public override void SetState(InventoryState<Card> stat, bool isMultiSelect)
    {
        base.SetState(stat, isMultiSelect);
        WindowTitle = stat.Title ?? "";
        (AllowEmpty, IsMultiSelect, MaxSelectionAmount) = (stat.IsAllowEmpty, isMultiSelect, stat.MaxSelectionAmount);
        (IsCheckProtected, TouchSE, Team, CloseCallback) = (stat.IsCheckProtected, stat.TouchSE, stat.Team, stat.CloseCallback ?? DoNothing);
        // The current player stands in if the state names no owner; the second argument tells the
        // sorter which of the two cases applies.
        Sorter = new CardBoxSorter(stat.Owner ?? Player, stat.Owner != null, Team, stat.Barrack) { RemainingSpace = stat.RemainingSpace };
        // The entries are added in list order, which makes up the default sort order.
        foreach (var (type, order) in stat.DefaultSortStatusList ?? [])
            Sorter.Sorter.AddSortFunc(type, order);
        DefaultLabelFunc = Sorter.SortByLevelLabel;
        Properties.Add(GetPagesPreInfo());
        // Has to be added before the window is built, so that OnCreatedInternal can find the
        // panel's component. Other menu types add nothing, which leaves SideMenuSubview null.
        if (GetMenuTemplate(stat.MenuType) is { } menu)
            TemplatePathList.Add(menu);
    }

    public void UpdateFooterLabel(string text) => UpdateProperties([Text("FooterLabel", text)]);

    public void UpdateInformations()
    {
        UpdateProperties([Text("SortTypeLabel", GetSortName(CardBoxSubview!.SelectedSortOrder), !IsTutorial)]);
        SideMenuSubview?.UpdateSubview(CardBoxSubview.MultiSelectionCards);
    }

    protected virtual string GetSortName(CardBoxSubview.SortType type) => UIUtils.ToStringExt(type);

    /// <summary>
    /// OfType skips entries that are null or no cards, so an empty element isn't counted. The
    /// second number is the player's limit, not the length of the list.
    /// </summary>
    public override void UpdateElementNumLabel()
        => UpdateProperties([Text("CardNumLabel", $"{Subview!.InventoryBoxElements.OfType<Card>().Count()}/{Player.MaxCardCount}")]);

    public override void RefreshAll()
    {
        base.RefreshAll();
        UpdateInformations();
    }

    /// <summary>Stores the current sort order for this <see cref="CardBoxType"/>.</summary>
    public void SetSortType()
        => CardBoxSortManager.Instance.SetSortType(CardBoxType, new(CardBoxSubview!.SelectedSortOrder, SortOrderType.Descending));

    protected virtual void Initialize()
    {
        TemplatePathList.Add(GUITemplatePaths.CARD_SELECT_MENU);
        Properties.Add(Text("FooterLabel", UIStrings.Get("LONGPRESS_DETAILS_INSTRUCTIONS")));
    }

    protected override void CreateSubview()
        => CreateSubview(Player.Cards, CardBoxSortManager.Instance.GetSortType(CardBoxType).t1, Sorter!);

    /// <summary>
    /// Lets a derived class list other cards or use another order than the stored one. The sequence
    /// is kept as it is, not copied, so that OnReturn can enumerate it again.
    /// </summary>
    protected void CreateSubview(IEnumerable<Card> cards, CardBoxSubview.SortType sortType, CardBoxSorter sorter)
    {
        source = cards;
        Subview = new CardBoxSubview(new()
        {
            GUIWindowedView = this,
            ParentInterface = this,
            Elements = cards,
            CreatedCallback = OnCreatedSubview,
            PrefabPath = ScrollTemplate,
            AllowEmpty = AllowEmpty,
            IsMultiSelect = IsMultiSelect,
            MaxSelectionAmount = MaxSelectionAmount,
            DefaultLabelFuncList = DefaultLabelFuncList,
            Team = Team,
            SortType = sortType,
            Sorter = sorter,
        });
        // Subscribed before Create, so that elements updated during creation are recorded too. A
        // card shown repeatedly stays a single entry in the set, which CardBoxUIAction reports
        // when the window is destroyed.
        Subview.OnUpdateElements += card =>
        {
            if (Player.IsCardNew(card))
                DisableBatchCards.Add(card.Id);
        };
        Subview.Create();
        UpdateElementNumLabel();
        if (Subview.InventoryBoxElements.Count == 0)
            UpdateFooterLabel("選べる将兵がいません。");
    }

    protected override void OnCreatedInternal()
    {
        base.OnCreatedInternal();
        // Inactive objects are included, so a panel that is hidden at first is found as well.
        SideMenuSubview = RootObject!.GetComponentInChildren<CardBoxInfoMenuSubview>(includeInactive: true);
        if (SideMenuSubview != null)
        {
            SideMenuSubview.ShrinkCardArea(RootObject!);
            // Only some panels work on a base card; it is set before Initialize, so that the panel
            // can already use it there.
            if (SideMenuSubview is CardBoxInfoMenuSubview.IBaseCard menu)
                menu.BaseCard = InventoryState.BaseCard;
            SideMenuSubview.Initialize(CardBoxSubview!.MultiSelectionCards);
        }
        // Runs last because it also updates the side panel, which is known only now.
        UpdateInformations();
    }

    private static string? GetMenuTemplate(SideMenuType? type) => type switch
    {
        SideMenuType.Combine => GUITemplatePaths.SELECT_COMBINE_MAT_MENU,
        SideMenuType.SellCard => GUITemplatePaths.SELECT_SELL_CARD_MENU,
        SideMenuType.LimitBreak => GUITemplatePaths.SELECT_LIMIT_BREAK_MAT_MENU,
        SideMenuType.Reinforcement => GUITemplatePaths.SELECT_REINFORCEMENT_CARD_MENU,
        _ => null,
    };

    /// <summary>Updates the list, because the player may have changed cards or received new ones in other windows.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        // The filter is applied again, since a changed card may no longer pass it. The count label
        // is updated only if the list has changed, whereas RefreshAll below runs in either case,
        // because the same cards may have new values.
        if (CardBoxSubview!.TryUpdateCards(FilterFunc is { } filter ? source.Where(filter) : source))
            UpdateElementNumLabel();
        Subview!.ResetPosition();
        Subview.SortPosition();
        RefreshAll();
    }

    protected override void OnBackAndClosed()
    {
        base.OnBackAndClosed();
        InventoryState.BackCallback?.Invoke();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Reads the order from the subview, which therefore must still be accessible after the
        // base call.
        SetSortType();
    }
}
