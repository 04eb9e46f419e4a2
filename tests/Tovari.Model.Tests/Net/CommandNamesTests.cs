using System.Runtime.CompilerServices;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Peers find a command's arguments by name and expect them in one order: a renamed field would silently be left out.</summary>
public class CommandNamesTests
{
    private const string Commands = """
        AcceptFriendRequestCommand ownerUserId
        AddReplayStepCommand queue
        ApplyQuestUpdateQueueCommand
        AutoFriendRequestCommand
        BattleCancelCommand
        BoostResourceCommand requireGemsFromClient positions
        CampaignHintReadCommand stageNum isSkip
        CampaignStoryReadCommand stageNum isAfter isSkip
        CancelAutoEntryTournamentCommand
        CancelFriendRequestCommand ownerUserId
        ChangeAccountPasswordCommand password newPassword
        ChangePlayerNameCommand <NewName
        CheckAppVersionCommand clientBuildNumber platformType certification limitedMode
        CheckBattleEndCommand resultData finalTime
        CheckBattleExclusionCommand
        CheckShieldCommand
        ClaimQuestRewardCommand questId
        ClickedNavigationActionCommand priority property
        CreateRaidBossEventMapCommand strategyPlanningItemTypeId
        CreateUserCommand name
        DownRaidBossEventLevelCommand
        EntryTournamentCommand isEntry
        GetAccountCommand
        GetAllCampaignResourcesCommand
        GetBattleHistoryCommand historyType offset
        GetBattleTargetsCommand selectedMaterialType
        GetBonusCampaignInfoCommand target
        GetCampaignResourcesAndReinforceUnitsCommand stageNum
        GetCurrentLeagueCountCommand
        GetCurrentLeagueDataCommand
        GetCurrentTournamentDataCommand
        GetDirectMessagesCommand
        GetEvolutionMaterialStatusCommand <EvolutionMaterialKind
        GetEvolutionMaterialTypesCommand
        GetFriendsAccessDateCommand
        GetFriendsCommand
        GetGachaLineupCommand
        GetGotHasCardListCommand
        GetLastAccessDateCommand targetPlayerId
        GetLastReadDateCommand <TargetId <ReadDateType
        GetLatestUserResourcesCommand
        GetLeagueHistorySummaryCommand
        GetLeagueMatchingCommand matchingUserId
        GetLeagueUserCommand
        GetLoginBonusSettingCommand
        GetMoveSceneKPISettingsCommand
        GetNewsDetailsCommand newsType newsId
        GetNewsListCommand
        GetNewsRewardCommand newsType newsId
        GetNotPlayStageListCommand
        GetOpenedSideStageCommand
        GetOtherPlayerCommand targetUserId
        GetPlayerCommand
        GetPrizeShopCommand
        GetPurchaseItemLineupCommand
        GetQuestConditionsCommand type
        GetRaidBossEventBattleHistoryCommand mapId
        GetRaidBossEventBattleRankingCommand mapId
        GetRaidBossEventMapCommand mapId
        GetRaidBossEventPlayerCommand
        GetRaidBossEventRankingCommand <EventId <RankingType <FocusType
        GetRaidBossLobbyDataCommand
        GetRaidBossStageCommand mapId difficulty
        GetReinforcementCountCommand targetUserId requestId
        GetReplayArrayCommand replayId
        GetReplayCommand replayId replayUserId
        GetSentFriendRequestsCountCommand
        GetServerDateTimeCommand
        GetServerIpDispatchCommand userId limitedMode
        GetStageClearTimeRankingDataCommand stageId snapshotVersion
        GetStageClearTimeRankingPrizeDataCommand <StageId <SnapshotVersion
        GetStageIdListHasClearTimeRankingPrizeCommand
        GetStoryDatabaseCommand
        GetSummaryTournamentDataCommand
        GetTimeLineCommand userId
        GetTournamentHistoriesCommand
        GetTournamentSeasonRankingHeaderCommand <SeasonIndex
        GetTournamentSeasonRankingPageCommand <SeasonIndex <PageIndex
        GetTournamentTermCommand termUserId
        GetUserProfileCommand targetId
        LoginCommand userCertification masterVersion masterCrc deviceInfo
        MidstreamReportCampaignResultCommand arguments
        OpenBattleHistoryCommand historyType kinds readDateType
        PingCommand
        PlayGachaCommand baseId priceId
        PlayerExecuteCommand playerCommand
        RaidBossEventRecoveryChallengeResourceByItemCommand eventId itemTypeId
        RaidBossEventRecoveryChallengeResourceCommand eventId
        RaidBossRequestHelpCommand mapId
        ReadFirstTournamentSenarioCommand
        ReadNewsCommand newsType newsId
        ReadNewsListCommand
        ReadStoryCommand category id isEpilogue
        ReadTweetCommand tweetIds
        ReceiveLeaguePrizeCommand matchingUserId
        ReceiveSupportItemCommand messageId
        ReceiveTournamentPrizeCommand termUserId
        RegisterDeviceTokenCommand platformType deviceToken
        ReleaseWatcherCommand <TargetId <WatcherType
        RemoveFriendCommand targetUserId
        ReportCampaignResultCommand arguments
        RequestBattleStartCommand targetUserId
        RequestLeagueBattleStartCommand
        RequestRevengeCommand battleHistory
        RequestTournamentBattleStartCommand
        RequestVisitStartCommand targetUserId
        SawTournamentResultPopupCommand
        SawTournamentSeasonResultPopupCommand
        ScoreEventContinueCourseCommand eventId
        ScoreEventGetPlayerCommand eventId
        ScoreEventGetRankingDataCommand <EventId <RankingType <FocusType
        ScoreEventRecoveryChallengeResourceByItemCommand eventId itemTypeId
        ScoreEventRecoveryChallengeResourceCommand eventId
        ScoreEventReplayDataCommand <UserId <CourseResultId
        ScoreEventRetireCourseCommand eventId
        ScoreEventStartCourseCommand eventId rank rngSeed
        SearchSameCastleLevelUsersCommand
        SendClientLogCommand logs
        SendClientLogForDispatchCommand userId logs
        SendConversionDataCommand <UserId <AttributionId <ConversionData
        SendFriendRequestCommand targetPlayerId
        SendMoveSceneKPICommand logs
        SendSimpleKPICommand kpiLabel logLabel
        SendUnitToReinforcementCommand requestId targetId cardId unitCount
        SetBirthDateCommand birthYear birthMonth
        SetTournamentNotifyTownCommand isNotifyTown
        ShareReplayCommand message historyId
        StartRaidBossEventStageCommand eventMapId
        SucceededRaidBossEventMapCommand mapId
        SyncPlayTimeCommand
        SyncReinforcementCommand
        TournamentScoutCommand
        TradePrizeCommand shopId menuId
        TryInheritingAccountCommand mailAddress password
        TryJoinRaidBossMapCommand mapId
        TryRegisterAccountCommand mailAddress password
        TryRepaymentCommand userCertification
        TweetCommand message tweetType targetUserId
        UnlockGeneralAbilityCommand generalId abilityId
        UpdateLastReadDateCommand <TargetId <ReadDateType
        UpdateOpenedSideStageCommand addStageIds
        UpdatePushNotificationSettingCommand isIgnore
        UpdateWatcherCommand <TargetId <WatcherType
        UpgradeGeneralCommand generalId
        ValidateCurrentEventMapCommand
        """;

    [Fact]
    public void Commands_travel_with_the_names_that_peers_know()
    {
        var types = typeof(ServiceFunctionCommand).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(ServiceFunctionCommand)) && type is { IsAbstract: false, ContainsGenericParameters: false });
        var found = types.Select(GetNames).Order(StringComparer.Ordinal);
        Assert.Equal(Commands.ReplaceLineEndings("\n"), string.Join('\n', found));
    }

    private static string GetNames(Type type)
    {
        var body = Encoding.UTF8.GetString(SerializeUtils.GetByteArray(RuntimeHelpers.GetUninitializedObject(type)));
        var names = JObject.Parse(body[body.IndexOf("{\"", StringComparison.Ordinal)..]).Properties().Select(static property => property.Name).ToList();
        Assert.Equal(["$type", "serviceId", "commandTime"], [names[0], .. names[^2..]]);
        return string.Join(' ', [type.Name, .. names[1..^2]]);
    }
}
