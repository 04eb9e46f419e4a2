using System.Collections;
using Tovari.Engine;

namespace Tovari;

public interface Suspendable
{
    bool IsSuspended { get; set; }
}

/// <summary>
/// Runs an action later, or several steps spread over frames, and then removes itself. Deactivating the object discards the remaining work.
/// </summary>
public class DelayLoadComponent : CoStopperMonoBehaviour, Suspendable
{
    private readonly Queue<DelayActionInfo> steps = new();
    private DelayActionInfo? lastStep;
    private bool isDestroying;

    public record DelayActionInfo(Action<int> Action, int? Index);

    /// <summary>Raised once, at the end of the delay.</summary>
    public event Action? CallbackEvent;

    /// <summary>Name of the caller, for debugging.</summary>
    public string Sender { get; private set; } = "";

    /// <summary>Whether the next step has to wait.</summary>
    public bool IsSuspended { get; set; }

    /// <summary>Whether a run has been started, unlike <see cref="Component.IsRunning"/>, which only says that the component is active.</summary>
    public new bool IsRunning { get; private set; }

    /// <summary>Whether the player has to stay in the window during the run.</summary>
    public bool IsUseDelayLoading { get; set; }

    public static DelayLoadComponent GetOrAddComponent(SceneObject it) => it.GetOrAddComponent<DelayLoadComponent>();

    /// <param name="delayTime">Delay in seconds; 0 for the end of the frame.</param>
    public void Perform(object sender, float delayTime, Action? action)
    {
        Sender = NameOf(sender);
        CallbackEvent += action;
        Start(RunDelayed(delayTime));
    }

    public void Perform(object sender, Action? action) => Perform(sender, 0, action);

    /// <param name="limitTime">
    /// Milliseconds that a frame with such steps may take. The steps use up to half of them, and the rest waits for the next frame. With 0, there is
    /// one step per frame.
    /// </param>
    public void PerformIterative(object sender, int limitTime = 0)
    {
        Sender = NameOf(sender);
        Start(RunSteps(limitTime));
    }

    public void Enqueue(Action<int> action, int? index = null)
    {
        CheckNotRunning();
        steps.Enqueue(new DelayActionInfo(action, index));
    }

    /// <summary>Adds the step that runs one frame after all others.</summary>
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

    private static string NameOf(object sender) => sender as string ?? sender.GetType().FullName!;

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
        var told = CallbackEvent;
        CallbackEvent = null;
        told.Call();
        // The handler may have added a new action.
        if (CallbackEvent == null)
            Abort();
    }

    private IEnumerator RunSteps(int limitTime)
    {
        var share = new FrameBudget(limitTime);
        while (steps.Count > 0)
        {
            while (IsSuspended)
                yield return WaitEndOfFrame.Instance;
            if (limitTime == 0 || share.IsSpent)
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
