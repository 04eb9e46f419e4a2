using System.Numerics;

namespace Tovari.Engine;

/// <summary>One dialog: a shade over everything behind it, and a box as high as its text needs.</summary>
internal sealed class BuiltInDialogBox : Component, IBackHandler
{
    public const int Width = 620;

    private const float Margin = 36;
    private const float ButtonHeight = 60;
    private const float MaxTextHeight = 400;

    private static readonly Color TextColor = new(0.29f, 0.21f, 0.28f);

    private DialogStack stack = null!;
    private Action<bool>? answerHandler;
    private bool hasChoice;
    private bool acceptsEnter;

    public void Build(DialogStack owner, string title, string message, string[] buttons, Action<bool>? answer)
    {
        (stack, answerHandler, hasChoice) = (owner, answer, buttons.Length > 1);
        SceneObject.AddComponent<Panel>();
        var shade = Add<ColorWidget>("Shade", 0);
        (shade.Size, shade.Color) = (new Vector2(10000), Color.Black.WithAlpha(0.5f));
        shade.SceneObject.AddComponent<BoxCollider>();

        var head = AddText("Title", title, 30, 72, isBold: true);
        var body = AddText("Message", message, 24, MaxTextHeight, isBold: false);
        var gap = head.Height > 0 && body.Height > 0 ? 22 : 0;
        var height = Margin + head.Height + gap + body.Height + Margin + ButtonHeight + Margin;
        var box = Add<SpriteWidget>("Box", 1);
        (box.Sprite, box.Size) = (stack.Art.BoxSprite, new Vector2(Width, height));

        var top = height / 2 - Margin;
        head.Transform.LocalPosition = new Vector3(0, top - head.Height / 2, 0);
        body.Transform.LocalPosition = new Vector3(0, top - head.Height - gap - body.Height / 2, 0);
        var place = new Vector3(0, Margin + ButtonHeight / 2 - height / 2, 0);
        for (var i = 0; i < buttons.Length; i++)
        {
            var isYes = i == 0;
            // Of two buttons, the first one is on the right.
            var side = buttons.Length == 1 ? 0 : isYes ? 1 : -1;
            AddButton(buttons[i], isYes, place + new Vector3(side * (Width - Margin * 2 + 20) / 4, 0, 0));
        }
        World.Module<BackKey>().Add(this);
    }

    int IBackHandler.Rank => int.MaxValue;

    /// <summary>Escape presses the second button, or the only one.</summary>
    bool IBackHandler.OnBack()
    {
        Answer(!hasChoice);
        return true;
    }

    protected override void OnUpdate()
    {
        if (!stack.IsInFront(this))
            return;
        // Ignores an Enter that has been held since before the dialog opened.
        acceptsEnter |= !Input.IsKeyHeld(Key.Enter);
        if (acceptsEnter && Input.WasKeyPressed(Key.Enter))
            Answer(true);
    }

    private void Answer(bool yes)
    {
        if (!stack.IsInFront(this))
            return;
        stack.Remove(this);
        answerHandler?.Invoke(yes);
    }

    private Label AddText(string name, string text, float size, float maxHeight, bool isBold)
    {
        var label = Add<Label>(name, 2);
        (label.Text, label.FontSize, label.Bold, label.Color, label.Markup) = (text, size, isBold, TextColor, false);
        label.Limits = new Vector2(Width - Margin * 2, 0);
        // A label with a fixed height shrinks its text until it fits.
        if (label.Height > maxHeight)
            label.Height = maxHeight;
        else
            BalanceLines(label);
        return label;
    }

    /// <summary>Makes the lines about equally long, to avoid a last line with a single letter.</summary>
    private static void BalanceLines(Label label)
    {
        var height = label.Height;
        for (var width = label.Width - 12; width > Width / 2; width -= 12)
        {
            label.Width = width;
            if (label.Height <= height)
                continue;
            label.Width = width + 12;
            return;
        }
    }

    private void AddButton(string text, bool isYes, Vector3 place)
    {
        var background = Add<SpriteWidget>(text, 2);
        // Two buttons fill the width between the margins, with a gap of 20 units between them.
        (background.Sprite, background.Size) = (isYes ? stack.Art.YesButtonSprite : stack.Art.NoButtonSprite, new Vector2((Width - Margin * 2 - 20) / 2, ButtonHeight));
        background.Transform.LocalPosition = place;
        background.SceneObject.AddComponent<BoxCollider>();
        background.SceneObject.AddComponent<PlainButton>().Clicked += _ => Answer(isYes);
        var label = new SceneObject("Text", background.Transform).AddComponent<Label>();
        (label.Text, label.FontSize, label.Bold, label.Markup, label.Depth) = (text, 26, true, false, 3);
        (label.Color, label.Limits, label.MaxLines) = (isYes ? Color.White : TextColor, background.Size - new Vector2(24, 12), 1);
    }

    private T Add<T>(string name, int depth) where T : Widget, new()
    {
        var widget = new SceneObject(name, Transform).AddComponent<T>();
        widget.Depth = depth;
        return widget;
    }
}
