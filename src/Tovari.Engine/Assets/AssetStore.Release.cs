using System.Runtime.CompilerServices;

namespace Tovari.Engine;

public sealed partial class AssetStore
{
    /// <summary>
    /// Gives one use back; that of a sprite is one of its atlas. After the last one the store forgets the asset and what
    /// only this one was made of. Whoever still shows it can go on.
    /// </summary>
    public void Release(object? asset)
    {
        if (asset is Sprite { Atlas: { } atlas })
            asset = atlas;
        if (asset == null || !byAsset.TryGetValue(asset, out var item))
            return;
        making?.Parts.Remove(item);
        Release(item);
    }

    /// <summary>
    /// Forgets every asset that no living object refers to, whatever was counted, and pictures that were prepared before the
    /// last call and never needed. It takes a full memory collection: call it between scenes, or while nobody plays.
    /// </summary>
    public void ReleaseUnused() => ReleaseUnused(GiveBackMemory);

    /// <summary>The same before much is loaded: the program keeps the memory for that, instead of taking it anew page by page.</summary>
    public void MakeRoom() => ReleaseUnused(GC.Collect);

    private void ReleaseUnused(Action collectMemory)
    {
        prepared.ForgetOld();
        var weak = LetGo();
        collectMemory();
        foreach (var (item, reference) in weak)
        {
            item.Asset = reference.Target;
            if (item.Asset != null)
            {
                byAsset.Add(item.Asset, item);
                continue;
            }
            loaded.Remove(item.Key);
            // A part may live on with others, even if nobody counted them.
            foreach (var part in item.Parts)
                part.Uses--;
        }
    }

    private void GiveBackMemory()
    {
        // Without a picture nobody plays for minutes, and what is given back has to be taken again at once.
        if (!World.Module<Drawing>().Device.DrawsAll)
            GC.Collect();
        // Loading leaves much room between what lives. Plain collections keep it, and its size, for minutes of play.
        else
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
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

    private void Release(Loaded item)
    {
        if (--item.Uses <= 0)
            Forget(item);
    }

    private void Forget(Loaded item)
    {
        // What a newer load of the same name brought stays.
        if (loaded.GetValueOrDefault(item.Key) == item)
            loaded.Remove(item.Key);
        if (item.Asset != null)
            byAsset.Remove(item.Asset);
        ReleaseParts(item);
    }

    private void ReleaseParts(Loaded item)
    {
        var parts = item.Parts.ToArray();
        item.Parts.Clear();
        foreach (var part in parts)
            Release(part);
    }
}
