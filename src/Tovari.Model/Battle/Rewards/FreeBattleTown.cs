namespace Tovari;

/// <summary>A written town that takes an opponent's place where no server knows any.</summary>
/// <param name="Level">Of its castle, as players see it.</param>
public readonly record struct FreeBattleTown(int Level, int Number)
{
    private const int FIRST_LEVEL = 3;
    private const int LAST_LEVEL = 8;
    private const int TOWNS_OF_LEVEL = 3;
    private const int ID_STEP = 10;

    public long Id => Level * ID_STEP + Number;

    public string Filename => $"Masters/FreeBattles/{Level}-{Number}.bytes";

    public static FreeBattleTown FromId(long id) => new((int)id / ID_STEP, (int)id % ID_STEP);

    /// <summary>All of the player's castle level, and as many of the levels around it. The weakest come first.</summary>
    public static List<FreeBattleTown> Choose(int castleLevel)
    {
        var level = Math.Clamp(castleLevel, FIRST_LEVEL, LAST_LEVEL);
        List<FreeBattleTown> towns = [.. GetTowns(level)], others = [.. GetTowns(level - 1), .. GetTowns(level + 1)];
        for (var i = 0; i < TOWNS_OF_LEVEL; i++)
        {
            var town = others[RandomUtils.RangeNonSync(0, others.Count)];
            others.Remove(town);
            towns.Add(town);
        }
        return [.. towns.OrderBy(static town => town.Id)];
    }

    private static IEnumerable<FreeBattleTown> GetTowns(int level) => level is < FIRST_LEVEL or > LAST_LEVEL
        ? []
        : Enumerable.Range(1, TOWNS_OF_LEVEL).Select(number => new FreeBattleTown(level, number));
}
