using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the banners of the home screen in a loop. Slides to the next one automatically, unless the player is holding one.</summary>
public class AppealBannerButtonComponent : UniqueMonoBehaviour
{
    private const float SLIDE_WAIT_TIME = 5;

    private readonly List<SceneObject> banners = [];
    private AppealBannerManager? manager;
    private int currentIndex;
    private VKUITimerComponent? timer;

    [TemplateField] private Grid grid;
    [TemplateField] private WrapContent wrapper;
    [TemplateField] private CenterOnChild centerOnChild;
    [TemplateField] private BubbleScrollBarComponent bubbleScrollBar;
    [TemplateField] private bool enableBubble = true;

    public BuildMainUIView? View { get; set; }

    /// <summary>Searches for the current banners, and shows them if they differ from the visible ones.</summary>
    public void Show() => AppealBannerManager.Create(
        created =>
        {
            // The player may have left his base meanwhile.
            if (!this.Exists())
                return;
            manager = created;
            CreateBanners();
        },
        manager);

    public void Hide()
    {
        SceneObject.SetActive(false);
        AppealBannerManager.Cancel();
        Clear();
    }

    public void SlideNext() => SlideTo(currentIndex + 1);

    public void SlideTo(int index)
    {
        if (banners.Count > 1)
            centerOnChild.CenterOn(banners[MathUtils.ClampIndex(banners.Count, index)]);
    }

    public void StartTimer()
    {
        if (banners.Count > 1)
            timer!.ChangeInvokeByDelay(SLIDE_WAIT_TIME);
    }

    public void StopTimer()
    {
        if (timer.Exists())
            timer.Deactivate();
    }

    /// <summary>Doesn't cancel the search for banners, because the running search may already belong to the next home screen.</summary>
    protected override void OnDestroy()
    {
        Clear();
        base.OnDestroy();
    }

    private void Clear()
    {
        manager?.Destroy();
        manager = null;
    }

    /// <summary>Creates all banners in one frame. Otherwise, the list would be empty for some frames.</summary>
    private void CreateBanners()
    {
        wrapper.Enabled = false;
        centerOnChild.Centering -= OnCenter;
        StopTimer();
        banners.ForEach(Scene.Destroy);
        banners.Clear();
        var template = Resources2.LoadPrefab(GUITemplatePaths.APPEAL_BANNER_SCROLL_ITEM, allowNull: false)!;
        foreach (var target in manager!.AppealTargets)
            banners.Add(CreateBanner(target, template));
        View!.RefreshCaches();

        // An empty list would still block taps on the base behind it.
        SceneObject.SetActive(manager!.IsVisible);
        if (!manager.IsVisible)
            return;

        grid.Reposition();
        centerOnChild.Centering += OnCenter;
        wrapper.Enabled = true;
        wrapper.SortAndPlace();
        currentIndex = 0;
        CreateTimer();
        UpdateBubble();
        SlideTo(0);
    }

    private SceneObject CreateBanner(AppealBannerTarget target, Template template)
    {
        var banner = View!.AddChild(grid.SceneObject, template);
        banner.GetComponentInChildren<TextureWidget>(includeInactive: true)!.Texture = target.GetTexture();
        banner.GetComponentInChildren<Label>(includeInactive: true)!.Text = target.RequiredCastleLevelText ?? target.Name;
        var button = banner.GetComponentInChildren<VKUIButtonComponent>(includeInactive: true)!;
        // If the castle is too small for the event, the banner looks disabled, but a tap shows the required level.
        (button.IsEnabled, button.CallDisableButtonEvent) = (target.RequiredCastleLevelText == null, true);
        button.ClickEvent += _ => target.OnClicked(View.RootObject);
        button.MouseDownEvent += _ => StopTimer();
        button.MouseUpEvent += _ => StartTimer();
        banner.GetComponentInChildren<BoxCollider>(includeInactive: true)!.Enabled = View.IsActiveBoxCollider;
        return banner;
    }

    private void CreateTimer()
    {
        if (timer.Exists() || banners.Count == 0)
            return;
        timer = SceneObject.GetOrAddComponent<VKUITimerComponent>();
        timer.TimeoutEvent += _ => SlideNext();
    }

    /// <summary>Called before the list moves a banner to the centre.</summary>
    private void OnCenter(SceneObject centered)
    {
        if (banners.IndexOf(centered) is not (>= 0 and var index))
            return;
        currentIndex = index;
        UpdateBubble();
        StartTimer();
    }

    /// <summary>Shows a dot per banner, or none for a single banner.</summary>
    private void UpdateBubble()
    {
        if (enableBubble)
            bubbleScrollBar.UpdateBubbleSprites(banners.Count > 1 ? banners.Count : 0, currentIndex, isRegularInterval: true);
    }
}
