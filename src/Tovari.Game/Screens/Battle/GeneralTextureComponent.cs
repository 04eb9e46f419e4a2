using Tovari.Engine;

namespace Tovari;

/// <summary>The portrait of the general, with animations for damage to the headquarters and for new skill power.</summary>
public class GeneralTextureComponent : Component
{
    internal const float DelayLength = 1.083f;
    internal const string SkillPowerState = "GeneralTexture_get_power";
    internal const string SkillPowerDelayState = "GeneralTexture_get_power_delay";

    [TemplateField] private Animator? animator;

    public void OnDamagedEffectHQ(FieldElement attacker, DamageEffectStatus effectStates) => animator?.SetBool("OnDamaged", true);

    public void OnGetSkillPower(MapElement elem)
    {
        if (animator == null || !elem.HasSkillPower || elem.Field.BattlePlayer is not { IsFullSkillPower: false })
            return;
        if (!animator.CurrentState.IsName(SkillPowerState) && !animator.CurrentState.IsName(SkillPowerDelayState))
            animator.SetBool("OnGetSkillPower", true);
        else if (animator.GetFloat("NextSkillPowerTime") <= Time.Now)
            animator.SetFloat("NextSkillPowerTime", (float)Time.Now + DelayLength);
    }

    public void PlaySkillGetEnergySE() => SoundManager.PlayCommonSE(SEClips.SkillGetEnergy);

    protected override void OnCreate() => animator ??= SceneObject.GetComponent<Animator>();
}

/// <summary>Repeats the animation for new skill power if more was gained while it was playing.</summary>
public class GeneralTextureStateMachines : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        if (state.IsName("Damaged"))
        {
            animator.SetBool("OnDamaged", false);
            animator.SetBool("OnGetSkillPower", false);
        }
        else if (state.IsName(GeneralTextureComponent.SkillPowerDelayState))
        {
            animator.SetBool("OnGetSkillPower", false);
            animator.SetBool("NeedGetSkillPower", true);
        }
        else if (state.IsName(GeneralTextureComponent.SkillPowerState))
            animator.SetBool("NeedGetSkillPower", false);
        else if (state.IsName("Normal") && animator.GetFloat("NextSkillPowerTime") - (float)Time.Now is > 0 and var remaining)
        {
            animator.SetFloat("NextSkillPowerTime", 0);
            animator.Play(GeneralTextureComponent.SkillPowerDelayState, 1 - remaining / GeneralTextureComponent.DelayLength);
        }
    }
}
