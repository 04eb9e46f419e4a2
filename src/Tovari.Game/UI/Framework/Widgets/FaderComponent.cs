using Tovari.Engine;

namespace Tovari;

/// <summary>Darkens the whole screen, perhaps with a text. Its animation tells when the screen is back.</summary>
public class FaderComponent : Component
{
    [TemplateField] public Label label;
    public SpriteWidget? sprite;

    public void StartFadeOut() => SceneObject.GetComponent<Animator>()!.SetBool("Fadeout", true);

    public void StartFadeIn() => SceneObject.GetComponent<Animator>()!.SetBool("Fadeout", false);

    public void AnimationEnded() => Scene.Destroy(SceneObject);
}
