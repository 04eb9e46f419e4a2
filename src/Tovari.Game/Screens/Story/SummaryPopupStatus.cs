using Tovari.Engine;

namespace Tovari;

/// <summary>Remembers on this machine when the day's summary of battles was shown.</summary>
public class SummaryPopupStatus
{
    private SummaryPopupStatusData? summaryPopupStatusData;

    public static SummaryPopupStatus Instance => World.Current.State<SummaryPopupStatus>();

    /// <summary>Once a day, by the device's calendar. Whoever is told so shows it.</summary>
    public bool IsShowBattleSummary()
    {
        var isLoaded = summaryPopupStatusData != null || TryToLoadSummaryPopupStatusData();
        if (isLoaded && summaryPopupStatusData!.ShowLastBattleSummaryDateTime.Date >= DateTime.Now.Date)
            return false;
        summaryPopupStatusData!.ShowLastBattleSummaryDateTime = DateTime.Now;
        FileUtils.SaveLatestFile(GameLogicComponent.popupStatusFilenames, SerializeUtils.GetByteArray(summaryPopupStatusData));
        return true;
    }

    private bool TryToLoadSummaryPopupStatusData()
    {
        if (FileUtils.LoadLatestFile(GameLogicComponent.popupStatusFilenames) is { } data
            && SerializeUtils.DeserializeObject(new MemoryStream(data), out summaryPopupStatusData))
            return true;
        summaryPopupStatusData = new();
        return false;
    }
}

[WireType]
public class SummaryPopupStatusData
{
    /// <summary>In the device's time.</summary>
    public DateTime ShowLastBattleSummaryDateTime { get; set; }
}
