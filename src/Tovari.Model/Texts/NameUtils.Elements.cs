/*
 * Finds the display names of buildings, obstacles and decorations, and of a building's state.
 * GetElementDisplayName is the entry for a map element of any kind: it looks at the runtime type
 * and passes on to the overload for that kind. Building names come from the BuildingKind records,
 * while obstacles and decorations have fixed literals here. Values without a name go to
 * LogAndGetIdentifier together with a label of the place, and its result stands in for the name.
 */
namespace Tovari;

/// <summary>Names of the elements on a field.</summary>
public static partial class NameUtils
{
    /// <summary>
    /// Must not give an empty text: GetBeeline cuts off the first character when the kind is
    /// unknown or has no letter, and that throws on an empty string.
    /// </summary>
    public static string GetDisplayName(VKBuildingType type)
        => BuildingKind.Find(type) is { } kind ? GetTextOrName(kind.Name) : LogAndGetIdentifier("VKBuildingType.GetDisplayName", type);

    /// <summary>Returns a one-letter abbreviation for the building.</summary>
    public static string GetBeeline(VKBuildingType type) => BuildingKind.Find(type)?.Letter ?? GetDisplayName(type)[..1];

    /// <summary>
    /// Decorations and obstacles are named by their own type enums, so they are picked out before
    /// BuildingType is read. The element must not be null: null matches neither type and fails in
    /// the last arm.
    /// </summary>
    public static string GetElementDisplayName(MapElement element) => element switch
    {
        Decoration decoration => ToStringExt(decoration),
        Obstacle obstacle => ToStringExt(obstacle),
        _ => GetDisplayName(element.BuildingType),
    };

    /// <summary>
    /// The Obstacle state deliberately shares the text of Normal. Only the text for Upgrading is
    /// looked up in UIStrings.
    /// </summary>
    public static string ToStringExt(BuildingState state) => state switch
    {
        BuildingState.UnderConstruction => "建設",
        BuildingState.Normal or BuildingState.Obstacle => "通常",
        BuildingState.Upgrading => UIStrings.Get("UPGRADE"),
        _ => LogAndGetIdentifier("BuildingState.ToStringExt", state),
    };

    public static string ToStringExt(Obstacle obstacle) => ToStringExt(obstacle.ObstacleType);

    public static string ToStringExt(Decoration decoration) => ToStringExt(decoration.DecorationType);

    /// <summary>
    /// Go by the texts, not the identifiers, which all speak of trees: SmallTree is shown as 岩, a
    /// rock, and LargeTree as 紅玉原石, a raw gem.
    /// </summary>
    public static string ToStringExt(ObstacleType type) => type switch
    {
        ObstacleType.SmallTree => "岩",
        ObstacleType.MediumTree1 => "木石",
        ObstacleType.MediumTree2 => "樹",
        ObstacleType.LargeTree => "紅玉原石",
        _ => LogAndGetIdentifier("ObstacleType.ToStringExt", type),
    };

    /// <summary>
    /// The names can't be put together from a figure and a metal, since the wording varies:
    /// StatueTomrelBronze has no の before 銅, StatueKeldrinBronze has one.
    /// </summary>
    public static string ToStringExt(DecorationType type) => type switch
    {
        DecorationType.StatueTomrel => "トムレルの像",
        DecorationType.StatueTomrelBronze => "トムレル銅の像",
        DecorationType.StatueTomrelSilver => "トムレル銀の像",
        DecorationType.StatueTomrelGold => "トムレル金の像",
        DecorationType.StatueBrasko => "ブラスコの像",
        DecorationType.StatueBraskoBronze => "ブラスコ銅の像",
        DecorationType.StatueBraskoSilver => "ブラスコ銀の像",
        DecorationType.StatueBraskoGold => "ブラスコ金の像",
        DecorationType.StatueSelvine => "セルヴィンの像",
        DecorationType.StatueSelvineBronze => "セルヴィン銅の像",
        DecorationType.StatueSelvineSilver => "セルヴィン銀の像",
        DecorationType.StatueSelvineGold => "セルヴィン金の像",
        DecorationType.StatueKeldrin => "ケルドリンの像",
        DecorationType.StatueKeldrinBronze => "ケルドリンの銅の像",
        DecorationType.StatueKeldrinSilver => "ケルドリンの銀の像",
        DecorationType.StatueKeldrinGold => "ケルドリンの金の像",
        DecorationType.StatueMarvet => "マルヴェットの像",
        DecorationType.StatueMarvetBronze => "マルヴェットの銅の像",
        DecorationType.StatueMarvetSilver => "マルヴェットの銀の像",
        DecorationType.StatueMarvetGold => "マルヴェットの金の像",
        DecorationType.StatueTovari => "トヴァリの像",
        DecorationType.StatuePello => "ペロの像",
        DecorationType.StatuePelloBronze => "ペロの銅の像",
        DecorationType.StatuePelloSilver => "ペロの銀の像",
        DecorationType.StatuePelloGold => "ペロの金の像",
        DecorationType.StatueOdrin => "オドリンの像",
        DecorationType.StatueVastor => "ヴァストルの像",
        _ => LogAndGetIdentifier("DecorationType.ToStringExt", type),
    };
}
