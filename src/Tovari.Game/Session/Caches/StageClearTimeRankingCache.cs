using Tovari.Engine;

namespace Tovari;

/// <summary>Rankings of a stage's fastest players. At most two are cached.</summary>
public class StageClearTimeRankingCache : RankingCache<(int StageId, int SnapshotVersion), StageClearTimeRankingData>
{
    public const int CACHE_MAX_COUNT = 2;

    public static StageClearTimeRankingCache Instance => World.Current.State<StageClearTimeRankingCache>();

    /// <param name="snapshotVersion">0 for the current ranking; otherwise the number of a finished prize period.</param>
    /// <inheritdoc cref="RankingCache{TKey, TRanking}.Get"/>
    public void GetData(int stageId, int snapshotVersion, bool forceUseCache, Action<StageClearTimeRankingData?> callback)
    {
        if (Keys.Count >= CACHE_MAX_COUNT && Find((stageId, snapshotVersion)) == null)
            Remove(Keys.First());
        Get((stageId, snapshotVersion), forceUseCache,
            session => session.ExecuteCampaignService(new GetStageClearTimeRankingDataCommand(stageId, snapshotVersion)), callback);
    }

    /// <param name="callback">Receives −1 if the player has no rank or the request fails.</param>
    public void GetMyRank(int stageId, int snapshotVersion, Action<int> callback) =>
        GetData(stageId, snapshotVersion, forceUseCache: false, ranking => callback(ranking?.Myself?.Rank ?? -1));

    public void Clear() => RemoveAll();
}
