using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows messages in the engine's built-in dialogs, which work even before the game's content is loaded. The newest message is in front and is
/// answered first.
/// </summary>
public class DialogManager : Component
{
    /// <summary>Callbacks of the messages that haven't been answered yet.</summary>
    private readonly Stack<Action<bool>> _delegates = new();

    /// <summary>The only instance, created on first use. It survives reloads of the scene.</summary>
    public static DialogManager Instance
        => _instance is { } instance && instance.Exists() ? instance : new SceneObject(nameof(DialogManager)).AddComponent<DialogManager>();

    public bool IsDisplay => _delegates.Count > 0;

    private static DialogManager? _instance
    {
        get => World.Current.State<InstanceHolder>().Instance;
        set => World.Current.State<InstanceHolder>().Instance = value;
    }

    /// <param name="callback">Called with true when the player closes the message.</param>
    public void ShowSubmitDialog(string title, string msg, string buttonLabel, Action<bool> callback)
    {
        _delegates.Push(callback);
        BuiltInDialog.Show(title, msg, buttonLabel, _ => OnSubmit());
    }

    /// <summary>Closes the front message without calling its callback.</summary>
    public void CloseDialog()
    {
        if (_delegates.TryPop(out _))
            BuiltInDialog.Close();
    }

    public void OnSubmit()
    {
        if (_delegates.TryPop(out var callback))
            callback(true);
    }

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            Scene.Destroy(SceneObject);
            return;
        }
        _instance = this;
        SceneObject.SurvivesReload = true;
    }

    protected override void OnDestroy() => _delegates.Clear();

    private class InstanceHolder
    {
        public DialogManager? Instance { get; set; }
    }
}
