using Tovari.Engine;

namespace Tovari;

/// <summary>Loads thumbnails of buildings and statues. If a file is missing, loads the existing one with the nearest lower number.</summary>
public static class BuildingThumbnail
{
    private const string Suffix = "_Thumbnail.png";

    public static Texture? Load(MapElement element) => Load(MapElementExtensions.IsTrap(element)
        // GetBuildingThumbnailPath(element) returns the picture of level 1 for all traps.
        ? UIUtils.GetBuildingThumbnailPath(element.GetPrefabBaseName(), element.GetModelLevel())
        : UIUtils.GetBuildingThumbnailPath(element));

    public static Texture? Load(MapElementMaster master) => Load(UIUtils.GetBuildingThumbnailPath(master));

    public static Texture? Load(string path)
    {
        var stem = path[..^(Suffix.Length + 2)];
        for (var level = int.Parse(path.AsSpan(stem.Length, 2)); level > 0; level--)
        {
            if (Resources2.Load<Texture>($"{stem}{level:D2}{Suffix}", allowNull: true) is { } found)
                return found;
        }
        return null;
    }
}
