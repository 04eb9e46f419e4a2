namespace Tovari;

/// <summary>A written town that takes an opponent's place where no server knows any.</summary>
/// <param name="Level">Of its castle, as players see it.</param>
public readonly record struct FreeBattleTown(int Level, int Number)
{
    private const int FIRST_LEVEL = 3;
    private const int LAST_LEVEL = 10;
    private const int TOWNS_OF_LEVEL = 3;
    private const int ID_STEP = 10;

    public long Id => Level * ID_STEP + Number;

    public string Filename => $"Masters/FreeBattles/{Level}-{Number}.bytes";

    public static FreeBattleTown FromId(long id) => new((int)id / ID_STEP, (int)id % ID_STEP);

    /// <summary>Such a town has no team: the first of its guards stands for it, or one of the militia where there are none.</summary>
    public static Card GetLeader(Player owner)
        => owner.Field.MapElements.OfType<IBarrack>().FirstOrDefault(static barrack => barrack.Card != null)?.Card ?? Player.CreateInitialReinforcementsCard();

    /// <summary>The level of the towns that are worth a fight. Armies outgrow their castles, and the other way round.</summary>
    public static int GetLevel(Player player)
    {
        var army = player.Cards.GroupBy(static card => card.Type.CharaId).Select(static cards => cards.Max(static card => card.Strength * card.Type.UnitTotalCount))
            .OrderDescending().Take(player.GetMaxCardNumberOfTeam()).Sum();
        return Enumerable.Range(FIRST_LEVEL, LAST_LEVEL - FIRST_LEVEL + 1).LastOrDefault(level => GetUsualArmy(level) <= army, FIRST_LEVEL);
    }

    /// <summary>
    /// All of one level, and as many of the levels around it. The weakest come first. At either end two levels on the same side make
    /// up for the one that isn't there: whoever pays for another search wants to see others.
    /// </summary>
    public static List<FreeBattleTown> Choose(int wantedLevel)
    {
        var level = Math.Clamp(wantedLevel, FIRST_LEVEL, LAST_LEVEL);
        List<FreeBattleTown> towns = [.. GetTowns(level)], others = [.. GetTowns(level - 1), .. GetTowns(level + 1)];
        if (others.Count == TOWNS_OF_LEVEL)
            others.AddRange(GetTowns(level == FIRST_LEVEL ? level + 2 : level - 2));
        for (var i = 0; i < TOWNS_OF_LEVEL; i++)
        {
            var town = others[RandomUtils.RangeNonSync(0, others.Count)];
            others.Remove(town);
            towns.Add(town);
        }
        return [.. towns.OrderBy(static town => town.Id)];
    }

    /// <summary>The camp of a castle tells how strong those are who come from there.</summary>
    private static int GetUsualArmy(int level) => MapElement.GetMaster(MapType.HQ, 0, level - 1, MapElementMasterType.Normal)!.Strength;

    private static IEnumerable<FreeBattleTown> GetTowns(int level) => level is < FIRST_LEVEL or > LAST_LEVEL
        ? []
        : Enumerable.Range(1, TOWNS_OF_LEVEL).Select(number => new FreeBattleTown(level, number));
}
