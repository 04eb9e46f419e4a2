namespace Tovari;

/// <summary>Provides the window titles, addresses and templates of web pages.</summary>
public static class URLTypeExtention
{
    /// <summary>Base address of web pages and content packs, with the scheme.</summary>
    public static string ContentServerAddress => ServerInfo.Settings.StaticServer;

    /// <summary>Returns the window title of the page; null if the window has no title.</summary>
    public static string? ToTitle(this URLType type) => type switch
    {
        URLType.Help or URLType.Help_Story or URLType.Help_League or URLType.Help_Tournament or URLType.Help_Story_Time => "ヘルプ",
        URLType.TermsOfService => "利用規約",
        URLType.GachaRate => "確率詳細",
        URLType.Privacypolicy => "プライバシーポリシー",
        URLType.Fundsettlement => "資金決済法に基づく表示",
        URLType.Sct => "特定商取引法に基づく表示",
        URLType.News => "お知らせ",
        URLType.News_League_Season => "シーズン報酬",
        URLType.Twitter => "公式Twitter",
        URLType.OfficialWeb => "公式サイト",
        URLType.ScoreEvent_Help or URLType.RaidBossEvent_Help => "イベントヘルプ",
        URLType.RaidBossEvent_Strategy => "作戦とは",
        URLType.NewsVersion or URLType.TournamentSeasonPrize or URLType.ScoreEvent_Prize or URLType.RaidBossEvent_Prize => null,
        _ => WarnOfUnknownType(type),
    };

    /// <summary>Returns the type that has the same name as the page's file in UI/Pages. Two types can share a file.</summary>
    public static URLType GetTypeWithSamePage(this URLType type) => type switch
    {
        URLType.Help_Tournament => URLType.Help_League,
        URLType.TournamentSeasonPrize => URLType.News_League_Season,
        _ => type,
    };

    /// <summary>
    /// Returns the address of a page. It may contain placeholders: {0} for the folder of the server type, {1} for an id, such as that of an event.
    /// </summary>
    public static string GetURLFormat(this URLType type) => type switch
    {
        URLType.Twitter => ServerInfo.Settings.TwitterPage,
        URLType.OfficialWeb => ServerInfo.Settings.OfficialSite,
        URLType.Youtube => WarnOfUnknownType(type),
        _ => ContentServerAddress + GetPath(type),
    };

    private static string GetPath(URLType type) => type switch
    {
        URLType.Help => "/tovari/{0}/html/help/menu.html",
        URLType.TermsOfService => "/tovari/{0}/html/agreement/agreement.html",
        URLType.GachaRate => "/tovari/{0}/html/gacha_rate/gacha_rate.php?baseId={1}",
        URLType.Privacypolicy => "/tovari/{0}/html/agreement/privacypolicy.html",
        URLType.Fundsettlement => "/tovari/{0}/html/agreement/fundsettlement.html",
        URLType.Sct => "/tovari/{0}/html/agreement/sct.html",
        URLType.News => "/tovari/{0}/html/news/news_list.html",
        URLType.News_League_Season or URLType.TournamentSeasonPrize => "/tovari/{0}/html/news/news_league_season.html",
        URLType.NewsVersion => "/tovari/{0}/html/news/news_version.txt",
        URLType.Help_Story => "/tovari/{0}/html/help/story.html",
        URLType.Help_League or URLType.Help_Tournament => "/tovari/{0}/html/help/league.html",
        URLType.Help_Story_Time => "/tovari/{0}/html/help/story.html#time",
        URLType.ScoreEvent_Help => "/tovari/{0}/html/news/news_score_event.html",
        URLType.ScoreEvent_Prize => "/tovari/{0}/html/news/news_score_event_prize_{1}.html",
        URLType.RaidBossEvent_Help => "/tovari/{0}/html/news/news_raidBoss_event.html",
        URLType.RaidBossEvent_Prize => "/tovari/{0}/html/news/news_raidBoss_event_prize_{1}.html",
        URLType.RaidBossEvent_Strategy => "/tovari/{0}/html/news/news_raidBoss_event_strategy.html",
        _ => WarnOfUnknownType(type),
    };

    public static string GetTemplatePath(this URLType type) => type switch
    {
        URLType.TournamentSeasonPrize => GUITemplatePaths.TOURNAMENT_SEASON_PRIZE,
        URLType.ScoreEvent_Prize => GUITemplatePaths.SCORE_EVENT_PRIZE_HEADER,
        URLType.RaidBossEvent_Prize => GUITemplatePaths.RAIDBOSS_EVENT_PRIZE_HEADER,
        _ => GUITemplatePaths.WEB_VIEW_DUMMY,
    };

    private static string WarnOfUnknownType(URLType type)
    {
        LogService.LogWarning("未設定: " + type);
        return "";
    }
}
