using System.Collections;

namespace Tovari;

/// <summary>Collects the news for the home screen.</summary>
internal static class HomeNews
{
    public static IEnumerator CollectNews(GameLogicComponent session)
    {
        var useNetwork = session.UseNetwork();
        if (useNetwork)
        {
            // In a separate coroutine, because the web server may be slow or not answer.
            session.StartCoroutine(CheckNews(session));
            LoginBonusCache.Instance.TryPerformLoginBonusResultView();
        }
        // Only at the start of the session.
        if (useNetwork && !session.IsInitialized)
            yield return DefenceReport.Instance.Check();
        // The two ranks differ after a change. The command copies the current rank to PreviousRankType.
        if (Player.Instance!.PreviousRankType != Player.Instance.RankType)
            session.ExecutePlayerCommand(new UpdateRankCommand());
        // Skipped at the start of the session if the scene after a won battle must still be shown, because the popup would lead to the next stage.
        if (session.IsFinishedBuildMainUI || PendingStorySceneUIAction.Find(Player.Instance) == null)
            NewOpenedStageNews.Instance.CheckSingleStagePopup();
    }

    /// <summary>Opens unread news automatically on the home screen, if the server has a news page.</summary>
    private static IEnumerator CheckNews(GameLogicComponent session)
    {
        var check = WebViewNews.CheckUnread();
        using ((IDisposable)check)
        {
            while (check.MoveNext() && check.Current is not bool)
                yield return check.Current;
            if (check.Current is not true)
                yield break;
        }
        string? page = null;
        yield return WebPageLoader.Fetch(GameEnvironment.GetServerInfo().GetURL(URLType.News), text => page = text);
        if (page == null || !WebViewNews.IsUnread)
            yield break;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.News, 1);
        // Waits until the player is on the home screen, because the news would hide any other screen.
        while (!IsIdleAtHome(session))
            yield return null;
        // The player may have read the news meanwhile, or its window may be queued already because he has returned home twice.
        if (!WebViewNews.IsUnread || BuildMainUIView.IsWaiting(static view => view is GUIWebView))
            yield break;
        var news = new GUIWebViewAction(URLType.News);
        BuildMainUIView.QueueWindow(news, news.View);
        BuildMainUIView.StartAutoPerform();
    }

    private static bool IsIdleAtHome(GameLogicComponent session)
        => session is { IsBuildMode: true, FieldComponent.SelectedMapElements.Count: 0 }
            && GUIViewNGUI.GetFirstView<BuildMainUIView>() is { Visible: true } && GUIFullScreenView.Count == 0;
}
