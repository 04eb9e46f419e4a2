using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses among the characters that have a story of their own.</summary>
public class SelectSideStoryAreaUIAction : InventoryUIAction<SelectSideStoryAreaUIView, Card>
{
    private readonly Action<Card> selectedCallback;

    /// <param name="selectedCallback">What a touch on a card does; without it the card's stages open.</param>
    public SelectSideStoryAreaUIAction(InventoryState<Card> stat, Action<Card>? selectedCallback = null) : base(stat)
    {
        this.selectedCallback = selectedCallback ?? DefaultSelectedAction;
        View.LeadsToBattles = selectedCallback == null;
        OnClick("OrderButton", () => View.CardBoxSubview!.Reorder(showDialog: true));
    }

    /// <summary>As all ways to the side stories open it.</summary>
    public static void Open(SceneObject? sender = null) => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(
        () => new SelectSideStoryAreaUIAction(CardBoxUIAction.SelectSideStoryAreaState()).Perform(sender));

    protected override void OnClickCardBoxElement(VKUIElementComponent component)
    {
        if (!Player.TutorialData.IsNotOver && View.Subview!.GetCardBoxElementBy(component.Index) is { } card)
            selectedCallback(card);
    }

    protected override void OnHoldCardBoxElement(VKUIElementComponent component)
    {
    }

    private void DefaultSelectedAction(Card card)
    {
        if (View.GetDisplayLevel(card) != CardBoxDisableLevel.Enabled)
            return;
        GameLogicComponent.GuaranteeCampaignDataAndExecute(() =>
        {
            var area = SideStoryData.GetAreaOf(card.Type)!;
            new SelectSideStoryStageUIAction(area, Player.GotCardTypeIdList, null).Perform(View.RootObject);
        });
    }
}

/// <summary>
/// One card for each character with a story: the one that the story has come to, or the first one in grey while the player has
/// never had the character.
/// </summary>
public class SelectSideStoryAreaUIView : CardBoxUIView, CardBoxSubview.ICustomNewRibbon
{
    private bool isBack;

    /// <summary>Nobody is invited to battles that he can't win yet. For anything else his strength doesn't matter.</summary>
    public bool LeadsToBattles { get; set; } = true;

    protected override string ScrollTemplate => GUITemplatePaths.SIDE_STORY_SCROLL;

    private static IEnumerable<Card> Characters
    {
        get
        {
            var got = Player.Instance!.GotCardTypeIdList;
            return CardTypeExtension.GetReleasedCardTypes(TimeService.GetCurrentServerTime())
                .Where(type => SideStoryData.HasSideStory(type) && (!got.Contains(type.Id) || type.Id == GetReachedTypeId(type, got)))
                .DistinctBy(static type => type.FirstCardTypeId())
                .Select(static type => Card.CreateByLevel(Player.Instance.Id, type.Id, type, 0, 0));
        }
    }

    /// <summary>The latest stage that the character's cards opened waits to be played.</summary>
    bool CardBoxSubview.ICustomNewRibbon.IsActiveNewRibbon(Card card)
        => GetDisplayLevel(card) == CardBoxDisableLevel.Enabled && GetOpenStages(card.Type, Player.GotCardTypeIdList) is [.., var last]
            && (LeadsToBattles ? SideStageAdvice.GetWorthwhile(Player) : Player.NotPlaySideStageIdList).Contains(last.id);

    public override void SetState(InventoryState<Card> stat, bool isMultiSelect)
    {
        base.SetState(stat, isMultiSelect);
        WindowTitle = "外伝";
        DefaultLabelFunc = static _ => "sidestory";
    }

    public override CardBoxDisableLevel GetDisplayLevel(Card? elem)
        => Player.GotCardTypeIdList.Exists(id => Master<CardType>.Get(id).FirstCardTypeId() == elem!.Type.FirstCardTypeId())
            ? CardBoxDisableLevel.Enabled
            : CardBoxDisableLevel.DisplayDisabled;

    /// <summary>Alone on a button, "No" reads as a refusal.</summary>
    protected override string GetSortName(CardBoxSubview.SortType type) => type == CardBoxSubview.SortType.CardId ? "番号順" : base.GetSortName(type);

    protected override void Initialize()
    {
        CardBoxType = CardBoxType.SideStory;
        TemplatePathList.Add(GUITemplatePaths.SIDESTORY_SELECT_MENU);
        Properties.Add(Text("LongPressLabel", UIStrings.Get("CHARACTER_LONGPRESS_INSTRUCTION")));
    }

    protected override void CreateSubview()
        => CreateSubview(Characters, CardBoxSubview.SortType.CardId, new OpenFirstSorter(this));

    protected override void OnBack()
    {
        base.OnBack();
        isBack = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BeforeBattleUIView.RebuildHome(isBack);
    }

    /// <summary>A character's card types follow each other, as the stages of the story do.</summary>
    private static int GetReachedTypeId(CardType type, List<int> got)
        => type.FirstCardTypeId() + (GetOpenStages(type, got) is [.., var last] ? last.subId : 0);

    private static List<CampaignData.Stage> GetOpenStages(CardType type, List<int> got)
        => Player.Instance!.StageResults.GetUnlockStageListForSideStoryStage(SideStoryData.GetAreaOf(type)!, got);

    /// <summary>Whose story is closed stands behind all others, whatever the player sorts by.</summary>
    private sealed class OpenFirstSorter(SelectSideStoryAreaUIView view) : CardBoxSorter(view.Player, true, view.Team, null)
    {
        public override void Sort(List<Card> cards, CardBoxSubview.SortType sortType, SortOrderType orderType)
        {
            base.Sort(cards, sortType, orderType);
            var sorted = cards.OrderBy(card => view.GetDisplayLevel(card) != CardBoxDisableLevel.Enabled).ToList();
            cards.Clear();
            cards.AddRange(sorted);
        }
    }
}
