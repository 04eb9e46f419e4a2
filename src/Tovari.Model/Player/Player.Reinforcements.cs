namespace Tovari;

/// <summary>What others or the game lend the player: reinforcements, cards of the tutorial, boosts.</summary>
public partial class Player
{
    private const int INITIAL_REINFORCEMENTS_ID = 9100101;
    private const int INITIAL_REINFORCEMENTS_AMOUNT = 16;

    // Notices of arrivals may overtake those of the whole state.
    private readonly Lock reinforcementLock = new();
    private DateTime reinforcementUpdateTime;

    // What the cards of the tutorial stand in for.
    private Card?[]? tutorialOwnCards;
    private List<Card> tutorialOwnTeam = [];
    private List<Pair<Card, int>> tutorialReinforcementContents = [];
    private int tutorialReinforcementAvailableDamage;

    public bool IsShouldIgnoreReinforcement { get; private set; }

    public DateTime BoostBattleExpEndTime { get; private set; }

    public DateTime BoostBattleEvolutionMaterialEndTime { get; private set; }

    /// <summary>What a boost multiplies the experience of battles by.</summary>
    public FixedPoint BoostBattleExpRate { get; private set; }

    public FixedPoint BoostBattleEvolutionMaterialRate { get; private set; }

    private ReinforcementCastle? ReinforcementCastle => Field.GetAnyMapElement<ReinforcementCastle>();

    /// <summary>Nobody's card, so that it is never taken for an owned one.</summary>
    public static Card CreateInitialReinforcementsCard()
    {
        var ownerId = -RandomUtils.RangeNonSync(1, int.MaxValue);
        return new Card(ownerId, Master<CardType>.Get(INITIAL_REINFORCEMENTS_ID), 0, 0, null, -RandomUtils.RangeNonSync(1, int.MaxValue));
    }

    public void InitializeReinforcements() => ReinforcementCastle?.AddUnit(CreateInitialReinforcementsCard(), INITIAL_REINFORCEMENTS_AMOUNT);

    /// <param name="notAvailableIndex">The first row that has to wait; −1 for none.</param>
    public (List<Card> Cards, List<int> Counts) GetContentsForCardList(out int notAvailableIndex)
    {
        notAvailableIndex = -1;
        return ReinforcementCastle?.GetContentsForCardList(out notAvailableIndex) ?? ([], []);
    }

    public List<Pair<Card, int>> GetAvailableReinforcementContents() =>
        ReinforcementCastle?.GetAvailableContents().ConvertAll(static entry => new Pair<Card, int>(entry.Card, entry.Count)) ?? [];

    public int GetAvailableReinforcementUnitCount() => ReinforcementCastle?.AvailableUnitCount ?? 0;

    /// <summary>The damage that calls the reinforcements; 0 without a castle for them.</summary>
    public int GetAvailableReinforcementDamage() => ReinforcementCastle?.AvailableDamage ?? 0;

    /// <summary>Takes the server's state of the castle, unless a later one is known.</summary>
    /// <param name="on">Arrivals are accepted.</param>
    public bool ChangeReinforcementsState(Card[]? contents, int[]? unitCounts, bool on, DateTime updateTime)
    {
        lock (reinforcementLock)
        {
            if (updateTime < reinforcementUpdateTime)
                return false;
            (reinforcementUpdateTime, IsShouldIgnoreReinforcement) = (updateTime, !on);
            ReinforcementCastle?.UpdateContents(contents, unitCounts);
            return ReinforcementCastle != null;
        }
    }

    /// <summary>False for units that the known state already includes.</summary>
    public bool OnAddUnitToReinforcementCastle(Card card, int unitCount, DateTime time)
    {
        lock (reinforcementLock)
        {
            if (IsShouldIgnoreReinforcement || reinforcementUpdateTime >= time || ReinforcementCastle is not { } castle)
                return false;
            castle.AddUnit(card, unitCount);
            return true;
        }
    }

    public void SetTutorialSettings() => Settings.AllowTapSummon = false;

    public void UndoTutorialSettings() => Settings.AllowTapSummon = true;

    /// <summary>Lends cards. They take the first places in the box and in the first team, and never get into the record.</summary>
    public void SetTutorialCard(Card[] tutorialCards)
    {
        CancelTutorialCard();
        var team = Teams[0].CardList;
        tutorialOwnCards = new Card?[tutorialCards.Length];
        tutorialOwnTeam = [.. team];
        for (var i = 0; i < tutorialCards.Length; i++)
        {
            tutorialOwnCards[i] = Cards.ElementAtOrDefault(i);
            Put(Cards, i, tutorialCards[i]);
            Put(team, i, tutorialCards[i]);
        }

        static void Put(List<Card> cards, int index, Card card)
        {
            if (index < cards.Count)
                cards[index] = card;
            else
                cards.Add(card);
        }
    }

    public void CancelTutorialCard()
    {
        if (tutorialOwnCards == null)
            return;
        for (var i = tutorialOwnCards.Length - 1; i >= 0; i--)
        {
            if (tutorialOwnCards[i] is { } own)
                Cards[i] = own;
            else
                Cards.RemoveAt(i);
        }
        Teams[0].CardList.Clear();
        Teams[0].CardList.AddRange(tutorialOwnTeam);
        tutorialOwnCards = null;
    }

    public void SetTutorialReinforcementContents(List<Pair<Card, int>> contents, int requiredDamage) =>
        (tutorialReinforcementContents, tutorialReinforcementAvailableDamage) = (contents, requiredDamage);

    public List<Pair<Card, int>> GetTutorialReinforcementContents() => tutorialReinforcementContents;

    public int GetTutorialReinforcementDamage() => tutorialReinforcementAvailableDamage;

    /// <summary>The reinforcements of the running battle can come at once.</summary>
    public void ForceTutorialReinforcementAvailable(Field targetField)
    {
        tutorialReinforcementAvailableDamage = 1;
        targetField.BattlePlayer!.UpdateReinforcementRequiredDamage();
        targetField.BattlePlayer.OnDamage(1);
    }

    /// <summary>Takes the place of a running boost.</summary>
    public void BoostBattleExp(TimeSpan time, FixedPoint rate) =>
        (BoostBattleExpEndTime, BoostBattleExpRate) = (TimeService.CommandTime + time, rate);

    /// <inheritdoc cref="BoostBattleExp"/>
    public void BoostBattleEvolutionMaterial(TimeSpan time, FixedPoint rate) =>
        (BoostBattleEvolutionMaterialEndTime, BoostBattleEvolutionMaterialRate) = (TimeService.CommandTime + time, rate);

    public bool IsBoostBattleExp(DateTime utcTime) => utcTime < BoostBattleExpEndTime;

    public bool IsBoostBattleEvolutionMaterial(DateTime utcTime) => utcTime < BoostBattleEvolutionMaterialEndTime;
}
