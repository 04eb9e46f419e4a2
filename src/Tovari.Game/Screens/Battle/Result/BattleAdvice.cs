namespace Tovari;

/// <summary>Selects the advice that the player sees after a battle.</summary>
public static class BattleAdvice
{
    private const string UseSkillsHint = "光ったカードを上へはじくと、戦いの流れが変わります。";
    private const string SplitUpHint = "二手に分かれると、早く落とせます。";

    /// <returns>The advice, or null if there is none.</returns>
    public static string? Get(BattlePlayer battle) => battle.BattleResult switch
    {
        { Won: false } => GetAdviceForDefeat(battle),
        { CurrentStars: BattleResult.MAX_STARS } => GetAdviceForMaxLevel(battle),
        { DestroyedCastle: false } => "城を落とすと、もう一つ星がもらえます。",
        { CurrentValue: < 50 } => "街の半分を落とすと、次の星がもらえます。",
        { CurrentValue: var destroyed } => $"街をすべて落とすと、三つめの星がもらえます。（あと{100 - destroyed}%）\n{GetAdviceForLastBuildings(battle)}",
    };

    /// <summary>
    /// Returns the advice to raise the level limit of a card, or null. The card must have reached its limit, and the player must own the spare cards
    /// that raising it uses up.
    /// </summary>
    private static string? GetAdviceForMaxLevel(BattlePlayer battle) => Player.Instance is { } player
        && battle.Team.CardList.Find(card => card is { IsMaxLevel: true, IsEnableLimitBreak: true, IsMaxLimitBreak: false }
            && player.HasEnoughUnprotectedLimitBreakingMaterial(card)) is { } card
        ? $"{card.Type.NameShort}のレベルは、いまが上限です。\n将兵の「上限突破」で、まだ伸びます。"
        : null;

    private static bool HasUsedSkills(BattlePlayer battle) => battle.EventRecorder.Events<SkillEvent>().Any();

    /// <summary>Whether there was enough power for a skill. Only valid if no power was spent, because it compares the remaining power.</summary>
    private static bool HadPowerForSkills(BattlePlayer battle)
        => battle.Team.CardList.Exists(card => Master<SkillType>.Get(card.Type.SkillId).Cost <= battle.SkillPower);

    private static bool IsTimeUp(BattlePlayer battle) => battle.BattleResult.EndCause == BattleResult.BattleEndCauseType.TIME_UP;

    private static string GetAdviceForLastBuildings(BattlePlayer battle)
    {
        if (!HasUsedSkills(battle))
            return UseSkillsHint;
        return IsTimeUp(battle) ? SplitUpHint : "最後に残る守りのために、技をひとつとっておきましょう。";
    }

    private static string GetAdviceForDefeat(BattlePlayer battle)
    {
        if (!battle.EventRecorder.Events<HQCreationEvent>().Any())
            return "自陣がなかったので、だれも出陣できませんでした。\n先に自陣を置き、それから隊を並べましょう。";
        if (battle.BattleResult.EndCause == BattleResult.BattleEndCauseType.ATTACKER_BASE_BROKEN)
            return "自陣が、敵の兵士にこわされました。\n隊のうしろに置いて、守りましょう。";
        // SummonCounters holds how often each card can still be deployed.
        var unusedCards = battle.Team.CardList.FindAll(card => battle.SummonCounters.GetValueOrDefault(card.Id) > 0);
        if (unusedCards.Count > 0)
            return (unusedCards.Count == 1 ? $"{unusedCards[0].Type.Name}が" : $"{unusedCards.Count}人の将兵が") + "出陣していません。\n全員で挑みましょう。";
        if (!HasUsedSkills(battle))
            return HadPowerForSkills(battle)
                ? "技を使っていません。\n" + UseSkillsHint
                : "士気が足りず、技を出せませんでした。\n手前の施設からこわして、士気をためましょう。";
        if (IsTimeUp(battle))
            return "時間が足りませんでした。\n" + SplitUpHint;
        if (GetAdviceForMaxLevel(battle) is { } growth)
            return growth;
        var remainingDefences = battle.Field.MapElements.Where(static element => element is DefenceBuilding { IsAlive: true })
            .GroupBy(static element => element.BuildingType).MaxBy(static group => group.Count());
        return remainingDefences == null
            ? "城が残りました。\n突撃の道を城へ向けましょう。"
            : $"{NameUtils.GetDisplayName(remainingDefences.Key)}が{remainingDefences.Count()}つ残りました。\n一つずつ、外から囲んで落としましょう。";
    }
}
