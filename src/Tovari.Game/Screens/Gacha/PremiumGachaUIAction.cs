using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the available gachas, one per page, and draws cards. Needs a server.</summary>
public partial class PremiumGachaUIAction : GUISharedViewAction<PremiumGachaUIView>
{
    private readonly int firstViewBaseId;

    /// <param name="firstViewBaseId">Id of the gacha to show first; −1 for the most important one.</param>
    /// <param name="firstViewBannerNumber">Number of the banner that the player has tapped, for the log; −1 for none.</param>
    public PremiumGachaUIAction(int firstViewBaseId, int firstViewBannerNumber)
    {
        this.firstViewBaseId = firstViewBaseId;
        View.LogOption = $"BaseId={firstViewBaseId},BannerNumber={firstViewBannerNumber}";
    }

    /// <summary>The cached lineup itself, not a copy, so that changes are still there when the screen opens again.</summary>
    public GachaLineup? Lineup { get; private set; }

    /// <summary>The gachas in the order of the pages.</summary>
    public List<GachaBaseSetting> BaseSettings { get; private set; } = [];

    [UIAction(UIActionType.GachaMenuUIAction, AllowedInNewsPages = true)]
    public static GUIController Create() => new PremiumGachaUIAction(-1, -1);

    /// <summary>Sets the click handlers of the draw buttons, and enables only those of draws that are available now.</summary>
    public void UpdateButtons() => UpdateProperties(BaseSettings.SelectMany(gacha => gacha.PriceSettings.Values.Select(step => new GUIControllerInfo
    {
        Name = PremiumGachaScrollItemComponent.GetButtonName(gacha, step),
        ClickEvent = _ => OnClickedPlayButton(gacha, step),
        Enabled = new GachaPlayableChecker(gacha, step).CanVisiblePlay,
    })));

    public void OnPressedArrowLoop(int indexDiff)
    {
        var target = View.Subview!.LastUpdatedIndex + indexDiff;
        View.Subview.ForceCenter((target + BaseSettings.Count) % BaseSettings.Count, indexDiff);
    }

    public void OnClickedDetailsButton()
    {
        if (!View.Subview!.IsScrolling)
            new PremiumGachaDetailsUIAction(BaseSettings[View.Subview.LastUpdatedIndex]).Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        View.Create();
        GachaCache.Instance.GetLineup(Initialize);
    }

    private void Initialize(GachaLineup lineup)
    {
        // The screen may have been closed before the server answered.
        if (!View.RootObject.Exists())
            return;
        (Lineup, BaseSettings) = (lineup, lineup.GetBaseSettingsByPriority());
        var first = BaseSettings.FindIndex(gacha => gacha.Id == firstViewBaseId);
        View.Initialize(this, first is >= 0 and < GachaLineup.MAX_SIMULTANEOUS_GACHA_COUNT ? first : 0);
        if (BaseSettings.Count == 0)
            return;
        UpdateProperties(
        [
            Button(PremiumGachaScrollItemComponent.DETAILS_BUTTON_NAME, OnClickedDetailsButton),
            new GUIControllerInfo { Name = "RightArrowButton", Visible = BaseSettings.Count > 1, ClickEvent = _ => OnPressedArrowLoop(1) },
            new GUIControllerInfo { Name = "LeftArrowButton", Visible = BaseSettings.Count > 1, ClickEvent = _ => OnPressedArrowLoop(-1) },
        ]);
        UpdateButtons();
    }
}

public class PremiumGachaUIView : GUIStackableView
{
    private PremiumGachaUIAction? action;
    private BubbleScrollBarComponent? bubbleScrollBar;

    public PremiumGachaUIView()
    {
        WindowTitle = UIStrings.Get("GACHA");
        TemplatePathList.Add(GUITemplatePaths.PREMIUM_GACHA_MENU);
    }

    public PremiumGachaScrollSubview? Subview { get; private set; }

    private PrioritizedResources Gems => Player.Resources.Gems!;

    /// <param name="firstIndex">Index of the page to show first.</param>
    public void Initialize(PremiumGachaUIAction action, int firstIndex)
    {
        this.action = action;
        UpdateProperty(Visible("EmptyLabel", action.BaseSettings.Count == 0));
        if (action.BaseSettings.Count == 0)
            return;
        Subview = new PremiumGachaScrollSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, action.BaseSettings) { InitialIndex = firstIndex };
        Subview.ViewUpdateEvent += UpdateView;
        Subview.Create();
        bubbleScrollBar = FirstordefaultComponent<BubbleScrollBarComponent>();
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = 1;
        timer.IntervalEvent += _ => ShowRemainingTime();
        timer.Activate();
        UpdateView(Subview.LastUpdatedIndex);
    }

    /// <summary>Shows the information about the gacha on the visible page.</summary>
    public void UpdateView(int index)
    {
        var gacha = action!.BaseSettings[index];
        var step = gacha.PriceSettings.Values.First();
        UpdateProperties(
        [
            Visible("GemsInfo", !step.IsFree),
            Visible("TimeInfo", step.IsLimitedStartedHours),
        ]);
        ShowRemainingTime();
        bubbleScrollBar?.UpdateBubbleSprites(action.BaseSettings.Count, index, isRegularInterval: false);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Gems.AddValueChangeObserver(ShowGems);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        ShowGems(Gems);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Gems.RemoveValueChangeObserver(ShowGems);
    }

    /// <summary>Updates the label with the time for which a gacha for new players remains available. The label is hidden for other gachas.</summary>
    private void ShowRemainingTime()
    {
        var gacha = action!.BaseSettings[Subview!.LastUpdatedIndex];
        var remainingTime = new GachaPlayableChecker(gacha, gacha.PriceSettings.Values.First()).RemainingTimeAtLimitedStartedHours;
        UpdateProperty(Text("GachaTimeLabel", UIUtils.RemainingTime(remainingTime, isDaysConvertHours: true)));
    }

    private void ShowGems(BaseResource gems) => UpdateProperties(
    [
        Text("PurchaseGemsLabel", UIUtils.ToAmount(Gems.PurchaseAmount)),
        Text("FreeGemsLabel", UIUtils.ToAmount(Gems.FreeAmount)),
    ]);
}
