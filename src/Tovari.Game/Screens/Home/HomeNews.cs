using System.Collections;

namespace Tovari;

/// <summary>What happened while the player was away from home.</summary>
internal static class HomeNews
{
    public static IEnumerator Gather(GameLogicComponent session)
    {
        var useNetwork = session.UseNetwork();
        if (useNetwork)
            LoginBonusCache.Instance.TryPerformLoginBonusResultView();
        if (useNetwork && !session.IsInitialized)
            yield return DefenceReport.Instance.Check();
        if (Player.Instance!.PreviousRankType != Player.Instance.RankType)
            session.ExecutePlayerCommand(new UpdateRankCommand(), localOnly: false);
        NewOpenedStageNews.Instance.CheckSingleStagePopup();
        if (useNetwork)
            yield return CheckNews();
    }

    /// <summary>Unread news open by themselves on the home screen, if the server has their page.</summary>
    private static IEnumerator CheckNews()
    {
        var check = WebViewNews.CheckUnread();
        using var stopped = (IDisposable)check;
        while (check.MoveNext())
        {
            if (check.Current is not bool isUnread)
                yield return check.Current;
            else if (isUnread)
            {
                string? page = null;
                yield return WebPage.Fetch(GameEnvironment.GetServerInfo().GetURL(URLType.News), text => page = text);
                if (page == null)
                    continue;
                BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.News, 1);
                var news = new GUIWebViewAction(URLType.News);
                BuildMainUIView.AddWindow(news, news.View);
            }
        }
    }
}
