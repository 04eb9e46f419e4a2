namespace Tovari;

/// <summary>The catalogue of the main story.</summary>
public partial class SinglePlayerData
{
    private Dictionary<int, int>? unlockNextCastleLevelStageIdDic;

    public static SinglePlayerData Instance { get; } = new();

    /// <summary>The stage that opens the next castle level, or −1. Levels count from 1 here.</summary>
    public int GetUnLockNextCastleLevelStageId(int currentCastleLevel)
    {
        unlockNextCastleLevelStageIdDic ??= Master<CampaignChapter>.GetList().SelectMany(chapter => chapter.Campaigns)
            .Where(stage => stage.OpenCastleLevel > 0).ToDictionary(stage => stage.OpenCastleLevel, stage => stage.Id);
        return unlockNextCastleLevelStageIdDic.GetValueOrDefault(currentCastleLevel + 1, -1);
    }
}
