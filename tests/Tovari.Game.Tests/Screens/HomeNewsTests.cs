/*
 * Checks when the page of unread news may open in the town: after the defence report and the login
 * bonus, only while no window is open and no building is selected, and not a second time. The
 * constructor prepares the server's answers and closes old views; each test then calls
 * CreateNewsServer before it enters the town. Two tests hold back the answers of that server with
 * a TaskCompletionSource until the game is in the state in question. WaitForAndClose closes the
 * expected views one by one, which also proves their order.
 */
using System.Text;

namespace Tovari;

/// <summary>Tests the page of unread news that opens automatically in the player's town.</summary>
[Collection("Shared state")]
public sealed class HomeNewsTests : OnlineTest
{
    /// <summary>Without this reference, the changed settings would be unloaded, and loaded again without the changes.</summary>
    private readonly ServerSettings settings;

    public HomeNewsTests()
    {
        settings = ServerInfo.Settings;
        // Titles saved by an earlier test must not influence which news count as unread.
        FileUtils.DeleteFiles(["newstitlelist.dat"]);
        RegisterService(new BattleServiceExecutor());
        Server.Responses[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        // One battle in the history is enough for a defence report. Tests that don't expect the
        // report replace this answer with an empty history.
        Server.Responses[typeof(OpenBattleHistoryCommand)] = new BattleHistories([new() { OwnerName = "敵", DefendPoint = -5, CreateDate = DateTime.Now }]);
        WaitUntil(static () => !Loader.IsLoading);
        GUIView.CloseAll(destroyImmediate: true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Town_opens_before_the_news_which_wait_until_the_player_is_idle(bool isSessionStart)
    {
        using var newsServer = CreateNewsServer();
        var responseDelay = new TaskCompletionSource();
        newsServer.ResponseDelay = responseDelay.Task;
        Server.Responses[typeof(OpenBattleHistoryCommand)] = new BattleHistories([]);
        // Covers both ways into the town: the first entry of a session and a later return.
        session.IsInitialized = !isSessionStart;
        session.ReturnToBuildMode(false, null);
        WaitUntil(static () => GUIViewNGUI.GetFirstView<BuildMainUIView>() != null && !Loader.IsLoading);
        // A request is still pending although the town is visible, so the town didn't wait for the
        // news.
        Assert.NotEmpty(WWWWrapper.WWWWrapperSet);

        // The shop is opened before the answer is released, so the news arrive while a window is
        // in the way.
        new ShopMenuUIAction().Perform();
        responseDelay.SetResult();
        WaitUntil(() => newsServer.RequestedFiles.Contains("news_list.html") && WWWWrapper.WWWWrapperSet.Count == 0);
        Step(1);
        Assert.IsType<ShopMenuUIView>(GUIStackableView.LastViewStack());
        GUIStackableView.CloseAllWindows();
        // A selected building holds the news back, too, although the window stack is empty. Ending
        // the selection below lets the page open.
        session.FieldComponent!.SelectBuilding(session.Field!.Castle!, null);
        Step(1);
        Assert.True(GUIStackableView.IsWindowStackEmpty);
        session.FieldComponent.SelectedMapElements[0].EndMovement(isDeselecting: true);
        WaitForAndClose<GUIWebView>();
    }

    [Fact]
    public void News_that_arrive_after_leaving_town_open_once_on_return()
    {
        using var newsServer = CreateNewsServer();
        var responseDelay = new TaskCompletionSource();
        newsServer.ResponseDelay = responseDelay.Task;
        Server.Responses[typeof(OpenBattleHistoryCommand)] = new BattleHistories([]);
        // Enters the town, which requests the news, and leaves it for a visit while the answer is
        // still held back.
        foreach (var mode in (GameMode[])[GameMode.BUILD, GameMode.VISITOR])
        {
            session.TargetPlayer = session.ClonePlayer(Player.Instance!);
            BuildMainUIAction.TransitionAndCreate(null, null, mode);
            WaitUntil(() => session.currentMode == mode && GUIView.CreatedViews.Count > 0 && !Loader.IsLoading);
        }
        responseDelay.SetResult();
        WaitUntil(() => newsServer.RequestedFiles.Contains("news_list.html") && WWWWrapper.WWWWrapperSet.Count == 0);
        Step(1);
        Assert.True(GUIStackableView.IsWindowStackEmpty);

        session.ReturnToBuildMode(false, null);
        WaitForAndClose<GUIWebView>();
        // After the page was closed, the remaining requests and another second must not bring it
        // back.
        WaitUntil(static () => WWWWrapper.WWWWrapperSet.Count == 0);
        Step(1);
        Assert.True(GUIStackableView.IsWindowStackEmpty);
    }

    [Fact]
    public void News_open_after_the_defence_report_and_the_login_bonus()
    {
        using var newsServer = CreateNewsServer();
        var campaign = new LoginBonusCampaign { Id = 7, Title = "ログイン", DayCount = 2, Prizes = { [1] = [ItemSet.CreateByFreeGems(30)] } };
        // The campaign is stored under the id that the notification below refers to.
        Server.Responses[typeof(GetLoginBonusSettingCommand)] = new LoginBonusSetting { Campaigns = { [7] = campaign } };
        session.IsInitialized = false;
        LoginBonusCache.Instance.EnqueueNotify(new LoginBonusNotify { LoginBonusId = 7, DayCount = 3, LoginBonusUIType = LoginBonusUIType.Normal });
        Step(0.1f);
        // While this loader is open, the views have to wait. It is released only when the news are
        // queued as well, so the order below doesn't depend on which answer arrives first.
        using (Loader.StartLoad())
        {
            session.ReturnToBuildMode(false, null);
            WaitUntil(static () => BuildMainUIView.IsWaiting(static view => view is GUIWebView));
        }
        WaitForAndClose<DefenceReportUIView>();
        WaitForAndClose<LoginBonusUIView>();
        WaitForAndClose<GUIWebView>();
    }

    /// <summary>Starts a server with unread news, and enters its address in the settings of the game.</summary>
    private ContentServer CreateNewsServer()
    {
        var newsServer = new ContentServer();
        newsServer.Add("news_version.txt", """{"version":3}"""u8.ToArray());
        newsServer.Add("news_list.html", Encoding.UTF8.GetBytes("大鍋杯が始まります。"));
        // The caller has to dispose of the server, and has to call this method before the town
        // requests the news.
        settings.StaticServer = newsServer.Address;
        return newsServer;
    }

    /// <summary>Waits for a view and closes it. No other screen, window or popup may be open at the same time.</summary>
    private void WaitForAndClose<TView>() where TView : GUIView
    {
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is TView) && !Loader.IsLoading);
        Assert.Equal(1, GUIFullScreenView.Count);
        GUIView.CreatedViews.OfType<TView>().Single().Close();
    }
}
