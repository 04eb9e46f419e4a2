using Tovari.Engine;

namespace Tovari;

/// <summary>What the player has seen of the league on this machine.</summary>
[WireType]
public class LeagueFirstViewData
{
    public long UserId { get; set; }

    public bool IsFirstView { get; set; }

    public LeagueClass LastViewClass { get; set; }

    /// <summary>The last group whose result opened by itself.</summary>
    public long LastPrizeMatchingId { get; set; }
}

/// <summary>Keeps it in a file. Another player on the same machine begins anew.</summary>
public class LeagueFirstViewManager
{
    private static readonly string[] saveFilenames = ["lfv.dat"];

    public LeagueFirstViewManager()
    {
        var id = Player.Instance!.Id;
        Data = Load() is { } known && known.UserId == id ? known : new() { UserId = id, IsFirstView = true, LastPrizeMatchingId = -1 };
    }

    public static LeagueFirstViewManager Instance => World.Current.State<LeagueFirstViewManager>();

    public LeagueFirstViewData Data { get; }

    public void Save() => FileUtils.SaveLatestFile(saveFilenames, SerializeUtils.GetByteArray(Data));

    private static LeagueFirstViewData? Load()
    {
        try
        {
            return FileUtils.LoadLatestFile(saveFilenames) is { } bytes ? SerializeUtils.GetObject<LeagueFirstViewData>(bytes) : null;
        }
        catch (Exception error)
        {
            LogService.LogWarning("lfv.dat: " + error);
            return null;
        }
    }
}
