namespace Tovari.Content;

/// <summary>The game walks from level to level by adding 1 to the id.</summary>
internal static class LevelChecks
{
    public static void Run(MasterBook book)
    {
        Run(book, Master<MapElementMaster>.Dictionary);
        Run(book, book.ExtraMasters.GetByEventId(MapElementMasterType.Hard).Dictionary);
    }

    private static void Run(MasterBook book, Dictionary<int, MapElementMaster> set)
    {
        foreach (var master in set.Values)
        {
            var entry = book.EntryOf(master);
            if (master.Level is < 0 or > byte.MaxValue)
                entry.Report(nameof(master.Level), $"A level lies between 0 and {byte.MaxValue}");
            else if (master.Level > 0 && !set.ContainsKey(master.Id - 1))
                entry.Report(nameof(master.Level), $"Level {master.Level - 1} is missing");
        }
    }
}
