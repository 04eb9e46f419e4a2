namespace Tovari;

/// <summary>Assigns a card to a building and calculates how many of its units come out in a battle.</summary>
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

    /// <summary>Returns how many units of the card fit into the building, at most all of them.</summary>
    public int GetUnitCount(Card card)
    {
        if (barrack.MaxSize >= card.Size(Owner, null))
            return card.Type.UnitTotalCount;
        return GetUnitSize(card) is > 0 and var size ? barrack.MaxSize / size : 0;
    }

    public bool CanChangeCard(Card card) => GetUnitCount(card) >= 1 && !IsElsewhere(card);

    /// <summary>Replaces the card. If the new one is refused, the building stays empty, because the old one is removed first.</summary>
    public void SetCard(Card? newCard)
    {
        try
        {
            Replace(newCard);
        }
        finally
        {
            barrack.ExecuteChangeUnitObservers();
        }
    }

    /// <summary>Replaces the deserialized card by the player's own one, which has the current level.</summary>
    public void RefreshCard()
    {
        Cleanup();
        if (barrack.Card is not { } card)
            return;
        if (Owner.GetCardsBy(card.Id) is { } own && own.Type.FirstCardTypeId() == card.Type.FirstCardTypeId())
            barrack.Card = own;
        barrack.Card.EvolveObservers += barrack.ExecuteChangeUnitObservers;
    }

    /// <summary>Moves the card from the building that this one replaces, for example after an upgrade.</summary>
    public void TakeOver(IBarrack former)
    {
        new BarrackManager(former).Cleanup();
        barrack.Card = former.Card;
        if (barrack.Card is { } card)
            card.EvolveObservers += barrack.ExecuteChangeUnitObservers;
        barrack.ExecuteChangeUnitObservers();
    }

    public void Cleanup()
    {
        if (barrack.Card is { } card)
            card.EvolveObservers -= barrack.ExecuteChangeUnitObservers;
    }

    private bool IsElsewhere(Card card) => !Card.AreEqual(card, barrack.Card) && barrack.Field.IsCardDeployed(card);

    private void Replace(Card? newCard)
    {
        var field = barrack.Field;
        if (barrack.Card is { } old)
        {
            Cleanup();
            field.RemoveDeployedCard(old);
            barrack.Card = null;
            Report(old, null);
        }
        if (newCard == null)
            return;
        if (newCard.OwnerId != barrack.UserId)
            throw new VokCommonException("他人のキャラを設定することはできません!");
        if (field.IsCardDeployed(newCard))
            throw new VokCommonException("既にほかの施設に設定済みのキャラです!");
        barrack.Card = newCard;
        Report(null, newCard);
        field.AddDeployedCard(newCard);
        newCard.EvolveObservers += barrack.ExecuteChangeUnitObservers;
    }

    private void Report(Card? oldCard, Card? newCard)
    {
        if (barrack is MapElement element)
            barrack.Field.OnBuildingCardChange(element, oldCard, newCard);
    }

    private int GetUnitSize(Card card) => card.UnitSize(Owner, null);
}
