using Tovari.Engine;

namespace Tovari;

/// <summary>The banners of the home screen, which come round again. The next one comes by itself, but not while one is held.</summary>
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

    /// <summary>Looks for what is on now. What shows stays as it is when nothing has changed.</summary>
    public void Show() => AppealBannerManager.Create(
        created =>
        {
            // The town may have been left meanwhile.
            if (!this.Exists())
                return;
            manager = created;
            Generate();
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

    /// <summary>By then the next home screen may be looking for its own.</summary>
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

    /// <summary>All in one frame: the strip would be empty in those between.</summary>
    private void Generate()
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

        // An empty strip would still take the touches for the town behind it.
        SceneObject.SetActive(manager!.IsVisible);
        if (!manager.IsVisible)
            return;

        // A strip that is switched off doesn't move.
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
        banner.GetComponentInChildren<Label>(includeInactive: true)!.Text = target.ClosedText ?? target.Name;
        var button = banner.GetComponentInChildren<VKUIButtonComponent>(includeInactive: true)!;
        (button.IsEnabled, button.CallDisableButtonEvent) = (target.ClosedText == null, true);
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

    /// <summary>The player may have pulled it there.</summary>
    private void OnCenter(SceneObject centered)
    {
        if (banners.IndexOf(centered) is not (>= 0 and var index))
            return;
        currentIndex = index;
        UpdateBubble();
        StartTimer();
    }

    /// <summary>A single banner needs no dots.</summary>
    private void UpdateBubble()
    {
        if (enableBubble)
            bubbleScrollBar.UpdateBubbleSprites(banners.Count > 1 ? banners.Count : 0, currentIndex, isRegularInterval: true);
    }
}
