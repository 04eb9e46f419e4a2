/*
 * Binds each service interface to a concrete executor type, whose inherited Execute writes the
 * service's id into a command and passes it to the session. An executor therefore needs both an id
 * and a session before its first command. Executors with a fixed id get both in their constructor.
 * The others get the session when they arrive in a response, where
 * TransportCommandExecutor.Complete sets it.
 */
namespace Tovari;

// Most of these types exist because the server's responses contain their names.

public class ServerServiceExecutor : ServiceExecutor<ServerService>
{
    public ServerServiceExecutor(TransportCommandExecutor session) : base(ServiceIds.SERVER) => TransportCommandExecutor = session;
}

public class DispatchServiceExecutor : ServiceExecutor<DispatchService>
{
    public DispatchServiceExecutor(TransportCommandExecutor session) : base(ServiceIds.DISPATCH) => TransportCommandExecutor = session;
}

/// <summary>
/// Takes the id as a parameter because it differs from the constants in ServiceIds. The constructor
/// sets no session, and Execute fails with a NullReferenceException until one is assigned.
/// </summary>
public class PlayerServiceExecutor(long serviceId) : ServiceExecutor<PlayerService>(serviceId);

public class GeneralServiceExecutor(long serviceId) : ServiceExecutor<GeneralService>(serviceId);

/// <summary>
/// The id is -1 after construction and must be replaced before Execute.
/// </summary>
public class AccountServiceExecutor : ServiceExecutor<AccountService>;

public class BattleServiceExecutor : ServiceExecutor<BattleService>;

public class CampaignServiceExecutor : ServiceExecutor<CampaignService>;

public class DirectMessageServiceExecutor : ServiceExecutor<DirectMessageService>;

public class FriendServiceExecutor : ServiceExecutor<FriendService>;

public class GachaServiceExecutor : ServiceExecutor<GachaService>;

public class LeagueServiceExecutor : ServiceExecutor<LeagueService>;

public class NewsServiceExecutor : ServiceExecutor<NewsService>;

public class PaymentServiceExecutor : ServiceExecutor<PaymentService>;

public class PrizeShopServiceExecutor : ServiceExecutor<PrizeShopService>;

public class QuestServiceExecutor : ServiceExecutor<QuestService>;

public class ReinforcementServiceExecutor : ServiceExecutor<ReinforcementService>;

public class ScoreEventServiceExecutor : ServiceExecutor<ScoreEventService>;

public class StoryServiceExecutor : ServiceExecutor<StoryService>;

public class TournamentServiceExecutor : ServiceExecutor<TournamentService>;

public class TweetServiceExecutor : ServiceExecutor<TweetService>;
