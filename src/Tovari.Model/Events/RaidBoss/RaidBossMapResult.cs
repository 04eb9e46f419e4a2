using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The server's account of a map that all have stormed together.</summary>
[WireType]
public class RaidBossMapResult : IRaidBossResult
{
    public List<long>? PrizesKeys { get; set; }

    public List<List<ItemSet>>? PrizesValues { get; set; }

    public bool TimeOver { get; set; }

    public int BaseScore { get; set; }

    /// <summary>All bonuses are in percent.</summary>
    public int SpecialPercent { get; set; }

    public int DamageBonus { get; set; }

    public int CreateBonus { get; set; }

    public int FriendBonus { get; set; }

    public int TotalScore { get; set; }

    public List<ItemSet>? DropItems { get; set; }

    /// <summary>The special cards that took part, each with its limit breaks and what it adds.</summary>
    public List<Pair<int, Pair<int, int>>>? SpecialCardInfo { get; set; }
}
