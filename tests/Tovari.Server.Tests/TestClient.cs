namespace Tovari.Server;

/// <summary>Simulates the game's client: sends requests to the server and keeps a copy of the player's record.</summary>
public sealed class TestClient : IDisposable
{
    private readonly TransportCommandExecutor connection;
    private readonly Dictionary<Type, ServiceExecutor> services = [];

    /// <summary>Creates a new player who has completed the tutorial.</summary>
    /// <param name="connection">The connection to the server; null for one in the same process.</param>
    public TestClient(GameServer server, string name, TransportCommandExecutor? connection = null) : this(server, Create(server, name), connection)
    {
        while (PlayerRecord.TutorialData.IsNotOver)
            ExecuteCommand(new AdvanceTutorialStepCommand());
        ExecuteCommand(new AddRewordsOfTutorialCommand());
    }

    /// <summary>Logs an existing player in.</summary>
    /// <inheritdoc cref="TestClient(GameServer, string, TransportCommandExecutor?)" path="/param"/>
    public TestClient(GameServer server, UserCertification certification, TransportCommandExecutor? connection = null)
    {
        (Server, Certification) = (server, certification);
        this.connection = connection ??= new LocalConnection(server);
        var login = Wait(new ServerServiceExecutor(connection).Execute(new LoginCommand(certification, Masters.VERSION, Masters.CRC, new())));
        Assert.Equal(LoginResult.ErrorType.Success, login.Error);
        services[typeof(PlayerService)] = login.Executor!;
        PlayerRecord = SendRequest(new GetPlayerCommand());
    }

    public GameServer Server { get; }

    public UserCertification Certification { get; }

    /// <summary>The client's copy of the player's record.</summary>
    public Player PlayerRecord { get; }

    public Account Account => Server.Accounts.Find(Certification.UserId)!;

    /// <inheritdoc cref="ServerTestExtensions.RecordNotifications"/>
    internal RecordedNotifications RecordNotifications() => Server.RecordNotifications(Account.Session!);

    public static T Wait<T>(IFunctionFuture<T> answer)
    {
        Polling.WaitUntil(() => answer.IsDone, "The server didn't answer");
        return answer.Exception is { } error ? throw error : answer.Result;
    }

    public T SendRequest<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command)
    {
        if (!services.TryGetValue(typeof(SERVICE), out var executor))
            services[typeof(SERVICE)] = executor = SendRequest(new GetServiceExecutorCommand<ServiceExecutor<SERVICE>>());
        return Wait(((ServiceExecutor<SERVICE>)executor).Execute(command));
    }

    /// <summary>Runs a player command on the server and on the client's copy of the player's record.</summary>
    public T ExecuteCommand<T>(T command) where T : PlayerCommand
    {
        command.CommandTime = TimeService.CommandTime = DateTime.UtcNow;
        // Send the command before running it on the client's copy, because Execute may write results into the command.
        var sent = new PlayerExecuteCommand(command);
        SendRequest(sent);
        command.Execute(PlayerRecord);
        TimeService.CommandTime = default;
        return command;
    }

    /// <summary>Fights a battle and sends its inputs to the server, but not its result.</summary>
    /// <param name="spells">Spells to cast during the battle.</param>
    public BattlePlayer Fight(BattleTargetDetails details, BattleMode mode, params SpellEvent[] spells)
    {
        // The simulation uses only the defender's town, so the account of the defender doesn't matter.
        var match = new Match
        {
            Attacker = Account, Defender = Account, AttackerRecord = SavedRecord.Write(Account.Player), Town = SerializeUtils.GetByteArray(details.Player),
            Mode = mode, Seed = details.RngSeed, Start = details.StartTime, SearchTime = details.SearchedTime,
        };
        var battle = BattleSimulator.Fight(match, Account.Player.SelectedTeamIndex, (field, attacker) =>
        {
            var inputs = SimulatedAttack.CreateInputs(field, attacker);
            Array.ForEach(spells, inputs.Add);
            return inputs;
        });
        var queue = new ControlEventQueue();
        foreach (var input in battle.EventRecorder.Events<ControlEvent>())
            queue.Push(input);
        SendRequest(new AddReplayStepCommand(queue));
        return battle;
    }

    public void Dispose() => connection.Close();

    private static UserCertification Create(GameServer server, string name)
        => Wait(new ServerServiceExecutor(new LocalConnection(server)).Execute(new CreateUserCommand(name)));
}
