using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a beam, which fades when the weapon's shot ends.</summary>
public class RailgunEffectComponent : Component
{
    private Animator? anim;
    private IDestroyable? positioned;

    public void Initialize(IDestroyable positioned)
    {
        Clear();
        this.positioned = positioned;
        positioned.DestroyObservers += OnDestroyTarget;
        anim ??= SceneObject.GetComponent<Animator>();
        anim?.Play("Base Layer.RAILGUN_Enable");
    }

    protected override void OnDestroy() => Clear();

    private void OnDestroyTarget()
    {
        Clear();
        anim?.SetBool("Disable", true);
    }

    private void Clear()
    {
        if (positioned != null)
            positioned.DestroyObservers -= OnDestroyTarget;
        positioned = null;
    }
}
