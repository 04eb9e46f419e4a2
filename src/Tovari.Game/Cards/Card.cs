/*
 * Holds what is kept of an owned card and converts it to and from CardData. The record stores the
 * id of the card type, not the type itself, so the masters must be loaded before Deserialize runs.
 * The level isn't stored, since it is computed from Exp.
 */
namespace Tovari;

/// <summary>An owned card.</summary>
public partial class Card : ISkillLogicOwner, IBattleRewardElement, IFlatSerializable<CardData>, IBaseFlatSerializable
{
    private CardAbility cardAbility = new();

    /// <summary>
    /// Leaves Type null until Deserialize sets it; levels, values and DisplayName can't be read
    /// before that.
    /// </summary>
    public Card()
    {
    }

    public Card(long ownerId, CardType cardType, int exp, int limitBreakCount, List<int> unlockedAbilityIds, long id)
    {
        (OwnerId, Type, Exp, LimitBreakCount, Id) = (ownerId, cardType, exp, limitBreakCount, id);
        // Copies the ids, so the card doesn't share the caller's list. Clone relies on this to
        // give the copy a list of its own.
        cardAbility.UnlockedCardAbilityIdList.AddRange(unlockedAbilityIds);
    }

    public long Id { get; protected set; }

    /// <summary>The player who has it.</summary>
    public long OwnerId { get; protected set; }

    /// <summary>Since the first level. The level follows from it.</summary>
    public int Exp { get; protected set; }

    public CardType Type { get; protected set; } = null!;

    public int LimitBreakCount { get; protected set; }

    /// <summary>Its owner doesn't want it to be used up or sold.</summary>
    public bool IsLock { get; protected set; }

    public CardAbility CardAbility => cardAbility;

    public string DisplayName => Type.Name ?? "";

    public string TexturePath => throw new NotImplementedException();

    public int Number => 1;

    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm) => throw new NotImplementedException();

    /// <summary>The unit belongs to this card.</summary>
    public bool IsTargetOwn(Unit t) => t.IsOwner(this);

    public Card Clone() => new(OwnerId, Type, Exp, LimitBreakCount, cardAbility.UnlockedCardAbilityIdList, Id) { IsLock = IsLock };

    public Offset<CardData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The ability's table is complete before the card's begins, as FlatBuffers can't nest
        // tables under construction. It gets false because only the root may finish the buffer.
        var card = CardData.CreateCardData(
            fbb, Id, OwnerId, Exp, Type.Id, LimitBreakCount, IsLock, cardAbility.Serialize(fbb, false));
        if (finalize)
            CardData.FinishCardDataBuffer(fbb, card);
        return card;
    }

    /// <exception cref="KeyNotFoundException">The masters have no such card.</exception>
    public void Deserialize(CardData data)
    {
        (Id, OwnerId, Exp, LimitBreakCount, IsLock) = (data.Id, data.OwnerId, data.Exp, data.LimitBreakCount, data.IsLock);
        Type = Master<CardType>.Get(data.CardTypeId);
        // Starts afresh, so a record without abilities leaves none from an earlier load.
        cardAbility = new CardAbility();
        if (data.CardAbility is { } ability)
            cardAbility.Deserialize(ability);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
