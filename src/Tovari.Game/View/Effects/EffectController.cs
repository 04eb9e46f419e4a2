using Tovari.Engine;

namespace Tovari;

/// <summary>Plays all clips of an effect at a speed of its own.</summary>
public class EffectController : UniqueMonoBehaviour
{
    [TemplateField] private float speed = 1;

    protected override void StartInternal()
    {
        foreach (var player in SceneObject.GetComponentsInChildren<ClipPlayer>())
            player.Speed = speed;
    }
}
