using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The result of a defeated map, as calculated by the server.</summary>
[WireType]
public class RaidBossMapResult : IRaidBossResult
{
    public List<long>? PrizesKeys { get; set; }

    public List<List<ItemSet>>? PrizesValues { get; set; }

    public bool TimeOver { get; set; }

    public int BaseScore { get; set; }

    /// <summary>Factor by which the special cards raise the points. In percent, like the bonuses below.</summary>
    public int SpecialPercent { get; set; }

    public int DamageBonus { get; set; }

    /// <summary>Factor for the player who planned the map; 0 for other players.</summary>
    public int CreateBonus { get; set; }

    public int FriendBonus { get; set; }

    public int TotalScore { get; set; }

    public List<ItemSet>? DropItems { get; set; }

    /// <summary>The special cards that count for the map: card type id, number of limit breaks and bonus in percent.</summary>
    public List<Pair<int, Pair<int, int>>>? SpecialCardInfo { get; set; }
}
