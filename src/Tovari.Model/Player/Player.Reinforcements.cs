namespace Tovari;

/// <summary>Temporary help for the player: reinforcements, cards of the tutorial and boosts.</summary>
public partial class Player
{
    private const int INITIAL_REINFORCEMENTS_ID = 9100101;
    private const int INITIAL_REINFORCEMENTS_AMOUNT = 16;

    // Notifications about new units and about the castle's whole state may arrive in the wrong order, so the time of the last state is stored.
    private readonly Lock reinforcementLock = new();
    private DateTime reinforcementUpdateTime;

    // While the tutorial lends cards to the player: his own cards that the lent ones replace in the box, and the previous cards of his first team.
    private Card?[]? tutorialOwnCards;
    private List<Card> replacedTeamCards = [];
    private List<Pair<Card, int>> tutorialReinforcementContents = [];
    private int tutorialReinforcementAvailableDamage;

    /// <summary>Whether new reinforcements are ignored, as during online battles.</summary>
    public bool IsShouldIgnoreReinforcement { get; private set; }

    public DateTime BoostBattleExpEndTime { get; private set; }

    public DateTime BoostBattleEvolutionMaterialEndTime { get; private set; }

    /// <summary>The factor by which a boost multiplies the experience from free battles.</summary>
    public FixedPoint BoostBattleExpRate { get; private set; }

    public FixedPoint BoostBattleEvolutionMaterialRate { get; private set; }

    private ReinforcementCastle? ReinforcementCastle => Field.GetAnyMapElement<ReinforcementCastle>();

    /// <summary>Creates a card with negative ids, so that it is never mistaken for a player's card.</summary>
    public static Card CreateInitialReinforcementsCard()
    {
        var ownerId = -RandomUtils.RangeNonSync(1, int.MaxValue);
        return new Card(ownerId, Master<CardType>.Get(INITIAL_REINFORCEMENTS_ID), 0, 0, null, -RandomUtils.RangeNonSync(1, int.MaxValue));
    }

    public void InitializeReinforcements() => ReinforcementCastle?.AddUnit(CreateInitialReinforcementsCard(), INITIAL_REINFORCEMENTS_AMOUNT);

    /// <param name="notAvailableIndex">The index of the first entry whose units have to wait for a later battle; −1 for none.</param>
    public (List<Card> Cards, List<int> Counts) GetContentsForCardList(out int notAvailableIndex)
    {
        notAvailableIndex = -1;
        return ReinforcementCastle?.GetContentsForCardList(out notAvailableIndex) ?? ([], []);
    }

    public List<Pair<Card, int>> GetAvailableReinforcementContents() =>
        ReinforcementCastle?.GetAvailableContents().ConvertAll(static entry => new Pair<Card, int>(entry.Card, entry.Count)) ?? [];

    public int GetAvailableReinforcementUnitCount() => ReinforcementCastle?.AvailableUnitCount ?? 0;

    /// <summary>
    /// Returns the damage that the player must take in a battle before reinforcements are available; 0 without a reinforcement castle.
    /// </summary>
    public int GetAvailableReinforcementDamage() => ReinforcementCastle?.AvailableDamage ?? 0;

    /// <summary>Sets the state of the reinforcement castle to that of the server, unless a newer state has already been received.</summary>
    /// <param name="acceptsNewUnits">Whether to accept new units from now on.</param>
    public bool ChangeReinforcementsState(Card[]? contents, int[]? unitCounts, bool acceptsNewUnits, DateTime updateTime)
    {
        lock (reinforcementLock)
        {
            if (updateTime < reinforcementUpdateTime)
                return false;
            (reinforcementUpdateTime, IsShouldIgnoreReinforcement) = (updateTime, !acceptsNewUnits);
            ReinforcementCastle?.UpdateContents(contents, unitCounts);
            return ReinforcementCastle != null;
        }
    }

    /// <summary>Adds new units. Returns false if they are ignored, for example because the last received state already includes them.</summary>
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

    /// <summary>Lends cards to the player. They replace the first cards of the box and of the first team, and are never saved.</summary>
    public void SetTutorialCard(Card[] tutorialCards)
    {
        CancelTutorialCard();
        var team = Teams[0].CardList;
        tutorialOwnCards = new Card?[tutorialCards.Length];
        replacedTeamCards = [.. team];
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
        Teams[0].CardList.AddRange(replacedTeamCards);
        tutorialOwnCards = null;
    }

    public void SetTutorialReinforcementContents(List<Pair<Card, int>> contents, int requiredDamage) =>
        (tutorialReinforcementContents, tutorialReinforcementAvailableDamage) = (contents, requiredDamage);

    public List<Pair<Card, int>> GetTutorialReinforcementContents() => tutorialReinforcementContents;

    public int GetTutorialReinforcementDamage() => tutorialReinforcementAvailableDamage;

    /// <summary>Makes the reinforcements of the running battle available immediately.</summary>
    public void ForceTutorialReinforcementAvailable(Field targetField)
    {
        tutorialReinforcementAvailableDamage = 1;
        targetField.BattlePlayer!.UpdateReinforcementRequiredDamage();
        targetField.BattlePlayer.OnDamage(1);
    }

    /// <summary>Starts a boost, which replaces a running one.</summary>
    public void BoostBattleExp(TimeSpan time, FixedPoint rate) =>
        (BoostBattleExpEndTime, BoostBattleExpRate) = (TimeService.CommandTime + time, rate);

    /// <inheritdoc cref="BoostBattleExp"/>
    public void BoostBattleEvolutionMaterial(TimeSpan time, FixedPoint rate) =>
        (BoostBattleEvolutionMaterialEndTime, BoostBattleEvolutionMaterialRate) = (TimeService.CommandTime + time, rate);

    public bool IsBoostBattleExp(DateTime utcTime) => utcTime < BoostBattleExpEndTime;

    public bool IsBoostBattleEvolutionMaterial(DateTime utcTime) => utcTime < BoostBattleEvolutionMaterialEndTime;
}
