using System.Numerics;

namespace Tovari.Engine;

/// <summary>Shows the caret, the selection and the part of the text that fits into the label.</summary>
public partial class TextInput
{
    private const float HalfBlinkSeconds = 0.53f;
    private const float CaretWidth = 2;

    /// <summary>The layout of the whole text, including lines that don't fit into the label.</summary>
    private readonly TextLayout fullLayout = new() { Markup = false, Overflow = TextOverflow.Resize, Pivot = Pivot.TopLeft };

    /// <summary>The text as displayed: the word that the input method is still composing replaces the selection.</summary>
    private readonly TextEditor displayedEditor = new();

    private readonly List<ColorWidget> selectionWidgets = [];
    private ColorWidget? caretWidget;
    private Color? originalLabelColor;
    private bool isCreated;
    private bool isDisplayOutdated = true;

    /// <summary>
    /// The state that is displayed. Composition is the word that the input method is still composing, and Part the range of it to highlight.
    /// </summary>
    private (int Caret, int Anchor, string Composition, (int Start, int End) Part) lastState = (-1, -1, "", default);

    private double blinkStart;
    private int firstVisibleIndex;

    public Label? Label { get; set => Change(ref field, value); }

    public Color CaretColor { get; set; } = new(0.29f, 0.21f, 0.28f);

    public Color SelectionColor { get; set; } = new(0.45f, 0.68f, 0.85f, 0.6f);

    /// <summary>Opacity of the <see cref="DefaultText"/>, relative to the label's own colour.</summary>
    public float DefaultTextAlpha { get; set; } = 0.7f;

    /// <summary>The area of the caret, in pixels from the bottom left of the screen; null if the caret was never displayed.</summary>
    internal PixelArea? CaretArea
    {
        get
        {
            if (!caretWidget.Exists() || caretWidget.Root?.Camera is not { } camera)
                return null;
            var corners = caretWidget.WorldCorners;
            var (low, high) = (camera.WorldToScreen(corners[0]), camera.WorldToScreen(corners[2]));
            return new PixelArea((int)low.X, (int)low.Y, (int)(high.X - low.X), (int)(high.Y - low.Y));
        }
    }

    private void Refresh()
    {
        isDisplayOutdated = true;
        // Updates the label immediately for code that reads it in this frame. Before OnCreate, the label may still be incomplete.
        if (isCreated)
            Show();
    }

    private void Show()
    {
        if (Label is not { } label || !label.Exists())
            return;
        var now = (editor.Caret, editor.Anchor, IsFocused ? Input.Composition : "", Input.ActiveCompositionRange);
        if (isDisplayOutdated || lastState != now)
        {
            (isDisplayOutdated, lastState, blinkStart) = (false, now, Time.RealNow);
            UpdateDisplayedEditor(lastState.Composition, lastState.Part);
            ShowText(label);
            ShowSelection(label);
        }
        ShowCaret(label);
    }

    private void UpdateDisplayedEditor(string composition, (int Start, int End) highlightedRange)
    {
        displayedEditor.Set(editor.Text);
        displayedEditor.MoveTo(editor.Anchor, selects: false);
        displayedEditor.MoveTo(editor.Caret, selects: true);
        if (composition.Length == 0)
            return;
        // Text that exceeds the maximum length isn't displayed, because it won't be inserted either.
        displayedEditor.MaxLength = editor.MaxLength;
        var start = displayedEditor.SelectionStart;
        displayedEditor.Insert(composition);
        var end = displayedEditor.Caret;
        displayedEditor.MoveTo(Math.Min(start + highlightedRange.Start, end), selects: false);
        displayedEditor.MoveTo(Math.Min(start + highlightedRange.End, end), selects: true);
    }

    private void ShowText(Label label)
    {
        var color = originalLabelColor ??= label.Color;
        (label.Markup, label.Overflow, label.MaxLines) = (false, TextOverflow.Clip, IsMultiline ? 0 : 1);
        var isEmpty = displayedEditor.Text.Length == 0;
        label.Color = isEmpty ? color.WithAlpha(color.A * DefaultTextAlpha) : color;
        // One dot for each UTF-16 unit, so that positions stay the same.
        var text = IsPassword ? new string('●', displayedEditor.Text.Length) : displayedEditor.Text;
        Measure(label, text);
        firstVisibleIndex = IsFocused ? FindFirstVisibleIndex(label) : 0;
        label.Text = isEmpty ? DefaultText : text[firstVisibleIndex..];
    }

    private void Measure(Label label, string text)
    {
        (fullLayout.Text, fullLayout.Font, fullLayout.FontSize, fullLayout.Bold, fullLayout.Italic) = (text, label.Font, label.FontSize, label.Bold, label.Italic);
        (fullLayout.LetterSpacing, fullLayout.LineSpacing) = (label.LetterSpacing, label.LineSpacing);
        (fullLayout.Width, fullLayout.MaxLines) = IsMultiline ? (label.Limits.X, 0) : (0, 1);
    }

    /// <summary>Returns the index at which the displayed text must begin so that the caret is visible and no space is wasted.</summary>
    private int FindFirstVisibleIndex(Label label)
    {
        var (room, fontSize) = (label.Limits, label.FontSize);
        if (!IsMultiline)
        {
            // While the input method is composing, the start of the selected part must be visible, too.
            var index = Math.Min(firstVisibleIndex, lastState.Composition.Length > 0 ? displayedEditor.SelectionStart : displayedEditor.Caret);
            var (caretX, textEndX) = (fullLayout.GetCaretPosition(displayedEditor.Caret).X, fullLayout.GetCaretPosition(displayedEditor.Text.Length).X);
            while (index < displayedEditor.Caret && caretX - fullLayout.GetCaretPosition(index).X > room.X)
                index = displayedEditor.GetNextPosition(index);
            while (index > 0 && textEndX - fullLayout.GetCaretPosition(displayedEditor.GetPreviousPosition(index)).X <= room.X)
                index = displayedEditor.GetPreviousPosition(index);
            return index;
        }

        var lines = fullLayout.Lines;
        // The first line needs the height of the font, each further one the line spacing. 0.01 compensates for rounding errors.
        var visibleLineCount = room.Y > 0 ? Math.Max((int)((room.Y - fontSize) / (fontSize * label.LineSpacing) + 1.01f), 1) : lines.Count;
        var (topLine, caretLine) = (GetLineIndex(firstVisibleIndex), GetLineIndex(displayedEditor.Caret));
        topLine = Math.Clamp(topLine, Math.Max(caretLine - visibleLineCount + 1, 0), caretLine);
        return lines[Math.Min(topLine, Math.Max(lines.Count - visibleLineCount, 0))].Start;
    }

    private void ShowSelection(Label label)
    {
        var widgetIndex = 0;
        foreach (var line in label.Layout.Lines)
        {
            var start = Math.Max(displayedEditor.SelectionStart - firstVisibleIndex, line.Start);
            var end = Math.Min(displayedEditor.SelectionEnd - firstVisibleIndex, line.Start + line.Length);
            if (!IsFocused || start >= end)
                continue;
            if (widgetIndex == selectionWidgets.Count)
                selectionWidgets.Add(AddWidget(label, -1));
            // At the end of a wrapped line, GetCaretPosition would return the start of the next line.
            var left = start == line.Start ? line.X : label.Layout.GetCaretPosition(start).X;
            var right = end == line.Start + line.Length ? line.X + line.Width : label.Layout.GetCaretPosition(end).X;
            var mark = selectionWidgets[widgetIndex++];
            // The mark extends beyond the letters by 5 % of the font size, above and below.
            (mark.Color, mark.Size, mark.Enabled) = (SelectionColor, new Vector2(right - left, label.FontSize * 1.1f), true);
            mark.Transform.LocalPosition = new Vector3(left, line.Bottom - label.FontSize * 0.05f, 0);
        }
        for (; widgetIndex < selectionWidgets.Count; widgetIndex++)
            selectionWidgets[widgetIndex].Enabled = false;
    }

    private void ShowCaret(Label label)
    {
        if (!IsFocused && caretWidget == null)
            return;
        caretWidget ??= AddWidget(label, 1);
        caretWidget.Enabled = IsFocused && (Time.RealNow - blinkStart) % (HalfBlinkSeconds * 2) < HalfBlinkSeconds;
        if (!caretWidget.Enabled)
            return;
        var foot = label.Layout.GetCaretPosition(displayedEditor.Caret - firstVisibleIndex);
        (caretWidget.Color, caretWidget.Size) = (CaretColor, new Vector2(CaretWidth, label.FontSize));
        caretWidget.Transform.LocalPosition = new Vector3(foot, 0);
    }

    private static ColorWidget AddWidget(Label label, int depthOffset)
    {
        var widget = new SceneObject("Mark", label.Transform).AddComponent<ColorWidget>();
        (widget.Pivot, widget.Depth) = (Pivot.BottomLeft, label.Depth + depthOffset);
        return widget;
    }

    private int GetIndexUnderFinger()
        // The label of an empty field shows the placeholder, whose letters have no position in the text.
        => editor.Text.Length == 0 ? 0 : firstVisibleIndex + Label!.Layout.FindIndexAt(InterfaceTouch.Current.GetPositionOn(Label.Transform));

    private TextLine GetLine(int position) => fullLayout.Lines[GetLineIndex(position)];

    private int GetLineIndex(int position)
    {
        var index = 0;
        while (index + 1 < fullLayout.Lines.Count && fullLayout.Lines[index + 1].Start <= position)
            index++;
        return index;
    }

    /// <summary>Returns the last caret position that is displayed in this line.</summary>
    private int GetLastPositionInLine(TextLine line)
    {
        var end = line.Start + line.Length;
        // The end of a wrapped line is also the start of the next line, and the caret would be displayed there.
        return GetLine(end).Start == line.Start ? end : editor.GetPreviousPosition(end);
    }

    /// <summary>Returns the position above or below the caret. If there is no line above or below, returns the start or end of the text.</summary>
    private int GetPositionAboveOrBelow(int step)
    {
        var lineIndex = GetLineIndex(editor.Caret) + step;
        if (lineIndex < 0 || lineIndex >= fullLayout.Lines.Count)
            return step < 0 ? 0 : editor.Text.Length;
        return fullLayout.FindIndexAt(new Vector2(fullLayout.GetCaretPosition(editor.Caret).X, fullLayout.Lines[lineIndex].Bottom + fullLayout.FontSize / 2));
    }
}
