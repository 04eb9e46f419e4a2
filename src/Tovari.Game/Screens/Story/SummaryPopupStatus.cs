using Tovari.Engine;

namespace Tovari;

/// <summary>Saves on this machine when the tips for battles were shown last.</summary>
public class SummaryPopupStatus
{
    public static SummaryPopupStatus Instance => World.Current.State<SummaryPopupStatus>();

    /// <summary>Returns whether to show the tips now: once a day in local time. If so, also saves that they were shown.</summary>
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
    /// <summary>The time when the tips were shown last, in local time.</summary>
    public DateTime ShowLastBattleSummaryDateTime { get; set; }
}
