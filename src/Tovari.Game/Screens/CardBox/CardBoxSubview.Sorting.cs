/*
 * Orders the cards of the box and rebuilds the list of text functions shown on them. Both happen
 * in the one static method, which changes the lists passed to it and keeps no state of its own.
 */
namespace Tovari;

public partial class CardBoxSubview
{
    public enum SortType : byte
    {
        /// <summary>As the task wants it.</summary>
        Default,
        UnitCount,
        Strength,
        Element,
        Rarity,
        Level,
        Hp,
        Role,
        Cost,
        Mana,
        Id,
        Evolution,
        Name,
        CardId,
        CanJoinTeam,
        CanJoinBarrack,
        CanReinforce,
        CanCombine,
        CanEvolution,
        None,
        OpenSideStory,
    }

    /// <summary>Sorts the cards, and has their texts begin with what they are sorted by.</summary>
    /// <param name="labelFunc">The texts that take turns; filled anew.</param>
    public static void ReorderInternal(
        List<Card> elements, CardBoxSorter sorter, List<Func<Card, string>> defaultLabelFuncList, List<Func<Card, string>> labelFunc, SortType type)
    {
        // None keeps the order in which the caller passed the cards, but the texts below are still
        // rebuilt.
        if (type != SortType.None)
            sorter.Sort(elements, type, SortOrderType.Descending);
        // Types without an arm, such as CanJoinTeam or CardId, keep the text that is currently
        // first, so this must run before labelFunc is cleared.
        Func<Card, string>? first = type switch
        {
            SortType.Default or SortType.Element or SortType.Id or SortType.Evolution or SortType.None or SortType.OpenSideStory => null,
            SortType.UnitCount => sorter.SortByUnitCountLabel,
            SortType.Strength => sorter.SortByStrengthLabel,
            SortType.Rarity => sorter.SortByRarityLabel,
            SortType.Level => sorter.SortByLevelLabel,
            SortType.Hp => sorter.SortByHpLabel,
            SortType.Role => sorter.SortByRoleLabel,
            SortType.Mana => sorter.SortByManaLabel,
            SortType.Name => sorter.SortByNameLabel,
            _ => labelFunc.FirstOrDefault(),
        };
        // The default list must be a separate object, or this would empty it before it is read
        // below.
        labelFunc.Clear();
        if (first != null)
            labelFunc.Add(first);
        // Delegates are equal if method and target match, so a default such as SortByLevelLabel of
        // the same sorter isn't listed twice.
        labelFunc.AddRange(defaultLabelFuncList.Where(label => label != first));
    }
}
