using Tovari.Engine;

namespace Tovari;

/// <summary>Fades the whole screen to black, optionally with a text. The object is destroyed when the screen is visible again.</summary>
public class FaderComponent : Component
{
    [TemplateField] public Label label;
    public SpriteWidget? sprite;

    /// <summary>Makes the screen black.</summary>
    public void StartFadeOut() => SceneObject.GetComponent<Animator>()!.SetBool("Fadeout", true);

    public void StartFadeIn() => SceneObject.GetComponent<Animator>()!.SetBool("Fadeout", false);

    public void AnimationEnded() => Scene.Destroy(SceneObject);
}
