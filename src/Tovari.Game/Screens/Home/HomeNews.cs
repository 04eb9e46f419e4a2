using System.Collections;

namespace Tovari;

/// <summary>What happened while the player was away from home.</summary>
internal static class HomeNews
{
    public static IEnumerator Gather(GameLogicComponent session)
    {
        var useNetwork = session.UseNetwork();
        if (useNetwork)
        {
            // Beside all else: the server of pages may be slow, or never answer.
            session.StartCoroutine(CheckNews(session));
            LoginBonusCache.Instance.TryPerformLoginBonusResultView();
        }
        if (useNetwork && !session.IsInitialized)
            yield return DefenceReport.Instance.Check();
        if (Player.Instance!.PreviousRankType != Player.Instance.RankType)
            session.ExecutePlayerCommand(new UpdateRankCommand(), localOnly: false);
        // It would lead on from a story whose end the player still has to see.
        if (session.IsFinishedBuildMainUI || UntoldStoryUIAction.Find(Player.Instance) == null)
            NewOpenedStageNews.Instance.CheckSingleStagePopup();
    }

    /// <summary>Unread news open by themselves on the home screen, if the server has their page.</summary>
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
        yield return WebPage.Fetch(GameEnvironment.GetServerInfo().GetURL(URLType.News), text => page = text);
        if (page == null || !WebViewNews.IsUnread)
            yield break;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.News, 1);
        // They would take the place of what is open there.
        while (!IsIdleAtHome(session))
            yield return null;
        // The player may have looked for himself meanwhile, or come home twice.
        if (!WebViewNews.IsUnread || BuildMainUIView.IsWaiting(static view => view is GUIWebView))
            yield break;
        var news = new GUIWebViewAction(URLType.News);
        BuildMainUIView.AddWindow(news, news.View);
        BuildMainUIView.StartAutoPerform();
    }

    private static bool IsIdleAtHome(GameLogicComponent session)
        => session is { IsBuildMode: true, FieldComponent.SelectedMapElements.Count: 0 }
            && GUIViewNGUI.GetFirstView<BuildMainUIView>() is { Visible: true } && GUIFullScreenView.Count == 0;
}
