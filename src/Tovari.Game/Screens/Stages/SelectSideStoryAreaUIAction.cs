using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the player select a character who has a side story.</summary>
public class SelectSideStoryAreaUIAction : InventoryUIAction<SelectSideStoryAreaUIView, Card>
{
    private readonly Action<Card> selectedCallback;

    /// <param name="selectedCallback">Called when a card is tapped; null to open the character's stages.</param>
    public SelectSideStoryAreaUIAction(InventoryState<Card> stat, Action<Card>? selectedCallback = null) : base(stat)
    {
        this.selectedCallback = selectedCallback ?? DefaultSelectedAction;
        View.LeadsToBattles = selectedCallback == null;
        OnClick("OrderButton", () => View.CardBoxSubview!.Reorder(showDialog: true));
    }

    /// <summary>Opens the list of characters with side stories.</summary>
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
/// Shows one card for each character with a side story: the card for the latest open stage, or the first card, darkened, if the player has never had
/// the character.
/// </summary>
public class SelectSideStoryAreaUIView : CardBoxUIView, CardBoxSubview.ICustomNewRibbon
{
    private bool isBack;

    /// <summary>Whether a tap leads to battles. Then only stages that the player can probably win count as new.</summary>
    public bool LeadsToBattles { get; set; } = true;

    protected override string ScrollTemplate => GUITemplatePaths.SIDE_STORY_SCROLL;

    private static IEnumerable<Card> CharacterCards
    {
        get
        {
            var obtainedTypeIds = Player.Instance!.GotCardTypeIdList;
            // Skips the card types that the player has had, except the one for the latest open stage. DistinctBy then takes the first remaining type
            // of each character.
            return CardTypeExtension.GetReleasedCardTypes(TimeService.GetCurrentServerTime())
                .Where(type => SideStoryData.HasSideStory(type) && (!obtainedTypeIds.Contains(type.Id) || type.Id == GetReachedTypeId(type, obtainedTypeIds)))
                .DistinctBy(static type => type.FirstCardTypeId())
                .Select(static type => Card.CreateByLevel(Player.Instance.Id, type.Id, type, 0, 0));
        }
    }

    /// <summary>Returns whether the character's latest open stage counts as new. See <see cref="LeadsToBattles"/>.</summary>
    bool CardBoxSubview.ICustomNewRibbon.IsActiveNewRibbon(Card card)
        => GetDisplayLevel(card) == CardBoxDisableLevel.Enabled && GetOpenStages(card.Type, Player.GotCardTypeIdList) is [.., var last]
            && (LeadsToBattles ? SideStageAdvice.GetWinnableStageIds(Player) : Player.NotPlaySideStageIdList).Contains(last.id);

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

    /// <summary>Replaces the usual name of the sort key, "No", because it looks like a refusal on a button.</summary>
    protected override string GetSortName(CardBoxSubview.SortType type) => type == CardBoxSubview.SortType.CardId ? "番号順" : base.GetSortName(type);

    protected override void Initialize()
    {
        CardBoxType = CardBoxType.SideStory;
        TemplatePathList.Add(GUITemplatePaths.SIDESTORY_SELECT_MENU);
        Properties.Add(Text("LongPressLabel", UIStrings.Get("CHARACTER_LONGPRESS_INSTRUCTION")));
    }

    protected override void CreateSubview()
        => CreateSubview(CharacterCards, CardBoxSubview.SortType.CardId, new ObtainedFirstSorter(this));

    protected override void OnBack()
    {
        base.OnBack();
        isBack = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BeforeBattleUIView.RebuildHomeIfNeeded(isBack);
    }

    /// <summary>Returns the id of the card type for the latest open stage. The ids of a character's card types are consecutive.</summary>
    private static int GetReachedTypeId(CardType type, List<int> obtainedTypeIds)
        => type.FirstCardTypeId() + (GetOpenStages(type, obtainedTypeIds) is [.., var last] ? last.subId : 0);

    private static List<CampaignData.Stage> GetOpenStages(CardType type, List<int> obtainedTypeIds)
        => Player.Instance!.StageResults.GetUnlockStageListForSideStoryStage(SideStoryData.GetAreaOf(type)!, obtainedTypeIds);

    /// <summary>Moves the characters whom the player has never had to the end, regardless of the selected sort key.</summary>
    private sealed class ObtainedFirstSorter(SelectSideStoryAreaUIView view) : CardBoxSorter(view.Player, true, view.Team, null)
    {
        public override void Sort(List<Card> cards, CardBoxSubview.SortType sortType, SortOrderType orderType)
        {
            base.Sort(cards, sortType, orderType);
            var sorted = cards.OrderBy(card => view.GetDisplayLevel(card) != CardBoxDisableLevel.Enabled).ToList();
            cards.Clear();
            cards.AddRange(sorted);
        }

        /// <summary>Returns the player's strongest card of the character, because the listed card always has level 1.</summary>
        protected override Card GetCardWithValues(Card card)
            => view.Player.Cards.Where(own => own.Type.FirstCardTypeId() == card.Type.FirstCardTypeId()).MaxBy(static own => own.Strength) ?? card;
    }
}
