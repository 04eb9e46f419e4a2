namespace Tovari;

/// <summary>
/// Cards and spells for trying out the game; not used at present. The lists contain groups of numbers. An incomplete group at the end is ignored.
/// </summary>
public class TestPlayerData
{
    // Type, level and count of each card.
    private readonly List<int> playerCards = [4000601, 1, 1];
    private readonly List<int> playerReinforcementCards = [];

    // The start time of each barrack, then its cards.
    private readonly List<List<int>> playerBarracksCards = [[30], [30], [30]];

    // Type and count.
    private readonly List<int> playerSpells = [];

    public static List<TestPlayCard> GetTestPlayCards(List<int> list) => ReadCards(list, 0);

    public List<TestPlayCard> GetTestPlaycards() => GetTestPlayCards(playerCards);

    public List<TestPlayCard> GetReinforcementCards() => GetTestPlayCards(playerReinforcementCards);

    public List<TestPlaySpell> GetTestPlaySpells() => Read(playerSpells, 0, 2, static spell => new TestPlaySpell(spell[0], spell[1]));

    public List<BarrackCard> GetBarracksCards() => playerBarracksCards.ConvertAll(static barrack => new BarrackCard(barrack[0], ReadCards(barrack, 1)));

    /// <summary>Returns all barracks, and the last one twice.</summary>
    public IEnumerable<BarrackCard> GetBarrackEnumerator()
    {
        var barracks = GetBarracksCards();
        return barracks.Append(barracks[^1]);
    }

    private static List<TestPlayCard> ReadCards(List<int> list, int start) =>
        Read(list, start, 3, static card => new TestPlayCard(card[0], card[1], card[2]));

    private static List<T> Read<T>(List<int> list, int start, int size, Func<int[], T> create)
    {
        var groups = list.Skip(start).Chunk(size).ToList();
        if (groups.Count > 0 && groups[^1].Length < size)
        {
            LogService.LogWarning(
                $"Ignored the last {groups[^1].Length} numbers of the test data, because each entry has {size} numbers. Complete the entry.");
            groups.RemoveAt(groups.Count - 1);
        }
        return groups.ConvertAll(group => create(group));
    }
}

public class TestPlayCard(int id, int level, int num)
{
    public int Id { get; } = id;

    public int Level { get; } = Math.Max(level, 1);

    public int Num { get; } = Math.Max(num, 1);
}

/// <summary>The cards in a barrack, whose units defend the base.</summary>
public record BarrackCard(int StartTime, List<TestPlayCard> Cards);

public class TestPlaySpell(int id, int num)
{
    public int Id { get; } = id;

    public int Num { get; } = Math.Max(num, 1);
}
