using System.Text;

namespace Tovari;

/// <summary>Pages of news that the player hasn't seen yet, on his way home.</summary>
[Collection("Clock")]
public sealed class HomeNewsTests : OnlineStage
{
    /// <summary>What nobody holds is loaded anew with the next town.</summary>
    private readonly ServerSettings settings;

    public HomeNewsTests()
    {
        settings = ServerInfo.Settings;
        FileUtils.DeleteFiles(["newstitlelist.dat"]);
        Introduce(new BattleServiceExecutor());
        Server.Answers[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        Server.Answers[typeof(OpenBattleHistoryCommand)] = new BattleHistories([new() { OwnerName = "敵", DefendPoint = -5, CreateDate = DateTime.Now }]);
        WaitUntil(static () => !Loader.IsLoading);
        GUIView.CloseAll(destroyImmediate: true);
    }

    [Fact]
    public void News_that_come_in_time_open_after_all_else_and_take_nobodys_turn()
    {
        using var pages = OfferNews();
        var campaign = new LoginBonusCampaign { Id = 7, Title = "ログイン", DayCount = 2, Prizes = { [1] = [ItemSet.CreateByFreeGems(30)] } };
        Server.Answers[typeof(GetLoginBonusSettingCommand)] = new LoginBonusSetting { Campaigns = { [7] = campaign } };
        session.IsInitialized = false;
        LoginBonusCache.Instance.EnqueueNotify(new LoginBonusNotify { LoginBonusId = 7, DayCount = 3, LoginBonusUIType = LoginBonusUIType.Normal });
        Step(0.1f);
        using (Loader.StartLoad())
        {
            session.ReturnToBuildMode(false, null);
            WaitUntil(static () => BuildMainUIView.IsWaiting(static view => view is GUIWebView));
        }
        Close<DefenceReportUIView>();
        Close<LoginBonusUIView>();
        Close<GUIWebView>();
    }

    private ContentServer OfferNews()
    {
        var pages = new ContentServer();
        pages.Add("news_version.txt", """{"version":3}"""u8.ToArray());
        pages.Add("news_list.html", Encoding.UTF8.GetBytes("大鍋杯が始まります。"));
        settings.StaticServer = pages.Address;
        return pages;
    }

    private void Close<TView>() where TView : GUIView
    {
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is TView) && !Loader.IsLoading);
        Assert.Equal(1, GUIFullScreenView.Count);
        GUIView.CreatedViews.OfType<TView>().Single().Close();
    }
}
