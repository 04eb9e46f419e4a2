using static Tovari.CardBoxSubview;
using static Tovari.SortOrderType;

namespace Tovari;

/// <summary>What each task wants of the card box.</summary>
public partial class CardBoxUIAction
{
    /// <summary>To look at the cards.</summary>
    public static InventoryState<Card> GetBasicState() => CreateState("CHARACTER_BOX",
        (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Id, Descending), (SortType.CardId, Ascending));

    /// <summary>The empty slot frees the building of its guard.</summary>
    public static InventoryState<Card> GetBarrackCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, IBarrack barrack)
    {
        var state = CreateState("CHARACTER_SELECTION",
            (SortType.CanJoinBarrack, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Ascending), (SortType.CardId, Descending));
        (state.SelectCallback, state.DisableCheckFunc, state.Barrack) = (selectCallback, disableCheckFunc, barrack);
        (state.IsAllowEmpty, state.TouchSE) = (true, SEClips.Ok);
        state.GetReason = card => new BarrackManager(barrack).GetUnitCount(card) < 1
            ? $"{card.Type.NameShort}の兵はここに入りきりません。"
            : $"{card.Type.NameShort}はもうほかの施設を守っています。";
        state.GetTag = card => new BarrackManager(barrack).GetUnitCount(card) < 1 ? "満員" : "守備中";
        return state;
    }

    public static InventoryState<Card> GetModifyTeamCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, bool allowEmpty, Team team)
    {
        var state = CreateState("CHARACTER_SELECTION",
            (SortType.CanJoinTeam, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Descending), (SortType.CardId, Descending));
        (state.SelectCallback, state.DisableCheckFunc, state.Team) = (selectCallback, disableCheckFunc, team);
        (state.IsAllowEmpty, state.TouchSE) = (allowEmpty, SEClips.Ok);
        return state;
    }

    /// <summary>What a touch does is up to the screen.</summary>
    public static InventoryState<Card> SelectSideStoryAreaState() => new() { Title = UIUtils.GetUIString("CHARACTER_BOX") };

    private static InventoryState<Card> CreateState(string title, params (SortType, SortOrderType)[] order) => new()
    {
        Title = UIUtils.GetUIString(title),
        Owner = Player.Instance,
        IsPaging = true,
        DefaultSortStatusList = [.. order],
    };
}
