using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays an effect once and raises an event at its end: when its animations have ended or, if a duration is given, after this time.
/// </summary>
public class GUIEffectView : GUIView
{
    private SceneObject? parent;
    private Vector3 offsetPosition;
    private bool isAutoClose;
    private bool considerTimeout;
    private float timeoutSeconds = -1;
    private List<Component>? animations;

    /// <summary>A separate object that updates the view, because an effect can deactivate its own object at the end.</summary>
    private SceneObject? updateObject;

    /// <summary>Raised once, at the end of the effect.</summary>
    public event Action EndEvents = DoNothing;

    /// <param name="timeoutSeconds">If above 0, the effect ends after this time, whether its animations are shorter or longer.</param>
    public void Create(SceneObject? parent, Vector3 offsetPosition, bool isAutoClose, float timeoutSeconds = -1)
    {
        (this.parent, this.offsetPosition, this.isAutoClose) = (parent, offsetPosition, isAutoClose);
        (considerTimeout, this.timeoutSeconds) = (timeoutSeconds > 0, timeoutSeconds);
        Create();
    }

    protected override SceneObject[] CreateInternal()
    {
        var instances = base.CreateInternal();
        if (parent.Exists())
        {
            RootObject!.SetParent(parent);
            RootObject!.Transform.LocalPosition += offsetPosition;
        }
        if (Properties.size > 0)
            UpdateProperties(Properties.ToArray()!);
        updateObject = new SceneObject("EffectClock");
        updateObject.AddComponent<VKUIEventPlaceholderComponent>().UpdateEvent += OnUpdate;
        return instances;
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
    }

    protected override void OnDestroyed()
    {
        Scene.Destroy(updateObject);
        base.OnDestroyed();
    }

    private void OnUpdate(VKUIEventPlaceholderComponent placeholder)
    {
        if (considerTimeout)
        {
            var isOver = timeoutSeconds <= 0;
            timeoutSeconds -= Time.Delta;
            if (isOver)
                OnAnimationEnd(placeholder);
            return;
        }
        animations ??= [.. RootObject!.GetComponentsInChildren<Component>(includeInactive: true).Where(static c => c is ClipPlayer or Animator or ParticleEmitter)];
        if (!animations.Exists(IsPlaying))
            OnAnimationEnd(placeholder);
    }

    private void OnAnimationEnd(VKUIEventPlaceholderComponent placeholder)
    {
        placeholder.UpdateEvent -= OnUpdate;
        var handlers = EndEvents;
        EndEvents = DoNothing;
        handlers();
        if (isAutoClose)
            Close();
    }

    private static bool IsPlaying(Component animation) => animation.Exists() && animation switch
    {
        ClipPlayer player => player.IsPlaying,
        Animator animator => animator.IsEnabledInScene && animator.CurrentState.NormalizedTime < 1,
        ParticleEmitter emitter => emitter.IsPlaying,
        _ => false,
    };
}
