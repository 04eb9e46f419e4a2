/*
 * Turns damage and skill power gains into animator parameters, which a state behaviour resets as
 * the states are entered. A gain that arrives while the power animation is running is kept as a
 * time in the animator. If Normal is entered before that time, the delay state is played from
 * partway through to lead into a repeat.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The portrait of the general, with animations for damage to the headquarters and for new skill power.</summary>
public class GeneralTextureComponent : Component
{
    internal const float DelayLength = 1.083f;
    internal const string SkillPowerAnimatorState = "GeneralTexture_get_power";

    /// <summary>The pause before <see cref="SkillPowerAnimatorState"/>, of <see cref="DelayLength"/> seconds.</summary>
    internal const string SkillPowerDelayAnimatorState = "GeneralTexture_get_power_delay";

    [TemplateField] private Animator? animator;

    public void OnDamagedEffectHQ(FieldElement attacker, DamageEffectStatus effectStates) => animator?.SetBool("OnDamaged", true);

    public void OnGetSkillPower(MapElement elem)
    {
        if (animator == null || !elem.HasSkillPower || elem.Field.BattlePlayer is not { IsFullSkillPower: false })
            return;
        // During the animation or its delay, a gain only stores a time 1.083 s ahead. Until that
        // time has passed, further gains don't move it.
        if (!animator.CurrentState.HasName(SkillPowerAnimatorState) && !animator.CurrentState.HasName(SkillPowerDelayAnimatorState))
            animator.SetBool("OnGetSkillPower", true);
        else if (animator.GetFloat("NextSkillPowerTime") <= Time.Now)
            animator.SetFloat("NextSkillPowerTime", (float)Time.Now + DelayLength);
    }

    public void PlaySkillGetEnergySE() => SoundManager.PlayCommonSE(SEClips.SkillGetEnergy);

    protected override void OnCreate() => animator ??= SceneObject.GetComponent<Animator>();
}

/// <summary>Repeats the animation for new skill power if more was gained shortly before its end.</summary>
public class GeneralTextureStateMachines : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        if (state.HasName("Damaged"))
        {
            // Clearing both flags means that damage also drops a requested power animation that
            // hasn't started.
            animator.SetBool("OnDamaged", false);
            animator.SetBool("OnGetSkillPower", false);
        }
        else if (state.HasName(GeneralTextureComponent.SkillPowerDelayAnimatorState))
        {
            animator.SetBool("OnGetSkillPower", false);
            animator.SetBool("NeedGetSkillPower", true);
        }
        else if (state.HasName(GeneralTextureComponent.SkillPowerAnimatorState))
            animator.SetBool("NeedGetSkillPower", false);
        else if (state.HasName("Normal") && animator.GetFloat("NextSkillPowerTime") - (float)Time.Now is > 0 and var remaining)
        {
            // Cleared so that the same gain isn't replayed at the next return to Normal.
            animator.SetFloat("NextSkillPowerTime", 0);
            // Skips the part of the pause that has already elapsed: with 0.5 s remaining, 1 - 0.5
            // / 1.083 starts it about 54% of the way through.
            animator.Play(GeneralTextureComponent.SkillPowerDelayAnimatorState, 1 - remaining / GeneralTextureComponent.DelayLength);
        }
    }
}
