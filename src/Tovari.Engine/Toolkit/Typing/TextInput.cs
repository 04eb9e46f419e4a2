namespace Tovari.Engine;

/// <summary>
/// A field to write in. Its object needs a collider, and <see cref="Label"/> a size: there the text shows, in one line or
/// in as many as have room. Letters come as the system's input method gives them.
/// </summary>
public partial class TextInput : Component, ISelectHandler, IBackHandler
{
    private readonly HandlerList<string> changed = new();
    private readonly TextEditor editor = new();

    /// <summary>Raised with the new text, whoever changed it; an equal one raises nothing.</summary>
    public event Action<string> Changed
    {
        add => changed.Add(value);
        remove => changed.Remove(value);
    }

    /// <summary>The field in which the player writes now: other keys mean nothing then.</summary>
    public static TextInput? Active => World.Current.Module<InterfaceTouches>().Selected?.GetComponent<TextInput>();

    /// <summary>What is written; null counts as empty.</summary>
    [TemplateField]
    public string? Text
    {
        get => editor.Text;
        set => Edit(() => editor.Set(Clean(value ?? "")));
    }

    /// <summary>Shows, paler, while the field is empty.</summary>
    public string DefaultText { get; set => Change(ref field, value); } = "";

    /// <summary>In UTF-16 units; 0 sets no limit.</summary>
    [TemplateField]
    public int MaxLength { get => editor.MaxLength; set => editor.MaxLength = value; }

    public bool IsMultiline { get; set => Change(ref field, value); }

    public bool IsPassword { get; set => Change(ref field, value); }

    /// <summary>
    /// Empties the field when the player first comes to it, and is off from then on: while it is set, the text is not the
    /// player's.
    /// </summary>
    public bool ClearsOnFocus { get; set; }

    /// <summary>Gets what is typed or pasted and gives what of it may go in.</summary>
    public Func<string, string>? Filter { get; set; }

    public bool IsFocused { get; private set; }

    /// <summary>Lets the player write here without a touch.</summary>
    public void Focus() => World.Module<InterfaceTouches>().Selected = SceneObject;

    public void Unfocus()
    {
        if (IsFocused)
            World.Module<InterfaceTouches>().Selected = null;
    }

    void ISelectHandler.OnSelect(bool isSelected)
    {
        if (IsFocused == (isSelected && IsRunning))
            return;
        IsFocused = !IsFocused;
        if (IsFocused)
        {
            World.Module<BackKey>().Add(this);
            if (ClearsOnFocus)
                Text = "";
            ClearsOnFocus = false;
        }
        else
        {
            World.Module<BackKey>().Remove(this);
            KeepComposition();
        }
        editor.MoveTo(editor.Text.Length, selects: false);
        Refresh();
    }

    bool IBackHandler.OnBack()
    {
        Unfocus();
        return true;
    }

    protected override void OnCreate()
    {
        isCreated = true;
        Refresh();
    }

    protected override void OnUpdate()
    {
        if (IsFocused)
            Type();
        if (isStale || IsFocused)
            Show();
    }

    protected override void OnDisable() => Unfocus();

    /// <summary>Whoever writes a word and presses a button, or goes on to another place, means the word as it stands.</summary>
    private void KeepComposition()
    {
        var devices = World.Module<InputDevices>();
        var word = devices.Composition;
        (devices.Composition, devices.EndsComposition) = ("", word.Length > 0);
        if (IsRunning)
            Insert(word);
    }

    /// <summary>Runs a change of the text and tells of it if there was one.</summary>
    private void Edit(Action change)
    {
        var before = editor.Text;
        change();
        Refresh();
        if (editor.Text != before)
            changed.Raise(editor.Text);
    }

    private string Clean(string text)
    {
        text = text.Replace("\r\n", "\n").Replace('\r', '\n');
        if (!IsMultiline)
            text = text.Replace('\n', ' ');
        return string.Concat(text.Where(static c => c == '\n' || !char.IsControl(c)));
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Refresh();
    }
}
