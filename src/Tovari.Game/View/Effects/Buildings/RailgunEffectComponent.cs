using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the beam of a weapon, or the charge before it. The effect fades when the beam or the charge ends in the simulation.</summary>
public class RailgunEffectComponent : Component
{
    private Animator? anim;
    private IDestroyable? positioned;

    public void Initialize(IDestroyable positioned)
    {
        Clear();
        this.positioned = positioned;
        positioned.DestroyObservers += FadeOut;
        anim ??= SceneObject.GetComponent<Animator>();
        anim?.Play("Base Layer.RAILGUN_Enable");
    }

    protected override void OnDestroy() => Clear();

    private void FadeOut()
    {
        Clear();
        anim?.SetBool("Disable", true);
    }

    private void Clear()
    {
        if (positioned != null)
            positioned.DestroyObservers -= FadeOut;
        positioned = null;
    }
}
