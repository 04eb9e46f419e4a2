using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>The loaders of all types of assets.</summary>
public static class AssetLoaders
{
    private static readonly ConcurrentDictionary<Type, AssetLoader> Loaders = new();

    static AssetLoaders()
    {
        Register(new AssetLoader(typeof(Texture), [".png"], LoadTexture) { CreatePlaceholder = Pictures.CreatePlaceholder });
        Register(new AssetLoader(typeof(Sprite), [".png"], LoadSprite) { CreatePlaceholder = () => ToSprite(Pictures.CreatePlaceholder()) });
        Register(new AssetLoader(typeof(SpriteAtlas), [".atlas"], f => AtlasFormat.FromBytes(f.Name, f.Bytes, f.LoadFromSamePack<Texture>)));
        Register(new AssetLoader(typeof(Material), [".mat"], f => MaterialBinder.Bind(SourceSerializer.FromBytes(f.Bytes))(f.ShortName))
        {
            CreatePlaceholder = () => new Material(Shader.Plain) { Name = "Missing" },
        });
        Register(new AssetLoader(typeof(Font), [".font"], LoadFont) { CreatePlaceholder = () => Font.Sans });
        Register(new AssetLoader(typeof(Template), [".prefab"], f => TemplateBinder.Bind(SourceSerializer.FromBytes(f.Bytes)))
        {
            CreatePlaceholder = () => Template.Parse("<Object name=\"Missing\"/>"),
        });
        Register(new AssetLoader(typeof(AudioClip), [".wav", ".ogg"], f => AudioClip.Load(f.ShortName, f.Bytes))
        {
            CreatePlaceholder = () => AudioClip.CreateSilent("Missing"),
        });
        Register(new AssetLoader(typeof(AudioMix), [".mixer"], f => AudioMix.Parse(new TextAsset(f.ShortName, f.Bytes).Text, f.Name)));
        Register(new AssetLoader(typeof(AnimatorDefinition), [".animator"], f => AnimatorBinder.Bind(SourceSerializer.FromBytes(f.Bytes), f.Name))
        {
            CreatePlaceholder = () => AnimatorDefinition.Parse("<Animator/>"),
        });
        Register(new AssetLoader(typeof(TextAsset), [".txt", ".csv", ".json", ".bytes", ".xml", ".wav", ".ogg"], f => new TextAsset(f.ShortName, f.Bytes)) { AcceptsAllExtensions = true });
    }

    /// <summary>Replaces an earlier loader for the same type.</summary>
    public static void Register(AssetLoader loader) => Loaders[loader.Type] = loader;

    /// <summary>
    /// Returns null for types that can't be loaded. Classes with <see cref="TemplateRecordAttribute"/> are loaded from .asset files.
    /// </summary>
    public static AssetLoader? Find(Type type)
    {
        if (Loaders.TryGetValue(type, out var loader))
            return loader;
        if (!type.IsDefined(typeof(TemplateRecordAttribute), inherit: false))
            return null;
        return Loaders.GetOrAdd(type, static t => new AssetLoader(t, [".asset"], f => RecordBinder.Bind(SourceSerializer.FromBytes(f.Bytes)).Make([])!));
    }

    /// <summary>Returns the default type of a file. For pictures that is <see cref="Texture"/>, though they can also be loaded as sprites.</summary>
    public static Type GetAssetType(string name)
        => Loaders.Values.FirstOrDefault(loader => !loader.AcceptsAllExtensions && loader.Type != typeof(Sprite) && loader.Extensions.Contains(Path.GetExtension(name)))?.Type
            ?? typeof(TextAsset);

    private static Texture LoadTexture(AssetFile file)
    {
        // If most pictures are never drawn, as in most tests, they are only decoded when their pixels are needed.
        if (!file.Store.World.Module<Drawing>().Device.DrawsEveryFrame)
            return Pictures.LoadOnDemand(file.ShortName, file.Read);
        var texture = Pictures.Load(file.ShortName, file.Read);
        file.Store.QueueUpload(texture);
        return texture;
    }

    /// <summary>A font file refers to a picture as "atlas:name", or just as "name" if the picture is in the atlas with the font's own name.</summary>
    private static Font LoadFont(AssetFile file)
    {
        var ownAtlas = file.Store.LoadFrom<SpriteAtlas>(file.Pack, Path.ChangeExtension(file.Name, null));
        return Font.Parse(new TextAsset(file.ShortName, file.Bytes).Text,
            name => name.Contains(':') ? (Sprite?)file.Store.LoadReferenced(typeof(Sprite), name, allowNull: true) : ownAtlas?.Find(name));
    }

    private static Sprite LoadSprite(AssetFile file) => ToSprite(file.LoadFromSamePack<Texture>(file.Name));

    private static Sprite ToSprite(Texture texture) => new(texture.Name, texture, 0, 0, texture.Width, texture.Height);
}
