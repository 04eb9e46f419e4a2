using Tovari.Engine;

namespace Tovari;

/// <summary>The event for which the caller plays an animation. PressTrue and HoverTrue have the same effect as Press and Hover.</summary>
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

    /// <summary>The opposite of the previous direction, whatever the caller requests.</summary>
    Toggle,
}

/// <summary>Plays one of an animator's clips forwards or backwards, independently of the time scale. The animator itself is disabled.</summary>
public class VKUIPlayAnimation : Component
{
    private bool mActivated;
    private bool isForward;

    /// <summary>The animator. By default the first one on the component's object or below it.</summary>
    [TemplateField] public Animator? animator;

    public string clipName = "";
    [TemplateField] public PlayTrigger trigger;
    [TemplateField] private PlayDirection playDirection;

    /// <summary>Whether to restart a clip that is already playing instead of continuing from its current position.</summary>
    [TemplateField] private bool resetOnPlay;

    /// <summary>Whether playing removes the keyboard focus from the component's object.</summary>
    [TemplateField] private bool clearSelection;

    /// <summary>Whether to activate the animated object first.</summary>
    [TemplateField] private bool enableOnPlay;

    /// <summary>The direction after which the animated object is deactivated; null for never.</summary>
    [TemplateField] private PlayDirection? disableWhenFinished;

    public List<Action> onFinished { get; } = [];

    /// <summary>The animation whose <see cref="onFinished"/> handlers are being called; null for none.</summary>
    public static VKUIPlayAnimation? current
    {
        get => World.Current.State<CurrentAnimation>().Current;
        private set => World.Current.State<CurrentAnimation>().Current = value;
    }

    public void PlayForward() => Play(true, true);

    public void PlayReverse() => Play(false, true);

    /// <param name="onlyIfDifferent">Whether to do nothing if <paramref name="forward"/> is the same as in the last call.</param>
    public void Play(bool forward, bool onlyIfDifferent = true)
    {
        if (!FindAnimator() || onlyIfDifferent && forward == mActivated)
            return;
        mActivated = forward;
        var touches = World.Module<InterfaceTouchDispatcher>();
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
        var player = ClipPlayer.GetOrAdd(animator!.SceneObject);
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
        // Play ignores a request that equals mActivated. If the object is already pressed or hovered, its clip for this touch counts as played.
        var touch = InterfaceTouch.Current;
        if (trigger is PlayTrigger.Press or PlayTrigger.PressTrue)
            mActivated = touch.Pressed == SceneObject;
        if (trigger is PlayTrigger.Hover or PlayTrigger.HoverTrue)
            mActivated = touch.ObjectUnderFinger == SceneObject;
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
            // Copied because a handler may change the list.
            foreach (var handler in onFinished.ToArray())
                Guard.Run(handler);
        }
        finally
        {
            current = null;
        }
    }

    private class CurrentAnimation
    {
        public VKUIPlayAnimation? Current { get; set; }
    }
}
