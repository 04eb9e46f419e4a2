using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the circle of a spell and closes it when the spell ends.</summary>
public class MagicAnimatorComponent : Component
{
    [TemplateField] private Animator animator;

    private BattleSpell? battleSpell;

    public void SetStartAnimation(BattleSpell spell)
    {
        Clear();
        battleSpell = spell;
        spell.EndMagicEffectObservers += SetEndAnimation;
        animator.SetBool("IsEnabled", true);
    }

    /// <summary>Called by the animation that closes the circle.</summary>
    public void Destroy() => FXPool.ReleaseInstance(SceneObject);

    protected override void OnDestroy() => Clear();

    private void SetEndAnimation(BattleSpell spell)
    {
        Clear();
        animator.SetBool("IsEnabled", false);
    }

    private void Clear()
    {
        if (battleSpell != null)
            battleSpell.EndMagicEffectObservers -= SetEndAnimation;
        battleSpell = null;
    }
}

/// <summary>Scales a circle to the area of its spell.</summary>
public class ChangeMagicScaleComponent : Component
{
    /// <summary>The radius for which the template was designed, in cells, like <see cref="SpellType.Area"/>.</summary>
    [TemplateField] private int circleArea = 10;

    public void ChangeScale(int area) => Transform.LocalScale = new Vector3((float)area / circleArea);
}
