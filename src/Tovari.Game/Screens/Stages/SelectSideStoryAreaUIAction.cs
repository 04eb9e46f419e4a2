using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses among the characters that have a story of their own.</summary>
public class SelectSideStoryAreaUIAction : GUISharedViewAction<SelectSideStoryAreaUIView>
{
    /// <param name="selectedCallback">What a touch on a card does; without it the card's stages open.</param>
    public SelectSideStoryAreaUIAction(InventoryState<Card> stat, Action<Card>? selectedCallback = null)
    {
        View.State = stat;
        View.SelectedCallback = selectedCallback ?? DefaultSelectedAction;
        Properties.Add(new GUIControllerInfo { Name = "OrderButton", ClickEvent = _ => View.SortByNext() });
    }

    /// <summary>As all ways to the side stories open it.</summary>
    public static void Open(SceneObject? sender = null) => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(
        () => new SelectSideStoryAreaUIAction(CardBoxUIAction.SelectSideStoryAreaState()).Perform(sender));

    protected override void OnPerform(SceneObject? sender) => View.Create();

    private void DefaultSelectedAction(Card card) => GameLogicComponent!.GuaranteeCampaignDataAndExecute(() =>
    {
        var area = SideStoryData.GetAreaOf(card.Type)!;
        new SelectSideStoryStageUIAction(area, Player.Instance!.GotCardTypeIdList, null).Perform(View.RootObject);
    });
}

/// <summary>
/// One card for each character with a story: the one that the story has come to, or the first one in grey while the player has
/// never had the character.
/// </summary>
public class SelectSideStoryAreaUIView : CardBoxUIView
{
    private bool isBack;

    public SelectSideStoryAreaUIView()
    {
        TemplatePathList.Clear();
        TemplatePathList.Add(GUITemplatePaths.SIDESTORY_SELECT_MENU);
        WindowTitle = "外伝";
        SortById();
    }

    public Action<Card> SelectedCallback { get; set; } = null!;

    protected override IEnumerable<Card> Cards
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
    public static bool IsActiveNewRibbon(CardType type)
        => GetOpenStages(type, Player.Instance!.GotCardTypeIdList) is [.., var last] && Player.Instance.NotPlaySideStageIdList.Contains(last.id);

    protected override CardBoxDisableLevel GetDisplayLevel(Card? card)
        => Player.Instance!.GotCardTypeIdList.Exists(id => Master<CardType>.Get(id).FirstCardTypeId() == card!.Type.FirstCardTypeId())
            ? CardBoxDisableLevel.Enabled
            : CardBoxDisableLevel.DisplayDisabled;

    protected override void ShowCard(TeamEditScrollItemComponent item, Card? card)
    {
        var area = SideStoryData.GetAreaOf(card!.Type)!;
        var stars = Player.Instance!.StageResults.GetAreaStars(SideStoryData.Instance, area.AreaId);
        item.InitializeStory(card.Type, $"{stars}/{area.GetMaxStars()}", IsActiveNewRibbon(card.Type));
    }

    protected override void OnClickedCard(Card? card) => SelectedCallback(card!);

    protected override void OnHeldCard(Card card)
    {
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        ShowCards();
    }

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
}
