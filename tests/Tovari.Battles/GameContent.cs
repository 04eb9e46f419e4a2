using System.Collections.Concurrent;
using ExtraMaster;
using Tovari.Engine;

namespace Tovari.Battles;

/// <summary>The game's master data and bases, from the packs in the folder "content" next to this program.</summary>
public static class GameContent
{
    private static readonly AssetStore store = OpenStore();
    private static readonly ConcurrentDictionary<string, byte[]> replacedFiles = [];
    private static readonly Lazy<bool> loaded = new(static () =>
    {
        Load();
        return true;
    });

    public static void Load()
    {
        Masters.LoadAll(new MemoryStream(GetBytes("Masters/Master")));
        Masters.LoadSpells(new MemoryStream(GetBytes("Masters/SpellType")));
        ExtraMapElementMasters.Instance.Initialize();
        ExtraMapElementMasters.Instance.LoadAll(new MemoryStream(GetBytes("Masters/ExtraMapElementMaster")));
        AllStoryData.CreateAll();
    }

    /// <summary>Loads the masters only once, because tests run in parallel and masters must not change during a battle.</summary>
    public static void LoadOnce() => _ = loaded.Value;

    /// <summary>Replaces a file of the packs until the program ends.</summary>
    public static void ReplaceFile(string name, byte[] bytes) => replacedFiles[name] = bytes;

    public static byte[] GetBytes(string name)
    {
        if (replacedFiles.TryGetValue(name, out var replacement))
            return replacement;
        // Battles run in parallel, but the store isn't thread-safe.
        lock (store)
            return store.Load<TextAsset>(name)?.Bytes ?? throw new FileNotFoundException("The content has no file " + name);
    }

    private static AssetStore OpenStore()
    {
        var assets = new World().Module<AssetStore>();
        assets.AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        return assets;
    }
}
