namespace Tovari;

/// <summary>Returns the names and paths of pictures of cards, items and statues.</summary>
public static class PictureNames
{
    public const string BASE_PATH_UNIT_IMAGES = "UI/Textures/";

    public static string UnitImagesTopPath() => BASE_PATH_UNIT_IMAGES + "UnitImages/";

    public static string ToTexturePath(CardType type) => $"{UnitImagesTopPath()}{type.Symbol}/{type.Symbol}_{type.EvolutionLevel():D2}";

    public static string ToFaceTexturePath(CardType type) => ToTexturePath(type) + "_face.png";

    public static string MiniTexturePath(LimitBreakingMaterialType type) => "icon_breakout_" + (int)type.Rarity;

    public static string ThumbnailName(Stamp stamp) => "stamp_" + stamp.Id;

    /// <summary>Returns "Statue_Tomrel_01" for StatueTomrel, "Statue_Tomrel_02" for StatueTomrelBronze, and so on for silver and gold.</summary>
    public static string StatueName(DecorationType statue)
    {
        var name = statue.ToString()["Statue".Length..];
        string[] metals = ["Bronze", "Silver", "Gold"];
        var metal = Array.FindIndex(metals, name.EndsWith);
        return metal < 0 ? $"Statue_{name}_01" : $"Statue_{name[..^metals[metal].Length]}_{metal + 2:00}";
    }
}
