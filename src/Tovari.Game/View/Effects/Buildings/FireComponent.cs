/*
 * Subscribes to the element's FireObservers in OnStart and unsubscribes in OnDestroy. If the
 * element isn't a FireObservable, weapon stays null and no sound is played.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the attack sound of a weapon for each of its shots.</summary>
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

    /// <summary>
    /// OnFire is added only after weapon was set from a MapElement, so the cast holds.
    /// </summary>
    private void OnFire(IShell shell) => SoundManager.PlayBuildingSE((MapElement)weapon!, BuildingSEType.Attack);
}
