using Tovari.Engine;

namespace Tovari;

/// <summary>What starts an animation besides code.</summary>
public enum PlayTrigger
{
    Activation,
    Press,
    PressTrue,
    Hover,
    HoverTrue,
}

public enum PlayDirection
{
    Forward,
    Reverse,
    Toggle,
}

/// <summary>
/// Plays one clip of an animator's plan forwards or backwards, at the same speed however fast the game runs. The animator
/// itself stands still.
/// </summary>
public class VKUIPlayAnimation : Component
{
    private bool mActivated;
    private bool isForward;

    /// <summary>The first one on the own object or below it unless the template says otherwise.</summary>
    [TemplateField] public Animator? animator;

    public string clipName = "";
    [TemplateField] public PlayTrigger trigger;
    [TemplateField] private PlayDirection playDirection;

    /// <summary>Begins the clip anew on every play instead of going on from where it is.</summary>
    [TemplateField] private bool resetOnPlay;

    /// <summary>Takes the keys away from the own object when it plays.</summary>
    [TemplateField] private bool clearSelection;

    /// <summary>Switches an inactive object on to animate it.</summary>
    [TemplateField] private bool enableOnPlay;

    /// <summary>Switches the object off at the end of such a play.</summary>
    [TemplateField] private PlayDirection? disableWhenFinished;

    public List<Action> onFinished { get; } = [];

    /// <summary>The animation whose end is being told.</summary>
    public static VKUIPlayAnimation? current
    {
        get => World.Current.State<Holder>().Current;
        private set => World.Current.State<Holder>().Current = value;
    }

    public void PlayForward() => Play(true, true);

    public void PlayReverse() => Play(false, true);

    /// <param name="onlyIfDifferent">Ignores a play in the direction of the last one.</param>
    public void Play(bool forward, bool onlyIfDifferent = true)
    {
        if (!FindAnimator() || onlyIfDifferent && forward == mActivated)
            return;
        mActivated = forward;
        var touches = World.Module<InterfaceTouches>();
        if (clearSelection && touches.Selected == SceneObject)
            touches.Selected = null;
        if (enableOnPlay)
            animator!.SceneObject.SetActive(true);

        isForward = playDirection switch
        {
            PlayDirection.Forward => forward,
            PlayDirection.Reverse => !forward,
            _ => !isForward,
        };
        var player = ClipPlayer.Of(animator!.SceneObject);
        player.IgnoreTimeScale = true;
        if (resetOnPlay)
            player.Stop();
        if (isForward)
            player.Play(clipName, OnFinished);
        else
            player.PlayBackwards(clipName, OnFinished);
    }

    protected override void OnStart()
    {
        if (FindAnimator())
            animator!.Enabled = false;
    }

    protected override void OnEnable()
    {
        var touch = InterfaceTouch.Current;
        if (trigger is PlayTrigger.Press or PlayTrigger.PressTrue)
            mActivated = touch.Pressed == SceneObject;
        if (trigger is PlayTrigger.Hover or PlayTrigger.HoverTrue)
            mActivated = touch.Over == SceneObject;
    }

    private bool FindAnimator()
    {
        if (!animator.Exists())
            animator = SceneObject.GetComponentInChildren<Animator>();
        return animator.Exists();
    }

    private void OnFinished()
    {
        if (disableWhenFinished == (isForward ? PlayDirection.Forward : PlayDirection.Reverse))
            animator!.SceneObject.SetActive(false);
        if (current != null)
            return;
        current = this;
        try
        {
            // Who is told may give the player its next task.
            foreach (var told in onFinished.ToArray())
                Guard.Run(told);
        }
        finally
        {
            current = null;
        }
    }

    private class Holder
    {
        public VKUIPlayAnimation? Current { get; set; }
    }
}
