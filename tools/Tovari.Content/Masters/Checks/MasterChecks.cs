namespace Tovari.Content;

/// <summary>What the game relies on in its masters. To add a rule, write it where its subject stands, or a class of its own.</summary>
internal static class MasterChecks
{
    private static readonly Action<MasterBook>[] Checks =
    [
        LevelChecks.Run,
        CastleChecks.Run,
        BuildingChecks.Run,
        StartingBaseChecks.Run,
        CardChecks.Run,
        SkillChecks.Run,
        GeneralChecks.Run,
        ItemChecks.Run,
        QuestChecks.Run,
        StageChecks.Run,
    ];

    public static void Run(MasterBook book)
    {
        if (!Master<MasterParams>.Exists(0))
            book.ReportMissing(nameof(MasterParams), "The data set needs its record 0");
        foreach (var check in Checks)
            check(book);
    }
}
