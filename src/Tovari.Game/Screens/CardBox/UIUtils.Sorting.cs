namespace Tovari;

public static partial class UIUtils
{
    /// <summary>Returns the name that players see for a sort order of the card box.</summary>
    public static string ToStringExt(CardBoxSubview.SortType type) => type switch
    {
        CardBoxSubview.SortType.Default => "標準",
        CardBoxSubview.SortType.UnitCount => "兵数",
        CardBoxSubview.SortType.Strength => "戦闘力",
        CardBoxSubview.SortType.Element => "兵種",
        CardBoxSubview.SortType.Rarity => "☆",
        CardBoxSubview.SortType.Level => "レベル",
        CardBoxSubview.SortType.Hp => "体力",
        CardBoxSubview.SortType.Role => "攻撃力",
        CardBoxSubview.SortType.Cost => "コスト",
        CardBoxSubview.SortType.Mana => "兵糧",
        CardBoxSubview.SortType.Id => "入手",
        CardBoxSubview.SortType.Evolution => "練度",
        CardBoxSubview.SortType.Name => "将兵名",
        CardBoxSubview.SortType.CardId => "No",
        CardBoxSubview.SortType.CanJoinTeam => "編成可能",
        CardBoxSubview.SortType.CanJoinBarrack => "任命可能",
        CardBoxSubview.SortType.CanReinforce => "援軍可能",
        CardBoxSubview.SortType.CanCombine => "強化可能",
        CardBoxSubview.SortType.CanEvolution => "鍛錬可能",
        CardBoxSubview.SortType.OpenSideStory => "外伝",
        _ => throw new ArgumentException("Unknown CardBoxSubview.SortType: " + type),
    };
}
