using Tovari.Engine;

namespace Tovari;

/// <summary>Lets a weapon be heard whose shots make no sound of their own. Its template carries this.</summary>
public class FireComponent : Component
{
    [TemplateField] private MapElementComponent? mapElementComponent;

    private FireObservable? weapon;

    protected override void OnStart()
    {
        mapElementComponent ??= SceneObject.GetComponent<MapElementComponent>();
        weapon = mapElementComponent?.MapElement as FireObservable;
        weapon?.FireObservers.Add(OnFire);
    }

    protected override void OnDestroy() => weapon?.FireObservers.Remove(OnFire);

    private void OnFire(IShell shell) => SoundManager.PlayBuildingSE((MapElement)weapon!, BuildingSEType.Attack);
}
