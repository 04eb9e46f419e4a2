using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets other classes close the menu of the home screen or update its buttons.</summary>
public class BuildSubMenuManager
{
    public static BuildSubMenuManager Instance => World.Current.State<BuildSubMenuManager>();

    public event Action? OnClose;

    public event Action? OnReCheck;

    public void CloseSubMenu() => OnClose?.Invoke();

    public void ReCheck() => OnReCheck?.Invoke();
}

/// <summary>A menu that slides in and out. Escape closes it. Some buttons are visible only while there are statues in the storage.</summary>
public class BuildSubMenuComponent : Component, IBackHandler
{
    private const float TWEEN_DURATION = 0.3f;

    /// <summary>How far to the right a button appears when it slides in, and disappears when it slides out.</summary>
    private const float SlideDistance = 100;

    private SpriteWidget? openSprite;
    private SpriteWidget? closeSprite;

    /// <summary>Whether the optional buttons are hidden.</summary>
    private bool onlyOptional;
    private bool isHide = true;
    private bool isFrozen;

    /// <summary>The object that slides, with all buttons except <see cref="toggleButton"/>.</summary>
    [TemplateField] public SceneObject tweenTarget;
    [TemplateField] public VKUIButtonComponent? toggleButton;
    [TemplateField] public Vector3 basePosition;
    [TemplateField] public Vector3 hidePosition;

    /// <summary>The sliding buttons, in the order of <see cref="buttonPosAll"/>.</summary>
    [TemplateField] public SceneObject[] allButtons = [];

    /// <summary>The buttons that are hidden while the storage is empty. They must not include the first button of <see cref="allButtons"/>.</summary>
    [TemplateField] public SceneObject[] optionalButtons = [];
    [TemplateField] public Vector2[] buttonPosAll = [];
    [TemplateField] private Vector2[] buttonPosNoOptional = [];

    bool IBackHandler.OnBack()
    {
        if (isHide || Loader.IsLoading || !tweenTarget.ActiveInHierarchy)
            return false;
        Toggle(toggleButton!);
        return true;
    }

    /// <summary>Closes the menu without an animation.</summary>
    public void ForcedClose()
    {
        isHide = true;
        TweenPosition.Begin(tweenTarget, 0, hidePosition);
        UpdateToggleButton();
    }

    public void CheckConditions() => SetPositions(force: false, instant: false);

    public void SetPositions(bool force, bool instant)
    {
        var empty = Player.Instance!.StorageData.IsEmpty;
        if (!force && empty == onlyOptional)
            return;
        onlyOptional = empty;
        isFrozen = !instant && optionalButtons.Length > 0;
        var visibleIndex = 0;
        for (var i = 0; i < allButtons.Length; i++)
        {
            var isOptional = optionalButtons.Contains(allButtons[i]);
            if (!empty)
                ShowButton(allButtons[i].Transform, buttonPosAll[i], isOptional, instant);
            else if (isOptional)
                HideButton(allButtons[i].Transform, buttonPosNoOptional[visibleIndex - 1], instant);
            else
                ShowButton(allButtons[i].Transform, buttonPosNoOptional[visibleIndex++] with { X = allButtons[i].Transform.LocalPosition.X }, false, instant);
        }
    }

    protected override void OnCreate()
    {
        openSprite = this.GetComponentInNamedChild<SpriteWidget>("BackGroundOpen", includeInactive: true);
        closeSprite = this.GetComponentInNamedChild<SpriteWidget>("BackGroundClose", includeInactive: true);
        tweenTarget.Transform.LocalPosition = hidePosition;
        UpdateToggleButton();
    }

    protected override void OnStart()
    {
        toggleButton!.ClickEvent += OnClick;
        toggleButton.DragEvent += Toggle;
        // The animation isn't needed, because this component changes the button's picture.
        toggleButton.DisableButtonAnimation();
        BuildSubMenuManager.Instance.OnReCheck += CheckConditions;
        BuildSubMenuManager.Instance.OnClose += ForcedClose;
        World.Module<BackKey>().Add(this);
    }

    protected override void OnDestroy()
    {
        if (toggleButton.Exists())
        {
            toggleButton.ClickEvent -= OnClick;
            toggleButton.DragEvent -= Toggle;
        }
        BuildSubMenuManager.Instance.OnReCheck -= CheckConditions;
        BuildSubMenuManager.Instance.OnClose -= ForcedClose;
        World.Module<BackKey>().Remove(this);
    }

    /// <summary>Ignores the tap at the end of a drag, because the drag has already toggled the menu.</summary>
    private void OnClick(VKUIElementComponent button)
    {
        if (InterfaceTouch.Current is not { IsDown: true, IsDrag: true })
            Toggle(button);
    }

    private void Toggle(VKUIElementComponent button)
    {
        if (!tweenTarget.ActiveInHierarchy || isFrozen)
            return;
        // Before the menu opens, shows the buttons that fit the current contents of the storage.
        if (isHide)
            SetPositions(force: true, instant: true);
        isHide = !isHide;
        toggleButton!.touchSE = isHide ? SEClips.Touch : SEClips.Cancel;
        Slide(tweenTarget.Transform, isHide ? hidePosition : basePosition, Ease.CubicInOut, UpdateToggleButton);
    }

    private void UpdateToggleButton()
    {
        openSprite?.SceneObject.SetActive(isHide);
        closeSprite?.SceneObject.SetActive(!isHide);
        toggleButton!.touchSE = isHide ? SEClips.Touch : SEClips.Cancel;
    }

    /// <param name="slidesIn">Whether the button comes in from the right; otherwise, it slides from its current position.</param>
    private void ShowButton(Transform button, Vector2 position, bool slidesIn, bool instant)
    {
        var target = new Vector3(position, button.LocalPosition.Z);
        button.SceneObject.SetActive(true);
        if (instant)
            button.LocalPosition = target;
        else if (slidesIn)
        {
            button.LocalPosition = target with { X = position.X + SlideDistance };
            Slide(button, target, Ease.SineOut, () => isFrozen = false);
        }
        else
            Slide(button, target, Ease.SineInOut, null);
    }

    private void HideButton(Transform button, Vector2 position, bool instant)
    {
        if (instant)
        {
            button.SceneObject.SetActive(false);
            return;
        }
        Slide(button, button.LocalPosition with { X = position.X + SlideDistance }, Ease.SineOut, () =>
        {
            isFrozen = false;
            button.SceneObject.SetActive(false);
        });
    }

    private static void Slide(Transform target, Vector3 position, Ease ease, Action? onFinished)
    {
        var tween = TweenPosition.Begin(target.SceneObject, TWEEN_DURATION, position);
        tween.Ease = ease;
        tween.ClearFinishedHandlers();
        if (onFinished != null)
            tween.Finished += onFinished;
    }
}
