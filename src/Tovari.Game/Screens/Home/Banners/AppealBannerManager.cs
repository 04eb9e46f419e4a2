using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The banners of the home screen in their order: the events of each category, newest first, then gachas, then events for which the player's castle
/// is too small.
/// </summary>
public class AppealBannerManager(List<AppealBannerTarget> targets)
{
    public List<AppealBannerTarget> AppealTargets { get; } = targets;

    public bool IsVisible => AppealTargets.Count > 0;

    private static SearchState CurrentSearch => World.Current.State<SearchState>();

    /// <summary>
    /// Cancels an earlier search, waits until the list of gachas is loaded, and then searches for current events and gachas. Without a server,
    /// searches only for events.
    /// </summary>
    /// <param name="callback">Called with the new banners, unless nothing has changed.</param>
    public static void Create(Action<AppealBannerManager> callback, AppealBannerManager? oldManager)
    {
        Cancel();
        CurrentSearch.Routine = GameLogicComponent.Instance!.StartCoroutine(CreateWhenLoaded(callback, oldManager));
    }

    public static void Cancel() => CurrentSearch.Routine?.Stop();

    public void Destroy()
    {
        AppealTargets.ForEach(static target => target.Destroy());
        AppealTargets.Clear();
    }

    /// <summary>Returns whether the gacha has pictures for banners, and all ways to draw that are marked with CheckBanner are available.</summary>
    public static bool CheckShowBanner(GachaBaseSetting baseSetting) => baseSetting.Banners > 0
        && baseSetting.PriceSettings.Values.All(step => !step.CheckBanner || new GachaPlayableChecker(baseSetting, step).CanVisiblePlay);

    private static IEnumerator CreateWhenLoaded(Action<AppealBannerManager> callback, AppealBannerManager? oldManager)
    {
        var isOnline = GameLogicComponent.Instance!.UseNetwork();
        while (isOnline && !GachaCache.Instance.CanUseLineupCache)
            yield return null;
        var targets = FindTargets(isOnline ? GachaCache.Instance.GetLineupCache() : null, Player.Instance!)
            .OrderBy(static target => target.RequiredCastleLevelText != null).ToList();
        if (oldManager != null && CommandUtils.AreListEqual(oldManager.AppealTargets, targets))
            yield break;
        oldManager?.Destroy();
        callback(new AppealBannerManager(targets));
    }

    private static IEnumerable<AppealBannerTarget> FindTargets(GachaLineup? lineup, Player player)
    {
        var events = AllStoryData.Wrapper.GetReleasedList(player)
            .Prepend(new(CampaignData.StageCategory.ScoreEvent, ScoreEventStoryData.GetEnableChapteres(null)));
        foreach (var (category, masters) in events)
        {
            // Raids are available only with a server.
            if (category == CampaignData.StageCategory.RaidBossEvent && !OnlineFeatures.AreAvailable)
                continue;
            foreach (var master in masters.OrderByDescending(static master => master.ReleaseDate))
            {
                if (master is not IEndDate end || !end.IsEnd())
                    yield return AppealBannerTarget.CreateForEvent(master, category);
            }
        }
        foreach (var gacha in lineup?.GetBaseSettingsByPriority() ?? [])
        {
            if (CheckShowBanner(gacha)
                && gacha.PriceSettings.Values.Any(step => step.IsBanner && new GachaPlayableChecker(gacha, step).CanVisiblePlay))
                yield return AppealBannerTarget.CreateForGacha(gacha);
        }
    }

    private class SearchState
    {
        public Coroutine? Routine { get; set; }
    }
}
