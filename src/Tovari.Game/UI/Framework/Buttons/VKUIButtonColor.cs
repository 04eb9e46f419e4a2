using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Tints all widgets of a button by its state. Only widgets drawn with the interface's tinting shader take part: they are
/// neutral at one half, so that a tint can brighten them too.
/// </summary>
public class VKUIButtonColor : Component
{
    private const string TintedShader = "Unlit/Transparent Colored UI";
    private const string DrainedShader = TintedShader + " Grayscale";

    private Dictionary<Widget, ButtonElement>? tweenTargets;

    public enum State
    {
        Normal,
        Hover,
        Pressed,
        Disabled,
    }

    /// <summary>The colours of one widget, made from the one that it had.</summary>
    /// <param name="isLacquer">Such faces lose their colour with their light, or they would still call. Paper needs less shade, and must be read.</param>
    public readonly struct ButtonElement(Color defaultColor, bool isLacquer = false)
    {
        public Color defaultColor { get; } = defaultColor;

        public bool IsLacquer { get; } = isLacquer;

        public Color pressedColor => Tint(1.125f, 1.125f, 1.125f);

        // Far from the colour of what is on, and violet as all shade.
        public Color disabledColor => IsLacquer ? Tint(0.53f, 0.47f, 0.57f) : Tint(0.62f, 0.53f, 0.76f);

        public Color GetColor(State state) => state switch
        {
            State.Pressed => pressedColor,
            State.Disabled => disabledColor,
            _ => defaultColor,
        };

        private Color Tint(float r, float g, float b)
            => new(Math.Clamp(defaultColor.R * r, 0, 1), Math.Clamp(defaultColor.G * g, 0, 1), Math.Clamp(defaultColor.B * b, 0, 1));
    }

    /// <summary>Seconds.</summary>
    public float duration { get; set; } = 0.05f;

    public bool IgnoreLabel { get; set; }

    public bool IgnoreSprite { get; set; }

    /// <summary>False lets the widgets keep colours that a screen has given them.</summary>
    public bool CanUpdateColor { get; set; } = true;

    public State state { get; private set; }

    /// <summary>Finds the widgets below the target, once until <see cref="Clear"/>.</summary>
    /// <param name="destroyTweenColor">Takes widgets too that something else has tinted before.</param>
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

    /// <summary>Labels keep their colour while the button is pressed, and can still be read while it is off.</summary>
    public void SetState(State next, bool instant)
    {
        if (state == next)
            return;
        state = next;
        if (!CanUpdateColor || tweenTargets == null)
            return;
        foreach (var (widget, element) in tweenTargets)
        {
            var isLabel = widget is Label;
            var takesPart = isLabel ? !IgnoreLabel && next is State.Normal or State.Disabled : !IgnoreSprite;
            if (!takesPart || !widget.Exists())
                continue;
            if (element.IsLacquer)
                widget.Shader = next == State.Disabled ? DrainedShader : TintedShader;
            Paint(widget, isLabel && next == State.Disabled ? ToShadedInk(element.defaultColor) : element.GetColor(next), instant);
        }
    }

    /// <summary>Tabs aren't: they lie on dark timber, where more shade would make holes of them.</summary>
    private static bool IsLacquer(Widget widget)
        => widget is SpriteWidget { SpriteName: { } name } && name != "button_tab" && name.StartsWith("button", StringComparison.Ordinal);

    /// <summary>Dark letters must stay darker than the paper, which lies in shade then, and light ones mustn't shine.</summary>
    private static Color ToShadedInk(Color color)
    {
        var (r, g, b) = color.G < 0.5f ? (0.55f, 0.55f, 0.55f) : (0.76f, 0.7f, 0.78f);
        return new Color(color.R * r, color.G * g, color.B * b, color.A);
    }

    protected override void OnDisable()
    {
        SetState(State.Normal, instant: true);
        foreach (var (widget, element) in tweenTargets ?? [])
        {
            // A tint that was still on its way.
            if (widget.Exists() && widget.SceneObject.GetComponent<TweenColor>() is { IsRunning: true })
                Paint(widget, element.defaultColor, instant: true);
        }
    }

    protected override void OnDestroy() => Clear();

    /// <summary>Buttons answer while the game stands still.</summary>
    private void Paint(Widget widget, Color color, bool instant)
    {
        // A button that goes with its window can take no new tween.
        if (instant && widget.SceneObject.GetComponent<TweenColor>() == null)
            widget.Color = color;
        else
            TweenColor.Begin(widget.SceneObject, instant ? 0 : duration, color).IgnoreTimeScale = true;
    }
}
