using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>What a raid brought, after one battle or at the end of a map.</summary>
public interface IRaidBossResult
{
    /// <summary>The totals of points that were reached.</summary>
    List<long>? PrizesKeys { get; set; }

    /// <summary>What each of them pays.</summary>
    List<List<ItemSet>>? PrizesValues { get; set; }

    /// <summary>The map's time ran out.</summary>
    bool TimeOver { get; set; }
}

public static class IRaidBossResultExtention
{
    /// <summary>The prizes in the order in which points reach them; null when the result tells none.</summary>
    public static Tovari.PriorityQueue<long, List<ItemSet>>? GotPrizes(this IRaidBossResult data)
    {
        if (data.PrizesKeys == null || data.PrizesValues == null)
            return null;
        var prizes = new Tovari.PriorityQueue<long, List<ItemSet>>();
        foreach (var (points, prize) in data.PrizesKeys.Zip(data.PrizesValues))
            prizes.Enqueue(points, prize);
        return prizes;
    }
}

/// <summary>The server's account of the player's own battle.</summary>
[WireType]
public class RaidBossBattleResult : IRaidBossResult
{
    public List<long>? PrizesKeys { get; set; }

    public List<List<ItemSet>>? PrizesValues { get; set; }

    public List<ItemSet>? DropItems { get; set; }

    /// <summary>The grade and its points.</summary>
    public Pair<int, long> Grade { get; set; }

    /// <summary>The cards that took part and count for more.</summary>
    public int SpecialNumber { get; set; }

    public int SpecialPercent { get; set; }

    /// <summary>100 when it wasn't the first attack on the map.</summary>
    public int FirstTimePercent { get; set; }

    /// <summary>The map's, before the battle.</summary>
    public int PrevHp { get; set; }

    public int Hp { get; set; }

    public int Score { get; set; }

    public bool TimeOver { get; set; }

    public bool FirstTime { get; set; }
}
