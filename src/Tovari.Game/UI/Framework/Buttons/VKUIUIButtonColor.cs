/*
 * Turns hover, press, drag and selection events into a single state, and tweens the target to the
 * colour of that state. The event handlers go through SetStateIfEnabled, which ignores them while
 * the component is disabled, whereas OnStart and OnDisable call SetState directly. SetState and
 * defaultColor first call TryInit, which chooses the target and reads its colour, so neither
 * depends on OnCreate having run.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Tints an object while the component's own object is pressed or the pointer is over it.</summary>
public class VKUIUIButtonColor : Component, IHoverHandler, IPressHandler, IDragOverHandler, ISelectHandler
{
    private Color originalColor;

    /// <summary>Colour in the normal state. Equals <see cref="originalColor"/> until <see cref="defaultColor"/> is set.</summary>
    private Color normalColor;
    private bool isReady;

    /// <summary>The object that is tinted. By default the component's own object.</summary>
    [TemplateField] private SceneObject? tweenTarget;
    [TemplateField] private Color hover = new(225 / 255f, 200 / 255f, 150 / 255f);
    [TemplateField] private Color pressed = new(183 / 255f, 163 / 255f, 123 / 255f);
    [TemplateField] private Color disabledColor = EngineUtils.COLOR_GREY;

    /// <summary>Duration of a colour change, in seconds.</summary>
    [TemplateField] private float duration = 0.2f;

    public VKUIButtonColor.State state { get; private set; }

    public Color defaultColor
    {
        get
        {
            TryInit();
            return normalColor;
        }
        set
        {
            TryInit();
            normalColor = value;
            // While the disabled colour is shown, the new colour is only stored. It appears at the
            // next change to the normal state.
            if (state == VKUIButtonColor.State.Disabled)
                return;
            var previousState = state;
            // SetState ignores a state that is already current, so another one is put in its place
            // to force a new tween. For example, Normal becomes Disabled and then Normal again,
            // which now fades to the new colour.
            state = VKUIButtonColor.State.Disabled;
            SetState(previousState, instant: false);
        }
    }

    public void ResetDefaultColor() => defaultColor = originalColor;

    public void SetState(VKUIButtonColor.State next, bool instant)
    {
        if (!TryInit() || state == next)
            return;
        state = next;
        var color = next switch
        {
            VKUIButtonColor.State.Disabled => disabledColor,
            VKUIButtonColor.State.Pressed => pressed,
            VKUIButtonColor.State.Hover => hover,
            _ => normalColor,
        };
        TweenColor.Begin(tweenTarget!, instant ? 0 : duration, color).IgnoreTimeScale = true;
    }

    void IHoverHandler.OnHover(bool isOver) => SetStateIfEnabled(isOver ? VKUIButtonColor.State.Hover : VKUIButtonColor.State.Normal);

    void IPressHandler.OnPress(bool isDown) => SetStateIfEnabled(
        isDown ? VKUIButtonColor.State.Pressed
        : InterfaceTouch.Current.IsMouse && InterfaceTouch.Current.ObjectUnderFinger == SceneObject ? VKUIButtonColor.State.Hover
        : VKUIButtonColor.State.Normal);

    void IDragOverHandler.OnDragOver() => SetStateIfEnabled(VKUIButtonColor.State.Pressed);

    void IDragOverHandler.OnDragOut() => SetStateIfEnabled(VKUIButtonColor.State.Normal);

    void ISelectHandler.OnSelect(bool isSelected)
    {
        if (!isSelected)
            SetStateIfEnabled(VKUIButtonColor.State.Normal);
    }

    protected override void OnCreate() => TryInit();

    protected override void OnStart()
    {
        if (!Enabled)
            SetState(VKUIButtonColor.State.Disabled, instant: true);
    }

    protected override void OnEnable()
    {
        var touches = World.Module<InterfaceTouchDispatcher>();
        if (touches.Current.Pressed == SceneObject)
            SetStateIfEnabled(VKUIButtonColor.State.Pressed);
        else if (touches.HoveredObject == SceneObject)
            SetStateIfEnabled(VKUIButtonColor.State.Hover);
    }

    protected override void OnDisable() => SetState(VKUIButtonColor.State.Normal, instant: true);

    private void SetStateIfEnabled(VKUIButtonColor.State next)
    {
        if (Enabled)
            SetState(next, instant: false);
    }

    /// <summary>Stores the original colour of the target. Returns false if there is nothing to tint.</summary>
    private bool TryInit()
    {
        // The colour is read only once, because later the target may already be tinted. From then
        // on, the result tells whether the target still exists.
        if (isReady)
            return tweenTarget.Exists();
        var target = tweenTarget.Exists() ? tweenTarget : SceneObject;
        // Leaves isReady false, so that the next call looks for something to tint again.
        if (target.GetComponent<ITinted>() is not { } tinted)
            return false;
        (tweenTarget, originalColor, normalColor, isReady) = (target, tinted.Color, tinted.Color, true);
        return true;
    }
}
