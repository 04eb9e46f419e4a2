using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a sentence of the tutorial or of a stage's explanation. The sentence either waits for a tap, or stays visible while the player does what it
/// asks for. Only one sentence of the second kind is open at a time.
/// </summary>
public class NavigationUIAction : GUISharedViewAction<NavigationUIView>
{
    private readonly Action? callback;
    private SceneObject? target;
    private TutorialArrowComponent? arrowComp;

    /// <param name="callback">Called after the tap, or when the sentence is shown if it doesn't wait for one.</param>
    public NavigationUIAction(NavigationTextInfo info, Action? callback)
    {
        this.callback = callback;
        View.SetTextInfo(info, NavigationTexts.Instance.GetImageFileName(info));
        // The view may also be closed by other code, for example when the home screen opens.
        View.CloseObservers += RemoveArrow;
        if (info.BlockInput)
        {
            Properties.Add(new GUIControllerInfo { Name = "ScreenButton", ClickEvent = _ => OnTap(), EnabledSE = false });
            return;
        }
        Properties.Add(new GUIControllerInfo { Name = "ScreenButton", Enabled = false });
        ForceClose();
        CurrentState.Instance = this;
    }

    public NavigationUIAction(int navigationId, Action? callback) : this(NavigationTexts.Instance.GetTextInfo(navigationId), callback)
    {
    }

    /// <summary>Whether the tap that closed the sentence hit the object that the arrow pointed at.</summary>
    public bool IsTargetTapped { get; private set; }

    private static NavigationState CurrentState => World.Current.State<NavigationState>();

    /// <summary>Closes the sentence that stays visible without waiting for a tap, if there is one.</summary>
    public static void ForceClose()
    {
        var navigation = CurrentState.Instance;
        CurrentState.Instance = null;
        navigation?.Close();
    }

    /// <summary>Shows an arrow at an object until the sentence closes. Does nothing if no active object has this name.</summary>
    /// <param name="forceDirection">The direction in which the arrow points; null to place it on the side with the most room.</param>
    public NavigationUIAction SetArrow(string objectName, Direction4? forceDirection = null)
    {
        target = Scene.Find(objectName);
        if (target != null)
            arrowComp = GUIViewUtils.CreateArrow(target, isSmallArrow: false, forceDirection);
        return this;
    }

    public void ChangeVisibility(bool visible)
    {
        if (visible)
            Show();
        else
            Hide();
        if (arrowComp.Exists())
            arrowComp.SceneObject.SetActive(visible);
    }

    public override void Close()
    {
        base.Close();
        RemoveArrow();
        if (CurrentState.Instance == this)
            CurrentState.Instance = null;
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Initialize();
        View.Create();
        GUIViewNGUI.SetDepth(View.RootObject, 1);
        View.SetSortingOrder(0);
        if (View.TextInfo.BlockInput)
        {
            var screen = View.RootObject!.GetComponentInNamedChild<VKUIElementComponentNGUI>("ScreenButton")!;
            screen.AdvancesTextOnTap = screen.AllowsRepeatedClicks = true;
            return;
        }
        Scene.DestroyNow(View.RootObject!.GetComponentInNamedChild<BoxCollider>("ScreenButton")?.SceneObject);
        callback?.Invoke();
    }

    private void RemoveArrow()
    {
        if (arrowComp.Exists())
            Scene.Destroy(arrowComp.SceneObject);
        arrowComp = null;
    }

    private void OnTap()
    {
        SoundManager.PlayCommonSE(SEClips.Touch);
        var touch = InterfaceTouch.Current;
        IsTargetTapped = target.Exists() && touch.Camera.Exists()
            && target.GetComponentInChildren<BoxCollider>()?.TryHit(touch.Camera.GetScreenRay(touch.Position), out _) == true;
        Close();
        callback?.Invoke();
    }

    private class NavigationState
    {
        public NavigationUIAction? Instance { get; set; }
    }
}

public class NavigationUIView : GUISafeFixedView
{
    public const string IMAGE_ROOT_PATH = "Stories/Texture/Character/";

    /// <summary>Maximum number of the sentence's characters in the log.</summary>
    private const int LogTextLength = 8;

    /// <summary>Opacity of the shade that darkens the screen behind the sentence.</summary>
    private const float ModalAlpha = 0.5f;

    /// <summary>Vertical position of the text over a <see cref="GUIFixedView"/> such as the home screen, relative to the upper edge.</summary>
    private const float TopOffset = -118;

    /// <summary>Vertical position of the text over the battle screen: below the clock and the stars.</summary>
    private const float TopOffsetInBattle = -206;

    public enum ViewPosition
    {
        LEFT,
        RIGHT,

        /// <summary>With a portrait and the speaker's name.</summary>
        CHARA,
    }

    public NavigationUIView() => Properties.Add(Text("NavigationLabel", ""));

    public NavigationTextInfo TextInfo { get; set; }

    /// <summary>File name of the portrait, or empty if there is none.</summary>
    public string ImagePath { get; set; } = "";

    /// <summary>The view's name in the log, followed by the beginning of the sentence.</summary>
    protected override string BaseLogName
    {
        get
        {
            var text = TextInfo.Text.Replace("\n", "");
            return $"{base.BaseLogName},{text[..Math.Min(text.Length, LogTextLength)]}...";
        }
    }

    public void SetTextInfo(NavigationTextInfo textInfo, string imagePath) => (TextInfo, ImagePath) = (textInfo, imagePath);

    /// <summary>Selects the template.</summary>
    public void Initialize() => TemplatePathList.Add(TextInfo.Position switch
    {
        ViewPosition.RIGHT => GUITemplatePaths.TUTORIAL_NAVI_RIGHT_UI,
        ViewPosition.CHARA => GUITemplatePaths.TUTORIAL_NAVI_CHARA_UI,
        _ => GUITemplatePaths.TUTORIAL_NAVI_LEFT_UI,
    });

    protected override void OnCreated()
    {
        base.OnCreated();
        TouchSystem.Lock(this);
        UpdateProperties(
        [
            Text("NavigationLabel", TextInfo.Text),
            Visible("TapArrow", TextInfo.BlockInput),
            Visible("ModalSprite", TextInfo.DarkenBackScreen),
        ]);
        if (TextInfo.Position == ViewPosition.CHARA)
            ShowSpeaker();
        if (TextInfo.DarkenBackScreen && RootObject!.GetComponentInNamedChild<SpriteWidget>("ModalSprite", includeInactive: true) is { } shade)
            shade.Alpha = ModalAlpha;
        // Moved from the bottom to the top, because the home screen has its buttons at the bottom, and the battle screen its cards.
        if (ExistsByType<GUIFixedSubView>())
            MoveUp(TopOffsetInBattle);
        else if (ExistsByType<GUIFixedView>())
            MoveUp(TopOffset);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        TouchSystem.Unlock(this);
    }

    /// <param name="offset">Position relative to the upper edge of the screen. Negative values are below it.</param>
    private void MoveUp(float offset)
    {
        var anchor = RootObject!.FindInChildren("Speech")!.GetComponent<SideAnchor>()!;
        (anchor.Side, anchor.Offset) = (Pivot.Top, new(anchor.Offset.X, offset));
    }

    private void ShowSpeaker()
    {
        UpdateProperty(Text("NameLabel", TextInfo.Name ?? ""));
        if (ImagePath.Length > 0)
            UpdateProperty(Picture("CharactorTexture", Resources2.Load<Texture>(IMAGE_ROOT_PATH + ImagePath, allowNull: true)));
    }
}
