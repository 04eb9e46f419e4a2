using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A control for a skill, which the player uses with a flick unless the skill is passive. Shows a description while the player holds the control, and
/// shakes after a touch if the skill isn't ready.
/// </summary>
public abstract class FlickedSkillComponent : Component
{
    /// <summary>Minimum distance of a flick, in centimetres.</summary>
    private const float FLICK_CENTI = 0.5f;
    private const float ShakeTime = 0.3f;

    private static readonly Vector3 ShakeOffset = new(7, 0, 0);

    private VKUIElementComponentNGUI? subElemComp;
    private Animator? arrowAnimator;
    private bool isHeld;

    // A touch that begins while an animation pauses the battle raises no events. The next two fields serve to detect whether such a touch is a flick.
    private bool wasTouchDown;
    private bool isTouchWithoutEvents;

    /// <summary>
    /// Direction of a flick that uses the skill as soon as the battle isn't paused and no other skill is about to be executed; null for none.
    /// </summary>
    private FlickDirection? pendingFlick;

    /// <summary>
    /// Whether a skill or an ability is about to be executed. It may use up the power for the next skill, and executing a skill without enough power
    /// throws an exception.
    /// </summary>
    private static bool IsSkillPending => GameEnvironment.GetFieldComponent()?.Field.BattlePlayer is { } battle
        && battle.EventRecorder.Events<ControlEvent>().Any(input => input is SkillEvent or GeneralAbilityEvent && input.FrameNum >= battle.Scheduler.GameTime);

    protected BattleElementDescriptionComponent? Description { get; set; }

    /// <summary>Arrow that is shown while the player holds a skill that is ready.</summary>
    protected abstract SceneObject? Arrow { get; }

    /// <summary>Returns whether a flick in this direction would use the skill now.</summary>
    protected abstract bool CanFlick(FlickDirection direction);

    protected abstract void UseSkill();

    /// <summary>Called when the player presses the card or button. Returns false if it is disabled.</summary>
    protected abstract bool TryBeginHold();

    protected virtual void OnHoldEnded()
    {
    }

    /// <summary>Returns the object that shakes because the skill isn't ready. Null if the skill is ready or nothing should shake.</summary>
    protected abstract SceneObject? GetShakingObject();

    protected void SubscribeToTouches(VKUIElementComponentNGUI? element)
    {
        if (element == null)
            return;
        subElemComp = element;
        arrowAnimator = Arrow?.GetComponent<Animator>();
        element.SetFlickMagnitudeByCenti(FLICK_CENTI);
        element.MouseDownEvent += OnHold;
        element.FlickCancelEvent += OnReleasedWithoutFlick;
        element.FlickEvent += OnFlick;
        element.UseChangeAvailableFlickEvent = arrowAnimator != null;
        element.ChangeAvailableFlickEvent += OnChangeAvailableFlick;
    }

    protected void UnsubscribeFromTouches()
    {
        isHeld = false;
        if (subElemComp == null)
            return;
        subElemComp.MouseDownEvent -= OnHold;
        subElemComp.FlickCancelEvent -= OnReleasedWithoutFlick;
        subElemComp.FlickEvent -= OnFlick;
        subElemComp.ChangeAvailableFlickEvent -= OnChangeAvailableFlick;
    }

    protected override void OnUpdate()
    {
        DetectFlickDuringPause();
        if (BattlePause.IsActive || pendingFlick is not { } direction || IsSkillPending)
            return;
        pendingFlick = null;
        if (CanFlick(direction))
            UseSkill();
    }

    protected override void OnDestroy()
    {
        if (isHeld && Description.Exists())
            Description.Hide();
        UnsubscribeFromTouches();
        subElemComp?.SetFlickMagnitudeDefault();
    }

    private void DetectFlickDuringPause()
    {
        var touch = InterfaceTouch.Get(0);
        if (!subElemComp.Exists() || touch.IsDown == wasTouchDown)
            return;
        wasTouchDown = touch.IsDown;
        if (wasTouchDown)
        {
            // The collider is disabled while a window covers the card or button. Touches on that window must not use the skill.
            isTouchWithoutEvents = BattlePause.IsActive && !subElemComp.pressed && subElemComp.SceneObject.GetComponent<BoxCollider>() is { IsEnabledInScene: true }
                && DeploymentTouch.IsOver(subElemComp.SceneObject.GetComponentInChildren<Widget>(), touch.Start);
        }
        else if (isTouchWithoutEvents && subElemComp.TryGetFlick(touch, out var direction))
        {
            pendingFlick = direction;
            SoundManager.PlayCommonSE(SEClips.Touch);
        }
    }

    private void OnHold(VKUIElementComponent element) => isHeld = TryBeginHold();

    private void OnReleasedWithoutFlick(VKUIElementComponent element)
    {
        if (!isHeld)
            return;
        EndHold();
        ShakeIfNotReady();
    }

    private void OnFlick(VKUIElementComponent element, FlickDirection direction)
    {
        if (isHeld)
            EndHold();
        if (!CanFlick(direction))
        {
            ShakeIfNotReady();
            return;
        }
        if (Description.Exists())
            Description.Hide();
        pendingFlick = direction;
    }

    private void EndHold()
    {
        isHeld = false;
        OnHoldEnded();
        Arrow?.SetActive(false);
        if (Description.Exists())
            Description.OnReleased();
    }

    private void ShakeIfNotReady()
    {
        if (GetShakingObject() is not { } button)
            return;
        Shake.Begin(button, ShakeOffset, 3, ShakeTime).IgnoreTimeScale = true;
        SoundManager.PlayCommonSE(SEClips.Cancel);
    }

    private void OnChangeAvailableFlick(VKUIElementComponent element, FlickDirection direction, bool isAvailable)
    {
        if (CanFlick(direction) && arrowAnimator is { SceneObject.ActiveInHierarchy: true })
            arrowAnimator.SetTrigger(isAvailable ? "OnEnable" : "OnDisable");
    }
}
