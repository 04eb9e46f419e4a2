using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A popup with a message. It can show names of resources as icons, one per line in up to four lines.</summary>
public class MessageBoxUIView : GUISinglePopupView
{
    public const int MAX_INCLUDE_ICON_LINE = 4;

    private const int MaxLoggedMessageLength = 20;

    private bool isIncludeIcon;
    private int lineCountAtIncludeIcon;
    private string message = "";
    private MessageBoxType type;
    private Pivot? textPivot;

    /// <summary>The action of the OK button, for comparison with other messages. <see cref="MessageBoxUIAction"/> adds it to the button.</summary>
    internal Action? OkAction { get; set; }

    internal override bool IsInformationOnly => type == MessageBoxType.Ok;

    protected override string BaseLogName
    {
        get
        {
            var text = message.Replace("\r", "").Replace("\n", "");
            return $"{base.BaseLogName},{text[..Math.Min(text.Length, MaxLoggedMessageLength)]}...";
        }
    }

    /// <summary>
    /// Returns whether the same message is already open. If <paramref name="okAction"/> is null, the action of the open message doesn't matter.
    /// </summary>
    internal static bool IsOpen(string title, string message, MessageBoxType type, Action? okAction)
        => GetCountByType<MessageBoxUIView>(open => (open.WindowTitle, open.message, open.type) == (title, message, type)
            && (okAction == null || okAction == open.OkAction)) > 0;

    public void Initialize(string title, string message, MessageBoxType type, bool isIncludeIcon, Pivot? textPivot)
    {
        WindowTitle = title;
        (this.isIncludeIcon, this.message, this.type, this.textPivot) = (isIncludeIcon, message ?? "", type, textPivot);
        if (isIncludeIcon)
        {
            TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_INCLUDE_ICON_LABEL);
            SetLines(this.message.ReplaceLineEndings("\n").Split('\n'));
        }
        else
        {
            TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
            Properties.Add(Text("MessageDialogLabel", this.message));
        }
        AddButtons(type);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Loader.SetVisibleEffect(false);
        if (isIncludeIcon)
        {
            for (var i = 0; i < MAX_INCLUDE_ICON_LINE; i++)
                ArrangeLine(i);
        }
        else if (textPivot is { } pivot && FastFindInChildrenCache("MessageDialogLabel")?.GetComponent<Label>() is { } label)
        {
            label.Limits = Vector2.Zero;
            label.Pivot = pivot;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Loader.SetVisibleEffect(true);
    }

    private void AddButtons(MessageBoxType type)
    {
        switch (type)
        {
            case MessageBoxType.Ok:
                SetOkButton();
                break;
            case MessageBoxType.OkCancel:
                SetOKCancelButton();
                break;
            case MessageBoxType.Restart:
                SetOkButton("reconnect_text");
                break;
            case MessageBoxType.YesNo:
                SetOKCancelButton("button_text_yes", "button_text_no");
                break;
            case MessageBoxType.CancelConfirm:
                SetOKCancelButton("league_button_cancel1", "league_button_cancel2");
                break;
        }
    }

    /// <summary>
    /// Fills the lines. Each consists of a label, an icon and another label, numbered consecutively over all lines. Lines without an icon only use
    /// the first label.
    /// </summary>
    private void SetLines(string[] lines)
    {
        lineCountAtIncludeIcon = lines.Length;
        for (var i = 0; i < MAX_INCLUDE_ICON_LINE; i++)
        {
            var isShown = i < lines.Length;
            var (before, icon, after) = isShown ? SplitAtIcon(lines[i]) : ("", "", "");
            Properties.Add(Text("MessageLabel" + 3 * i, before, isShown));
            Properties.Add(new GUIViewInfo { Name = "IconSprite" + (3 * i + 1), SpriteName = icon, Visible = icon.Length > 0 });
            Properties.Add(Text("MessageLabel" + (3 * i + 2), after, icon.Length > 0));
        }
    }

    /// <summary>Splits a line at the name of a resource that has an icon. Names without an icon remain text.</summary>
    private static (string Before, string Icon, string After) SplitAtIcon(string line)
    {
        foreach (var type in Enum.GetValues<ResourceType>())
        {
            var (index, icon) = (line.IndexOf(type.ToString(), StringComparison.Ordinal), UIUtils.ResourceTypeToSpriteName(type));
            if (index >= 0 && icon.Length > 0)
                return (line[..index], icon, line[(index + type.ToString().Length)..]);
        }
        return (line, "", "");
    }

    /// <summary>Places the parts of a line side by side, and moves the line to its position in the centred message.</summary>
    private void ArrangeLine(int i)
    {
        var row = FastFindInChildrenCache("Line" + i);
        if (row?.GetComponentInNamedChild<Label>("MessageLabel" + 3 * i) is not { } first)
            return;
        // The height of an icon, plus a gap of 2.
        var lineDistance = first.FontSize * 1.5f + 2;
        var width = first.Width;
        if (row.GetComponentInNamedChild<SpriteWidget>("IconSprite" + (3 * i + 1)) is { } icon)
        {
            var height = MathF.Floor(first.FontSize * 1.5f);
            icon.Size = new Vector2(MathF.Floor(icon.Width * height / icon.Height), height);
            icon.Transform.LocalPosition = new Vector3(width + icon.Width / 2, 0, 0);
            width += icon.Width;
            if (row.GetComponentInNamedChild<Label>("MessageLabel" + (3 * i + 2)) is { } second)
            {
                second.Transform.LocalPosition = new Vector3(width, 0, 0);
                width += second.Width;
            }
        }
        row.Transform.LocalPosition = new Vector3(-width / 2, lineDistance * (lineCountAtIncludeIcon - 1) * 0.5f - i * lineDistance, 0);
    }
}
