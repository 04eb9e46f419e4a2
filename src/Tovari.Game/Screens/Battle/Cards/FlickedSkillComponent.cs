using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A skill that the player uses with a flick. Held, it tells about itself; what isn't ready shakes its head.</summary>
public abstract class FlickedSkillComponent : Component
{
    private const float FLICK_CENTI = 0.5f;
    private const float RefusalTime = 0.3f;

    private static readonly Vector3 RefusalWay = new(7, 0, 0);

    private VKUIElementComponentNGUI? subElemComp;
    private Animator? arrowAnimator;
    private bool isHeld;

    // The card hears of no finger that comes down while something plays over the battle, but its flick is meant all the same.
    private bool wasDown;
    private bool isUnheard;
    private FlickDirection? waiting;

    /// <summary>Another skill may have been flicked at once, and pays first: no server accepts a battle with one that couldn't be paid.</summary>
    private static bool IsSkillDue => GameEnvironment.GetFieldComponent()?.Field.BattlePlayer is { } battle
        && battle.EventRecorder.Events<ControlEvent>().Any(input => input is SkillEvent or GeneralAbilityEvent && input.FrameNum >= battle.Scheduler.GameTime);

    protected BattleElementDescriptionComponent? Description { get; set; }

    /// <summary>Shows where to flick while the skill is held and ready.</summary>
    protected abstract SceneObject? Arrow { get; }

    protected abstract bool CanFlick(FlickDirection direction);

    protected abstract void UseSkill();

    /// <returns>False when it can't be held now.</returns>
    protected abstract bool Hold();

    protected virtual void LetGo()
    {
    }

    /// <summary>What shakes for a player who wants the skill too early; null when he knows that he can't have it.</summary>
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
            // A window that covers the card has switched its collider off.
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
