/*
 * Builds the settings with which the card box opens for a task: title, default sort order,
 * callbacks, filter, selection limit and side panel. CreateState makes a new object with what most
 * tasks share, and CreateMaterialState and CreateBaseCardState add the callbacks for cards that
 * are used up or improved. The public methods then set what is special to their task, so a value
 * set there replaces the shared one. The callers supply the callbacks that decide which cards are
 * disabled and what a selection does.
 */
using static Tovari.CardBoxSubview;
using static Tovari.SortOrderType;

namespace Tovari;

/// <summary>The settings of the card box for each task.</summary>
public partial class CardBoxUIAction
{
    /// <summary>The default order for selecting the card to improve by a limit break or with abilities.</summary>
    private static readonly (SortType, SortOrderType)[] BaseCardOrder =
    [
        (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending), (SortType.Id, Ascending),
        (SortType.CardId, Descending),
    ];

    /// <summary>Returns the settings for viewing the cards.</summary>
    public static InventoryState<Card> GetBasicState() => CreateState("CHARACTER_BOX",
        (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Id, Descending), (SortType.CardId, Ascending));

    /// <summary>Returns the settings for selecting which card goes into a barrack or an ambush.</summary>
    public static InventoryState<Card> GetBarrackCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, IBarrack barrack)
    {
        // The order starts with CanJoinBarrack, so that cards that can go into this barrack come
        // before those that can't.
        var state = CreateState("CHARACTER_SELECTION",
            (SortType.CanJoinBarrack, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Ascending), (SortType.CardId, Descending));
        (state.SelectCallback, state.DisableCheckFunc, state.Barrack) = (selectCallback, disableCheckFunc, barrack);
        (state.IsAllowEmpty, state.TouchSE) = (true, SEClips.Ok);
        // A count below 1 means that not even one unit of the card fits. Any other disabled card
        // is said to guard another building already, so a further reason in disableCheckFunc would
        // need its own text here. The manager is created on each call, not once for the state.
        state.GetDisabledReason = card => new BarrackManager(barrack).GetUnitCount(card) < 1
            ? $"{card.Type.NameShort}の兵はここに入りきりません。"
            : $"{card.Type.NameShort}はもうほかの施設を守っています。";
        // Uses the same test as the reason above. Change both together, or the tag on the card and
        // the message will contradict each other.
        state.GetDisabledTag = card => new BarrackManager(barrack).GetUnitCount(card) < 1 ? "満員" : "守備中";
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting a card for a team. The caller decides through allowEmpty
    /// whether the place may be left empty, whereas the barrack settings permit that in all cases.
    /// No tag or reason for disabled cards is set here.
    /// </summary>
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

    /// <summary>
    /// Returns the settings for selecting one material for a limit break. The filter is a method of
    /// baseCard itself, so the list depends on that card and the state can't be reused for another
    /// one.
    /// </summary>
    public static InventoryState<Card> GetLimitBreakMaterialsState(
        Card baseCard, Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, bool allowEmpty)
    {
        var state = CreateMaterialState(selectCallback, disableCheckFunc);
        (state.BaseCard, state.FilterFunc, state.IsAllowEmpty) = (baseCard, baseCard.IsLimitBreakMaterial, allowEmpty);
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting several limit break materials at once. It extends the
    /// settings for a single material, so a change to the filter or order there applies here too.
    /// An empty choice is ruled out, and the caller sets the limit, for example 3 for at most three
    /// cards.
    /// </summary>
    public static InventoryState<Card> GetLimitBreakMaterialsMultiState(Card baseCard, Func<Card?, bool> selectCallback,
        Func<Card?, CardBoxDisableLevel> disableCheckFunc, Action<List<Card>> toggleCallback, Action<List<Card>> multiSelectCallback, int maxCount)
    {
        var state = GetLimitBreakMaterialsState(baseCard, selectCallback, disableCheckFunc, allowEmpty: false);
        (state.ToggleCallback, state.MultiSelectCallback, state.MaxSelectionAmount) = (toggleCallback, multiSelectCallback, maxCount);
        state.MenuType = InventoryBoxUIView<Card>.SideMenuType.LimitBreak;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting one card to combine into another. Neither a base card nor
    /// a filter is set, so only disableCheckFunc and the check for protected cards restrict the
    /// choice.
    /// </summary>
    public static InventoryState<Card> GetCombineMaterialsState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, bool allowEmpty)
    {
        var state = CreateMaterialState(selectCallback, disableCheckFunc);
        state.IsAllowEmpty = allowEmpty;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting several cards to combine into baseCard. The limit comes
    /// from the command, so that the selection can't outgrow what the command declares as its
    /// maximum. Unlike for a limit break, baseCard doesn't filter the list; unsuitable cards are
    /// left to disableCheckFunc.
    /// </summary>
    public static InventoryState<Card> GetMultiCombineMaterialsState(Card baseCard, Func<Card?, bool> selectCallback,
        Func<Card?, CardBoxDisableLevel> disableCheckFunc, Action<List<Card>> multiSelectCallback)
    {
        var state = CreateMaterialState(selectCallback, disableCheckFunc);
        (state.BaseCard, state.MultiSelectCallback, state.MaxSelectionAmount) = (baseCard, multiSelectCallback, CardCombineCommand.MAX_TO_COMBINE);
        state.MenuType = InventoryBoxUIView<Card>.SideMenuType.Combine;
        return state;
    }

    /// <summary>
    /// Returns the settings for selling cards. Evolution, level and rarity ascend, so that the
    /// cards the player will miss least come first. Protected cards are checked as for materials,
    /// with the same tags and messages, and the limit is that of the sell command.
    /// </summary>
    public static InventoryState<Card> GetSellCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc, Action<List<Card>> multiSelectCallback)
    {
        var state = CreateState("CHARACTER_SALE",
            (SortType.Evolution, Ascending), (SortType.Level, Ascending), (SortType.Rarity, Ascending), (SortType.Id, Descending),
            (SortType.CardId, Descending));
        (state.SelectCallback, state.DisableCheckFunc, state.IsCheckProtected) = (selectCallback, disableCheckFunc, true);
        (state.MultiSelectCallback, state.MaxSelectionAmount) = (multiSelectCallback, SellCardsCommand.MAX_COUNT);
        (state.GetDisabledTag, state.GetDisabledReason) = (GetUnavailableTag, GetUnavailableMessage);
        state.MenuType = InventoryBoxUIView<Card>.SideMenuType.SellCard;
        return state;
    }

    /// <summary>
    /// Returns the settings for sending reinforcements. The cards' values exclude the bonuses of the player's generals, because in battle, the cards
    /// get the bonuses of the recipient's generals instead.
    /// </summary>
    public static InventoryState<Card> GetSendReinforcementCardState(
        Action<List<Card>> okCallback, Action closeCallback, int remainingSpace, Action<GUIView> onCreateUIView)
    {
        // Clearing the owner, which CreateState has set to the current player, is what leaves out
        // the bonuses of his generals. The select callback accepts any card, and with a limit of
        // 1, okCallback gets its single card in a list.
        var state = CreateState("CONTRIBUTING_CHARACTER_SELECTION",
            (SortType.CanReinforce, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Ascending), (SortType.CardId, Descending));
        (state.Owner, state.SelectCallback, state.MultiSelectCallback, state.MaxSelectionAmount) = (null, static _ => true, okCallback, 1);
        (state.CloseCallback, state.RemainingSpace, state.OnCreateUIView) = (closeCallback, remainingSpace, onCreateUIView);
        state.MenuType = InventoryBoxUIView<Card>.SideMenuType.Reinforcement;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting the card that others are combined into. There is no
    /// filter; CanCombine only moves the suitable cards to the front.
    /// </summary>
    public static InventoryState<Card> GetSelectCombineBaseCardState(Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc)
        => CreateBaseCardState("STRENGTHEN_CHARACTER_SELECTION", selectCallback, disableCheckFunc,
            (SortType.CanCombine, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Ascending), (SortType.CardId, Ascending));

    /// <summary>
    /// Returns the settings for selecting the card to evolve.
    /// </summary>
    public static InventoryState<Card> GetSelectEvolutionBaseCardState(Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc)
    {
        var state = CreateBaseCardState("EVOLUTION_CHARACTER_SELECTION", selectCallback, disableCheckFunc,
            (SortType.CanEvolution, Descending), (SortType.Evolution, Descending), (SortType.Level, Descending), (SortType.Rarity, Descending),
            (SortType.Id, Ascending), (SortType.CardId, Descending));
        // Cards in their final stage are left out of the list altogether, while CanEvolution
        // merely orders the remaining ones.
        state.FilterFunc = static card => !card.IsFinalEvolution;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting the card for a limit break. The filter hides cards for
    /// which it isn't enabled, so the order needs no leading key for suitability.
    /// </summary>
    public static InventoryState<Card> GetSelectLimitBreakBaseCardState(Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc)
    {
        var state = CreateBaseCardState("LIMIT_BREAK", selectCallback, disableCheckFunc, BaseCardOrder);
        state.FilterFunc = static card => card.IsEnableLimitBreak;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting the card whose ability is upgraded. Only cards with an
    /// available ability are listed.
    /// </summary>
    public static InventoryState<Card> GetSelectCardAbilityUpgradeCardState(
        Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc)
    {
        var state = CreateBaseCardState("ABILITY_CHARACTER_SELECTION", selectCallback, disableCheckFunc, BaseCardOrder);
        state.FilterFunc = static card => card.CardAbility.IsAvailable;
        return state;
    }

    /// <summary>
    /// Returns the settings for selecting a side story. They contain no callback, because <see cref="SelectSideStoryAreaUIAction"/> handles clicks
    /// itself.
    /// </summary>
    public static InventoryState<Card> SelectSideStoryAreaState() => new() { Title = UIStrings.Get("CHARACTER_BOX") };

    /// <summary>Returns the settings for selecting material. The least valuable cards come first, and protected ones can't be selected.</summary>
    private static InventoryState<Card> CreateMaterialState(Func<Card?, bool> selectCallback, Func<Card?, CardBoxDisableLevel> disableCheckFunc)
    {
        // CanSpare comes before the ascending keys, so a low-level card that the player can't do
        // without still ranks behind a spare one of a higher level.
        var state = CreateState("MATERIAL_CHARACTER_SELECTION",
            (SortType.CanSpare, Descending), (SortType.Evolution, Ascending), (SortType.Level, Ascending), (SortType.Rarity, Ascending),
            (SortType.Id, Descending), (SortType.CardId, Ascending));
        (state.SelectCallback, state.DisableCheckFunc, state.IsCheckProtected) = (selectCallback, disableCheckFunc, true);
        (state.GetDisabledTag, state.GetDisabledReason) = (GetUnavailableTag, GetUnavailableMessage);
        return state;
    }

    /// <summary>Returns a short text for the reason why a card can't be used up or sold.</summary>
    private static string GetUnavailableTag(Card card) => card.IsLock ? "保護中"
        : card.IsJoinTeam(Player.Instance!) ? "編成中"
        : Player.Instance!.Field.IsCardEvolving(card) ? "鍛錬中"
        : "守備中";

    /// <summary>
    /// The tag is inserted into the sentence, so a new tag must be a noun phrase that fits before
    /// "なので". For a locked card in a team, the lock is tested first, and the message names "保護中"
    /// only.
    /// </summary>
    private static string GetUnavailableMessage(Card card) => $"{card.Type.NameShort}は{GetUnavailableTag(card)}なので、手放せません。";

    /// <summary>Returns the settings for selecting the card to improve, for example by evolution.</summary>
    private static InventoryState<Card> CreateBaseCardState(string title, Func<Card?, bool> selectCallback,
        Func<Card?, CardBoxDisableLevel> disableCheckFunc, params (SortType, SortOrderType)[] order)
    {
        // Doesn't turn on the check for protected cards, because the selected card is improved and
        // not used up. A locked card can therefore be chosen unless disableCheckFunc objects.
        var state = CreateState(title, order);
        (state.SelectCallback, state.DisableCheckFunc) = (selectCallback, disableCheckFunc);
        return state;
    }

    /// <summary>
    /// Creates a new state on each call and copies the order into it, so that states built from the
    /// shared BaseCardOrder don't share a list. The owner is the player at the time of the call, so
    /// a state shouldn't be kept beyond a change of player.
    /// </summary>
    private static InventoryState<Card> CreateState(string title, params (SortType, SortOrderType)[] order) => new()
    {
        Title = UIStrings.Get(title),
        Owner = Player.Instance,
        IsPaging = true,
        DefaultSortStatusList = [.. order],
    };
}
