namespace Tovari;

/// <summary>Web pages and files for the game. All except Youtube, Twitter and OfficialWeb are on the content server.</summary>
public enum URLType
{
    Help,
    TermsOfService,
    GachaRate,
    Privacypolicy,
    Fundsettlement,
    Sct,
    News,
    News_League_Season,
    Youtube,
    NewsVersion,
    Twitter,
    OfficialWeb,
    Help_Story,
    Help_League,
    Help_Tournament,
    TournamentSeasonPrize,
    Help_Story_Time,
    ScoreEvent_Help,
    ScoreEvent_Prize,
    RaidBossEvent_Help,
    RaidBossEvent_Prize,
    RaidBossEvent_Strategy,
}
