namespace Tovari;

/// <summary>The player's cards.</summary>
public partial class Player
{
    /// <summary>The type id of the cards with which new players start.</summary>
    public const int INITIAL_CARD_ID = 4000601;

    private const int INITIAL_MAX_CARD_COUNT = 50;
    private const int FINAL_MAX_CARD_COUNT = 200;
    private const int CARDS_PER_EXPANSION = 5;
    private const int EXPANSION_COST = 60;

    internal const string CardInUseMessage = "使用中の将兵は手放せません！";

    private readonly HashSet<long> newCardsSet = [];

    /// <summary>The last card id that was assigned; 0 while it is unknown.</summary>
    private long cardIdSequence;

    /// <summary>Raised with the type of the new card.</summary>
    public event Action<Player, CardType>? CardAddObservers;

    /// <summary>Raised with the card's new type, and with true if the player finished the evolution with gems.</summary>
    public event Action<Player, CardType, bool>? CardEvolveObservers;

    public List<Card> Cards { get; private set; } = [];

    public HashSet<long> CardIds => [.. Cards.Select(static card => card.Id)];

    /// <summary>The ids of all card types that the player has ever received, including the types into which his cards have evolved.</summary>
    public List<int> GotCardTypeIdList { get; set; } = [];

    public int InitialMaxCardCount { get; set; } = INITIAL_MAX_CARD_COUNT;

    public int FinalMaxCardCount { get; set; } = FINAL_MAX_CARD_COUNT;

    /// <summary>How many more cards the box can hold after an expansion. The last expansion may be smaller.</summary>
    public int ExpendMaxCardCountValue { get; set; } = CARDS_PER_EXPANSION;

    /// <summary>The price in gems of an expansion by <see cref="ExpendMaxCardCountValue"/> cards.</summary>
    public int ExpendMaxCardCountCost { get; set; } = EXPANSION_COST;

    public int ExpendedMaxCardCount { get; set; }

    public int MaxCardCount => InitialMaxCardCount + ExpendedMaxCardCount;

    public bool CanAddCard(int num) => Cards.Count + num <= MaxCardCount;

    /// <exception cref="VokCommonException">There is no room for so many cards.</exception>
    public void CheckCardBoxSpace(int num)
    {
        if (!CanAddCard(num))
            throw new VokCommonException("キャラBOXがいっぱいです！");
    }

    /// <summary>Adds a card and gives it a new id.</summary>
    public void AddCard(Card addCard, ResourceChangeReason reason, string comm = "", long presentId = -1)
    {
        CheckCardBoxSpace(1);
        AddCardWithoutLimit(addCard);
    }

    /// <summary>Adds a card even when there is no room for it.</summary>
    public void AddCardWithoutLimit(Card card)
    {
        card.ForceSetId(GetNextCardId());
        Cards.Add(card);
        UpdateGotCardInfos(card.Type.Id);
        newCardsSet.Add(card.Id);
        CardAddObservers?.Invoke(this, card.Type);
    }

    /// <summary>
    /// Returns the cards if all of them can be sold or consumed together. Commands call this method before they change anything, because an
    /// exception halfway would cost the player cards for nothing.
    /// </summary>
    /// <exception cref="VokCommonException">One of them is locked, in use or selected twice, or no card would be left.</exception>
    public List<Card> CheckRemovableCards(IEnumerable<Card> cards, string inUseMessage)
    {
        var removable = new List<Card>();
        foreach (var card in cards)
        {
            if (card.IsCanNotConsumption(this))
                throw new VokCommonException(inUseMessage);
            if (removable.Contains(card))
                throw new VokCommonException("同じ将兵が二度選ばれています。");
            removable.Add(card);
        }
        if (removable.Count >= Cards.Count)
            throw new VokCommonException("キャラが1体もいなくなってしまいます！");
        return removable;
    }

    public void RemoveCard(Card card, ResourceChangeReason reason, string comm = "")
    {
        CheckRemovableCards([card], CardInUseMessage);
        Cards.Remove(card);
        Teams.ForEach(team => team.CardList.Remove(card));
        newCardsSet.Remove(card.Id);
    }

    /// <summary>Creates the cards of a new player. The first one leads his first team.</summary>
    public void InitializeCards(long userId, int[] initCardTypeIds)
    {
        foreach (var id in initCardTypeIds)
            AddCard(Card.CreateByLevel(userId, 0, Master<CardType>.Get(id), 1, 0), ResourceChangeReason.INITIALIZE);
        Teams[0].CardList.Add(Cards[0]);
        // The initial cards aren't marked as new.
        newCardsSet.Clear();
    }

    /// <summary>Removes all cards that aren't locked, in a building or evolving, and adds an initial card, which leads the first team.</summary>
    public void ResetCards()
    {
        Teams.ForEach(static team => team.CardList.Clear());
        foreach (var card in GetUnprotectedCards().ToList())
            Cards.Remove(card);
        newCardsSet.IntersectWith(CardIds);
        AddInitialCard();
        Teams[0].CardList.Add(Cards[^1]);
        selectedTeamIndex = 0;
    }

    public bool IsCardNew(Card card) => newCardsSet.Contains(card.Id);

    public void SetNotNew(Card card) => newCardsSet.Remove(card.Id);

    /// <summary>Marks the cards with these ids as no longer new.</summary>
    public void DisableNewBatches(long[] disableCards) => newCardsSet.ExceptWith(disableCards);

    public int GetNewCardCount() => newCardsSet.Count;

    /// <summary>Returns how many cards could start to evolve now; 0 while no evolution laboratory is free.</summary>
    public int GetEvolvableCardCount()
        => EvolutionLaboratory.FindIdle(Field) == null ? 0 : Cards.Count(card => card.CheckSelectEvolution(this) == CanEvolveType.Ok);

    /// <summary>Records a card type as one that the player has received, even if there was no room for the card.</summary>
    public void UpdateGotCardInfos(int cardTypeId)
    {
        if (!GotCardTypeIdList.Contains(cardTypeId))
            GotCardTypeIdList.Add(cardTypeId);
        UpdateNotPlaySideStageIdList();
    }

    public bool IsGotCardType(CardType type) => GotCardTypeIdList.Contains(type.Id);

    public void CallCardEvolveObservers(CardType type, bool isForce)
    {
        UpdateGotCardInfos(type.Id);
        CardEvolveObservers?.Invoke(this, type, isForce);
    }

    public Card? GetCardsBy(long id) => Cards.Find(card => card.Id == id);

    /// <param name="level">−1 for any level. The same applies to <paramref name="limitBreakCount"/>.</param>
    public Card? GetCardsBy(int typeId, int level, int limitBreakCount) => Cards.Find(card => card.Type.Id == typeId
        && (level == -1 || card.Level == level) && (limitBreakCount == -1 || card.LimitBreakCount == limitBreakCount));

    public List<Card> GetCardsBy(CardType cardType) => Cards.FindAll(card => card.Type.Id == cardType.Id);

    public List<Card> GetUnprotectedCardsBy(CardType cardType, long withoutId) =>
        GetCardsBy(cardType).FindAll(card => card.Id != withoutId && !card.IsCanNotConsumption(this));

    /// <summary>Returns the cards that can be sold or consumed.</summary>
    public IEnumerable<Card> GetUnprotectedCards() => Cards.Where(card => !card.IsCanNotConsumption(this));

    /// <summary>Returns how many material cards for a limit break the player has, including those that are locked or in use.</summary>
    public int GetHasEnoughLimitBreakingMaterialCount(Card baseCard) =>
        Cards.Count(card => card.Id != baseCard.Id && baseCard.IsLimitBreakMaterial(card));

    public bool HasEnoughLimitBreakingMaterial(Card baseCard) =>
        GetHasEnoughLimitBreakingMaterialCount(baseCard) >= baseCard.GetLimitBreakMaterialCount();

    /// <summary>Returns whether the player has enough material cards for a limit break, not counting those that are locked or in use.</summary>
    public bool HasEnoughUnprotectedLimitBreakingMaterial(Card baseCard) =>
        GetUnprotectedCards().Count(card => card.Id != baseCard.Id && baseCard.IsLimitBreakMaterial(card)) >= baseCard.GetLimitBreakMaterialCount();

    public int GetRemainingExpendMaxCardCount() => FinalMaxCardCount - MaxCardCount;

    /// <summary>Returns how many more cards the box can hold after the next expansion. The last expansion may be smaller than the others.</summary>
    public int GetCurrentExpendMaxCardCountValue() => Math.Min(GetRemainingExpendMaxCardCount(), ExpendMaxCardCountValue);

    public int GetCurrentExpendMaxCardCountCost() =>
        ((GetCurrentExpendMaxCardCountValue() << FixedPoint.FP) / ExpendMaxCardCountValue * ExpendMaxCardCountCost + FixedPoint.CEIL_FACTOR) >> FixedPoint.FP;

    public bool IsFinalExpendedMaxCardCount() => GetRemainingExpendMaxCardCount() <= 0;

    /// <param name="beforeMaxCardCount">
    /// The capacity before the expansion. If the current capacity differs, the method throws an exception, so that a repeated command doesn't buy
    /// a second expansion.
    /// </param>
    public void ExpendMaxCardCount(int beforeMaxCardCount)
    {
        if (beforeMaxCardCount != MaxCardCount)
            throw new VokCommonException("すでに拡張済みです。");
        if (IsFinalExpendedMaxCardCount())
            throw new VokCommonException("これ以上拡張できません。");
        var gems = Resources.Gems!;
        var price = GetCurrentExpendMaxCardCountCost();
        if (!gems.CanAfford(price))
            throw new VokCommonException(NameUtils.GetDisplayName(ResourceType.Gems) + "が足りません。");
        var spent = gems.Subtract(price, ResourceChangeReason.EXPEND_MAX_CARD, "::将兵枠の拡張に使用");
        ExpendedMaxCardCount += GetCurrentExpendMaxCardCountValue();
        PlayStatistics.Instance.ReportUsedGems(spent, "");
    }

    /// <summary>Expands the card box to its maximum size.</summary>
    public void FinalizeMaxCardCount() => ExpendedMaxCardCount = FinalMaxCardCount - InitialMaxCardCount;

    public void ResetMaxCardConstant(int initialMaxCardCount, int finalMaxCardCount, int expendMaxCardCountValue, int expendMaxCardCountCost) =>
        (InitialMaxCardCount, FinalMaxCardCount, ExpendMaxCardCountValue, ExpendMaxCardCountCost) =
            (initialMaxCardCount, finalMaxCardCount, expendMaxCardCountValue, expendMaxCardCountCost);

    /// <summary>Gives new ids to cards with the same id. The card with the least experience keeps its id.</summary>
    public void GuaranteeCardIdsUnique()
    {
        foreach (var card in Cards.GroupBy(static card => card.Id).SelectMany(static same => same.OrderBy(static card => card.Exp).Skip(1)).ToList())
        {
            var isNew = IsCardNew(card);
            card.ForceSetId(GetNextCardId());
            if (isNew)
                newCardsSet.Add(card.Id);
        }
    }

    private long GetNextCardId()
    {
        if (cardIdSequence == 0)
            cardIdSequence = Cards.Select(static card => card.Id).DefaultIfEmpty().Max();
        return ++cardIdSequence;
    }

    private void AddInitialCard() =>
        AddCard(new Card(Id, Master<CardType>.Get(INITIAL_CARD_ID), 0, 0, null, 0), ResourceChangeReason.INITIALIZE);
}

/// <summary>Buys an expansion of the card box.</summary>
[WireType]
public class ExpendMaxCardCountCommand(int beforeMaxCardCount) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int BeforeMaxCardCount { get; set; } = beforeMaxCardCount;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.ExpendMaxCardCount(BeforeMaxCardCount);
}
