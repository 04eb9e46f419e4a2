using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The standard button of the interface. Shows by colour and animation whether it is pressed or disabled, and plays a sound when clicked.
/// </summary>
public class VKUIButtonComponent : VKUIBaseButtonComponent
{
    public const string PressClip = "UIButton_Press";
    public const string ReleaseClip = "UIButton_Release";

    /// <summary>
    /// Enlarges the touch area of a pressed button. Without this margin, a finger near the edge would no longer touch the button, because it shrinks
    /// when pressed, mostly in height.
    /// </summary>
    private static readonly Vector3 PressedMargin = new(0.03f, 0.1f, 0);

    /// <summary>Shows a picture instead of the text. <see cref="Text"/> is then the name of this picture.</summary>
    [TemplateField] private SpriteWidget? labelSprite;

    /// <summary>Contains the animation clips for pressing and releasing.</summary>
    [TemplateField] private AnimatorDefinition? Controller;

    /// <summary>The object that is tinted and animated. By default the root object.</summary>
    [TemplateField] private SceneObject? effectTarget;
    [TemplateField] public SEClips touchSE = SEClips.Touch;

    /// <summary>Visible only while the button is enabled. With such a sprite, the button keeps its colour when disabled.</summary>
    [TemplateField] private SpriteWidget? toggleSprite;

    /// <summary>Visible only while the button is disabled.</summary>
    [TemplateField] private SpriteWidget? lockSprite;
    [TemplateField] private bool IgnoreLabelColor;
    [TemplateField] private bool IgnoreSpriteColor;

    /// <summary>Widgets that keep their colour.</summary>
    [TemplateField] private Widget[] exceptWidgets = [];

    /// <summary>Whether the widgets to tint are determined only on request. See <see cref="VKUIDelayLoadButtonComponent"/>.</summary>
    protected bool delayLoadButton;

    private bool removeButtonAnimation;
    private bool isStatic;

    /// <summary>Whether <see cref="OnStart"/> was called. Until then, changes of <see cref="IsEnabled"/> aren't animated.</summary>
    private bool calledStartInternal;

    private VKUIButtonColor.State state;

    public VKUIButtonColor? buttonColor { get; private set; }

    public VKUIPlayAnimation? PressAnimation { get; private set; }

    public VKUIPlayAnimation? ReleaseAnimation { get; private set; }

    public SceneObject EffectTarget
    {
        get
        {
            if (!effectTarget.Exists())
                effectTarget = RootObjectOrSelf;
            return effectTarget;
        }
    }

    public override string Text
    {
        get => labelSprite.Exists() ? labelSprite.SpriteName ?? "" : base.Text;
        set
        {
            if (!labelSprite.Exists())
            {
                base.Text = TranslateIfKey(value);
                return;
            }
            labelSprite.SceneObject.SetActive(!string.IsNullOrEmpty(value));
            labelSprite.SpriteName = value;
            labelSprite.Aspect = 0;
            labelSprite.MakePixelPerfect();
        }
    }

    public override bool IsEnabled
    {
        get => base.IsEnabled;
        set
        {
            if (!delayLoadButton)
                InitUIButtonColor();
            if (toggleSprite.Exists())
                toggleSprite.Enabled = value;
            else if (buttonColor.Exists())
                UpdateEnabledColor(buttonColor, value);
            if (lockSprite.Exists())
                lockSprite.SceneObject.SetActive(!value);
            base.IsEnabled = value;
        }
    }

    /// <summary>Determines which widgets are tinted. Does nothing while the button is invisible.</summary>
    public void InitUIButtonColor()
    {
        if (buttonColor.Exists() || isStatic || !EffectTarget.ActiveInHierarchy)
            return;
        buttonColor = SceneObject.AddComponent<VKUIButtonColor>();
        (buttonColor.IgnoreLabel, buttonColor.IgnoreSprite) = (IgnoreLabelColor, IgnoreSpriteColor);
        buttonColor.InitTweenTargets(EffectTarget, exceptWidgets, destroyTweenColor: false);
        // The button may have been disabled while it was invisible.
        if (!IsEnabled && !toggleSprite.Exists())
            UpdateEnabledColor(buttonColor, false);
    }

    /// <summary>Determines again which widgets are tinted. Called by screens that have changed the contents of the button.</summary>
    /// <param name="forceRefreshColor">Whether to remove the widgets' colour animations. If false, widgets with an animation aren't tinted.</param>
    public void UpdateUIButtonColor(bool forceRefreshColor)
    {
        if (!buttonColor.Exists() || !EffectTarget.ActiveInHierarchy)
            return;
        buttonColor.Clear();
        buttonColor.InitTweenTargets(EffectTarget, exceptWidgets, forceRefreshColor);
    }

    public void DisableButtonAnimation()
    {
        if (removeButtonAnimation)
            return;
        removeButtonAnimation = true;
        Scene.Destroy(PressAnimation);
        Scene.Destroy(ReleaseAnimation);
        (PressAnimation, ReleaseAnimation) = (null, null);
    }

    public void DisableButtonColor()
    {
        Scene.Destroy(buttonColor);
        buttonColor = null;
    }

    /// <summary>Turns the button into a picture that can't be clicked.</summary>
    public void MakeStatic()
    {
        isStatic = true;
        DisableButtonAnimation();
        DisableButtonColor();
        IsEnabled = false;
        IsEnabledTouchSE = false;
    }

    /// <summary>Clicks the button in the next frame, even if it is disabled, and without a sound.</summary>
    public void CallClickEventDeferred()
    {
        StartCoroutine(Click());

        IEnumerator Click()
        {
            yield return null;
            base.CallClickEvent();
        }
    }

    protected override void AwakeInternal()
    {
        if (!rootObject.Exists())
            rootObject = SceneObject.GetComponentInParent<VKUITemplateLoaderComponent>()?.SceneObject;
        base.AwakeInternal();
        if (!delayLoadButton)
            InitUIButtonColor();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!removeButtonAnimation)
            CreateAnimations();
        if (!delayLoadButton)
            InitUIButtonColor();
        calledStartInternal = true;
    }

    /// <summary>Resets the animation. Otherwise a button that is hidden while pressed would still look pressed when it reappears.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (Controller != null && EffectTarget.GetComponent<ClipPlayer>() is { } player)
        {
            player.Stop();
            EffectTarget.Transform.LocalScale = Vector3.One;
        }
        state = VKUIButtonColor.State.Normal;
    }

    protected override void OnPress(bool isDown)
    {
        base.OnPress(isDown);
        if (!IsPauseClick)
            ShowPressed(IsClickPending);
    }

    protected override void OnDragOut()
    {
        base.OnDragOut();
        if (!IsCurrentTouchAndPressed || !IsClickPending)
            ShowPressed(false);
    }

    protected override void OnDragOver()
    {
        base.OnDragOver();
        ShowPressed(!IsInList && IsClickPending);
    }

    protected override void OnDragStart()
    {
        base.OnDragStart();
        if (IsInList)
            ShowPressed(false);
    }

    protected override void OnHoldEnd() => ShowPressed(false);

    protected override void CallClickEvent()
    {
        if (!IsEnabled && !CallDisableButtonEvent)
            return;
        if (IsEnabledTouchSE)
            SoundManager.PlayCommonSE(VKUIActionCallerComponent.IsCloseAction(this) ? SEClips.Cancel : touchSE);
        base.CallClickEvent();
    }

    /// <summary>Returns the entry for a lower-case key in the table of texts, such as "button_text_yes". Returns other texts unchanged.</summary>
    private static string TranslateIfKey(string text)
        => text.Contains('_') && text.All(static c => char.IsAsciiLetterLower(c) || char.IsAsciiDigit(c) || c == '_')
            ? UIUtils.GetUIString(text) ?? text
            : text;

    private void CreateAnimations()
    {
        PressAnimation = SceneObject.AddComponent<VKUIPlayAnimation>();
        ReleaseAnimation = SceneObject.AddComponent<VKUIPlayAnimation>();
        (PressAnimation.clipName, ReleaseAnimation.clipName) = (PressClip, ReleaseClip);
        if (Controller == null)
            return;
        var animator = EffectTarget.GetComponent<Animator>();
        // The animator only provides the clips. It is disabled, so that it doesn't play them itself.
        if (animator == null)
            EffectTarget.AddComponent(animator = new Animator { Enabled = false });
        animator.Plan = Controller;
        PressAnimation.animator = ReleaseAnimation.animator = animator;
    }

    private void UpdateEnabledColor(VKUIButtonColor color, bool value)
    {
        var wasEnabled = color.Enabled;
        color.Enabled = value;
        // Keeps the colour of a pressed button if its enabled state hasn't changed.
        if (value != wasEnabled || color.state != VKUIButtonColor.State.Pressed)
            color.SetState(value ? VKUIButtonColor.State.Normal : VKUIButtonColor.State.Disabled, instant: !calledStartInternal);
    }

    private void ShowPressed(bool isPressed)
    {
        SceneObject.GetComponent<BoxCollider>()?.Margin = isPressed ? PressedMargin : Vector3.Zero;
        var next = isPressed ? VKUIButtonColor.State.Pressed : VKUIButtonColor.State.Normal;
        if (state == next)
            return;
        state = next;
        // Without a controller there are no clips.
        if (Controller != null)
            (isPressed ? PressAnimation : ReleaseAnimation)?.Play(forward: true, onlyIfDifferent: false);
        if (buttonColor.Exists() && buttonColor.Enabled)
            buttonColor.SetState(next, instant: false);
    }
}

/// <summary>A button whose parent object is shown and hidden with it.</summary>
public class VKUIGroupButtonComponent : VKUIButtonComponent
{
    protected override void OnStart()
    {
        base.OnStart();
        rootObject = Transform.Parent?.SceneObject ?? SceneObject;
    }
}

public class VKUIWindowButtonComponent : VKUIButtonComponent;

/// <summary>A button that gets its contents later. Its screen then calls <see cref="InitDelayLoadUIButtonColor"/>.</summary>
public class VKUIDelayLoadButtonComponent : VKUIButtonComponent
{
    public void InitDelayLoadUIButtonColor()
    {
        if (delayLoadButton)
            InitUIButtonColor();
    }

    protected override void AwakeInternal()
    {
        delayLoadButton = true;
        base.AwakeInternal();
    }
}
