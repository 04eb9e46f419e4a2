using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The result of one raid battle or of a whole raid map.</summary>
public interface IRaidBossResult
{
    /// <summary>The point thresholds that the player has reached with this result.</summary>
    List<long>? PrizesKeys { get; set; }

    /// <summary>The prizes for each threshold in <see cref="PrizesKeys"/>.</summary>
    List<List<ItemSet>>? PrizesValues { get; set; }

    /// <summary>Whether the map's time ran out before the end of the battle, so that the battle doesn't count.</summary>
    bool TimeOver { get; set; }
}

public static class IRaidBossResultExtention
{
    /// <summary>Returns the prizes by ascending threshold; null if the result has no lists of prizes.</summary>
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

/// <summary>The result of the player's own battle, as calculated by the server.</summary>
[WireType]
public class RaidBossBattleResult : IRaidBossResult
{
    public List<long>? PrizesKeys { get; set; }

    public List<List<ItemSet>>? PrizesValues { get; set; }

    public List<ItemSet>? DropItems { get; set; }

    /// <summary>The grade and its points.</summary>
    public Pair<int, long> Grade { get; set; }

    /// <summary>Number of special cards in the team that raised the points.</summary>
    public int SpecialNumber { get; set; }

    public int SpecialPercent { get; set; }

    /// <summary>Factor for the points of the player's first attack on the map, in percent; 100 for later attacks.</summary>
    public int FirstTimePercent { get; set; }

    /// <summary>Hit points of the map before this battle was counted.</summary>
    public int PrevHp { get; set; }

    public int Hp { get; set; }

    public int Score { get; set; }

    public bool TimeOver { get; set; }

    public bool FirstTime { get; set; }
}
