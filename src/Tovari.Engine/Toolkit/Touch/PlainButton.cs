namespace Tovari.Engine;

/// <summary>
/// A simple button that shows its state by colours and optional sprites. It needs a collider. Disabling the component greys out the button and
/// disables its clicks.
/// </summary>
public class PlainButton : Component, IPressHandler, IClickHandler, IHoverHandler, IDragOverHandler
{
    private readonly HandlerList<PlainButton> clicked = new();

    // The widget's normal colour and sprite. Copied with the object, because the widget of a pressed button has different ones.
    [TemplateField]
    private Color? ownColor;

    [TemplateField]
    private Sprite? ownSprite;

    private bool isHovered;
    private bool isPressed;

    public event Action<PlainButton> Clicked
    {
        add => clicked.Add(value);
        remove => clicked.Remove(value);
    }

    /// <summary>The widget that shows the state; null for the one on the object.</summary>
    public Widget? Looks { get; set; }

    /// <summary>This colour and the two below are multiplied with the widget's own colour.</summary>
    public Color HoverColor { get; set; } = new(0.94f, 0.94f, 0.94f);

    public Color PressedColor { get; set; } = new(0.85f, 0.85f, 0.85f);

    public Color DisabledColor { get; set; } = new(0.6f, 0.6f, 0.6f, 0.7f);

    /// <summary>Replaces the widget's sprite in this state; null keeps it.</summary>
    public Sprite? PressedSprite { get; set; }

    public Sprite? DisabledSprite { get; set; }

    void IPressHandler.OnPress(bool isDown) => Show(ref isPressed, isDown);

    void IHoverHandler.OnHover(bool isOver) => Show(ref isHovered, isOver);

    void IDragOverHandler.OnDragOver() => Show(ref isPressed, InterfaceTouch.Current.Pressed == SceneObject);

    void IDragOverHandler.OnDragOut() => Show(ref isPressed, false);

    void IClickHandler.OnClick()
    {
        if (IsEnabledInScene)
            clicked.Raise(this);
    }

    protected override void OnCreate() => Show();

    protected override void OnEnable() => Show();

    protected override void OnDisable()
    {
        (isPressed, isHovered) = (false, false);
        Show();
    }

    private void Show(ref bool state, bool value)
    {
        state = value;
        Show();
    }

    private void Show()
    {
        var looks = Looks ?? SceneObject.GetComponent<Widget>();
        if (!looks.Exists())
            return;
        var color = ownColor ??= looks.Color;
        looks.Color = !Enabled ? color * DisabledColor : isPressed ? color * PressedColor : isHovered ? color * HoverColor : color;
        if (looks is not SpriteWidget widget || PressedSprite == null && DisabledSprite == null)
            return;
        ownSprite ??= widget.Sprite;
        widget.Sprite = (!Enabled ? DisabledSprite : isPressed ? PressedSprite : null) ?? ownSprite;
    }
}
