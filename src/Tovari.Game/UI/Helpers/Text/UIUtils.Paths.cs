/*
 * Builds asset paths by joining a fixed folder, a name taken from a master record or a game
 * object, and a suffix that holds the kind of picture and the extension. Methods for a base path
 * supply the shared stem, so a picture and its alpha mask stay in step when the stem changes.
 * Symbols, building names and picture numbers are worked out first and then passed to the path
 * methods. For cards, the texture methods send the finished path to LoadCardTexture, which loads
 * it or falls back to a sample. The class keeps no mutable state here, but menu banners depend on
 * whether the event or chapter has ended when the path is requested.
 */
using Tovari.Engine;
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Returns the paths of pictures and templates, and loads the pictures of cards.</summary>
public static partial class UIUtils
{
    /// <summary>
    /// The image suffixes include the extension, so they must come last in a path.
    /// </summary>
    public const string IMAGE_SUFFIX_SQUARE = "_square.png";
    public const string IMAGE_SUFFIX_THUMBNAIL = "_thumb.png";
    public const string IMAGE_SUFFIX_MAIN = "_main.png";
    public const string IMAGE_SUFFIX_MASK = "_mask.png";
    public const string ASSET_SUFFIX_BRANCH_SPRITES = "_SpriteData.asset";
    public const string BASE_PATH_BRANCH_IMAGES = "UI/Textures/";
    /// <summary>
    /// Has no slash at the end, unlike BASE_PATH_BRANCH_IMAGES, so the methods that use it add one
    /// before the subfolder.
    /// </summary>
    public const string BASE_PATH_GENERAL_IMAGES = "UI/Textures/GeneralImages";

    /// <summary>
    /// Completed in LoadCardTexture by "thumb", "bg_thumb" or "bg" and the extension.
    /// </summary>
    private const string SampleCardPathPrefix = "UI/UIResource/UIImages/sample_card_";
    private const string ShopThumbnailFolder = "UI/Textures/ShopThumbnails/";

    public static string ToThumbnailImagePath(CardType type) => PictureNames.ToTexturePath(type) + IMAGE_SUFFIX_THUMBNAIL;

    public static string ToMainImagePath(CardType type) => PictureNames.ToTexturePath(type) + IMAGE_SUFFIX_MAIN;

    /// <summary>
    /// Uses the same stem as ToMainImagePath, so the mask belongs to the main picture and not to
    /// the thumbnail.
    /// </summary>
    public static string ToAlphaMaskImagePath(CardType type) => PictureNames.ToTexturePath(type) + IMAGE_SUFFIX_MASK;

    /// <summary>
    /// Returns the name of the background picture of a card. In the master records, all names begin with "N_", but the pictures for the two lowest
    /// rarities have other prefixes.
    /// </summary>
    public static string BackgroundNameWrapper(CardType type) => type.Rarity switch
    {
        CardRarity.C => (type.BackgroundName ?? "").Replace("N_", "C_"),
        CardRarity.UC => (type.BackgroundName ?? "").Replace("N_", "UC_"),
        _ => type.BackgroundName ?? "",
    };

    /// <summary>
    /// A card without a background name gives a path that ends in "/_thumb.png". It doesn't throw,
    /// so GetThumbnailBackgroundTexture can still fall back to the sample picture.
    /// </summary>
    public static string ToThumbnailBackgroundTexturePath(CardType type)
        => "UI/Textures/BackgroundImages/" + BackgroundNameWrapper(type) + IMAGE_SUFFIX_THUMBNAIL;

    public static string ToBackgroundTexturePath(CardType type) => "UI/Textures/BackgroundImages/" + BackgroundNameWrapper(type) + IMAGE_SUFFIX_MAIN;

    /// <summary>Returns the name of the branch in the paths of unit pictures.</summary>
    public static string GetSymbol(CardBranch branch) => branch switch
    {
        CardBranch.Soldier => "Fighter",
        CardBranch.Archer => "Archer",
        CardBranch.HeavySoldier => "HeavyFighter",
        CardBranch.Bandit => "Bandit",
        CardBranch.Ram => "Ram",
        CardBranch.Cavalry => "Cavalry",
        CardBranch.ArcheryCavalry => "Marchery",
        CardBranch.Medic => "Medic",
        CardBranch.Catapult => "Sling",
        CardBranch.WarElephant => "Elephant",
        CardBranch.Mage => "Magician",
        CardBranch.Berserker => "Berserker",
        CardBranch.HeavyCavalry => "HeavyCavalry",
        _ => throw new ArgumentException("Unknown Branch:" + branch),
    };

    /// <summary>
    /// Takes the first letter of the enum member's name, so renaming a member changes the paths of
    /// unit pictures. The check comes first because ToString returns digits for an undefined value,
    /// and the first digit would otherwise end up in a path unnoticed.
    /// </summary>
    public static string GetSymbol(CardInfluence influence)
        => Enum.IsDefined(influence) ? influence.ToString()[..1] : throw new ArgumentException("Unknown Influence:" + influence);

    /// <summary>Returns the rarity in the file names of unit pictures. Units of the two lowest rarities have the same pictures.</summary>
    public static byte CardRarityWrapper(CardRarity rarity) => Math.Max((byte)rarity, (byte)1);

    public static string ToBrachImageDirectoryPath(CardType type) => $"{BASE_PATH_BRANCH_IMAGES}BranchImages/{GetSymbol(type.Branch)}/";

    /// <summary>
    /// Joins branch, influence letter and a rarity of at least two digits. A Ram with a rarity
    /// value of 0 or 1 gets "UI/Textures/BranchImages/Ram/Ram", then the letter, then "_01". The
    /// sprite data and the mask both extend this stem.
    /// </summary>
    public static string ToBrachSpritesBasePath(CardType type)
        => $"{ToBrachImageDirectoryPath(type)}{GetSymbol(type.Branch)}{GetSymbol(type.Influence)}_{CardRarityWrapper(type.Rarity):D2}";

    public static string ToBrachSpritesAssetPath(CardType type) => ToBrachSpritesBasePath(type) + ASSET_SUFFIX_BRANCH_SPRITES;

    public static string ToBrachAlphaMaskImagePath(CardType type) => ToBrachSpritesBasePath(type) + IMAGE_SUFFIX_MASK;

    /// <summary>
    /// The file is named after the logic type, so spells with the same logic share a picture. No
    /// extension is added.
    /// </summary>
    public static string ToTexturePath(SpellType type) => "UI/Textures/SpellImages/" + type.SpellLogicType;

    public static string ToFaceTexturePath(SpellType type) => PictureNames.UnitImagesTopPath() + "Magic/" + type.SpellLogicType;

    /// <summary>
    /// The main picture, thumbnail and square picture of a general each have their own symbol and
    /// folder. AprilFools is applied here in the stem, so that the picture and its mask receive the
    /// same name.
    /// </summary>
    public static string ToMainImageBasePath(GeneralType type) => BASE_PATH_GENERAL_IMAGES + "/Main/" + AprilFools(type.PictureSymbol);

    public static string ToMainImagePath(GeneralType type) => ToMainImageBasePath(type) + IMAGE_SUFFIX_MAIN;

    public static string ToMainAlphaMaskImagePath(GeneralType type) => ToMainImageBasePath(type) + IMAGE_SUFFIX_MASK;

    public static string ToThumbnailImageBasePath(GeneralType type) => BASE_PATH_GENERAL_IMAGES + "/Thumbnail/" + AprilFools(type.ThumbnailSymbol);

    public static string ToThumbnailImagePath(GeneralType type) => ToThumbnailImageBasePath(type) + IMAGE_SUFFIX_THUMBNAIL;

    public static string ToThumbnailAlphaMaskImagePath(GeneralType type) => ToThumbnailImageBasePath(type) + IMAGE_SUFFIX_MASK;

    public static string ToSquareImageBasePath(GeneralType type) => BASE_PATH_GENERAL_IMAGES + "/Square/" + AprilFools(type.SquareSymbol);

    public static string ToSquareImagePath(GeneralType type) => ToSquareImageBasePath(type) + IMAGE_SUFFIX_SQUARE;

    public static string ToFullPath(Stamp stamp) => $"UI/UIResource/UIImages/Stamp/{stamp.Path}.png";

    public static string ToShopItemTexturePath(string id) => $"{ShopThumbnailFolder}{id}.png";

    /// <summary>
    /// The names of the enum members are part of the file names, except for Gems, whose files use
    /// the singular. Gold with the id "3" gives "Resource_Gold_3_Thumbnail.png". Resources that
    /// aren't listed throw an exception.
    /// </summary>
    public static string ToShopItemTexturePath(ResourceType type, string id)
    {
        var name = type switch
        {
            ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk => type.ToString(),
            ResourceType.Gems => "Gem",
            _ => throw new ArgumentException("未定義 " + type),
        };
        return $"{ShopThumbnailFolder}Resource_{name}_{id}_Thumbnail.png";
    }

    public static string GetItemShopTexture(Item item) => $"{ShopThumbnailFolder}ItemShop_{item.TypeId}.png";

    /// <summary>
    /// Returns the name under which views find a building's pictures. For a <see cref="MapElement"/>, use <see cref="MapElement.GetPrefabBaseName"/>.
    /// </summary>
    public static string GetTemplateBaseName(MapElementMaster master)
    {
        // Storages and producers are named after the building that ResourceKind lists for their
        // resource. A missing specialization or an unknown resource results in null, as for other
        // buildings, and the map type then supplies the name.
        VKBuildingType? type = master.SpecializationType switch
        {
            MapElementSpecialization.ResourceStoreBuildingMaster => Find(master.GetSpecialization(new ResourceStoreBuildingMaster())?.ResourceType)?.Storage,
            MapElementSpecialization.ResourceProduceBuildingMaster => Find(master.GetSpecialization(new ResourceProduceBuildingMaster())?.ResourceType)?.Producer,
            _ => null,
        };
        return type?.ToString() ?? MapElementExtensions.CalculateMapType(master).ToString();

        static ResourceKind? Find(ResourceType? resource) => resource is { } type ? ResourceKind.Find(type) : null;
    }

    /// <param name="level">The number of the picture, not the level of the building.</param>
    public static string GetBuildingThumbnailPath(string name, int level)
    {
        // Both types use the pictures of TeslaTrap. The replacement must apply to the folder and
        // the file name alike: "TeslaTower" with number 2 gives
        // "TeslaTrap/Thumbnail/TeslaTrap_02_Thumbnail.png".
        var family = name == nameof(MapType.TeslaTower) ? nameof(MapType.TeslaTrap) : name;
        return $"UI/Textures/BuildingImages/{family}/Thumbnail/{family}_{level:D2}_Thumbnail.png";
    }

    public static string GetBuildingThumbnailPath(MapElementMaster master)
    {
        // Decorations are numbered by their type, and traps have a single picture, number 1. For
        // other buildings, levels count from 0 but pictures from 1, and ModelLevelDiff is
        // subtracted: level 4 with a difference of 1 gives 4 - 1 + 1 = 4. A decoration master must
        // have its specialization record, because the result is used without a null check.
        var level = master.SpecializationType == MapElementSpecialization.DecorationMaster
            ? (int)master.GetSpecialization(new DecorationMaster())!.DecorationType
            : MapElementExtensions.IsTrap(master) ? 1 : master.Level - master.ModelLevelDiff + 1;
        return GetBuildingThumbnailPath(GetTemplateBaseName(master), level);
    }

    public static string GetBuildingThumbnailPath(MapElement element)
    {
        // Distinguishes the same three cases as the overload for masters, but recognises a
        // decoration by its class and leaves the calculation for other buildings to GetModelLevel.
        var level = element is Decoration decoration ? (int)decoration.DecorationType
            : MapElementExtensions.IsTrap(element) ? 1
            : element.GetModelLevel();
        return GetBuildingThumbnailPath(element.GetPrefabBaseName(), level);
    }

    public static string GetHqGeometryTexturePath(HqAbilityType type)
    {
        // An unlisted shape gives an empty name instead of an exception, so the result is then
        // just the ending, such as ".png".
        var name = type.GeometryType switch
        {
            HqAbilityGeometryType.Circle => "UI/UIResource/UIImages/EncampmentArea01",
            HqAbilityGeometryType.Fan => "UI/UIResource/UIImages/EncampmentArea02",
            HqAbilityGeometryType.Line => "UI/UIResource/UIImages/EncampmentArea03",
            _ => "",
        };
        // The marker goes between name and extension: a circle that lowers attack gives
        // "EncampmentArea01_debuf.png".
        return name + (type.LogicType == HqAbilityLogicType.AttackDown ? "_debuf" : "") + ".png";
    }

    /// <summary>Returns the path of the template for an item in a list or among the rewards of a battle.</summary>
    public static string GetTemplatePath(ICardBoxElement? elem, bool isBattleResult) => (elem is Card, isBattleResult) switch
    {
        (false, _) => GUITemplatePaths.BATTLE_RESULT_ITEM_RESOURCE,
        (true, true) => GUITemplatePaths.BATTLE_RESULT_ITEM_CARD,
        (true, false) => GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_DELAY,
    };

    public static string GetScoreEventCommonUIPath() => "UI/Textures/EventImages/ScoreEvent/";

    /// <summary>
    /// Each event has a folder named after its id. The path ends with a slash, so callers append
    /// just the file name.
    /// </summary>
    public static string GetUIBasePath(IEventMaster e) => $"UI/Textures/{e.UITexturesFolderName}/{e.Id}/";

    public static string GetBackgroudTexturePath(IEventMaster e) => GetUIBasePath(e) + "ui_background.png";

    public static string GetAppealBannerPath(IEventMaster e) => GetUIBasePath(e) + "appeal_banner.png";

    /// <summary>
    /// An event that doesn't implement IEndDate keeps the normal banner. The end is checked at each
    /// call, so a view that stores the path won't switch banners by itself.
    /// </summary>
    public static string GetMenuBannerPath(IEventMaster e)
        => GetUIBasePath(e) + (e is IEndDate end && end.IsEnd() ? "menu_banner_end.png" : "menu_banner.png");

    public static string GetMainCharaterTexturePath(IEventMaster e) => GetUIBasePath(e) + "ui_top_character.png";

    public static string GetMainLogoTexturePath(IEventMaster e) => GetUIBasePath(e) + "ui_top_logo.png";

    public static string GetMainAgitationTexturePath(IEventMaster e) => GetUIBasePath(e) + "ui_top_agitation.png";

    public static string GetLimitedStoryCommonUIPath() => "UI/Textures/LimitedStoryImages/Common/";

    /// <summary>
    /// Chapters share one folder, so the id is the start of the file name instead of a folder. The
    /// chapter counts as closed from the exact moment of CloseDate, by server time: chapter 12 then
    /// gets "12_menu_banner_end.png".
    /// </summary>
    public static string GetMenuBannerPath(LimitedStoryChapter chapter)
        => GetLimitedStoryCommonUIPath() + chapter.Id
            + (chapter.CloseDate <= TimeService.GetCurrentServerTime() ? "_menu_banner_end.png" : "_menu_banner.png");

    public static string GetRaidBossEventSummaryUIPath() => "UI/Textures/RaidBossEvent/Summaries/";

    /// <summary>
    /// Only the ending varies. It is validated before it enters the path, so a slash or a dot in it
    /// throws InvalidDataException.
    /// </summary>
    public static string GetRaidIllustrationPath(string ending) => $"UI/Textures/RaidBossEvent/100001/map_illust_{ValidateFileName(ending)}.png";

    /// <summary>
    /// The prefab name comes from the master record of the map type, so it is validated before it
    /// is appended to the folder. The path has no extension.
    /// </summary>
    public static string GetMapTemplatePath(RaidBossEventMap map)
        => "UI/Prefabs/Statics/MainScene/Panels/RaidBossEvent/MapSheet/" + ValidateFileName(Master<RaidBossEventMapType>.Get(map.MapTypeId).MapPrefabName);

    /// <summary>
    /// Returns the name if it is a plain file name, otherwise throws an exception. Names from the masters, which a server can send, could lead to
    /// another folder.
    /// </summary>
    public static string ValidateFileName(string name) => name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-')
        ? name
        : throw new InvalidDataException($"{name} can't be a file name: it must consist of ASCII letters, digits, _ and -");

    public static string GetCardAbilitySummaryUIPath() => "UI/Textures/CardAbilityImages/Summaries/";

    /// <summary>
    /// The path and the sample name must describe the same kind of picture, because the sample
    /// takes its place in the same view.
    /// </summary>
    public static Texture GetThumbnailTexture(CardType type) => LoadCardTexture(type, ToThumbnailImagePath(type), "thumb");

    public static Texture GetThumbnailBackgroundTexture(CardType type) => LoadCardTexture(type, ToThumbnailBackgroundTexturePath(type), "bg_thumb");

    public static Texture GetBackgroundTexture(CardType type) => LoadCardTexture(type, ToBackgroundTexturePath(type), "bg");

    /// <summary>Loads the picture of a card, or a sample picture if the card has none.</summary>
    private static Texture LoadCardTexture(CardType type, string path, string sample)
    {
        // A missing picture is expected here, so null is allowed and leads to the sample.
        if (Resources2.Load<Texture>(path, allowNull: true) is { } texture)
            return texture;
        DebugLog.LogWarning($"[id:{type.Id}, name:{type.Name}] カード画像のロードに失敗したためサンプル画像をロード");
        // The sample is the last resort and must exist for each name passed in, hence allowNull is
        // false.
        return Resources2.Load<Texture>($"{SampleCardPathPrefix}{sample}.png", allowNull: false)!;
    }
}
