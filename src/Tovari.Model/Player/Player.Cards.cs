namespace Tovari;

/// <summary>The card box.</summary>
public partial class Player
{
    /// <summary>What a player without any card gets.</summary>
    public const int INITIAL_CARD_ID = 4000601;

    private const int INITIAL_MAX_CARD_COUNT = 50;
    private const int FINAL_MAX_CARD_COUNT = 200;
    private const int EXPEND_VALUE = 5;
    private const int EXPEND_COST = 60;

    internal const string CardInUse = "使用中の将兵は手放せません！";

    private readonly HashSet<long> newCardsSet = [];

    /// <summary>The last id handed out; 0 while it isn't known.</summary>
    private long cardIdSequence;

    /// <summary>With the type of the new card.</summary>
    public event Action<Player, CardType>? CardAddObservers;

    /// <summary>With the new type, and whether the player is to be told in any case.</summary>
    public event Action<Player, CardType, bool>? CardEvolveObservers;

    public List<Card> Cards { get; private set; } = [];

    public HashSet<long> CardIds => [.. Cards.Select(static card => card.Id)];

    /// <summary>Every card that the player ever had, in the order of the first time.</summary>
    public List<int> GotCardTypeIdList { get; set; } = [];

    public int InitialMaxCardCount { get; set; } = INITIAL_MAX_CARD_COUNT;

    public int FinalMaxCardCount { get; set; } = FINAL_MAX_CARD_COUNT;

    /// <summary>The room that one expansion adds.</summary>
    public int ExpendMaxCardCountValue { get; set; } = EXPEND_VALUE;

    /// <summary>In gems, for a whole expansion.</summary>
    public int ExpendMaxCardCountCost { get; set; } = EXPEND_COST;

    public int ExpendedMaxCardCount { get; set; }

    public int MaxCardCount => InitialMaxCardCount + ExpendedMaxCardCount;

    public bool CanAddCard(int num) => Cards.Count + num <= MaxCardCount;

    /// <exception cref="VokCommonException">There is no room for so many cards.</exception>
    public void CheckCardBox(int num)
    {
        if (!CanAddCard(num))
            throw new VokCommonException("キャラBOXがいっぱいです！");
    }

    /// <summary>The card gets an id of this box.</summary>
    public void AddCard(Card addCard, ResourceChangeReason reason, string comm, long presentId)
    {
        CheckCardBox(1);
        KeepCard(addCard);
    }

    /// <summary>Adds a card even when there is no room for it.</summary>
    public void KeepCard(Card card)
    {
        card.ForceSetId(GetNextCardId());
        Cards.Add(card);
        UpdateGotCardInfos(card.Type.Id);
        newCardsSet.Add(card.Id);
        CardAddObservers?.Invoke(this, card.Type);
    }

    /// <summary>
    /// Lists cards that are to go together. To be asked before the first change, since a refusal in the middle would take
    /// some of them for nothing.
    /// </summary>
    /// <exception cref="VokCommonException">One of them is locked, in use or named twice, or no card would be left.</exception>
    public List<Card> CheckFreeCards(IEnumerable<Card> cards, string inUse)
    {
        var free = new List<Card>();
        foreach (var card in cards)
        {
            if (card.IsCanNotConsumption(this))
                throw new VokCommonException(inUse);
            if (free.Contains(card))
                throw new VokCommonException("同じ将兵が二度選ばれています。");
            free.Add(card);
        }
        if (free.Count >= Cards.Count)
            throw new VokCommonException("キャラが1体もいなくなってしまいます！");
        return free;
    }

    public void RemoveCard(Card card, ResourceChangeReason reason, string comm)
    {
        CheckFreeCards([card], CardInUse);
        Cards.Remove(card);
        Teams.ForEach(team => team.CardList.Remove(card));
        newCardsSet.Remove(card.Id);
    }

    /// <summary>A newcomer's cards. The first one leads his team.</summary>
    public void InitializeCards(long userId, int[] initCardTypeIds)
    {
        foreach (var id in initCardTypeIds)
            AddCard(Card.CreateByLevel(userId, 0, Master<CardType>.Get(id), 1, 0), ResourceChangeReason.INITIALIZE, "", -1);
        Teams[0].CardList.Add(Cards[0]);
        // What everybody begins with is no news.
        newCardsSet.Clear();
    }

    /// <summary>Begins anew with the first card. Those at work or locked stay.</summary>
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

    public void DisableNewBatches(long[] disableCards) => newCardsSet.ExceptWith(disableCards);

    public int GetNewCardCount() => newCardsSet.Count;

    /// <summary>Of those that could begin to evolve at once; none while every laboratory has a card.</summary>
    public int GetEvolvableCardCount()
        => EvolutionLaboratory.FindIdle(Field) == null ? 0 : Cards.Count(card => card.CheckSelectEvolution(this) == CanEvolveType.Ok);

    /// <summary>The player has seen the card, whether or not he could take it.</summary>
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

    /// <param name="level">−1 for any, as for the limit breaks.</param>
    public Card? GetCardsBy(int typeId, int level, int limitBreakCount) => Cards.Find(card => card.Type.Id == typeId
        && (level == -1 || card.Level == level) && (limitBreakCount == -1 || card.LimitBreakCount == limitBreakCount));

    public List<Card> GetCardsBy(CardType cardType) => Cards.FindAll(card => card.Type.Id == cardType.Id);

    public List<Card> GetUnprotectedCardsBy(CardType cardType, long withoutId) =>
        GetCardsBy(cardType).FindAll(card => card.Id != withoutId && !card.IsCanNotConsumption(this));

    /// <summary>What can be sold or used up.</summary>
    public IEnumerable<Card> GetUnprotectedCards() => Cards.Where(card => !card.IsCanNotConsumption(this));

    public int GetHasEnoughLimitBreakingMaterialCount(Card baseCard) =>
        Cards.Count(card => card.Id != baseCard.Id && baseCard.IsLimitBreakMaterial(card));

    public bool HasEnoughLimitBreakingMaterial(Card baseCard) =>
        GetHasEnoughLimitBreakingMaterialCount(baseCard) >= baseCard.GetLimitBreakMaterialCount();

    /// <summary>Enough of them to break the limit now: those that are locked or in use stay.</summary>
    public bool HasFreeLimitBreakingMaterial(Card baseCard) =>
        GetUnprotectedCards().Count(card => card.Id != baseCard.Id && baseCard.IsLimitBreakMaterial(card)) >= baseCard.GetLimitBreakMaterialCount();

    public int GetRemainingExpendMaxCardCount() => FinalMaxCardCount - MaxCardCount;

    /// <summary>The room that the next expansion adds: the last one may be smaller.</summary>
    public int GetCurrentExpendMaxCardCountValue() => Math.Min(GetRemainingExpendMaxCardCount(), ExpendMaxCardCountValue);

    public int GetCurrentExpendMaxCardCountCost() =>
        ((GetCurrentExpendMaxCardCountValue() << FixedPoint.FP) / ExpendMaxCardCountValue * ExpendMaxCardCountCost + FixedPoint.CEIL_FACTOR) >> FixedPoint.FP;

    public bool IsFinalExpendedMaxCardCount() => GetRemainingExpendMaxCardCount() <= 0;

    /// <param name="beforeMaxCardCount">The room that the player saw, so that a repeated order does nothing.</param>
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
        var spent = gems.Subtract(price, ResourceChangeReason.EXPEND_MAX_CARD, "::将兵枠の拡張に使用", "");
        ExpendedMaxCardCount += GetCurrentExpendMaxCardCountValue();
        PlayStatistics.Instance.TellUsedGems(spent, "");
    }

    public void FinalizeMaxCardCount() => ExpendedMaxCardCount = FinalMaxCardCount - InitialMaxCardCount;

    public void ResetMaxCardConstant(int initialMaxCardCount, int finalMaxCardCount, int expendMaxCardCountValue, int expendMaxCardCountCost) =>
        (InitialMaxCardCount, FinalMaxCardCount, ExpendMaxCardCountValue, ExpendMaxCardCountCost) =
            (initialMaxCardCount, finalMaxCardCount, expendMaxCardCountValue, expendMaxCardCountCost);

    /// <summary>Gives new ids to cards that have the same one. The one with the least experience keeps it.</summary>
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
        AddCard(new Card(Id, Master<CardType>.Get(INITIAL_CARD_ID), 0, 0, null, 0), ResourceChangeReason.INITIALIZE, "", -1);
}

/// <summary>Buys room in the card box.</summary>
[WireType]
public class ExpendMaxCardCountCommand(int beforeMaxCardCount) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int BeforeMaxCardCount { get; set; } = beforeMaxCardCount;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.ExpendMaxCardCount(BeforeMaxCardCount);
}
