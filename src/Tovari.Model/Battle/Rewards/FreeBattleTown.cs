namespace Tovari;

/// <summary>A town from the game's files, which replaces another player's base in games without a server.</summary>
/// <param name="Level">Level of the castle, counted from 1.</param>
/// <param name="Number">Number of the town within its level, counted from 1.</param>
public readonly record struct FreeBattleTown(int Level, int Number)
{
    private const int FIRST_LEVEL = 3;
    private const int LAST_LEVEL = 10;
    private const int TOWNS_PER_LEVEL = 3;
    private const int ID_STEP = 10;

    public long Id => Level * ID_STEP + Number;

    public string Filename => $"Masters/FreeBattles/{Level}-{Number}.bytes";

    public static FreeBattleTown FromId(long id) => new((int)id / ID_STEP, (int)id % ID_STEP);

    /// <summary>
    /// Returns the card that represents the town: the first one stationed there, otherwise the card of a new player's reinforcements.
    /// </summary>
    public static Card GetLeader(Player owner)
        => owner.Field.MapElements.OfType<IBarrack>().FirstOrDefault(static barrack => barrack.Card != null)?.Card ?? Player.CreateInitialReinforcementsCard();

    /// <summary>
    /// Returns the level of the towns that suit the player: the highest one whose usual army isn't stronger than his. It can differ from the level of
    /// his castle.
    /// </summary>
    public static int GetSuitableLevel(Player player)
    {
        var armyStrength = player.Cards.GroupBy(static card => card.Type.CharaId).Select(static cards => cards.Max(static card => card.Strength * card.Type.UnitTotalCount))
            .OrderDescending().Take(player.GetMaxCardNumberOfTeam()).Sum();
        return Enumerable.Range(FIRST_LEVEL, LAST_LEVEL - FIRST_LEVEL + 1).LastOrDefault(level => GetUsualArmyStrength(level) <= armyStrength, FIRST_LEVEL);
    }

    /// <summary>
    /// Returns all towns of a level and the same number of random ones from the levels next to it, sorted by level. If the level is the lowest or the
    /// highest one, the two nearest levels are used, so that another search shows different towns.
    /// </summary>
    public static List<FreeBattleTown> SelectTowns(int wantedLevel)
    {
        var level = Math.Clamp(wantedLevel, FIRST_LEVEL, LAST_LEVEL);
        List<FreeBattleTown> towns = [.. GetTowns(level)], others = [.. GetTowns(level - 1), .. GetTowns(level + 1)];
        if (others.Count == TOWNS_PER_LEVEL)
            others.AddRange(GetTowns(level == FIRST_LEVEL ? level + 2 : level - 2));
        for (var i = 0; i < TOWNS_PER_LEVEL; i++)
        {
            var town = others[RandomUtils.RangeNonSync(0, others.Count)];
            others.Remove(town);
            towns.Add(town);
        }
        return [.. towns.OrderBy(static town => town.Id)];
    }

    /// <summary>Returns the usual strength of an army from a castle of this level. It is stored in the master record of the headquarters.</summary>
    private static int GetUsualArmyStrength(int level) => MapElement.GetMaster(MapType.HQ, 0, level - 1, MapElementMasterType.Normal)!.Strength;

    private static IEnumerable<FreeBattleTown> GetTowns(int level) => level is < FIRST_LEVEL or > LAST_LEVEL
        ? []
        : Enumerable.Range(1, TOWNS_PER_LEVEL).Select(number => new FreeBattleTown(level, number));
}
