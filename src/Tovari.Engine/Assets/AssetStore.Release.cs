using System.Runtime.CompilerServices;

namespace Tovari.Engine;

public sealed partial class AssetStore
{
    /// <summary>
    /// Ends one use of an asset; for a sprite in an atlas, one use of the atlas. After the last use, the store removes the asset from its cache, and
    /// with it the assets that were only loaded for it. Objects that still show the asset aren't affected.
    /// </summary>
    public void Release(object? asset)
    {
        if (asset is Sprite { Atlas: { } atlas })
            asset = atlas;
        if (asset == null || !itemsByAsset.TryGetValue(asset, out var item))
            return;
        assetBeingLoaded?.Parts.Remove(item);
        Release(item);
    }

    /// <summary>
    /// Removes all assets from the cache that no object refers to, whatever their number of uses. Also removes pictures that were preloaded before
    /// the previous call and are still unused. Runs a full garbage collection, so call it between scenes or while the player is idle.
    /// </summary>
    public void ReleaseUnused() => ReleaseUnused(ReturnMemoryToSystem);

    /// <summary>Like <see cref="ReleaseUnused()"/>, but the process keeps the freed memory, because much is loaded next.</summary>
    public void ReleaseUnusedBeforeLoading() => ReleaseUnused(GC.Collect);

    private void ReleaseUnused(Action collectMemory)
    {
        uploadQueue.RemoveStaleTasks();
        var weak = ReplaceByWeakReferences();
        collectMemory();
        foreach (var (item, reference) in weak)
        {
            item.Asset = reference.Target;
            if (item.Asset != null)
            {
                itemsByAsset.Add(item.Asset, item);
                continue;
            }
            cachedAssets.Remove(item.Key);
            // Not Release, which would also remove parts that other objects still refer to.
            foreach (var part in item.Parts)
                part.UseCount--;
        }
    }

    private void ReturnMemoryToSystem()
    {
        // Without drawing, as in most tests, the next scene is loaded almost immediately and would need the returned memory again.
        if (!World.Module<Drawing>().Device.DrawsEveryFrame)
            GC.Collect();
        // Loading leaves large gaps in the heap. A normal collection wouldn't return them to the system immediately.
        else
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    /// <summary>
    /// Replaces the cache's references to assets by weak ones. Not inlined, so that no reference is left on the stack during the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<(CachedAsset Item, WeakReference Asset)> ReplaceByWeakReferences()
    {
        var weak = cachedAssets.Values.Select(item => (item, new WeakReference(item.Asset))).ToList();
        itemsByAsset.Clear();
        foreach (var item in cachedAssets.Values)
            item.Asset = null;
        return weak;
    }

    private void Release(CachedAsset item)
    {
        if (--item.UseCount <= 0)
            RemoveFromCache(item);
    }

    private void RemoveFromCache(CachedAsset item)
    {
        // The key may already belong to a newer load of the same asset.
        if (cachedAssets.GetValueOrDefault(item.Key) == item)
            cachedAssets.Remove(item.Key);
        if (item.Asset != null)
            itemsByAsset.Remove(item.Asset);
        ReleaseParts(item);
    }

    private void ReleaseParts(CachedAsset item)
    {
        var parts = item.Parts.ToArray();
        item.Parts.Clear();
        foreach (var part in parts)
            Release(part);
    }
}
