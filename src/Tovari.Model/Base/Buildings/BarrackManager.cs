namespace Tovari;

/// <summary>Assigns a card to a building, and calculates how many of the card's units come out in a battle.</summary>
public class BarrackManager(IBarrack barrack)
{
    public bool HasCard => barrack.Card != null;

    /// <summary>Cost of all units of the card, even if they don't all fit into the building.</summary>
    public int CardSize => barrack.Card?.Size(Owner, null) ?? 0;

    /// <summary>Part of the building's capacity that the units use.</summary>
    public int TotalSize => barrack.Card is { } card ? Math.Min(barrack.MaxSize, GetUnitSize(card) * SummonCount) : 0;

    public int SummonCount => barrack.Card is { } card ? GetUnitCount(card) : 0;

    public List<UnsummonedUnit<Card>> Contents =>
        barrack.Card is { } card ? [.. Enumerable.Range(0, SummonCount).Select(_ => new UnsummonedUnit<Card>(card))] : [];

    private Player Owner => barrack.Field.User!;

    /// <summary>Returns how many of the card's units fit into the building.</summary>
    public int GetUnitCount(Card card)
    {
        if (barrack.MaxSize >= card.Size(Owner, null))
            return card.Type.UnitTotalCount;
        return GetUnitSize(card) is > 0 and var size ? barrack.MaxSize / size : 0;
    }

    public bool CanChangeCard(Card card) => GetUnitCount(card) >= 1 && !IsDeployedElsewhere(card);

    /// <summary>
    /// Replaces the card; null removes it. If the new card belongs to another player or is in another building, throws and leaves this one empty.
    /// </summary>
    public void SetCard(Card? newCard)
    {
        try
        {
            ReplaceCard(newCard);
        }
        finally
        {
            barrack.ExecuteChangeUnitObservers();
        }
    }

    /// <summary>Replaces the deserialized copy of the card by the player's own card, which has the current level.</summary>
    public void RefreshCard()
    {
        Cleanup();
        if (barrack.Card is not { } card)
            return;
        if (Owner.GetCardsBy(card.Id) is { } ownedCard && ownedCard.Type.FirstCardTypeId() == card.Type.FirstCardTypeId())
            barrack.Card = ownedCard;
        barrack.Card.EvolveObservers += barrack.ExecuteChangeUnitObservers;
    }

    /// <summary>Assigns the card of the building that this one replaces, for example after an upgrade.</summary>
    public void MoveCardFrom(IBarrack previous)
    {
        new BarrackManager(previous).Cleanup();
        barrack.Card = previous.Card;
        if (barrack.Card is { } card)
            card.EvolveObservers += barrack.ExecuteChangeUnitObservers;
        barrack.ExecuteChangeUnitObservers();
    }

    public void Cleanup()
    {
        if (barrack.Card is { } card)
            card.EvolveObservers -= barrack.ExecuteChangeUnitObservers;
    }

    private bool IsDeployedElsewhere(Card card) => !Card.AreEqual(card, barrack.Card) && barrack.Field.IsCardDeployed(card);

    private void ReplaceCard(Card? newCard)
    {
        var field = barrack.Field;
        if (barrack.Card is { } old)
        {
            Cleanup();
            field.RemoveDeployedCard(old);
            barrack.Card = null;
            NotifyCardChange(old, null);
        }
        if (newCard == null)
            return;
        if (newCard.OwnerId != barrack.UserId)
            throw new VokCommonException("他人のキャラを設定することはできません!");
        if (field.IsCardDeployed(newCard))
            throw new VokCommonException("既にほかの施設に設定済みのキャラです!");
        barrack.Card = newCard;
        NotifyCardChange(null, newCard);
        field.AddDeployedCard(newCard);
        newCard.EvolveObservers += barrack.ExecuteChangeUnitObservers;
    }

    private void NotifyCardChange(Card? oldCard, Card? newCard)
    {
        if (barrack is MapElement element)
            barrack.Field.OnBuildingCardChange(element, oldCard, newCard);
    }

    /// <summary>Returns the mana cost of one unit, which is also the capacity that it uses in the building.</summary>
    private int GetUnitSize(Card card) => card.UnitSize(Owner, null);
}
