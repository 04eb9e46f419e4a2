/*
 * Adds the rows of a table to masters that are already loaded, so the owners must be read before
 * these rows. The base class finds the owner by the id in the row and passes both to the derived
 * reader, which can use the shared methods for card bonuses and prizes. EventGrades does the same
 * for score grades through a callback. Mistakes are reported through the entry, and reading
 * continues.
 */
namespace Tovari.Content;

/// <summary>Reads a table whose rows are stored inside other masters, such as the prizes of an event.</summary>
/// <param name="field">The column with the id of the master to which the row belongs.</param>
internal abstract class EventTableReader<T>(string name, string field) : MasterReader(name) where T : class
{
    /// <summary>
    /// The rows live inside their owners, so there is nothing separate to clear.
    /// </summary>
    public override void Clear()
    {
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var id = entry.Require<int>(field);
        if (Master<T>.GetOrDefault(id) is { } owner)
            Read(entry, owner, registry);
        else
            entry.Report(field, $"There is no {typeof(T).Name} {id}");
    }

    protected abstract void Read(MasterEntry entry, T owner, MasterRegistry registry);

    protected static void ReadSpecialCardBonus(MasterEntry entry, IEnumerable<ScoreEventBonusSetting> settings)
    {
        var symbol = entry.Require<string>("Symbol") ?? "";
        if (!Master<CardType>.GetList().Exists(type => type.Symbol == symbol))
            entry.Report("Symbol", $"No card has the symbol {symbol}");
        // The index of a percentage is the card's number of limit breaks.
        var rates = entry.Require<int[]>("Percentages") ?? [];
        // Each setting gets all percentages: with 10;20;30, a card without limit breaks has 10 and
        // one with two has 30.
        foreach (var setting in settings)
        {
            for (var i = 0; i < rates.Length; i++)
                setting.AddSymbolBonus(symbol, i, rates[i]);
        }
    }

    protected static void ReadPointPrize(MasterEntry entry, Dictionary<long, List<ItemSet>> prizes)
    {
        // The prize is read before TryAdd runs, so its mistakes are reported even in a duplicate
        // row. The first row is kept.
        if (!prizes.TryAdd(entry.Require<int>("From"), ReadPrize(entry)))
            entry.Report("From", "Another row already has a prize for these points");
    }

    protected static void ReadRankPrize(MasterEntry entry, IntRangeDictionary<List<ItemSet>> ranks)
    {
        var from = entry.Require<int>("From");
        var to = entry.Read("To", from);
        // Two ranges overlap if each starts before or where the other ends: 3 to 5 collides with 1
        // to 3, but 4 to 10 doesn't. A missing From is 0 and fails too.
        if (from < 1 || to < from || ranks.Items.Keys.Any(other => other.low <= to && from <= other.high))
            entry.Report("From", "Must be at least 1, not greater than To, and each rank must be in only one row");
        else
            ranks.Add(new IntRangeKey(from, to), ReadPrize(entry));
    }

    private static List<ItemSet> ReadPrize(MasterEntry entry) => [.. entry.Require<ItemSet[]>("Prize") ?? []];
}

internal static class EventGrades
{
    /// <summary>Reads the lowest score and the points for each grade, from D to SS.</summary>
    public static void Read(MasterEntry entry, Action<ScoreEventGrade, long, long> add)
    {
        var (scores, points) = (entry.Require<long[]>("GradeScores") ?? [], entry.Require<long[]>("GradePoints") ?? []);
        var grades = Enum.GetValues<ScoreEventGrade>();
        // Equal neighbouring scores pass. After a mistake no grade is added, so the lengths are
        // certain when the grades serve as indexes below.
        if (scores.Length != grades.Length || points.Length != grades.Length || !scores.SequenceEqual(scores.Order()))
        {
            entry.Report("GradeScores", $"Must contain {grades.Length} scores in ascending order, from D to SS. GradePoints must contain as many values.");
            return;
        }
        foreach (var grade in grades)
            add(grade, scores[(int)grade], points[(int)grade]);
    }
}
