using Tovari.Engine;

namespace Tovari;

/// <summary>Sets the speed of an effect's clips.</summary>
public class EffectController : UniqueMonoBehaviour
{
    [TemplateField] private float speed = 1;

    protected override void StartInternal()
    {
        foreach (var player in SceneObject.GetComponentsInChildren<ClipPlayer>())
            player.Speed = speed;
    }
}
