/*
 * Checks a text field from focus and typing to selection, composition, clipboard and scrolling.
 * The constructor builds a touchable field with a label inside and records each text that the
 * Changed event reports. The tests feed keys, text and touches to the simulated devices, which
 * take effect when the world steps, and then compare the text of the input with that of the label.
 * The two can differ, because the label also shows default text, composed text, password dots or
 * just a part of a long text.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TextInputTests : TouchScene
{
    private readonly List<string> events = [];
    private readonly TextInput input;
    private readonly Label label;

    /// <summary>
    /// The collider lets taps reach the field. The label is 200 units wide and centred, so its
    /// left-aligned text starts at x = -100, which the mouse tests rely on.
    /// </summary>
    public TextInputTests()
    {
        var field = AddColoredWidget(Panel, Color.White, 240, 50);
        field.SceneObject.AddComponent<BoxCollider>();
        label = Add<Label>(field);
        (label.FontSize, label.Limits, label.Alignment) = (20, new Vector2(200, 30), Pivot.Left);
        input = field.SceneObject.AddComponent<TextInput>();
        input.Label = label;
        input.Changed += text => events.Add(text);
        World.Step();
    }

    /// <summary>
    /// The first "x" comes before the focus and the last one after it is lost, so neither arrives.
    /// The default text is only shown and never becomes the input's text. The tab and Enter add
    /// nothing to a single-line field and raise no event, hence just two events.
    /// </summary>
    [Fact]
    public void A_tapped_field_receives_typed_text_until_the_player_taps_elsewhere()
    {
        input.DefaultText = "名前";
        Type("x");
        Assert.Equal(("名前", ""), (label.Text, input.Text));
        Tap(0, 0);
        Assert.Equal((true, "名前"), (TextInput.Active == input, label.Text));
        Type("トヴァリ");
        Type("𠮷\t");
        PressAndReleaseKey(Key.Enter);
        // The field reaches only to (120, 25), so this tap hits nothing and takes the focus away.
        Tap(300, 200);
        Type("x");
        Assert.Equal(("トヴァリ𠮷", "トヴァリ𠮷"), (input.Text, label.Text));
        Assert.Null(TextInput.Active);
        Assert.Equal(["トヴァリ", "トヴァリ𠮷"], events);
    }

    [Fact]
    public void A_field_shows_text_while_the_input_method_composes_it()
    {
        input.Focus();
        Type("城の町");
        // Puts the caret before the last character, to show that composed text appears at the
        // caret and not at the end.
        PressAndReleaseKey(Key.Left);
        Devices.Composition = "した";
        World.Step();
        Assert.Equal(("城のした町", "城の町"), (label.Text, input.Text));
        Devices.Composition = "";
        Type("下");
        Assert.Equal(("城の下町", "城の下町"), (label.Text, input.Text));
    }

    /// <summary>
    /// With a length of zero and a start above zero, the mark covers the text before that start;
    /// with both zero, it covers all that is shown. Otherwise it covers the given range, cut at the
    /// fourth character in the last row.
    /// </summary>
    [Theory]
    // The last of the five composed characters exceeds the maximum length and isn't shown.
    [InlineData(0, 0, 0, 4)]
    [InlineData(3, 0, 0, 3)]
    [InlineData(1, 2, 1, 3)]
    [InlineData(3, 2, 3, 4)]
    public void The_mark_covers_the_part_of_composed_text_being_edited(int start, int length, int markStart, int markEnd)
    {
        input.MaxLength = 5;
        input.Focus();
        Type("城");
        Devices.UpdateComposition("わたしはね", start, length);
        World.Step();
        // The width keeps narrow widgets out, and Single fails unless exactly one mark remains.
        var mark = label.SceneObject.GetComponentsInChildren<ColorWidget>().Single(static it => it.Enabled && it.Size.X > 10);
        // Five characters of equal width are shown: the typed one and four composed ones.
        var letter = label.Layout.TextSize.X / 5;
        var left = mark.Transform.LocalPosition.X - label.Layout.GetCaretPosition(0).X;
        // The typed character precedes the composition, so the expected positions are one letter
        // further right.
        Assert.Equal((markStart + 1, markEnd + 1), (Math.Round(left / letter), Math.Round((left + mark.Size.X) / letter)));
    }

    [Fact]
    public void Keys_and_letters_typed_within_one_frame_keep_their_order()
    {
        input.Focus();
        // The text grows to "kxx", shrinks to "k" and becomes "kas". The caret then moves before
        // the "s", Backspace removes the "a", and "d" is inserted there. Handling all letters
        // before all keys would give another result.
        foreach (var sign in "kxx**as<*d")
        {
            if (sign is '*' or '<')
                Devices.PressKey(sign == '*' ? Key.Backspace : Key.Left);
            else
                Devices.Type(sign.ToString());
        }
        World.Step();
        Assert.Equal("kds", input.Text);
    }

    [Fact]
    public void Unfocusing_a_field_commits_the_text_being_composed()
    {
        input.Focus();
        Devices.Composition = "みら";
        World.Step();
        // No step follows, so the commit must happen within Unfocus itself.
        input.Unfocus();
        Assert.Equal(("みら", ""), (input.Text, Devices.Composition));
    }

    /// <summary>
    /// The character "𠮷" takes two UTF-16 units but must count as one for arrows and deletion. In
    /// "(&lt;)&lt;1" the "d" is selected, and the plain left arrow only goes to the start of the
    /// selection, so the "1" lands directly before the "d".
    /// </summary>
    [Theory]
    // The keys are pressed after entering "ab 𠮷d". "<" stands for the left arrow, ">" for the right one, "^" for Home, "$" for End, "*" for Backspace
    // and "-" for Delete. Capital letters are pressed with Control, and Shift is held from "(" to ")".
    [InlineData("*", "ab 𠮷")]
    [InlineData("**", "ab ")]
    [InlineData("<<-", "ab d")]
    [InlineData("^-->1", " 1𠮷d")]
    [InlineData("^$1", "ab 𠮷d1")]
    [InlineData("(<<)1", "ab 1")]
    [InlineData("^(>>)CV$V", "ab 𠮷dab")]
    [InlineData("AX^V1", "ab 𠮷d1")]
    [InlineData("(<)<1", "ab 𠮷1d")]
    [InlineData("A*", "")]
    public void Keys_move_the_caret_and_edit_the_text(string keys, string result)
    {
        input.Focus();
        Type("ab 𠮷d");
        foreach (var sign in keys)
        {
            // Shift stays down over the signs that follow until ")" releases it.
            if (sign is '(' or ')')
                (sign == '(' ? (Action<Key>)Devices.PressKey : Devices.ReleaseKey)(Key.Shift);
            else if (char.IsAsciiLetterUpper(sign))
                PressWithControl((Key)sign);
            else if (sign == '1')
                Type("1");
            else
                PressAndReleaseKey(sign switch { '<' => Key.Left, '>' => Key.Right, '^' => Key.Home, '$' => Key.End, '*' => Key.Backspace, _ => Key.Delete });
        }
        Assert.Equal(result, input.Text);
    }

    [Fact]
    public void MaxLength_counts_UTF16_units_and_never_splits_a_character()
    {
        input.MaxLength = 4;
        input.Focus();
        // After "abc" one unit is free, but "𠮷" needs two. The "d" behind it must not slip into
        // the gap, so the input ends there.
        Type("abc𠮷d");
        Assert.Equal("abc", input.Text);
        Type("d");
        Type("e");
        // The rejected "e" leaves the text unchanged and raises no event.
        Assert.Equal(("abcd", 2), (input.Text, events.Count));
        input.Text = "𠮷𠮷𠮷";
        Assert.Equal("𠮷𠮷", input.Text);
    }

    [Fact]
    public void Handlers_of_Changed_can_replace_the_text_and_equal_text_raises_nothing()
    {
        // Setting the text raises Changed again from within the handler. The second time the text
        // is already in capitals, and equal text raises nothing, which ends the recursion.
        input.Changed += text => input.Text = text.ToUpperInvariant();
        input.Focus();
        Type("ab");
        Assert.Equal(["ab", "AB"], events);
        input.Text = "AB";
        Assert.Equal(2, events.Count);

        input.Filter = static text => string.Concat(text.Where(char.IsAsciiDigit));
        // The filter sees only the new input: the letters "AB" stay although it lets just digits
        // through.
        Type("x1y");
        Assert.Equal("AB1", input.Text);
    }

    [Fact]
    public void ClearsOnFocus_clears_the_text_only_at_the_first_focus()
    {
        (input.Text, input.ClearsOnFocus) = ("ひな型", true);
        // The focus clears the text and also resets ClearsOnFocus, so the second tap below leaves
        // the new text alone.
        Tap(0, 0);
        Assert.Equal(("", false), (input.Text, input.ClearsOnFocus));
        Type("私");
        Tap(300, 200);
        Tap(0, 0);
        Assert.Equal("私", input.Text);
    }

    [Fact]
    public void A_long_line_shows_the_part_around_the_caret()
    {
        input.Focus();
        Type("0123456789012345678901234567890123456789END");
        Assert.EndsWith("END", label.Text);
        // The label holds only the part that fits into its width; the small surplus allows for
        // rounding.
        Assert.True(label.Layout.TextSize.X <= 200.1f);
        PressAndReleaseKey(Key.Home);
        Assert.StartsWith("0123", label.Text);
        PressAndReleaseKey(Key.End);
        // The text has 43 characters, so three remain, and the label must show them from the start
        // again.
        for (var i = 0; i < 40; i++)
            PressAndReleaseKey(Key.Backspace);
        Assert.Equal("012", label.Text);
        // First the end of the 28 composed characters is edited, then their first two. The visible
        // part must follow back to the left.
        Devices.UpdateComposition("3456789012345678901234567890", 28, 0);
        World.Step();
        Devices.UpdateComposition("3456789012345678901234567890", 0, 2);
        World.Step();
        Assert.StartsWith("34567", label.Text);
    }

    [Fact]
    public void A_multiline_field_scrolls_and_moves_the_caret_between_lines()
    {
        input.IsMultiline = true;
        label.Limits = new Vector2(200, 70);
        input.Focus();
        Type("one");
        PressAndReleaseKey(Key.Enter);
        // The pair "\r\n" counts as one line break and is stored as "\n".
        Type("two\r\nthree");
        PressAndReleaseKey(Key.Enter);
        Type("four");
        Assert.Equal("two\nthree\nfour", label.Text);
        // The caret goes from the end of "four" up to the first line. That line is shorter, so the
        // caret stops at its end and the "!" follows "one".
        for (var i = 0; i < 3; i++)
            PressAndReleaseKey(Key.Up);
        Type("!");
        Assert.StartsWith("one!\n", input.Text);
        Assert.StartsWith("one!\n", label.Text);
        PressAndReleaseKey(Key.Down);
        PressAndReleaseKey(Key.Home);
        Type("2");
        // With Control, Enter inserts no line break even here.
        PressWithControl(Key.Enter);
        Assert.Equal("one!\n2two\nthree\nfour", input.Text);
    }

    [Fact]
    public void The_mouse_sets_the_caret_and_selects_text()
    {
        input.Text = "iiiiiiiiii";
        // Ten equal letters give the width of one. Dragging from the second to the fifth boundary
        // selects three letters, which the "-" replaces, so 2 + 1 + 5 characters remain.
        var letter = label.Layout.TextSize.X / 10;
        // The text starts at the left edge of its label.
        Press(-100 + letter * 2, 0);
        Move(-100 + letter * 5, 0);
        Lift();
        Type("-");
        Assert.Equal("ii-iiiii", input.Text);
    }

    /// <summary>
    /// The second character has no width, so the positions before and after it coincide. The caret
    /// must take the later one and not separate the pair.
    /// </summary>
    [Theory]
    [InlineData(2, "❤\uFE0F!ii")]
    [InlineData(4, "❤\uFE0Fii!")]
    public void A_click_can_place_the_caret_after_a_character_without_width(int index, string result)
    {
        input.Text = "❤\uFE0Fii";
        Tap(label.Layout.GetCaretPosition(index).X, 0);
        Type("!");
        Assert.Equal(result, input.Text);
    }

    [Fact]
    public void Clicking_elsewhere_in_a_field_commits_composed_text_at_its_place()
    {
        input.Focus();
        Type("町");
        Devices.Composition = "しろ";
        World.Step();
        // The tap goes to the start of the text. The composed text must be committed at the old
        // caret, behind "町", before the caret moves.
        Tap(-100, 0);
        Type("の");
        Assert.Equal(("の町しろ", "の町しろ"), (input.Text, label.Text));
    }

    [Fact]
    public void A_copied_text_field_keeps_its_text_and_maximum_length()
    {
        (input.MaxLength, input.Text) = (4, "abcdef");
        var copy = Scene.Instantiate(input.SceneObject).GetComponent<TextInput>()!;
        Assert.Equal((4, "abcd", "abcd"), (copy.MaxLength, copy.Text, copy.Label!.Text));
    }

    [Fact]
    public void A_password_shows_no_letter_and_is_not_copied()
    {
        input.IsPassword = true;
        input.Focus();
        Type("secret");
        Assert.Equal("●●●●●●", label.Text);
        // A known clipboard text shows that neither copying nor cutting changes it, though
        // everything is selected.
        Input.ClipboardText = "other";
        PressWithControl(Key.A);
        PressWithControl(Key.C);
        PressWithControl(Key.X);
        Assert.Equal(("other", "secret"), (Input.ClipboardText, input.Text));
    }

    [Fact]
    public void Escape_removes_the_focus_from_a_text_field()
    {
        input.Focus();
        Type("a");
        PressAndReleaseKey(Key.Escape);
        Type("b");
        Assert.Equal(("a", null), (input.Text, TextInput.Active));
    }

    /// <summary>
    /// The whole string arrives within one frame.
    /// </summary>
    private void Type(string text)
    {
        Devices.Type(text);
        World.Step();
    }

    private void PressWithControl(Key key)
    {
        // Control must stay down during both frames of the other key; the last step processes its
        // release.
        Devices.PressKey(Key.Control);
        PressAndReleaseKey(key);
        Devices.ReleaseKey(Key.Control);
        World.Step();
    }
}
