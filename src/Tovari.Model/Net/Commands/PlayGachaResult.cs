namespace Tovari;

[WireType]
public class PlayGachaResult
{
    /// <summary>By the id of the way to draw: those that the draw has changed.</summary>
    public Dictionary<int, GachaPlayed> Playeds { get; set; } = [];

    /// <summary>One new card each.</summary>
    public List<int> AddCardTypeIds { get; set; } = [];

    /// <summary>Those that count as seen, but don't come into the card box.</summary>
    public List<int> NotAddCardTypeIds { get; set; } = [];

    /// <summary>All cards in the order in which they are shown.</summary>
    public List<CardType> GetCardTypes() => [.. AddCardTypeIds.Concat(NotAddCardTypeIds).Select(Master<CardType>.Get)];

    /// <summary>Notes what the player has drawn.</summary>
    public void UpdatePlayeds(GachaBaseSetting gacha)
    {
        foreach (var (id, played) in Playeds)
        {
            if (gacha.PriceSettings.TryGetValue(id, out var step))
                step.Played = played;
        }
    }

    public void AddCards(Player player)
    {
        foreach (var id in AddCardTypeIds)
            player.AddCard(new Card(player.Id, Master<CardType>.Get(id), 0, 0, null, 0), ResourceChangeReason.UNKNOWN, "", -1);
        NotAddCardTypeIds.ForEach(player.UpdateGotCardInfos);
    }
}
