using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the beam of a weapon, or the charge before it. The effect fades when the beam or the charge ends in the simulation.</summary>
public class RailgunEffectComponent : Component
{
    private Animator? anim;
    private IDestroyable? beamOrCharge;

    public void Initialize(IDestroyable beamOrCharge)
    {
        Clear();
        this.beamOrCharge = beamOrCharge;
        beamOrCharge.DestroyObservers += FadeOut;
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
        if (beamOrCharge != null)
            beamOrCharge.DestroyObservers -= FadeOut;
        beamOrCharge = null;
    }
}
