/*
 * Presents the cards of a draw as icons, in fixed grids or in a scroll list. The action passes the
 * cards to the view, which picks the layout by their number once it is created. Both layouts get
 * their templates from LoadTemplates and fill their icons through FillSquare, so a change there
 * affects both. The grids are filled at once, the list by a coroutine.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the cards of a draw. Must open before the player receives them, because it marks those that are new to him.</summary>
public class PremiumGachaResultUIAction : GUISharedViewAction<PremiumGachaResultUIView>
{
    public PremiumGachaResultUIAction(List<CardType> cardTypes)
    {
        // Must be set before the view is created, because OnCreated reads the list to choose the
        // layout and fill the icons.
        View.CardTypes = cardTypes;
        OnClick("OkButton", View.Back);
    }
}

public class PremiumGachaResultUIView : GUIStackableView
{
    private const int MAX_CARDS_IN_GRIDS = 12;
    private const int MAX_CARDS_IN_ONE_GRID = 6;

    public PremiumGachaResultUIView()
    {
        WindowTitle = UIStrings.Get("GACHA_RESULT_TITLE");
        TemplatePathList.Add(GUITemplatePaths.PREMIUM_GACHA_RESULT);
        Properties.Add(Text("FooterLabel", UIStrings.Get("GACHA_RESULT_FOOTER")));
    }

    public List<CardType> CardTypes { get; set; } = [];

    /// <summary>
    /// ScrollItem is the outer element with the button; Square holds the card's picture and becomes
    /// its child.
    /// </summary>
    internal static (Template ScrollItem, Template Square) LoadTemplates()
        => (LoadTemplateByOption(GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM), LoadTemplateByOption(GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_DELAY));

    /// <summary>Fills the icon of a card. A tap on it opens the card's details.</summary>
    internal static void FillSquare(SceneObject scrollItem, SceneObject square, CardType type)
    {
        // Filling an icon doesn't change the player's data, so if a draw contains the same new
        // card type twice, both icons are marked.
        square.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!.SetCardBoxElement(
            PremiumGachaUIAction.CreateCard(type), null, "", isCheckProtected: false, !Player.Instance!.IsGotCardType(type), "");
        var button = scrollItem.GetComponent<VKUIDelayLoadButtonComponent>()!;
        button.InitDelayLoadUIButtonColor();
        button.ClickEvent += _ => PremiumGachaUIAction.ShowDetails(type);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // 12 cards still fit in the grids; 13 switch to the list.
        var isList = CardTypes.Count > MAX_CARDS_IN_GRIDS;
        UpdateProperty(Visible("CardsScroll", isList));
        if (isList)
            new PremiumGachaResultSubview(this, CardTypes).Create();
        else
            CraeteGridCards();
    }

    private void CraeteGridCards()
    {
        var (item, square) = LoadTemplates();
        // Rounded up, so that the first grid takes the extra card: 7 cards are split into 4 and 3,
        // 12 into 6 and 6.
        var half = (CardTypes.Count + 1) / 2;
        for (var i = 0; i < CardTypes.Count; i++)
        {
            var grid = FastFindInChildrenCache(CardTypes.Count <= MAX_CARDS_IN_ONE_GRID ? "Grid" : i < half ? "Grid1" : "Grid2")!;
            var icon = AddChild(grid, item);
            icon.Name = "SquareCardScrollItem" + i;
            FillSquare(icon, AddChild(icon, square), CardTypes[i]);
            grid.GetComponent<Grid>()!.Reposition();
        }
    }
}

/// <summary>A scrollable list for draws with too many cards for the grids.</summary>
public class PremiumGachaResultSubview : GUIGameCacheCameraScrollListSubview
{
    private readonly List<CardType> cardTypes;

    public PremiumGachaResultSubview(PremiumGachaResultUIView view, List<CardType> cardTypes)
        : base(view, ScrollType.VERTICAL, false, GUITemplatePaths.PREMIUM_GACHA_RESULT_SCROLL)
        => (this.cardTypes, IsUseLabelCaches) = (cardTypes, false);

    protected override void GenerateElements() => StartRoutine(CreateCards());

    private IEnumerator CreateCards()
    {
        // Held until the coroutine ends, so loading also covers the frame before the sorting.
        using var load = Loader.StartLoad();
        var (item, square) = PremiumGachaResultUIView.LoadTemplates();
        for (var i = 0; i < cardTypes.Count; i++)
        {
            var icon = AddChild(CreateScrollElement(i, "SquareCardScrollItem", item), isExecuteSort: false);
            var content = Scene.Instantiate(square, icon.Transform);
            content.SetLayerRecursively(0);
            PremiumGachaResultUIView.FillSquare(icon, content, cardTypes[i]);
        }
        // The items were added without sorting; one pass, a frame later, positions them together.
        yield return null;
        SortPosition();
    }
}
