namespace Tovari;

/// <summary>
/// A single card with its experience and abilities. <see cref="Equals(Card)"/> compares owner and id, but <see cref="object.GetHashCode"/> isn't
/// overridden: as keys of a dictionary, two objects for the same card are different.
/// </summary>
public partial class Card
    : ICardBoxElement, IBattleElement, IEquatable<Card>, IBattleRewardElement, ISkillLogicOwner, IFlatSerializable<CardData>, IBaseFlatSerializable
{
    private CardType? cardType;
    private int cardTypeId;
    private CardAbility cardAbility = null!;

    public Card()
    {
    }

    /// <param name="cardAbilityParamaterTypeIdList">Ids of the unlocked abilities; null for none.</param>
    public Card(long ownerId, CardType cardType, int exp, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList, long id)
    {
        (OwnerId, Id, Exp, LimitBreakCount) = (ownerId, id, exp, Math.Clamp(limitBreakCount, 0, MAX_COUNT_OF_LIMIT_BREAK));
        (this.cardType, cardTypeId) = (cardType, cardType.Id);
        cardAbility = new CardAbility(cardType, cardAbilityParamaterTypeIdList);
    }

    /// <summary>Id of the player who owns the card. 0 and negative numbers stand for no player.</summary>
    public long OwnerId { get; private set; }

    /// <summary>Unique among its owner's cards.</summary>
    public long Id { get; private set; }

    public long GlobalId => Id + (OwnerId << 32);

    /// <summary>Whether the owner has protected the card from being used up or sold.</summary>
    public bool IsLock { get; private set; }

    public CardType Type => cardType ??= Master<CardType>.Get(cardTypeId);

    public CardAbility CardAbility => cardAbility;

    public bool IsEnabledBattle => true;

    public string DisplayName => Type.Name ?? "";

    public string TexturePath => PictureNames.ToFaceTexturePath(Type);

    public int Number => 1;

    /// <summary>Creates a card that has just reached the given level, clamped to the range from 1 to <see cref="CurrentMaxLevel"/>.</summary>
    public static Card CreateByLevelAndCardAbility(
        long ownerId, long id, CardType cardType, int level, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList)
    {
        var card = new Card(ownerId, cardType, 0, limitBreakCount, cardAbilityParamaterTypeIdList, id);
        card.Exp = card.GetNeedExpByLevel(level);
        return card;
    }

    public static Card CreateByLevel(long ownerId, long id, CardType cardType, int level, int limitBreakCount) =>
        CreateByLevelAndCardAbility(ownerId, id, cardType, level, limitBreakCount, null);

    public static bool AreEqual(Card? a, Card? b) => a == null ? b == null : a.Equals(b);

    public static int SortByStrengthDesc(Card a, Card b) => b.Strength.CompareTo(a.Strength);

    /// <summary>Returns a random element. Doesn't use the random numbers of the battle.</summary>
    public static CardElement GetRandomElement() => (CardElement)RandomUtils.RangeNonSync((int)CardElement.Fire, (int)CardElement.Holy + 1);

    public long GetLongHash() => Id | OwnerId << 32;

    public bool Equals(Card? other) => other != null && OwnerId == other.OwnerId && Id == other.Id;

    /// <summary>The copy shares the unlocked abilities.</summary>
    public Card Clone() => (Card)MemberwiseClone();

    /// <summary>Returns the card as it would be with exactly these abilities, for comparisons.</summary>
    public Card WithAbilities(List<int> cardAbilityParamaterTypeIdList) => new(OwnerId, Type, Exp, LimitBreakCount, cardAbilityParamaterTypeIdList, Id);

    public void ForceSetId(long newId) => Id = newId;

    public void ChangeLock() => IsLock = !IsLock;

    /// <summary>Doesn't update cached values such as <see cref="Type"/>.</summary>
    public void Overwrite(int typeId, int exp, int limitBreakCount) =>
        (cardTypeId, Exp, LimitBreakCount) = (typeId, exp, Math.Clamp(limitBreakCount, 0, MAX_COUNT_OF_LIMIT_BREAK));

    public Team? GetTeam(Player player) => player.Teams.Find(team => team.ContainsCard(this));

    public bool IsJoinTeam(Player player) => GetTeam(player) != null;

    /// <summary>Returns whether the card is in use: in a team, in a building, or evolving.</summary>
    public bool IsAssigning(Player owner) => IsJoinTeam(owner) || owner.Field.IsCardDeployed(this) || owner.Field.IsCardEvolving(this);

    public bool IsCanNotConsumption(Player owner) => IsLock || IsAssigning(owner);

    /// <summary>Returns whether the unit belongs to this card.</summary>
    public bool IsTargetOwn(Unit t) => t.IsOwner(this);

    /// <summary>Returns false if the card box is full. Even then the card type is recorded as one that the player has received.</summary>
    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "")
    {
        if (player.CanAddCard(1))
        {
            player.AddCard(this, reason, comm);
            return true;
        }
        player.UpdateGotCardInfos(Type.Id);
        return false;
    }

    public Offset<CardData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var card = CardData.CreateCardData(
            fbb, Id, OwnerId, Exp, cardTypeId, LimitBreakCount, IsLock, cardAbility.Serialize(fbb, false));
        if (finalize)
            CardData.FinishCardDataBuffer(fbb, card);
        return card;
    }

    /// <exception cref="KeyNotFoundException">The masters lack the card or one of its abilities.</exception>
    public void Deserialize(CardData data)
    {
        (Id, OwnerId, Exp, cardTypeId, LimitBreakCount, IsLock) =
            (data.Id, data.OwnerId, data.Exp, data.CardTypeId, data.LimitBreakCount, data.IsLock);
        cardType = Master<CardType>.Get(cardTypeId);
        needExpList = null;
        ClearCachedValues();
        cardAbility = new CardAbility(cardType, null);
        cardAbility.Deserialize(data.CardAbility);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() =>
        $"Card({Type.Name})[Id:{Id} TypeId:{Type.Id} Lv:{Level} Exp:{Exp} Rarity:{Type.Rarity} "
        + $"Branch:{NameUtils.GetName(Type.Branch)} Evo:{Type.EvolutionLevel()}]";
}
