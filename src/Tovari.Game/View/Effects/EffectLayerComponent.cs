/*
 * Walks two lists of components and gives the renderer on each listed component's own object the
 * sorting layer of that list. This happens when the component starts, and again on each call of
 * InitializeSortingLayerId, which overwrites layers set in between.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Sets the sorting layers of the parts of an effect that are in front of its owner or behind it.</summary>
public class EffectLayerComponent : Component
{
    [TemplateField] private Component?[] frontParticleSystems = [];
    [TemplateField] private Component?[] behindParticleSystems = [];

    public void InitializeSortingLayerId()
    {
        SetSortingLayerName(frontParticleSystems, VKSortingLayers.EFFECT);
        SetSortingLayerName(behindParticleSystems, VKSortingLayers.BEHIND_EFFECT);
    }

    protected override void OnStart() => InitializeSortingLayerId();

    private static void SetSortingLayerName(Component?[] components, int sortingLayerID)
    {
        for (var i = 0; i < components.Length; i++)
        {
            // Covers empty slots as well as destroyed components. A bad entry only logs its
            // zero-based index, and the loop goes on.
            if (!components[i].Exists())
                LogService.LogWarning($"{components.GetType().Name}: {i} つ目の要素が空なので sortingLayerID を設定できませんでした.");
            else if (components[i]!.SceneObject.GetComponent<Renderer>() is { } renderer)
                renderer.SortingLayer = sortingLayerID;
            else
                LogService.LogWarning($"{components[i]!.SceneObject.Name} に Renderer がないので sortingLayerID を設定できませんでした.");
        }
    }
}
