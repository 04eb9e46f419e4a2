using Tovari.Battles;

namespace Tovari.Month;

/// <summary>
/// Simulates one player's month with the game's own rules. He collects resources, claims quest rewards, improves cards and generals, and builds. He
/// fights when nothing else is possible.
/// </summary>
public partial class SimulatedMonth
{
    public const int DAYS = 30;

    // Time that the simulated player needs for most of his actions. If no action is possible, he waits.
    private const int COLLECT_SECONDS = 15;
    private const int START_CONSTRUCTION_SECONDS = 12;
    private const int CLAIM_SECONDS = 6;
    private const int IMPROVE_SECONDS = 12;
    private const int WAIT_SECONDS = 30;

    /// <summary>Number of months that are simulated to find out whether a fault was only bad luck.</summary>
    private const int MONTHS_TO_COMPARE = 5;

    private static readonly DateTime firstDay = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    private readonly PlaySchedule schedule;
    private readonly int days;
    private readonly int randomSeed;
    private readonly Clock clock = new() { UtcNow = firstDay };
    private readonly Player player;
    private DateTime lastCollected;
    private DateTime sessionEnd;

    private SimulatedMonth(PlaySchedule schedule, int days, int randomSeed)
    {
        (this.schedule, this.days, this.randomSeed) = (schedule, days, randomSeed);
        Report = new MonthReport(schedule.Name);
        TimeService.Clock = clock;
        RandomUtils.RandomNonSync.SetSeed(randomSeed + 1);
        clock.UtcNow = firstDay.AddHours(schedule.GetSessions(0)[0].Hour);
        player = CreateNewPlayer();
        Player.Instance = player;
    }

    private MonthReport Report { get; }

    private Field Field => player.Field;

    private UserResources Wallet => player.Resources;

    /// <summary>Simulates one month for each schedule, in parallel.</summary>
    public static List<MonthReport> PlayAll(IReadOnlyList<PlaySchedule> schedules, int days = DAYS, int randomSeed = 0) =>
        PlayAll(schedules.Select(schedule => (schedule, randomSeed)), days);

    /// <summary>
    /// Returns the report's faults that appear in most of several simulated months. One month isn't enough: a single lost battle changes everything
    /// after it, so a fault can appear by chance.
    /// </summary>
    public static List<string> FindFaults(PlaySchedule schedule, MonthReport report, int days = DAYS, int randomSeed = 0)
    {
        var faults = report.FindFaults();
        if (faults.Count == 0)
            return faults;
        var others = PlayAll(Enumerable.Range(randomSeed + 1, MONTHS_TO_COMPARE - 1).Select(other => (schedule, other)), days).ConvertAll(static other => other.FindFaults());
        return faults.FindAll(fault => 1 + others.Count(other => other.Exists(found => RemoveNumbers(found) == RemoveNumbers(fault))) > MONTHS_TO_COMPARE / 2);
    }

    /// <summary>Measures the progress of one evening by attacking a stage before and after it.</summary>
    public static (AttackResult Before, AttackResult After) MeasureEvening(int stage, int day)
    {
        var plan = Plan.ReadForStage(stage) ?? throw new InvalidDataException($"There is no plan for stage {stage}");
        SessionState.Use(null);
        var month = new SimulatedMonth(PlaySchedule.All[^1], day, 0);
        month.Play();
        var before = month.MeasureAttack(stage, plan);
        month.PlayDay(day);
        return (before, month.MeasureAttack(stage, plan));
    }

    private static List<MonthReport> PlayAll(IEnumerable<(PlaySchedule Schedule, int RandomSeed)> months, int days)
    {
        var played = months.ToList();
        var reports = new MonthReport[played.Count];
        var threads = played.Select((month, i) => new Thread(() => reports[i] = Play(month.Schedule, days, month.RandomSeed))).ToList();
        threads.ForEach(static thread => thread.Start());
        threads.ForEach(static thread => thread.Join());
        return [.. reports];
    }

    /// <summary>Removes the numbers, because the same fault in another session or with another percentage counts as equal.</summary>
    private static string RemoveNumbers(string fault) => string.Concat(fault.Where(static letter => !char.IsDigit(letter)));

    /// <summary>Simulates one month, with a player and a clock that only the current thread uses.</summary>
    private static MonthReport Play(PlaySchedule schedule, int days, int randomSeed)
    {
        SessionState.Use(null);
        var month = new SimulatedMonth(schedule, days, randomSeed);
        month.Play();
        return month.Report;
    }

    private void Play()
    {
        for (var day = 0; day < days; day++)
            PlayDay(day);
    }

    private void PlayDay(int day)
    {
        // Before the first session, so that things available from the start don't count as new.
        if (day == 0)
            RecordNewThings();
        foreach (var (hour, minutes) in schedule.GetSessions(day))
        {
            clock.UtcNow = firstDay.AddDays(day).AddHours(hour);
            Report.BeginSession(day);
            Field.CreateObstacles(silent: false);
            sessionEnd = clock.UtcNow.AddMinutes(minutes);
            while (clock.UtcNow < sessionEnd)
            {
                if (DoNextAction())
                    continue;
                Report.AddCount("blocked: " + idleReason);
                SpendTime(WAIT_SECONDS, "nothing");
            }
            EndSession();
        }
    }

    /// <summary>Creates a new player who has finished the tutorial.</summary>
    private static Player CreateNewPlayer()
    {
        var player = new Player(1, "", fillField: true);
        player.InitializeCards(player.Id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, 10)]);
        player.TutorialData.CurrentStep = TutorialStep.END;
        player.TutorialData.GiveReward(player);
        player.Field.InitializeCommonContext(player, false, MapElementMasterType.Normal);
        return player;
    }

    private bool DoNextAction()
    {
        TrackResources("building", () =>
        {
            FinishConstructions();
            player.CashCompletedObstacles();
        });
        RecordNewThings();
        return CollectResources() || ClaimQuest() || ImproveCardsAndGenerals() || RemoveObstacle() || Build() || BoostMine() || CompleteInstantly() || Fight();
    }

    private void SpendTime(double seconds, string activity)
    {
        clock.UtcNow = clock.UtcNow.AddSeconds(seconds);
        Report.AddTime(seconds, activity);
        player.QuestData.UpdateWithCount(QuestConditionType.PlayTime, (int)seconds, []);
    }

    /// <summary>Runs an action and records how it changes the player's resources.</summary>
    private void TrackResources(string what, Action action)
    {
        var before = Wallet.GetSimpleDictionary();
        action();
        foreach (var (type, amount) in Wallet.GetSimpleDictionary())
        {
            if (type is ResourceType.Builders or ResourceType.Trophy)
                continue;
            var change = amount - before[type];
            if (change > 0)
                Report.AddGain(type, change, what);
            else
                Report.AddPayment(type, -change, what);
        }
    }

    /// <summary>Records things that have become available, such as buildings, cards and stages.</summary>
    private void RecordNewThings()
    {
        Report.AddNewThing($"castle {Field.GetCastleLevel() + 1}");
        foreach (var master in MapElement.GetPurchasableBuildingItems(MapElementMasterType.Normal, TimeService.UtcNow))
        {
            if (Field.GetBuildingLimit(MapElementExtensions.GetBaseId(master)) > 0 && MapElementExtensions.CanBeBuilt(master, Field))
                Report.AddNewThing("building " + BuildingName(master));
        }
        foreach (var id in player.GotCardTypeIdList)
        {
            var type = Master<CardType>.Get(id);
            Report.AddNewThing("card " + type.FirstCardType().NameShort);
            if (type.FirstCardType() != type)
                Report.AddNewThing($"form {type.Name}");
        }
        foreach (var area in player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true))
            Report.AddNewThing($"chapter {area.AreaId}");
        foreach (var area in player.StageResults.GetUnlockAreaListForSideStoryStage(SideStoryData.Instance, player.GotCardTypeIdList))
            player.StageResults.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList).ForEach(stage => Report.AddNewThing($"side {stage.id}"));
        foreach (var stage in GetNewStages())
            Report.AddNewThing($"stage {stage}");
        foreach (var chapter in LimitedStoryData.GetEnableChapteres(player))
            Report.AddNewThing($"limited {chapter.Id}");
        if (Field.GetAnyMapElement<MagicLaboratory>() is { } magic && magic.IsCreated())
        {
            foreach (var spell in Master<SpellType>.GetList().Where(spell => spell.Level == 1 && spell.CreatableLaboratoryLevel <= magic.Level))
                Report.AddNewThing($"spell {spell.SpellLogicType}");
        }
        foreach (var general in player.GetUnlockedGenerals())
            Report.AddNewThing("general " + general.Type.Name);
        if (Field.Castle!.IsReleasedFreeBattle)
            Report.AddNewThing("free battles");
    }

    private static string BuildingName(MapElementMaster master) => ((VKBuildingType)master.BuildingType).ToString();

    private bool CollectResources()
    {
        if (clock.UtcNow - lastCollected < TimeSpan.FromMinutes(10))
            return false;
        var producers = Field.MapElements.OfType<ResourceProduceBuilding>().Where(static building => building.IsCompleted()).ToList();
        foreach (var building in producers.Where(static building => building.StoredResource.IsMax()))
        {
            var missed = (clock.UtcNow - lastCollected).TotalHours * building.ResourcePerHour - building.StoreLimit;
            if (lastCollected != default && missed > 0)
                Report.AddLoss(building.ResType, (int)missed, "full building");
        }
        // Gold and wheat stay in the buildings if collecting them would leave too little room in the storages for the loot of the next battles.
        TrackResources("building", () => producers.FindAll(HasRoomAfterCollecting).ForEach(static building => building.RetrieveResource()));
        lastCollected = clock.UtcNow;
        SpendTime(COLLECT_SECONDS, "collecting");
        return true;
    }

    /// <summary>Returns whether at least a third of the storage would stay free for loot after collecting. Always true for milk.</summary>
    private bool HasRoomAfterCollecting(ResourceProduceBuilding building) => building.ResType == ResourceType.Milk
        || Wallet.GetResourceByType(building.ResType)! is var store && store.MaxAmount - store.Amount - building.StoredResource.Amount >= store.MaxAmount / 3;

    private bool ClaimQuest()
    {
        var quest = player.QuestData.Quests.FirstOrDefault(quest => !quest.GotReward && quest.IsCompleted(player.QuestData) && IsForSinglePlayer(quest) && HasRoomForReward(quest));
        if (quest == null)
            return false;
        TrackResources("quest", () => quest.ClaimReward(player, needsRoom: true).Give(player, ResourceChangeReason.UNKNOWN));
        player.QuestData.ForceFullRefresh();
        Report.AddCount("quests");
        if (Master<QuestMaster>.Get(quest.Id).CycleDurationTicks == 0)
            Report.AddCount(MonthReport.UNIQUE_QUEST);
        SpendTime(CLAIM_SECONDS, "quests");
        return true;
    }

    /// <summary>Returns false for quests about friends, tweets and other features that the simulated player doesn't use.</summary>
    private static bool IsForSinglePlayer(Quest quest) => !quest.Conditions.Any(static condition => condition.HasMaster && condition.Destination
        is QuestConditionDestination.Exploration or QuestConditionDestination.ReinforcementCastle or QuestConditionDestination.TerritoryBattle
            or QuestConditionDestination.Friend or QuestConditionDestination.Tweet);

    private bool HasRoomForReward(Quest quest)
    {
        if (quest.Reward is DailyQuestResourceRewardDefinition daily)
            daily.CurrentCastleLevel = Field.GetCastleLevel();
        return quest.Reward.CreateItemSet(RandomUtils.RandomNonSync).CanAddAll(player);
    }

    private void EndSession()
    {
        FinishConstructions();
        var busy = Field.MapElements.Where(static element => element.AllocatedBuilders > 0).ToList();
        var evolving = Field.MapElements.OfType<EvolutionLaboratory>().Count(static laboratory => laboratory.IsExecuteEvolution);
        var session = Report.CurrentSession;
        session.CastleLevel = Field.GetCastleLevel() + 1;
        session.TeamStrength = TeamStrength;
        // Hours of work at all constructions within the next twelve hours.
        var hours = busy.Sum(static element => Math.Min(12, element.GetRemainingBuildTime().TotalHours));
        session.Builders = $"{Wallet.Builders.MaxAmount}, {hours / 12 / Wallet.Builders.MaxAmount:P0}";
        session.GeneralLevels = string.Join('/', player.GetUnlockedGenerals().Select(static general => general.Level));
        session.FullStorages.UnionWith(UserResources.STORAGE_RESOURCE_TYPES.Where(type => Wallet.GetResourceByType(type)!.IsMax()));
        var ahead = new List<string>();
        if (busy.Count > 0)
            ahead.Add($"{busy.Count} constructions for {busy.Max(static element => element.GetRemainingBuildTime()).TotalHours:F1} h");
        if (evolving > 0)
            ahead.Add($"{evolving} evolving");
        if (GetNewStages().FirstOrDefault() is > 0 and var stage)
            ahead.Add($"stage {stage}");
        session.ReasonsToReturn = string.Join(", ", ahead);
    }

    private sealed class Clock : TimeService.IClock
    {
        private DateTime utcNow;

        public DateTime UtcNow
        {
            get => utcNow;
            set => TimeService.CommandTime = utcNow = value;
        }
    }
}
