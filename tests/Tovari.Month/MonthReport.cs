namespace Tovari.Month;

/// <summary>Records what a simulated player gains, spends, loses and unlocks in each session and in each hour of play.</summary>
public class MonthReport(string name)
{
    /// <summary>Prefix of the counters for constructions that cost more than 90 % of a full storage.</summary>
    public const string HIGH_PRICE_PREFIX = "more than 90 % of a full storage is needed for ";

    /// <summary>Name of the counter for quests that can only be completed once, unlike daily and weekly ones.</summary>
    public const string UNIQUE_QUEST = "one-time quest";

    public const string FREE_BATTLE = "free battle";

    /// <summary>
    /// Name of the counter for free battles won with all stars. <see cref="SimulatedMonth"/> creates the same name from the activity and the stars.
    /// </summary>
    public const string FULL_VICTORY = "free battles: 3 stars";

    /// <summary>
    /// Minimum number of free battles per week for <see cref="IsTooEasy"/> to return true. If there are fewer, winning them all can be luck.
    /// </summary>
    private const int MIN_WEEKLY_BATTLES = 10;

    /// <summary>Period in which at least one <see cref="UNIQUE_QUEST"/> must be completed.</summary>
    private const int DAYS_FOR_UNIQUE_QUEST = 14;

    private const int SECONDS_PER_HOUR = 3600;

    /// <summary><see cref="GetLostPercentage"/> returns 0 for smaller losses.</summary>
    private const int MIN_REPORTED_LOSS = 500;

    private static readonly int[] shownDays = [1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60];

    private static readonly ResourceType[] resourceTypesNeededWeekly = [.. UserResources.STORAGE_RESOURCE_TYPES, ResourceType.Gems, ResourceType.GeneralResource];

    private readonly HashSet<string> knownThings = [];
    private readonly SortedDictionary<int, Record> recordsByHour = [];

    public string Name => name;

    public double HoursPlayed => SecondsPlayed / SECONDS_PER_HOUR;

    public List<Session> Sessions { get; } = [];

    public Session CurrentSession => Sessions[^1];

    private double SecondsPlayed { get; set; }

    public void BeginSession(int day) => Sessions.Add(new Session(day));

    public void AddTime(double seconds, string activity)
    {
        SecondsPlayed += seconds;
        UpdateRecords(record => Add(record.SecondsByActivity, activity, seconds));
    }

    public void AddGain(ResourceType type, int amount, string source) => UpdateRecords(record => Add(record.Gains, (type, source), amount));

    public void AddPayment(ResourceType type, int amount, string use) => UpdateRecords(record => Add(record.Payments, (type, use), amount));

    public void AddLoss(ResourceType type, int amount, string source) => UpdateRecords(record => Add(record.Losses, (type, source), amount));

    public void AddCount(string what, int count = 1) => UpdateRecords(record => Add(record.Counts, what, count));

    /// <summary>
    /// Records something that is available or done for the first time, such as a building, a stage or an evolution. Everything that exists before
    /// the first session is ignored.
    /// </summary>
    public void AddNewThing(string what)
    {
        if (knownThings.Add(what) && Sessions.Count > 0)
            UpdateRecords(record => record.NewThings[what] = SecondsPlayed);
    }

    /// <summary>Prints the progress on selected days. Battles, gold and idle time are those of the last three days.</summary>
    public void PrintDays(TextWriter writer)
    {
        writer.WriteLine($"{name}: day | castle level | builders, their busy time in the next 12 hours | strength of the team | free battles, those won with all stars | evolutions | levels of the generals | gems so far | gold per day | share of looted gold lost to full storages | share of time with nothing to do");
        foreach (var day in shownDays.Where(day => day <= Sessions[^1].Day + 1))
        {
            var all = Sessions.FindAll(session => session.Day < day);
            var last = all.FindAll(session => session.Day >= day - 3);
            writer.WriteLine(string.Join(" | ", day, all[^1].CastleLevel, all[^1].Builders, all[^1].TeamStrength, DescribeFreeBattles(last), all.Sum(static session => session.Counts.GetValueOrDefault("evolved")),
                all[^1].GeneralLevels, SumGains(all, ResourceType.Gems), SumGains(last, ResourceType.Gold) / Math.Min(day, 3), $"{GetLostPercentage(last, ResourceType.Gold)} %",
                $"{last.Sum(static session => session.SecondsByActivity.GetValueOrDefault("nothing")) / last.Sum(static session => session.SecondsByActivity.Values.Sum()):P0}"));
        }
    }

    public void PrintSessions(TextWriter writer)
    {
        foreach (var (index, session) in Sessions.Index())
            writer.WriteLine($"{name}, session {index + 1} on day {session.Day + 1} | new: {string.Join(", ", session.NewThings.Keys)} | reasons to return: {session.ReasonsToReturn}");
    }

    public void PrintHours(TextWriter writer)
    {
        foreach (var (hour, record) in recordsByHour)
        {
            writer.WriteLine($"{name}, hour {hour + 1}: {Join(record.SecondsByActivity.Select(static time => $"{time.Key} {time.Value / 60:F0} min"))}");
            writer.WriteLine("  gained " + Join(record.Gains.Select(static gain => $"{gain.Key.Type} {gain.Value} ({gain.Key.Source})")));
            writer.WriteLine("  spent " + Join(record.Payments.Select(static payment => $"{payment.Key.Type} {payment.Value} ({payment.Key.Use})")));
            writer.WriteLine("  lost " + Join(record.Losses.Select(static loss => $"{loss.Key.Type} {loss.Value} ({loss.Key.Source})")));
            writer.WriteLine("  did " + Join(record.Counts.Select(static count => $"{count.Key} {count.Value}")));
            writer.WriteLine("  opened " + Join(record.NewThings.Keys));
        }
    }

    /// <summary>Returns messages about the requirements of a good month that aren't met.</summary>
    public List<string> FindFaults()
    {
        var faults = new List<string>();
        faults.AddRange(Sessions.Take(10).Index().Where(static entry => entry.Item.NewThings.Count == 0)
            .Select(static entry => $"session {entry.Index + 1} offers nothing new"));
        if (Sessions.Count(static session => session.ReasonsToReturn.Length == 0) is > 0 and var bare)
            faults.Add($"{bare} sessions end without a running construction, an evolution or a new stage");
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            faults.AddRange(Sessions.GroupBy(static session => session.Day / 7).Where(week => GetLostPercentage([.. week], type) > 10)
                .Select(week => $"the storages have no room for {GetLostPercentage([.. week], type)} % of the {type} from the battles of week {week.Key + 1}"));
            if (Sessions.Count(session => session.FullStorages.Contains(type)) * 100 / Sessions.Count is > 30 and var full)
                faults.Add($"{type} storages are full at the end of {full} % of the sessions");
        }
        var idle = Sessions.Sum(static session => session.SecondsByActivity.GetValueOrDefault("nothing")) / SecondsPlayed;
        if (idle > 0.1)
            faults.Add($"for {idle:P0} of the time there is nothing to do");
        foreach (var what in (string[])["evolution", "generals", "combining", "abilities"])
            CheckGrowth(what, faults);
        CheckFirstHour(faults);
        foreach (var type in resourceTypesNeededWeekly)
        {
            var weeks = Sessions.GroupBy(static session => session.Day / 7).Where(static week => week.Count() > 4);
            faults.AddRange(weeks.Where(week => SumGains([.. week], type) == 0).Select(week => $"the player earns no {type} in week {week.Key + 1}"));
            faults.AddRange(weeks.Where(week => !week.Any(session => session.Payments.Any(payment => payment.Key.Type == type)))
                .Select(week => $"the player spends no {type} in week {week.Key + 1}"));
        }
        faults.AddRange(Sessions.GroupBy(static session => session.Day / 7).Where(static week => IsTooEasy([.. week]))
            .Select(static week => $"every free battle of week {week.Key + 1} is won with all stars"));
        for (var day = 0; day + DAYS_FOR_UNIQUE_QUEST <= Sessions[^1].Day + 1; day += DAYS_FOR_UNIQUE_QUEST)
        {
            if (!Sessions.Exists(session => session.Day / DAYS_FOR_UNIQUE_QUEST == day / DAYS_FOR_UNIQUE_QUEST && session.Counts.ContainsKey(UNIQUE_QUEST)))
                faults.Add($"from day {day + 1} to {day + DAYS_FOR_UNIQUE_QUEST} the player completes only daily and weekly quests");
        }
        var gems = SumGains(Sessions.FindAll(static session => session.Day > 0), ResourceType.Gems) / Math.Max(1, Sessions[^1].Day);
        if (gems < 10)
            faults.Add($"the player earns only {gems} gems a day after the first day");
        return faults;
    }

    /// <summary>Returns whether a week had enough free battles to judge them, and all were won with all stars.</summary>
    private static bool IsTooEasy(List<Session> week) => week.Sum(static session => session.Counts.GetValueOrDefault(FREE_BATTLE)) is >= MIN_WEEKLY_BATTLES and var battles
        && week.Sum(static session => session.Counts.GetValueOrDefault(FULL_VICTORY)) == battles;

    /// <summary>Adds faults if this kind of progress begins too late or occurs in too few weeks.</summary>
    private void CheckGrowth(string what, List<string> faults)
    {
        var start = Sessions.SelectMany(static session => session.NewThings).Where(entry => entry.Key == "first " + what)
            .Select(static entry => entry.Value).DefaultIfEmpty(double.PositiveInfinity).First();
        if (start > 2 * SECONDS_PER_HOUR)
            faults.Add($"no progress with {what} in the first {start / SECONDS_PER_HOUR:F1} hours of play");
        var weeks = Sessions.Where(session => session.Counts.ContainsKey(what)).Select(static session => session.Day / 7).Distinct().Count();
        if (weeks < (Sessions[^1].Day + 1) / 7)
            faults.Add($"progress with {what} in only {weeks} weeks");
    }

    /// <summary>Checks the first hour more strictly, because it gives new players their first impression.</summary>
    private void CheckFirstHour(List<string> faults)
    {
        var hour = recordsByHour[0];
        if (hour.SecondsByActivity.GetValueOrDefault("nothing") > 0)
            faults.Add($"for {hour.SecondsByActivity["nothing"] / 60:F0} minutes of the first hour there is nothing to do");
        faults.AddRange(hour.Losses.Where(static loss => loss.Value > 0 && loss.Key.Source == "battle").Select(static loss => $"{loss.Value} {loss.Key.Type} are lost in the first hour, because the storage is full"));
        faults.AddRange(hour.Counts.Keys.Where(static count => count.StartsWith(HIGH_PRICE_PREFIX, StringComparison.Ordinal)));
    }

    /// <summary>Changes the records of the current session and of the current hour.</summary>
    private void UpdateRecords(Action<Record> write)
    {
        var hour = (int)(SecondsPlayed / SECONDS_PER_HOUR);
        if (!recordsByHour.TryGetValue(hour, out var record))
            recordsByHour[hour] = record = new Record();
        write(record);
        write(CurrentSession);
    }

    private static string DescribeFreeBattles(List<Session> sessions) =>
        $"{sessions.Sum(static session => session.Counts.GetValueOrDefault(FREE_BATTLE))}, {sessions.Sum(static session => session.Counts.GetValueOrDefault(FULL_VICTORY))}";

    private static int SumGains(List<Session> sessions, ResourceType type) =>
        sessions.Sum(session => session.Gains.Where(gain => gain.Key.Type == type).Sum(static gain => gain.Value));

    /// <summary>Returns the share of the loot that the storages had no room for, in percent; 0 for small losses.</summary>
    private static int GetLostPercentage(List<Session> sessions, ResourceType type)
    {
        var lost = sessions.Sum(session => session.Losses.GetValueOrDefault((type, "battle")));
        var won = sessions.Sum(session => session.Gains.GetValueOrDefault((type, "battle")));
        return lost < MIN_REPORTED_LOSS ? 0 : (int)(lost * 100L / (lost + won));
    }

    private static string Join(IEnumerable<string> parts) => string.Join(", ", parts);

    private static void Add<T>(Dictionary<T, int> counts, T key, int value) where T : notnull
    {
        if (value != 0)
            counts[key] = counts.GetValueOrDefault(key) + value;
    }

    private static void Add(Dictionary<string, double> times, string key, double value) => times[key] = times.GetValueOrDefault(key) + value;

    public class Record
    {
        public Dictionary<string, double> SecondsByActivity { get; } = [];

        public Dictionary<(ResourceType Type, string Source), int> Gains { get; } = [];

        public Dictionary<(ResourceType Type, string Use), int> Payments { get; } = [];

        /// <summary>Resources that the player didn't get because a storage or a building was full.</summary>
        public Dictionary<(ResourceType Type, string Source), int> Losses { get; } = [];

        /// <summary>Counters by name. Most count events, such as battles. Some add up amounts, such as the experience from battles.</summary>
        public Dictionary<string, int> Counts { get; } = [];

        /// <summary>New things, with the total time played until then in seconds.</summary>
        public Dictionary<string, double> NewThings { get; } = [];
    }

    /// <summary>One session. Days are counted from 0.</summary>
    public class Session(int day) : Record
    {
        public int Day { get; } = day;

        /// <summary>The level that players see, counted from 1.</summary>
        public int CastleLevel { get; set; }

        /// <summary>Number of builders, and the share of the next twelve hours in which they are busy.</summary>
        public string Builders { get; set; } = "";

        /// <summary>Strength of the team, which is the sum of its units' strengths.</summary>
        public int TeamStrength { get; set; }

        public string GeneralLevels { get; set; } = "";

        /// <summary>Resources whose storage was full at the end of the session.</summary>
        public HashSet<ResourceType> FullStorages { get; } = [];

        /// <summary>Reasons to return: running constructions and evolutions, and the next stage.</summary>
        public string ReasonsToReturn { get; set; } = "";
    }
}
