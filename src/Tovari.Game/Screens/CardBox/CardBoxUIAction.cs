using Tovari.Engine;

namespace Tovari;

public enum CardBoxDisableLevel
{
    Enabled,

    /// <summary>Grey, and deaf to touches.</summary>
    Disabled,
    DisplayDisabled,
}

/// <summary>What a screen wants of the player's cards.</summary>
public class InventoryState<T>
{
    public string Title { get; set; } = "";

    /// <summary>Gets none for the empty slot. True closes the box.</summary>
    public required Func<T?, bool> SelectCallback { get; init; }

    public Func<T?, CardBoxDisableLevel> DisableCheckFunc { get; init; } = static _ => CardBoxDisableLevel.Enabled;

    /// <summary>Tells the player why he can't take one that is disabled.</summary>
    public Func<T, string>? GetReason { get; init; }

    /// <summary>Begins with an empty slot that stands for nothing.</summary>
    public bool IsAllowEmpty { get; init; }

    /// <summary>For which the cards are priced; without one they cost what they cost alone.</summary>
    public Team? Team { get; init; }

    /// <summary>The building that a card is to guard.</summary>
    public IBarrack? Barrack { get; init; }
}

/// <summary>Lets the player choose one of his cards.</summary>
public class CardBoxUIAction : GUISharedViewAction<CardBoxUIView>
{
    public CardBoxUIAction(InventoryState<Card> state)
    {
        View.State = state;
        View.WindowTitle = state.Title;
        Properties.Add(new GUIControllerInfo { Name = "OrderButton", ClickEvent = _ => View.SortByNext() });
    }

    public static InventoryState<Card> GetModifyTeamCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, Func<Card, string> getReason, bool allowEmpty, Team team) => new()
    {
        Title = UIUtils.GetUIString("CHARACTER_SELECTION") ?? "",
        SelectCallback = selectCallback,
        DisableCheckFunc = disableCheckFunc,
        GetReason = getReason,
        IsAllowEmpty = allowEmpty,
        Team = team,
    };

    /// <summary>The empty slot frees the building of its guard.</summary>
    public static InventoryState<Card> GetBarrackCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, IBarrack barrack) => new()
    {
        Title = UIUtils.GetUIString("CHARACTER_SELECTION") ?? "",
        SelectCallback = selectCallback,
        DisableCheckFunc = disableCheckFunc,
        GetReason = card => new BarrackManager(barrack).GetUnitCount(card) < 1
            ? $"{card.Type.NameShort}の兵はここに入りきりません。"
            : $"{card.Type.NameShort}はもうほかの施設を守っています。",
        IsAllowEmpty = true,
        Barrack = barrack,
    };

    /// <summary>Only looks at the box: what a touch does is up to the screen.</summary>
    public static InventoryState<Card> SelectSideStoryAreaState() => new()
    {
        Title = UIUtils.GetUIString("CHARACTER_BOX") ?? "",
        SelectCallback = static _ => false,
        Team = Player.Instance!.SelectedTeam,
    };

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class CardBoxUIView : GUIStackableView
{
    private const string ItemName = "CardBoxElement";

    /// <summary>What can be taken comes first in all of them.</summary>
    private static readonly (string Name, Func<Card, int> Key)[] orders =
    [
        ("レベル順", static card => -card.Level),
        ("希少度順", static card => -(int)card.Type.Rarity),
        ("費用順", static card => card.Type.InitialMana),
        ("兵種順", static card => (int)card.Type.Branch),
        ("番号順", static card => card.Type.Id),
    ];

    private int order;

    public CardBoxUIView() => TemplatePathList.Add(GUITemplatePaths.CARD_SELECT_MENU);

    public InventoryState<Card> State { get; set; } = null!;

    /// <summary>In the order of the list; null is the empty slot.</summary>
    internal IReadOnlyList<Card?> ShownCards { get; private set; } = [];

    protected virtual IEnumerable<Card> Cards => Player.Instance!.Cards;

    public void UpdateFooterLabel(string text) => UpdateProperties([new GUIViewInfo { Name = "FooterLabel", Text = text }]);

    public void SortByNext()
    {
        order = (order + 1) % orders.Length;
        ShowCards();
    }

    protected void SortById() => order = orders.Length - 1;

    protected virtual CardBoxDisableLevel GetDisplayLevel(Card? card) => State.DisableCheckFunc(card);

    protected virtual void ShowCard(TeamEditScrollItemComponent item, Card? card)
    {
        item.Initialize(State.Team, card);
        if (card != null && State.Barrack is { } barrack)
            item.unitCountLabel!.Text = $"兵数{new BarrackManager(barrack).GetUnitCount(card)}";
    }

    protected virtual void OnClickedCard(Card? card)
    {
        if (State.SelectCallback(card))
            Back();
    }

    protected virtual void OnHeldCard(Card card) => new CardInfoUIAction(card, State.Team).Perform();

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateFooterLabel(UIUtils.GetUIString("LONGPRESS_DETAILS_INSTRUCTIONS") ?? "");
        ShowCards();
    }

    protected void ShowCards()
    {
        var grid = FirstordefaultComponent<UISortedGrid>()!;
        foreach (var old in grid.Transform.Children.ToArray())
            RemoveObject(old.SceneObject, isImmediate: true);
        var owner = Player.Instance!;
        var cards = Cards.OrderBy(GetDisplayLevel).ThenBy(orders[order].Key).ThenBy(static card => card.Type.Id)
            .ThenBy(static card => card.Id).Cast<Card?>().ToList();
        if (State.IsAllowEmpty)
            cards.Insert(0, null);
        ShownCards = cards;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM);
        for (var i = 0; i < cards.Count; i++)
            AddItem(grid, template, i, cards[i]);
        grid.Reposition();
        grid.SceneObject.GetComponentInParent<ScrollView>(includeInactive: true)?.ResetPosition();
        UpdateProperties([
            new GUIViewInfo { Name = "SortTypeLabel", Text = orders[order].Name },
            new GUIViewInfo { Name = "CardCountLabel", Text = $"{owner.Cards.Count()}/{owner.MaxCardCount}" },
        ]);
    }

    private void AddItem(UISortedGrid grid, Template template, int index, Card? card)
    {
        var item = AddChild(grid.SceneObject, template);
        item.Name = ItemName;
        var picture = item.GetComponentInChildren<TeamEditScrollItemComponent>()!;
        ShowCard(picture, card);
        var element = item.GetComponent<VKUIDragPanelContentComponent>()!;
        element.Index = index;
        if (card != null)
            element.HoldEvent += _ => OnHeldCard(card);
        if (GetDisplayLevel(card) == CardBoxDisableLevel.Enabled)
        {
            element.ClickEvent += _ => OnClickedCard(card);
            return;
        }
        picture.SetColor(UIUtils.DISABLED_COLOR);
        if (State.GetReason is { } getReason)
            element.ClickEvent += _ => new NotificationLabelUIAction(getReason(card!), UIUtils.WARNING_COLOR).Perform();
    }
}
