using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a sentence of a guide. It either waits for a tap, or stays visible while the player does what it asks for. Only one sentence of the second
/// kind is open at a time.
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

    /// <summary>Closes the sentence that is visible while the player acts.</summary>
    public static void ForceClose()
    {
        var navigation = CurrentState.Instance;
        CurrentState.Instance = null;
        navigation?.Close();
    }

    /// <summary>Shows an arrow at an object while the sentence is open. Does nothing if there is no object with this name.</summary>
    /// <param name="forceDirection">Null for the side with the most room.</param>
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

    /// <summary>Number of the sentence's characters that the log contains.</summary>
    private const int LogTextLength = 8;

    /// <summary>Opacity of the shade that darkens the screen behind the sentence.</summary>
    private const float ModalAlpha = 0.5f;

    /// <summary>Position of the text on the home screen and similar displays, relative to the upper edge of the screen.</summary>
    private const float TopOffset = -118;

    /// <summary>Position of the text during a battle: below the clock and the stars.</summary>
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

    /// <summary>The view's name in the log, which contains the beginning of the sentence.</summary>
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
        // Moved up, because screens such as the home screen have their buttons at the bottom, where the sentence usually is.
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
