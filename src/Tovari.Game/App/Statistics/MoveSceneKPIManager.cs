using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Records which screens the player visits and which buttons he uses. Only records the events that the server has selected, and nothing before its
/// selection has arrived.
/// </summary>
public partial class MoveSceneKPIManager
{
    private const string StartScreenName = "起動画面";

    private readonly LinkedList<MoveSceneKPI> logs = new();

    /// <summary>Names of open views, the newest at the top. A closed view stays in the stack until those above it are closed, too.</summary>
    private readonly Stack<string> viewStack = new();

    private string? lastOperation;
    private MoveSceneKPISetting setting = new();
    private bool isInitialized;
    private bool isFirstView = true;

    /// <summary>Raised for each event that is recorded.</summary>
    internal event Action<MoveSceneKPI>? EventRecorded;

    internal static event Action<MoveSceneKPI[]>? SendRequested;

    /// <summary>Raised with a coroutine that the handler must start.</summary>
    internal static event Action<IEnumerator>? CoroutineRequested;

    public static MoveSceneKPIManager Instance => World.Current.State<MoveSceneKPIManager>();

    public void OnCreateView(string view, string? option)
    {
        OnChangeView(PeekView(), view, option);
        viewStack.Push(view);
    }

    /// <summary>Records that a view was closed. If views above it are still open, waits until these are closed, too.</summary>
    public void OnDeleteView(string view)
    {
        CoroutineRequested?.Invoke(WaitAndRemove());

        IEnumerator WaitAndRemove()
        {
            while (viewStack.Contains(view))
            {
                if (viewStack.Peek() == view)
                {
                    viewStack.Pop();
                    OnChangeView(view, PeekView(), "");
                    yield break;
                }
                yield return null;
            }
        }
    }

    /// <summary>Records a momentary event, such as a suspension of the game, as a view that opens and closes immediately.</summary>
    public void OnMomentView(string view)
    {
        OnCreateView(view, "");
        OnDeleteView(view);
    }

    public void OnOperation(string operation)
    {
        lastOperation = operation;
        if (setting.Operations != null)
            AddLog(new MoveSceneKPI { BeforeView = PeekView(), AfterView = PeekView(), Operation = operation }, setting.Operations);
    }

    /// <summary>
    /// Returns the name of the current view. If there is none, returns a name for the start of the game or, after the first view, an empty text.
    /// </summary>
    public string PeekView() => viewStack.TryPeek(out var view) ? view : isFirstView ? StartScreenName : "";

    public void Cleanup()
    {
        viewStack.Clear();
        lastOperation = "";
    }

    /// <summary>Sets which events are recorded. Nothing is recorded before the first call.</summary>
    internal void SetSetting(MoveSceneKPISetting value) => (setting, isInitialized) = (value, true);

    /// <summary>Records a change between two views, with the player's last operation.</summary>
    private void OnChangeView(string before, string after, string? option)
    {
        AddLog(new MoveSceneKPI { BeforeView = before, AfterView = after, Operation = lastOperation, OptionalValue = option }, setting.Triggers);
        (lastOperation, isFirstView) = ("", false);
    }

    /// <param name="triggers">The events that the server has selected; null for all.</param>
    private void AddLog(MoveSceneKPI log, List<MoveSceneKPITrigger>? triggers)
    {
        if (!isInitialized || triggers != null && !triggers.Exists(trigger => trigger.IsMatch(log)))
            return;
        log.DateTime = TimeService.UtcNow;
        EventRecorded?.Invoke(log);
        logs.AddLast(log);
        while (logs.Count > SendMoveSceneKPICommand.MAX_LOG)
            logs.RemoveFirst();
        var batch = logs.ToArray();
        logs.Clear();
        SendRequested?.Invoke(batch);
    }
}
