using System.Runtime.CompilerServices;

namespace Tovari.Engine;

public sealed partial class AssetStore
{
    /// <summary>
    /// Gives one use back. After the last one the store forgets the asset; whoever still shows it can go on, and what
    /// came out of it, such as the sprites of an atlas, stays good.
    /// </summary>
    public void Release(object? asset)
    {
        if (asset != null && byAsset.TryGetValue(asset, out var item) && --item.Uses <= 0)
            Forget(item);
    }

    /// <summary>
    /// Forgets every asset that no living object refers to, whatever was counted. It takes a full memory collection:
    /// call it between scenes, not in play.
    /// </summary>
    public void ReleaseUnused()
    {
        var weak = LetGo();
        GC.Collect();
        foreach (var (item, reference) in weak)
        {
            item.Asset = reference.Target;
            if (item.Asset == null)
                loaded.Remove(item.Key);
            else
                byAsset.Add(item.Asset, item);
        }
    }

    /// <summary>On its own, so that no reference is left on the stack during the collection.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<(Loaded Item, WeakReference Asset)> LetGo()
    {
        var weak = loaded.Values.Select(item => (item, new WeakReference(item.Asset))).ToList();
        byAsset.Clear();
        foreach (var item in loaded.Values)
            item.Asset = null;
        return weak;
    }

    private void Forget(Loaded item)
    {
        loaded.Remove(item.Key);
        if (item.Asset != null)
            byAsset.Remove(item.Asset);
    }
}
