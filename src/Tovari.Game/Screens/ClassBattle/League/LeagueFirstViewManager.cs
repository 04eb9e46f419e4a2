using Tovari.Engine;

namespace Tovari;

/// <summary>Stores what the player has already seen of the league on this device.</summary>
[WireType]
public class LeagueFirstViewData
{
    public long UserId { get; set; }

    /// <summary>True until the player opens the league for the first time.</summary>
    public bool IsFirstView { get; set; }

    /// <summary>The class of which the player was last informed.</summary>
    public LeagueClass LastViewClass { get; set; }

    /// <summary>Id of the last group whose result was shown automatically; −1 for none.</summary>
    public long LastPrizeMatchingId { get; set; }
}

/// <summary>Stores <see cref="LeagueFirstViewData"/> in a file, which contains the data of a single player.</summary>
public class LeagueFirstViewManager
{
    private static readonly string[] saveFilenames = ["lfv.dat"];

    private LeagueFirstViewData? data;

    public static LeagueFirstViewManager Instance => World.Current.State<LeagueFirstViewManager>();

    /// <summary>The data of the player who is logged in now.</summary>
    public LeagueFirstViewData Data
    {
        get
        {
            var id = Player.Instance!.Id;
            if (data?.UserId != id)
                data = Load() is { } loaded && loaded.UserId == id ? loaded : new() { UserId = id, IsFirstView = true, LastPrizeMatchingId = -1 };
            return data;
        }
    }

    public void Save() => FileUtils.SaveLatestFile(saveFilenames, SerializeUtils.GetByteArray(Data));

    private static LeagueFirstViewData? Load()
    {
        try
        {
            return FileUtils.LoadLatestFile(saveFilenames) is { } bytes ? SerializeUtils.GetObject<LeagueFirstViewData>(bytes) : null;
        }
        catch (Exception error)
        {
            LogService.LogWarning("Can't read lfv.dat, so the introduction to the league will be shown again: " + error);
            return null;
        }
    }
}
