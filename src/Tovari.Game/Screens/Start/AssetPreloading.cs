using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Loads assets for the next screens while the title is open, so that the town opens faster. Assets that aren't ready in time are loaded when they
/// are needed.
/// </summary>
internal static class AssetPreloading
{
    /// <summary>Prefixes of the pictures' paths, in the order in which they are loaded.</summary>
    private static readonly string[] PicturePathPrefixes =
    [
        "LocalData/UI/Textures/Summary/build",
        "LocalData/UI/Textures/Summary/crest_build",
        "UI/UIResource/UIImages/window_background",
        "FieldElements/Textures/Buildings",
        "FieldElements/Textures/Land",
        "FieldElements/Textures/Other/",
        "FieldElements/Textures/Stocks",
        "FieldElements/Textures/Tiles",
        "FieldElements/Textures/Barrels/Cannon",
        "FieldElements/Textures/Edit",
        "Effects/Textures/Particles",
        "UI/UIResource/Images/Atlases/Base",
        "UI/UIResource/Images/Atlases/Craft",
        "UI/Textures/GeneralImages/Thumbnail/",
    ];

    private static readonly string[] TemplatePathPrefixes =
    [
        "LocalData/FieldElements/Prefabs/",
        GUITemplatePaths.SUMMARY,
        GUITemplatePaths.EFFECT_BATTLE_LOADING,
        "FieldElements/Prefabs/",
        GUITemplatePaths.PATH + "/Panels/Build/",
    ];

    /// <summary>Loads the pictures on background threads, and one template per frame.</summary>
    public static IEnumerator Run()
    {
        var assets = World.Current.Module<AssetStore>();
        foreach (var path in PicturePathPrefixes)
            assets.PreloadPictures(path);
        var names = assets.Packs.SelectMany(static pack => pack.Names).ToList();
        foreach (var name in TemplatePathPrefixes.SelectMany(path => names.Where(name => name.StartsWith(path, StringComparison.OrdinalIgnoreCase))))
        {
            assets.Load<Template>(name, allowNull: true);
            yield return null;
        }
    }
}
