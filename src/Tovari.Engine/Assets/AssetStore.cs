namespace Tovari.Engine;

/// <summary>
/// Loads assets from the open packs by type and path. File paths ignore case and usually need no extension. Loaded assets are cached. Each load
/// counts as one use, which <see cref="Release(object)"/> ends.
/// </summary>
public sealed partial class AssetStore : WorldModule
{
    private readonly List<AssetPack> packs = [];
    private readonly Dictionary<(Type Type, AssetPack Pack, string Name), CachedAsset> cachedAssets = [];
    private readonly Dictionary<object, CachedAsset> itemsByAsset = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Type, object> placeholders = [];
    private readonly TextureUploadQueue uploadQueue = new();
    private readonly HashSet<string> loggedMissingAssets = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The asset whose loader is running; null for none. Assets that this loader loads become parts of the asset.</summary>
    private CachedAsset? assetBeingLoaded;

    private sealed class CachedAsset((Type Type, AssetPack Pack, string Name) key)
    {
        public (Type Type, AssetPack Pack, string Name) Key { get; } = key;

        public required object? Asset { get; set; }

        public int UseCount { get; set; }

        /// <summary>Assets that were loaded for this one, such as the pages of an atlas. One entry for each use.</summary>
        public List<CachedAsset> Parts { get; } = [];

        /// <summary>Whether the asset or one of its parts no longer exists.</summary>
        public bool IsBroken => IsNullOrDestroyed(Asset) || Parts.Exists(p => p.IsBroken);
    }

    public IReadOnlyList<AssetPack> Packs => packs;

    public static bool IsAsset(Type type) => AssetLoaders.Find(type) != null;

    internal static bool IsNullOrDestroyed(object? asset) => asset is null || asset is EngineObject it && !it.Exists();

    protected internal override void Attach() => World.AddToStage(FrameStage.Draw, () => uploadQueue.UploadWithinFrameBudget(World.Module<Drawing>().Device));

    protected internal override void Detach()
    {
        foreach (var pack in packs.Concat(additionalPacks).ToArray())
            Close(pack);
        uploadQueue.Clear();
    }

    /// <summary>Adds a pack, which the store disposes of. If several packs contain the same name, the one that was added last is used.</summary>
    public void AddPack(AssetPack pack) => packs.Add(pack);

    /// <summary>Opens all packs of a folder, such as "content" next to the program.</summary>
    public void AddPacksFromFolder(string folder)
    {
        foreach (var file in Directory.GetFiles(folder, "*.pack").Order(StringComparer.Ordinal))
            AddPack(AssetPack.Open(file));
    }

    /// <summary>Also removes the pack's assets from the cache, and destroys those that are engine objects.</summary>
    public void Close(AssetPack pack)
    {
        if (!packs.Remove(pack) && !additionalPacks.Remove(pack))
            return;
        foreach (var item in cachedAssets.Values.Where(l => l.Key.Pack == pack).ToArray())
        {
            if (item.Asset is EngineObject it)
                it.Lifetime = Lifetime.Destroyed;
            RemoveFromCache(item);
        }
        pack.Dispose();
    }

    /// <summary>
    /// The path of a sprite in an atlas is "path of the atlas:name", where the name is case-sensitive. For a missing asset, returns null if that is
    /// allowed, otherwise the placeholder of the type, and logs the path once. Without a placeholder, throws a <see cref="FileNotFoundException"/>.
    /// </summary>
    public T? Load<T>(string path, bool allowNull = false) where T : class => (T?)Load(typeof(T), path, allowNull);

    public object? Load(Type type, string path, bool allowNull = false)
    {
        var loader = AssetLoaders.Find(type) ?? throw new ArgumentException($"{type.Name} is no asset type. Register an AssetLoader for it.");
        var found = LoadFrom(packs, loader, path);
        if (found != null || allowNull)
            return found;
        if (loader.CreatePlaceholder == null)
            throw new FileNotFoundException($"No open asset pack contains the {type.Name} {path}");
        if (loggedMissingAssets.Add($"{type.Name} {path}"))
            DebugLog.LogEngineWarning($"There is no {type.Name} {path}: a placeholder is used instead");
        if (!placeholders.TryGetValue(type, out var placeholder) || IsNullOrDestroyed(placeholder))
            placeholders[type] = placeholder = loader.CreatePlaceholder();
        return placeholder;
    }

    /// <summary>Searches only one open pack. Returns null if it doesn't contain the asset.</summary>
    public T? LoadFrom<T>(AssetPack pack, string path) where T : class => (T?)LoadFrom(pack, typeof(T), path);

    public object? LoadFrom(AssetPack pack, Type type, string path)
        => AssetLoaders.Find(type) is { } loader ? LoadFrom([pack], loader, path) : null;

    public bool Contains<T>(string path) where T : class => AssetLoaders.Find(typeof(T)) is { } loader && Find(packs, loader, path) != null;

    /// <summary>Starts to decode pictures on background threads, before the game loads them.</summary>
    /// <param name="pathPrefix">The beginning of the pictures' paths.</param>
    public void PreloadPictures(string pathPrefix)
    {
        foreach (var key in packs.SelectMany(pack => pack.Names, static (pack, name) => (typeof(Texture), pack, name)))
        {
            if (key.name.StartsWith(pathPrefix, StringComparison.OrdinalIgnoreCase) && key.name.EndsWith(".png", StringComparison.OrdinalIgnoreCase)
                && !cachedAssets.ContainsKey(key))
                uploadQueue.Preload(key);
        }
    }

    /// <summary>
    /// Whether pictures are still to be sent to the graphics device. Drawing one of them before that delays the frame. Always false if frames don't
    /// depend on real time, see <see cref="Clock.IsDeterministic"/>.
    /// </summary>
    public bool HasPendingUploads => uploadQueue.HasPendingUploads && !World.Clock.IsDeterministic;

    internal void QueueUpload(Texture texture) => uploadQueue.Enqueue(texture);

    private object? LoadFrom(List<AssetPack> from, AssetLoader loader, string path)
    {
        if (loader.Type != typeof(Sprite) || path.IndexOf(':') is not (>= 0 and var colon))
            return LoadFile(from, loader, path);
        var atlas = (SpriteAtlas?)LoadFile(from, AssetLoaders.Find(typeof(SpriteAtlas))!, path[..colon]);
        var sprite = atlas?.Find(path[(colon + 1)..]);
        if (sprite == null)
            Release(atlas);
        return sprite;
    }

    private object? LoadFile(List<AssetPack> from, AssetLoader loader, string path)
    {
        if (Find(from, loader, path) is not var (pack, name))
            return null;
        var key = (loader.Type, pack, name);
        // Destroyed assets are loaded again.
        if (cachedAssets.TryGetValue(key, out var cachedAsset) && cachedAsset.IsBroken)
        {
            RemoveFromCache(cachedAsset);
            cachedAsset = null;
        }
        cachedAsset ??= LoadIntoCache(key, loader);
        cachedAsset.UseCount++;
        assetBeingLoaded?.Parts.Add(cachedAsset);
        return cachedAsset.Asset;
    }

    private CachedAsset LoadIntoCache((Type Type, AssetPack Pack, string Name) key, AssetLoader loader)
    {
        var item = new CachedAsset(key) { Asset = null };
        var outer = assetBeingLoaded;
        assetBeingLoaded = item;
        try
        {
            item.Asset = uploadQueue.TakePreloadedTexture(key) ?? loader.Load(new AssetFile(key.Name, key.Pack, this));
        }
        catch
        {
            ReleaseParts(item);
            throw;
        }
        finally
        {
            assetBeingLoaded = outer;
        }
        cachedAssets.Add(key, item);
        itemsByAsset.Add(item.Asset, item);
        return item;
    }

    private static (AssetPack Pack, string Name)? Find(List<AssetPack> from, AssetLoader loader, string path)
    {
        for (var i = from.Count - 1; i >= 0; i--)
        {
            if (from[i].Names.Find(path, loader) is { } name)
                return (from[i], name);
        }
        return null;
    }
}
