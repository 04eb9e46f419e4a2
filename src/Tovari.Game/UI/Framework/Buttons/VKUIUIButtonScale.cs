using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shrinks an object while the component's own object is pressed.</summary>
public class VKUIUIButtonScale : Component, IPressHandler
{
    /// <summary>Scale of the target when it isn't pressed; zero until <see cref="GetTarget"/> has stored it.</summary>
    private Vector3 originalScale;

    /// <summary>The object that shrinks. If null, the component's own object or its parent, see <see cref="useTweenTargetParent"/>.</summary>
    [TemplateField] private Transform? tweenTarget;
    [TemplateField] private Vector3 hover = Vector3.One;
    [TemplateField] private Vector3 pressed = new(0.9f);

    /// <summary>Duration of the animation, in seconds.</summary>
    [TemplateField] private float duration = 0.05f;
    [TemplateField] private Curve? pressedAnimationCurve;
    [TemplateField] private Curve? releaseAnimationCurve;

    /// <summary>Whether to shrink the parent if <see cref="tweenTarget"/> is null.</summary>
    [TemplateField] private bool useTweenTargetParent;

    /// <summary>Called once, at the end of the current animation. Removed when the button is pressed or released again.</summary>
    public Action? Finish { get; set; }

    void IPressHandler.OnPress(bool isDown)
    {
        if (!Enabled)
            return;
        var isHovered = World.Module<InterfaceTouchDispatcher>().HoveredObject == SceneObject;
        var tween = TweenScale.Begin(GetTarget().SceneObject, duration, originalScale * (isDown ? pressed : isHovered ? hover : Vector3.One));
        (tween.IgnoreTimeScale, tween.Ease, tween.Curve) = (true, Ease.BounceOut, isDown ? pressedAnimationCurve : releaseAnimationCurve);
        Finish = null;
        tween.ClearFinishedHandlers();
        tween.Finished += () =>
        {
            var callback = Finish;
            Finish = null;
            callback.Call();
        };
    }

    protected override void OnStart() => GetTarget();

    protected override void OnDisable()
    {
        if (tweenTarget.Exists() && originalScale != Vector3.Zero)
            TweenScale.Begin(tweenTarget.SceneObject, 0, originalScale);
    }

    protected override void OnDestroy() => Finish = null;

    /// <summary>Returns the object to shrink. The first call stores its original scale.</summary>
    private Transform GetTarget()
    {
        if (!tweenTarget.Exists())
            tweenTarget = useTweenTargetParent ? Transform.Parent ?? Transform : Transform;
        if (originalScale == Vector3.Zero)
            originalScale = tweenTarget.LocalScale;
        return tweenTarget;
    }
}
