using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Tints the widgets of a button according to its state. Only affects widgets with the tinting shaders of the interface. In the shader for pictures,
/// 0.5 is the neutral colour, so that a tint can also brighten a picture.
/// </summary>
public class VKUIButtonColor : Component
{
    private const string TintedShader = "Unlit/Transparent Colored UI";
    private const string GrayscaleShader = TintedShader + " Grayscale";

    private Dictionary<Widget, ButtonElement>? tweenTargets;

    public enum State
    {
        Normal,
        Hover,
        Pressed,
        Disabled,
    }

    /// <summary>The colours of a widget in each state, calculated from its original colour.</summary>
    /// <param name="isLacquer">
    /// Whether the widget is the lacquered face of a button. Such faces become dark and grey when the button is disabled, so that they don't attract
    /// attention. Other widgets, such as paper, stay brighter, so that text on them remains readable.
    /// </param>
    public readonly struct ButtonElement(Color defaultColor, bool isLacquer = false)
    {
        public Color defaultColor { get; } = defaultColor;

        public bool IsLacquer { get; } = isLacquer;

        public Color pressedColor => MultiplyDefaultColor(1.125f, 1.125f, 1.125f);

        // Darker and more violet than in the enabled state, so that the difference is clear.
        public Color disabledColor => IsLacquer ? MultiplyDefaultColor(0.53f, 0.47f, 0.57f) : MultiplyDefaultColor(0.62f, 0.53f, 0.76f);

        public Color GetColor(State state) => state switch
        {
            State.Pressed => pressedColor,
            State.Disabled => disabledColor,
            _ => defaultColor,
        };

        private Color MultiplyDefaultColor(float r, float g, float b)
            => new(Math.Clamp(defaultColor.R * r, 0, 1), Math.Clamp(defaultColor.G * g, 0, 1), Math.Clamp(defaultColor.B * b, 0, 1));
    }

    /// <summary>Duration of a colour change, in seconds.</summary>
    public float duration { get; set; } = 0.05f;

    public bool IgnoreLabel { get; set; }

    public bool IgnoreSprite { get; set; }

    /// <summary>Whether the state changes the colours. False keeps colours that a screen has set.</summary>
    public bool CanUpdateColor { get; set; } = true;

    public State state { get; private set; }

    /// <summary>Determines which widgets of the target object are tinted. Further calls have no effect until <see cref="Clear"/> is called.</summary>
    /// <param name="destroyTweenColor">Whether to destroy the <see cref="TweenColor"/> components of the widgets. If false, widgets with such a
    /// component aren't tinted.</param>
    public void InitTweenTargets(SceneObject target, Widget[] exceptWidgets, bool destroyTweenColor)
    {
        if (tweenTargets != null)
            return;
        tweenTargets = [];
        foreach (var widget in target.GetComponentsInChildren<Widget>())
        {
            var tween = widget.SceneObject.GetComponent<TweenColor>();
            if (tween != null && !destroyTweenColor)
                continue;
            Scene.DestroyNow(tween);
            if (!exceptWidgets.Contains(widget) && widget is SpriteWidget or TextureWidget or Label && widget.Shader.Contains(TintedShader))
                tweenTargets.Add(widget, new ButtonElement(widget.Color, IsLacquer(widget)));
        }
    }

    public void Clear() => tweenTargets = null;

    /// <summary>
    /// Tints the widgets for a new state. Labels keep their colour while the button is pressed, and stay readable while it is disabled.
    /// </summary>
    public void SetState(State next, bool instant)
    {
        if (state == next)
            return;
        if (state == State.Normal)
            UpdateDefaultColors();
        state = next;
        if (!CanUpdateColor || tweenTargets == null)
            return;
        foreach (var (widget, element) in tweenTargets)
        {
            var isLabel = widget is Label;
            var isTinted = isLabel ? !IgnoreLabel && next is State.Normal or State.Disabled : !IgnoreSprite;
            if (!isTinted || !widget.Exists())
                continue;
            if (element.IsLacquer)
                widget.Shader = next == State.Disabled ? GrayscaleShader : TintedShader;
            SetColor(widget, isLabel && next == State.Disabled ? GetDisabledTextColor(element.defaultColor) : element.GetColor(next), instant);
        }
    }

    /// <summary>Returns whether the widget is the lacquered face of a button. Tabs don't count: they would become too dark when disabled.</summary>
    private static bool IsLacquer(Widget widget)
        => widget is SpriteWidget { SpriteName: { } name } && name != "button_tab" && name.StartsWith("button", StringComparison.Ordinal);

    /// <summary>
    /// Returns the text colour for a disabled button. Dark text is darkened more than light text, because the paper behind it is dimmed, too.
    /// </summary>
    private static Color GetDisabledTextColor(Color color)
    {
        var (r, g, b) = color.G < 0.5f ? (0.55f, 0.55f, 0.55f) : (0.76f, 0.7f, 0.78f);
        return new Color(color.R * r, color.G * g, color.B * b, color.A);
    }

    /// <summary>
    /// Stores the current colours of the widgets, because screens can change them at any time, for example when an item becomes too expensive.
    /// </summary>
    private void UpdateDefaultColors()
    {
        foreach (var (widget, element) in tweenTargets?.ToArray() ?? [])
        {
            // Skips widgets whose last colour change is still being animated.
            if (widget.Exists() && widget.SceneObject.GetComponent<TweenColor>() is not { Enabled: true })
                tweenTargets![widget] = new ButtonElement(widget.Color, element.IsLacquer);
        }
    }

    protected override void OnDisable()
    {
        SetState(State.Normal, instant: true);
        foreach (var (widget, element) in tweenTargets ?? [])
        {
            // Ends a colour change that is still being animated.
            if (widget.Exists() && widget.SceneObject.GetComponent<TweenColor>() is { IsEnabledInScene: true })
                SetColor(widget, element.defaultColor, instant: true);
        }
    }

    protected override void OnDestroy() => Clear();

    /// <summary>Changes the colour of a widget. The animation ignores the time scale, because buttons work while the game is paused.</summary>
    private void SetColor(Widget widget, Color color, bool instant)
    {
        // Without a tween, because none can be added while the button is being destroyed with its window.
        if (instant && widget.SceneObject.GetComponent<TweenColor>() == null)
            widget.Color = color;
        else
            TweenColor.Begin(widget.SceneObject, instant ? 0 : duration, color).IgnoreTimeScale = true;
    }
}
