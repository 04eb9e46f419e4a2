namespace Tovari.Engine;

/// <summary>
/// A text field with one or several lines, displayed by its <see cref="Label"/>. The label needs a size, and the object of this component a collider.
/// Supports the system's input methods.
/// </summary>
public partial class TextInput : Component, ISelectHandler, IBackHandler
{
    private readonly HandlerList<string> changed = new();
    private readonly TextEditor editor = new();

    /// <summary>Raised with the new text, whether the player or code has changed it. Not raised for an equal text.</summary>
    public event Action<string> Changed
    {
        add => changed.Add(value);
        remove => changed.Remove(value);
    }

    /// <summary>The text field on the selected object; null if there is none.</summary>
    public static TextInput? Active => World.Current.Module<InterfaceTouchDispatcher>().Selected?.GetComponent<TextInput>();

    /// <summary>The written text. Null is treated as empty.</summary>
    [TemplateField]
    public string? Text
    {
        get => editor.Text;
        set => Edit(() => editor.Set(RemoveInvalidCharacters(value ?? "")));
    }

    /// <summary>The placeholder, displayed in a paler colour while the field is empty.</summary>
    public string DefaultText { get; set => Change(ref field, value); } = "";

    /// <summary>In UTF-16 units; 0 sets no limit.</summary>
    [TemplateField]
    public int MaxLength { get => editor.MaxLength; set => editor.MaxLength = value; }

    public bool IsMultiline { get; set => Change(ref field, value); }

    public bool IsPassword { get; set => Change(ref field, value); }

    /// <summary>Whether the text is only a hint, which is cleared when the field is first focused. False afterwards.</summary>
    public bool ClearsOnFocus { get; set; }

    /// <summary>Receives typed or pasted text and returns the part that may be inserted.</summary>
    public Func<string, string>? Filter { get; set; }

    public bool IsFocused { get; private set; }

    public void Focus() => World.Module<InterfaceTouchDispatcher>().Selected = SceneObject;

    public void Unfocus()
    {
        if (IsFocused)
            World.Module<InterfaceTouchDispatcher>().Selected = null;
    }

    void ISelectHandler.OnSelect(bool isSelected)
    {
        if (IsFocused == (isSelected && IsEnabledInScene))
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
            CommitComposition();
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
            HandleKeyboardInputs();
        if (isDisplayOutdated || IsFocused)
            Show();
    }

    protected override void OnDisable() => Unfocus();

    /// <summary>Inserts the word that the input method is still composing. Called when the player touches the field or leaves it.</summary>
    private void CommitComposition()
    {
        var devices = World.Module<InputDevices>();
        var word = devices.Composition;
        (devices.Composition, devices.MustDiscardComposition) = ("", word.Length > 0);
        if (IsEnabledInScene)
            Insert(word);
    }

    /// <summary>Runs a change and raises <see cref="Changed"/> if the text is different afterwards.</summary>
    private void Edit(Action change)
    {
        var before = editor.Text;
        change();
        Refresh();
        if (editor.Text != before)
            changed.Raise(editor.Text);
    }

    private string RemoveInvalidCharacters(string text)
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
