using System.Collections;
using Tovari.Engine;

namespace Tovari;

public interface Suspendable
{
    bool IsSuspended { get; set; }
}

/// <summary>
/// Runs actions after a delay, or several steps spread over several frames, and then removes itself. Deactivating the object discards everything
/// that hasn't run yet.
/// </summary>
public class DelayLoadComponent : CoStopperMonoBehaviour, Suspendable
{
    private readonly Queue<DelayActionInfo> steps = new();
    private DelayActionInfo? lastStep;
    private bool isDestroying;

    public record DelayActionInfo(Action<int> Action, int? Index);

    /// <summary>Raised once, after the delay.</summary>
    public event Action? CallbackEvent;

    /// <summary>Name of the caller, for debugging.</summary>
    public string Sender { get; private set; } = "";

    /// <summary>Whether the next step must wait until this property is false again.</summary>
    public bool IsSuspended { get; set; }

    /// <summary>Whether the delay or the steps have started.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Whether the player can't go back from the window while this component is running.</summary>
    public bool IsUseDelayLoading { get; set; }

    public static DelayLoadComponent GetOrAddComponent(SceneObject sceneObject) => sceneObject.GetOrAddComponent<DelayLoadComponent>();

    /// <param name="delayTime">Delay in seconds; 0 for the end of the frame.</param>
    public void Perform(object sender, float delayTime, Action? action)
    {
        Sender = GetName(sender);
        CallbackEvent += action;
        Start(RunDelayed(delayTime));
    }

    public void Perform(object sender, Action? action) => Perform(sender, 0, action);

    /// <param name="limitTime">
    /// Time that a frame may take, in milliseconds. After half of this time, the remaining steps wait for the next frame. With 0, one step runs per
    /// frame.
    /// </param>
    public void PerformIterative(object sender, int limitTime = 0)
    {
        Sender = GetName(sender);
        Start(RunSteps(limitTime));
    }

    public void Enqueue(Action<int> action, int? index = null)
    {
        CheckNotRunning();
        steps.Enqueue(new DelayActionInfo(action, index));
    }

    /// <summary>Sets the step that runs one frame after all others.</summary>
    public void EnqueueLast(Action<int> action, int? index = null)
    {
        CheckNotRunning();
        lastStep = new DelayActionInfo(action, index);
    }

    public void Abort()
    {
        if (isDestroying)
            return;
        isDestroying = true;
        Scene.Destroy(this);
    }

    protected override void OnDisable() => Abort();

    private static string GetName(object sender) => sender as string ?? sender.GetType().FullName!;

    private void CheckNotRunning()
    {
        if (IsRunning)
            throw new InvalidOperationException("遅延実行中にEnqueueはできない");
    }

    private void Start(IEnumerator routine)
    {
        if (!SceneObject.ActiveInHierarchy)
        {
            Abort();
            return;
        }
        (IsSuspended, IsRunning) = (false, true);
        StartCoroutine(routine);
    }

    private IEnumerator RunDelayed(float seconds)
    {
        yield return seconds > 0 ? new WaitSeconds(seconds) : WaitEndOfFrame.Instance;
        var handlers = CallbackEvent;
        CallbackEvent = null;
        handlers.Call();
        // Keeps this component if a handler has added a new action.
        if (CallbackEvent == null)
            Abort();
    }

    private IEnumerator RunSteps(int limitTime)
    {
        var budget = new FrameBudget(limitTime);
        while (steps.Count > 0)
        {
            while (IsSuspended)
                yield return WaitEndOfFrame.Instance;
            if (limitTime == 0 || budget.IsSpent)
                yield return null;
            Run(steps.Dequeue());
        }
        if (lastStep != null)
        {
            yield return null;
            Run(lastStep);
        }
        Abort();
    }

    private static void Run(DelayActionInfo step) => step.Action(step.Index ?? 0);
}
