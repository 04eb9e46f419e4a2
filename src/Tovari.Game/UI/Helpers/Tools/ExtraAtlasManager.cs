using Tovari.Engine;

namespace Tovari;

/// <summary>Lists sprites and the atlases that contain them.</summary>
[TemplateRecord]
public class AtlasSelector
{
    public List<AtlasSelectorInfo> infos = [];
}

[TemplateRecord]
public class AtlasSelectorInfo
{
    public string spriteName = "";

    /// <summary>Path of the atlas, relative to "UI/UIResource/Images/Atlases/".</summary>
    public string atlasName = "";
}

public static class ExtraAtlasManager
{
    private const string AtlasSelectorPath = "UI/UIResource/Settings/AtlasSelector.asset";

    private static Dictionary<string, string>? ExtraAtlasDictionary;

    /// <summary>Returns the name of the atlas that contains the sprite; null for the default atlas.</summary>
    public static string? GetExtraAtlasName(string spriteName)
    {
        ExtraAtlasDictionary ??= (Resources2.Load<AtlasSelector>(AtlasSelectorPath, allowNull: true)?.infos ?? [])
            .ToDictionary(static info => info.spriteName, static info => info.atlasName);
        return ExtraAtlasDictionary.GetValueOrDefault(spriteName);
    }

    public static void ChangeSpriteAtlas(SpriteWidget sprite, string spriteName, SpriteAtlas? defaultAtlas)
        => sprite.Atlas = GetExtraAtlasName(spriteName) is { } name
            ? Resources2.Load<SpriteAtlas>("UI/UIResource/Images/Atlases/" + name, allowNull: false)
            : defaultAtlas;
}
