/*
 * Improves the simulated player's cards and generals, one step per call. ImproveCardsAndGenerals
 * tries the possible steps in a fixed order and stops at the first that succeeds. A step that
 * finds nothing to do returns false without changing anything; otherwise it carries out one
 * improvement, counts it in Report, spends simulated time and returns true. The steps compete for
 * the same cards and resources, so several rules here hold back cards, milk or books for later
 * use.
 */
namespace Tovari.Month;

public partial class SimulatedMonth
{
    private const int MAX_TO_COMBINE = CardCombineCommand.MAX_TO_COMBINE;

    /// <summary>
    /// A lazy query that reads player.Cards anew at each use. SelectTeam, NeedsMaterial and
    /// NeededMilk also draw on it, so a change here affects battles and building priorities too.
    /// </summary>
    private IEnumerable<Card> Fighters => player.Cards.Where(static card => !IsTrainingMaterial(card));

    /// <summary>
    /// Short-circuiting allows at most one improvement per call, so the order sets the priorities.
    /// Ending an evolution comes before beginning one, and limit breaks get first pick of spare
    /// cards before training uses them up.
    /// </summary>
    private bool ImproveCardsAndGenerals() => EndEvolution() || BeginEvolution() || BreakLimit() || TrainCard() || UnlockAbility() || ImproveGenerals();

    /// <summary>
    /// Cards with these two symbols are left out of Fighters, and TrainCard may use them up
    /// whatever their experience.
    /// </summary>
    private static bool IsTrainingMaterial(Card card) => card.Type.Symbol is "60001" or "60002";

    private bool EndEvolution()
    {
        if (Field.MapElements.OfType<EvolutionLaboratory>().FirstOrDefault(static l => l.IsExecuteEvolution && l.IsEndEvolution) is not { } laboratory)
            return false;
        laboratory.EndEvolution(false);
        Report.AddCount("evolved");
        SpendTime(IMPROVE_SECONDS, "growth");
        return true;
    }

    /// <summary>Starts an evolution. The card can still fight during it.</summary>
    private bool BeginEvolution()
    {
        if (Field.MapElements.OfType<EvolutionLaboratory>().FirstOrDefault(static l => l.IsCompleted() && !l.IsExecuteEvolution) is not { } laboratory)
            return false;
        // Compares strength per card, without the unit count that TeamStrength multiplies in.
        var card = Fighters.Where(card => card.CheckSelectEvolution(player) == CanEvolveType.Ok)
            .MaxBy(static card => card.Strength);
        if (card == null)
            return false;
        TrackResources("evolution", () => laboratory.BeginEvolution(card));
        Report.AddCount("evolution");
        Report.AddNewThing("first evolution");
        SpendTime(IMPROVE_SECONDS, "growth");
        return true;
    }

    /// <summary>
    /// Breaks the limit of one card by using up spare ones. The most evolved cards come first, then
    /// those with the most experience; a card without enough material is passed over for the next.
    /// </summary>
    private bool BreakLimit()
    {
        List<Card>? unused = null;
        foreach (var card in Fighters.OrderByDescending(static card => card.Type.EvolutionLevel()).ThenByDescending(static card => card.Exp))
        {
            if (!card.IsEnableLimitBreak || card.IsMaxLimitBreak)
                continue;
            // Determined only once a card qualifies, then reused for later candidates. That is
            // valid because nothing changes before the method returns.
            unused ??= GetUnusedCards();
            // Takes only cards without experience and in their first evolution, so that no trained
            // card is used up.
            var same = unused.Where(other => other != card && card.IsLimitBreakMaterial(other) && other.Exp == 0 && other.Type.IsFirstEvolution())
                .Take(card.GetLimitBreakMaterialCount()).ToList();
            if (same.Count < card.GetLimitBreakMaterialCount())
                continue;
            new CardLimitBreakCommand { BaseCardId = card.Id, MaterialIds = same.ConvertAll(static other => other.Id) }.Execute(player);
            Report.AddCount("limit break");
            Report.AddNewThing("first limit break");
            SpendTime(IMPROVE_SECONDS, "growth");
            return true;
        }
        return false;
    }

    /// <summary>Uses up training materials and spare cards to give another card experience.</summary>
    private bool TrainCard()
    {
        // Prefers the card that needs the least experience for its next evolution.
        var target = Fighters.Where(static card => !card.IsMaxLevel && !card.IsFinalEvolution && !card.IsEnoughEvolutionLevel)
            .MinBy(static card => card.GetNeedExpByLevel(card.NeedLevelForEvolution) - card.Exp) ?? player.SelectedTeam.CardList.Find(static card => !card.IsMaxLevel);
        // Happens only if no fighter needs levels for an evolution and the whole selected team is
        // at its maximum level.
        if (target == null)
            return false;
        // Sorted by ascending experience value, so the least valuable materials are used first.
        var materials = GetUnusedCards().Where(card => card != target && (IsTrainingMaterial(card) || IsNoLongerNeeded(card)))
            .OrderBy(static card => card.Type.CombineMaterialExp).Take(MAX_TO_COMBINE).ToList();
        // Saves most of the milk for an evolution that only lacks milk.
        var milk = Wallet.Milk.Amount - Fighters.Where(card => card.CheckSelectEvolution(player) == CanEvolveType.ResourcesTooLow)
            .Select(static card => card.GetEvolutionResource().t2).DefaultIfEmpty(0).Min();
        // Leaves at least a twentieth for training, even if the reserve exceeds the stock. With
        // 10000 milk and an evolution that costs 12000, the difference is -2000, so 500 may be
        // spent.
        milk = Math.Max(milk, Wallet.Milk.Amount / 20);
        // Drops materials from the end, the most valuable first, until the rest is affordable.
        // This can empty the list.
        while (materials.Count > 0 && materials.Sum(static card => card.GetCombinationMilkCost()) > milk)
            materials.RemoveAt(materials.Count - 1);
        if (materials.Count == 0)
            return false;
        // Calculated before the command uses up the materials.
        var exp = materials.Sum(card => card.GetCombinationExp(target));
        TrackResources("combining", () => new CardCombineCommand { BaseCardId = target.Id, TargetCardIds = [.. materials.Select(static card => card.Id)] }.Execute(player));
        Report.AddCount("combining");
        Report.AddCount("combined exp", exp);
        Report.AddNewThing("first combining");
        SpendTime(IMPROVE_SECONDS, "growth");
        return true;
    }

    /// <summary>Unlocks an ability. Cards of the selected team come first.</summary>
    private bool UnlockAbility()
    {
        foreach (var card in player.SelectedTeam.CardList.Concat(Fighters))
        {
            var type = card.CardAbility.GetOwnerCardAbilityParamaterTypeList()
                .Find(type => card.CardAbility.CheckUnlockCardAbility(player, type.Id) == CardAbilityUnlockStatus.OK);
            if (type == null)
                continue;
            new UnlockCardAbilityCommand { BaseCardId = card.Id, CardAbilityParamaterTypeId = type.Id }.Execute(player);
            Report.AddCount("abilities");
            Report.AddNewThing("first abilities");
            SpendTime(IMPROVE_SECONDS, "growth");
            return true;
        }
        return false;
    }

    /// <summary>Returns whether the card has no experience, and another card with the same symbol already has all limit breaks.</summary>
    private bool IsNoLongerNeeded(Card card) => card.Exp == 0 && Fighters.Any(other => other != card && other.Type.Symbol == card.Type.Symbol && other.IsMaxLimitBreak);

    /// <summary>
    /// Leaves out evolving cards, so that neither BreakLimit nor TrainCard uses up a card in the
    /// laboratory.
    /// </summary>
    private List<Card> GetUnusedCards() => [.. player.GetUnprotectedCards().Where(card => !Field.IsCardEvolving(card))];

    /// <summary>
    /// Unlocks or improves a general. Once all unlocked generals have reached level 7, saves books of strategy (GeneralResource) for a new one.
    /// </summary>
    private bool ImproveGenerals()
    {
        // Can be read once, because each path below spends books at most once and then returns.
        var budget = Wallet.GeneralResource.Amount;
        var locked = Master<GeneralType>.GetList().Where(type => type.IsObtainable && !player.IsUnlockedGeneral(type.Id)).MinBy(static type => type.UnlockCost);
        if (locked != null && budget >= locked.UnlockCost)
        {
            TrackResources("general", () => player.UpgradeGeneral(locked.Id));
            return RecordProgress("general unlock");
        }
        // Needs at least one unlocked general. If the weakest has reached level 7, all have, which
        // is how the saving rules below test it.
        var weakest = player.GetUnlockedGenerals().MinBy(static general => general.Level)!;
        foreach (var general in player.GetUnlockedGenerals())
        {
            // While saving for the next general, buys no abilities once there are more than 500 books.
            if (locked != null && weakest.Level >= 7 && budget > 500)
                break;
            // Finds the first affordable ability that belongs to this general and that he can
            // unlock now.
            var ability = Master<GeneralAbilityType>.GetList()
                .Find(type => type.UnlockableGeneralTypeId == general.TypeId && general.CanUnlockAbility(type.Id) && type.UnlockCost <= budget);
            if (ability == null)
                continue;
            TrackResources("general ability", () => general.UnlockAbility(ability.Id, player));
            return RecordProgress("general ability");
        }
        // While saving for the next general, spends at most a third of the books on a level.
        if (weakest.IsMaxLevel || weakest.LevelUpCost > (locked != null && weakest.Level >= 7 ? budget / 3 : budget))
            return false;
        // Levelling the weakest general keeps the levels close together. With 600 books, a level
        // may cost up to 200 while saving for a new general, otherwise up to 600.
        TrackResources("general level", () => player.UpgradeGeneral(weakest.TypeId));
        return RecordProgress("general level");

        // Counts the step under its own name and under the common one. Returns true so that each
        // successful branch can end with this call.
        bool RecordProgress(string what)
        {
            Report.AddCount(what);
            Report.AddCount("generals");
            Report.AddNewThing("first " + what);
            Report.AddNewThing("first generals");
            SpendTime(IMPROVE_SECONDS, "growth");
            return true;
        }
    }
}
