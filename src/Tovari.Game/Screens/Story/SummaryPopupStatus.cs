using Tovari.Engine;

namespace Tovari;

/// <summary>Remembers on this machine when the day's summary of battles was shown.</summary>
public class SummaryPopupStatus
{
    public static SummaryPopupStatus Instance => World.Current.State<SummaryPopupStatus>();

    /// <summary>Once a day, by the device's calendar. Whoever is told so shows it.</summary>
    public bool IsShowBattleSummary()
    {
        var status = Load();
        if (status.ShowLastBattleSummaryDateTime.Date >= DateTime.Now.Date)
            return false;
        status.ShowLastBattleSummaryDateTime = DateTime.Now;
        FileUtils.SaveLatestFile(GameLogicComponent.popupStatusFilenames, SerializeUtils.GetByteArray(status));
        return true;
    }

    private static SummaryPopupStatusData Load()
        => FileUtils.LoadLatestFile(GameLogicComponent.popupStatusFilenames) is { } data
            && SerializeUtils.DeserializeObject(new MemoryStream(data), out SummaryPopupStatusData? status) ? status! : new();
}

[WireType]
public class SummaryPopupStatusData
{
    /// <summary>In the device's time.</summary>
    public DateTime ShowLastBattleSummaryDateTime { get; set; }
}
