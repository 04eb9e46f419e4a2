using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A control for a skill that the player uses with a flick. It shows a description while the player holds it, and shakes if the skill isn't ready.
/// </summary>
public abstract class FlickedSkillComponent : Component
{
    private const float FLICK_CENTI = 0.5f;
    private const float RefusalTime = 0.3f;

    private static readonly Vector3 RefusalWay = new(7, 0, 0);

    private VKUIElementComponentNGUI? subElemComp;
    private Animator? arrowAnimator;
    private bool isHeld;

    // A touch that begins while an animation pauses the battle raises no events. The next two fields serve to detect whether such a touch is a flick.
    private bool wasDown;
    private bool isUnheard;
    private FlickDirection? waiting;

    /// <summary>
    /// Whether another skill is about to be executed. That skill may use up the power for this one, and servers reject battles in which a skill was
    /// used without enough power.
    /// </summary>
    private static bool IsSkillDue => GameEnvironment.GetFieldComponent()?.Field.BattlePlayer is { } battle
        && battle.EventRecorder.Events<ControlEvent>().Any(input => input is SkillEvent or GeneralAbilityEvent && input.FrameNum >= battle.Scheduler.GameTime);

    protected BattleElementDescriptionComponent? Description { get; set; }

    /// <summary>Arrow that shows the direction of the flick while the player holds a skill that is ready.</summary>
    protected abstract SceneObject? Arrow { get; }

    protected abstract bool CanFlick(FlickDirection direction);

    protected abstract void UseSkill();

    /// <returns>False if the control is disabled.</returns>
    protected abstract bool Hold();

    protected virtual void LetGo()
    {
    }

    /// <summary>
    /// Returns the object that shakes if the player uses the skill too early, or null if nothing should shake, for example because the platoon is
    /// dead.
    /// </summary>
    protected abstract SceneObject? FindRefusing();

    protected void AttachTouches(VKUIElementComponentNGUI? element)
    {
        if (element == null)
            return;
        subElemComp = element;
        arrowAnimator = Arrow?.GetComponent<Animator>();
        element.SetFlickMagnitudeByCenti(FLICK_CENTI);
        element.MouseDownEvent += OnHold;
        element.FlickCancelEvent += OnTap;
        element.FlickEvent += OnFlick;
        element.UseChangeAvailableFlickEvent = arrowAnimator != null;
        element.ChangeAvailableFlickEvent += OnChangeAvailableFlick;
    }

    protected void DetachTouches()
    {
        isHeld = false;
        if (subElemComp == null)
            return;
        subElemComp.MouseDownEvent -= OnHold;
        subElemComp.FlickCancelEvent -= OnTap;
        subElemComp.FlickEvent -= OnFlick;
        subElemComp.ChangeAvailableFlickEvent -= OnChangeAvailableFlick;
    }

    protected override void OnUpdate()
    {
        WatchForFlick();
        if (BattlePause.IsOn || waiting is not { } direction || IsSkillDue)
            return;
        waiting = null;
        if (CanFlick(direction))
            UseSkill();
    }

    protected override void OnDestroy()
    {
        if (isHeld && Description.Exists())
            Description.Hide();
        DetachTouches();
        subElemComp?.SetFlickMagnitudeDefault();
    }

    private void WatchForFlick()
    {
        var touch = InterfaceTouch.Of(0);
        if (!subElemComp.Exists() || touch.IsDown == wasDown)
            return;
        wasDown = touch.IsDown;
        if (wasDown)
        {
            // The collider is disabled while a window covers the card. Such touches must not use the skill.
            isUnheard = BattlePause.IsOn && !subElemComp.pressed && subElemComp.SceneObject.GetComponent<BoxCollider>() is { IsRunning: true }
                && DeploymentTouch.IsOver(subElemComp.SceneObject.GetComponentInChildren<Widget>(), touch.Start);
        }
        else if (isUnheard && subElemComp.TryGetFlick(touch, out var direction))
        {
            waiting = direction;
            SoundManager.PlayCommonSE(SEClips.Touch);
        }
    }

    private void OnHold(VKUIElementComponent element) => isHeld = Hold();

    private void OnTap(VKUIElementComponent element)
    {
        if (!isHeld)
            return;
        EndHold();
        Refuse();
    }

    private void OnFlick(VKUIElementComponent element, FlickDirection direction)
    {
        if (isHeld)
            EndHold();
        if (!CanFlick(direction))
        {
            Refuse();
            return;
        }
        if (Description.Exists())
            Description.Hide();
        waiting = direction;
    }

    private void EndHold()
    {
        isHeld = false;
        LetGo();
        Arrow?.SetActive(false);
        if (Description.Exists())
            Description.LetGo();
    }

    private void Refuse()
    {
        if (FindRefusing() is not { } button)
            return;
        Shake.Begin(button, RefusalWay, 3, RefusalTime).IgnoreTimeScale = true;
        SoundManager.PlayCommonSE(SEClips.Cancel);
    }

    private void OnChangeAvailableFlick(VKUIElementComponent element, FlickDirection direction, bool isAvailable)
    {
        if (CanFlick(direction) && arrowAnimator is { SceneObject.ActiveInHierarchy: true })
            arrowAnimator.SetTrigger(isAvailable ? "OnEnable" : "OnDisable");
    }
}
