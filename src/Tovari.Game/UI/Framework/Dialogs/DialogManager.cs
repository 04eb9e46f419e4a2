using Tovari.Engine;

namespace Tovari;

/// <summary>Messages for moments in which the game's own views can't be trusted. The last one shown is answered first.</summary>
public class DialogManager : Component
{
    /// <summary>What waits for an answer.</summary>
    private readonly Stack<Action<bool>> _delegates = new();

    /// <summary>The only one there is. It stands through reloads.</summary>
    public static DialogManager Instance
        => _instance is { } it && it.Exists() ? it : new SceneObject(nameof(DialogManager)).AddComponent<DialogManager>();

    public bool IsDisplay => _delegates.Count > 0;

    private static DialogManager? _instance
    {
        get => World.Current.State<Own>().Instance;
        set => World.Current.State<Own>().Instance = value;
    }

    /// <param name="del">Called with true when the button is pressed.</param>
    public void ShowSubmitDialog(string title, string msg, string buttonLabel, Action<bool> del)
    {
        _delegates.Push(del);
        NativeDialog.Show(title, msg, buttonLabel, _ => OnSubmit());
    }

    /// <summary>Takes the dialog in front away. Its question is forgotten with it, so that another one can be asked.</summary>
    public void CloseDialog()
    {
        if (_delegates.TryPop(out _))
            NativeDialog.Close();
    }

    public void OnSubmit()
    {
        if (_delegates.TryPop(out var answered))
            answered(true);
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

    private class Own
    {
        public DialogManager? Instance { get; set; }
    }
}
