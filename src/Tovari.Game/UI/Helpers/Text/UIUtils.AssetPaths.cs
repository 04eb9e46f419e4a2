/*
 * Joins identifiers from the types of cards and items with a fixed suffix for each kind, the
 * overload being chosen by the argument's type.
 */
namespace Tovari;

/// <summary>Where the pictures of cards, generals and items lie. Those of items are names in their atlases.</summary>
public static partial class UIUtils
{
    /// <summary>
    /// Symbol "X" at evolution level 3 gives "UI/Textures/UnitImages/X/X_03". It has no extension,
    /// so ToFaceTexturePath can append its own ending.
    /// </summary>
    public static string ToTexturePath(CardType type) => $"UI/Textures/UnitImages/{type.Symbol}/{type.Symbol}_{type.EvolutionLevel():D2}";

    public static string ToFaceTexturePath(CardType type) => ToTexturePath(type) + "_face.png";

    public static string TexturePath(EvolutionMaterialType type) => type.Id + "_material";

    public static string TexturePath(LimitBreakingMaterialType type) => type.Id + "_material";

    public static string TexturePath(ConstructionTimeTicketType type) => type.Id + "_timeticket";

    /// <summary>
    /// All types of this kind share one picture, so the argument merely selects the overload.
    /// </summary>
    public static string TexturePath(ActivateStoryMaterialType type) => "activate_story_material";

    public static string TexturePath(BoostBattleTicketType type) => type.Id + "_boost_ticket";

    public static string TexturePath(EventItemType type) => type.Id + "_event_item";

    public static string TexturePath(CardAbilityMaterialType type) => type.Id + "_card_ability_material";

    public static string TexturePath(ResourceRecoveryItemType type) => type.TextureName + "_recovery_item";

    public static string TexturePath(StrategyPlanningItemType type) => type.TextureName ?? "";
}
