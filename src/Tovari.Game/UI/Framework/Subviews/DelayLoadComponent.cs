using System.Collections;
using Tovari.Engine;

namespace Tovari;

public interface Suspendable
{
    bool IsSuspended { get; set; }
}

/// <summary>
/// Does work for its object later, or step by step over several frames, and then removes itself. Switching the object off
/// drops what is left.
/// </summary>
public class DelayLoadComponent : CoStopperMonoBehaviour, Suspendable
{
    private readonly Queue<DelayActionInfo> steps = new();
    private DelayActionInfo? lastStep;
    private bool isDestroying;

    public record DelayActionInfo(Action<int> Action, int? Index);

    /// <summary>Runs at the end of the delay, once.</summary>
    public event Action? CallbackEvent;

    /// <summary>Who started it, for engineers.</summary>
    public string Sender { get; private set; } = "";

    /// <summary>Holds the next step back.</summary>
    public bool IsSuspended { get; set; }

    /// <summary>A run has been started. Whether the component is switched on is another question here.</summary>
    public new bool IsRunning { get; private set; }

    /// <summary>Refuses to leave the window while it runs.</summary>
    public bool IsUseDelayLoading { get; set; }

    public static DelayLoadComponent GetOrAddComponent(SceneObject it) => it.GetOrAddComponent<DelayLoadComponent>();

    /// <param name="delayTime">Seconds; 0 waits for the end of the frame.</param>
    public void Perform(object sender, float delayTime, Action? action)
    {
        Sender = NameOf(sender);
        CallbackEvent += action;
        Start(RunDelayed(delayTime));
    }

    public void Perform(object sender, Action? action) => Perform(sender, 0, action);

    /// <param name="limitTime">
    /// Milliseconds that a frame may take with its steps before the rest waits for the next. With 0 each has its own frame.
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

    /// <summary>Runs a frame after all others.</summary>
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
        // A new task may have come meanwhile.
        if (CallbackEvent == null)
            Abort();
    }

    private IEnumerator RunSteps(int limitTime)
    {
        var share = new FrameShare(limitTime);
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
