namespace Tovari;

[WireType]
public class PlayGachaResult
{
    /// <summary>The new values of <see cref="GachaPriceSetting.Played"/>, by the id of the price setting.</summary>
    public Dictionary<int, GachaPlayed> Playeds { get; set; } = [];

    /// <summary>The types of the new cards, with one entry per card.</summary>
    public List<int> AddCardTypeIds { get; set; } = [];

    /// <summary>The types of drawn cards that count as received, but aren't added to the player's cards.</summary>
    public List<int> NotAddCardTypeIds { get; set; } = [];

    /// <summary>Returns the types of all drawn cards in the order in which they are shown.</summary>
    public List<CardType> GetCardTypes() => [.. AddCardTypeIds.Concat(NotAddCardTypeIds).Select(Master<CardType>.Get)];

    /// <summary>Copies <see cref="Playeds"/> to the price settings of the gacha.</summary>
    public void UpdatePlayCounters(GachaBaseSetting gacha)
    {
        foreach (var (id, played) in Playeds)
        {
            if (gacha.PriceSettings.TryGetValue(id, out var step))
                step.Played = played;
        }
    }

    /// <summary>Adds the new cards to the player's cards. The types of the other drawn cards are only marked as received.</summary>
    public void AddCards(Player player)
    {
        foreach (var id in AddCardTypeIds)
            player.AddCard(new Card(player.Id, Master<CardType>.Get(id), 0, 0, null, 0), ResourceChangeReason.UNKNOWN);
        NotAddCardTypeIds.ForEach(player.UpdateGotCardInfos);
    }
}
