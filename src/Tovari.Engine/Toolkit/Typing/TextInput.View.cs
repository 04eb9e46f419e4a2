using System.Numerics;

namespace Tovari.Engine;

/// <summary>Shows the part of the text around the caret, the caret itself and the selection.</summary>
public partial class TextInput
{
    private const float BlinkSeconds = 0.53f;
    private const float CaretWidth = 2;

    /// <summary>The layout of the whole text, including lines that don't fit into the label.</summary>
    private readonly TextLayout whole = new() { Markup = false, Overflow = TextOverflow.Resize, Pivot = Pivot.TopLeft };

    /// <summary>The text as displayed: the word that the input method is still composing replaces the selection.</summary>
    private readonly TextEditor seen = new();

    private readonly List<ColorWidget> selection = [];
    private ColorWidget? caretLine;
    private Color? ownColor;
    private bool isCreated;
    private bool isStale = true;
    private (int Caret, int Anchor, string Composition, (int Start, int End) Part) shown = (-1, -1, "", default);
    private double shownAt;
    private int first;

    public Label? Label { get; set => Change(ref field, value); }

    public Color CaretColor { get; set; } = new(0.29f, 0.21f, 0.28f);

    public Color SelectionColor { get; set; } = new(0.45f, 0.68f, 0.85f, 0.6f);

    /// <summary>Opacity of the <see cref="DefaultText"/>, relative to the label's own colour.</summary>
    public float DefaultTextAlpha { get; set; } = 0.7f;

    /// <summary>The area of the caret, in pixels from the bottom left of the screen; null if there is no caret.</summary>
    internal PixelArea? CaretArea
    {
        get
        {
            if (!caretLine.Exists() || caretLine.Root?.Camera is not { } camera)
                return null;
            var corners = caretLine.WorldCorners;
            var (low, high) = (camera.WorldToScreen(corners[0]), camera.WorldToScreen(corners[2]));
            return new PixelArea((int)low.X, (int)low.Y, (int)(high.X - low.X), (int)(high.Y - low.Y));
        }
    }

    private void Refresh()
    {
        isStale = true;
        // Updates the label immediately for code that reads it in this frame. Not before this component was created, as the label may be
        // incomplete until then.
        if (isCreated)
            Show();
    }

    private void Show()
    {
        if (Label is not { } label || !label.Exists())
            return;
        var now = (editor.Caret, editor.Anchor, IsFocused ? Input.Composition : "", Input.ComposedPart);
        if (isStale || shown != now)
        {
            (isStale, shown, shownAt) = (false, now, Time.RealNow);
            See(shown.Composition, shown.Part);
            ShowText(label);
            ShowSelection(label);
        }
        ShowCaret(label);
    }

    private void See(string composition, (int Start, int End) part)
    {
        seen.Set(editor.Text);
        seen.MoveTo(editor.Anchor, selects: false);
        seen.MoveTo(editor.Caret, selects: true);
        if (composition.Length == 0)
            return;
        // Text that exceeds the maximum length isn't displayed, because it won't be inserted either.
        seen.MaxLength = editor.MaxLength;
        var start = seen.Start;
        seen.Insert(composition);
        var end = seen.Caret;
        seen.MoveTo(Math.Min(start + part.Start, end), selects: false);
        seen.MoveTo(Math.Min(start + part.End, end), selects: true);
    }

    private void ShowText(Label label)
    {
        var color = ownColor ??= label.Color;
        (label.Markup, label.Overflow, label.MaxLines) = (false, TextOverflow.Clip, IsMultiline ? 0 : 1);
        var isEmpty = seen.Text.Length == 0;
        label.Color = isEmpty ? color.WithAlpha(color.A * DefaultTextAlpha) : color;
        // One dot for each UTF-16 unit, so that positions stay the same.
        var text = IsPassword ? new string('●', seen.Text.Length) : seen.Text;
        Measure(label, text);
        first = IsFocused ? FirstShown(label) : 0;
        label.Text = isEmpty ? DefaultText : text[first..];
    }

    private void Measure(Label label, string text)
    {
        (whole.Text, whole.Font, whole.FontSize, whole.Bold, whole.Italic) = (text, label.Font, label.FontSize, label.Bold, label.Italic);
        (whole.LetterSpacing, whole.LineSpacing) = (label.LetterSpacing, label.LineSpacing);
        (whole.Width, whole.MaxLines) = IsMultiline ? (label.Limits.X, 0) : (0, 1);
    }

    /// <summary>Returns the index of the first visible character, so that the caret is visible and no space is wasted.</summary>
    private int FirstShown(Label label)
    {
        var (room, size) = (label.Limits, label.FontSize);
        if (!IsMultiline)
        {
            // While the input method converts a clause, the start of the clause must be visible.
            var place = Math.Min(first, shown.Composition.Length > 0 ? seen.Start : seen.Caret);
            var (caret, end) = (whole.CaretAt(seen.Caret).X, whole.CaretAt(seen.Text.Length).X);
            while (place < seen.Caret && caret - whole.CaretAt(place).X > room.X)
                place = seen.After(place);
            while (place > 0 && end - whole.CaretAt(seen.Before(place)).X <= room.X)
                place = seen.Before(place);
            return place;
        }

        var lines = whole.Lines;
        var count = room.Y > 0 ? Math.Max((int)((room.Y - size) / (size * label.LineSpacing) + 1.01f), 1) : lines.Count;
        var (top, at) = (LineNumberAt(first), LineNumberAt(seen.Caret));
        top = Math.Clamp(top, Math.Max(at - count + 1, 0), at);
        return lines[Math.Min(top, Math.Max(lines.Count - count, 0))].Start;
    }

    private void ShowSelection(Label label)
    {
        var used = 0;
        foreach (var line in label.Layout.Lines)
        {
            var start = Math.Max(seen.Start - first, line.Start);
            var end = Math.Min(seen.End - first, line.Start + line.Length);
            if (!IsFocused || start >= end)
                continue;
            if (used == selection.Count)
                selection.Add(AddWidget(label, -1));
            // Uses the edges of a wrapped line, because the position after its end belongs to the next line.
            var left = start == line.Start ? line.X : label.Layout.CaretAt(start).X;
            var right = end == line.Start + line.Length ? line.X + line.Width : label.Layout.CaretAt(end).X;
            var mark = selection[used++];
            (mark.Color, mark.Size, mark.Enabled) = (SelectionColor, new Vector2(right - left, label.FontSize * 1.1f), true);
            mark.Transform.LocalPosition = new Vector3(left, line.Bottom - label.FontSize * 0.05f, 0);
        }
        for (; used < selection.Count; used++)
            selection[used].Enabled = false;
    }

    private void ShowCaret(Label label)
    {
        if (!IsFocused && caretLine == null)
            return;
        caretLine ??= AddWidget(label, 1);
        caretLine.Enabled = IsFocused && (Time.RealNow - shownAt) % (BlinkSeconds * 2) < BlinkSeconds;
        if (!caretLine.Enabled)
            return;
        var foot = label.Layout.CaretAt(seen.Caret - first);
        (caretLine.Color, caretLine.Size) = (CaretColor, new Vector2(CaretWidth, label.FontSize));
        caretLine.Transform.LocalPosition = new Vector3(foot, 0);
    }

    private static ColorWidget AddWidget(Label label, int above)
    {
        var widget = new SceneObject("Mark", label.Transform).AddComponent<ColorWidget>();
        (widget.Pivot, widget.Depth) = (Pivot.BottomLeft, label.Depth + above);
        return widget;
    }

    private int PlaceUnderFinger()
        => editor.Text.Length == 0 ? 0 : first + Label!.Layout.IndexAt(InterfaceTouch.Current.PlaceOn(Label.Transform));

    private TextLine LineAt(int place) => whole.Lines[LineNumberAt(place)];

    private int LineNumberAt(int place)
    {
        var number = 0;
        while (number + 1 < whole.Lines.Count && whole.Lines[number + 1].Start <= place)
            number++;
        return number;
    }

    /// <summary>Returns the last caret position that is displayed in this line.</summary>
    private int EndOf(TextLine line)
    {
        var end = line.Start + line.Length;
        return LineAt(end).Start == line.Start ? end : editor.Before(end);
    }

    /// <summary>Returns the position above or below the caret. If there is no such line, returns the start or end of the text.</summary>
    private int PlaceInLine(int step)
    {
        var number = LineNumberAt(editor.Caret) + step;
        if (number < 0 || number >= whole.Lines.Count)
            return step < 0 ? 0 : editor.Text.Length;
        return whole.IndexAt(new Vector2(whole.CaretAt(editor.Caret).X, whole.Lines[number].Bottom + whole.FontSize / 2));
    }
}
