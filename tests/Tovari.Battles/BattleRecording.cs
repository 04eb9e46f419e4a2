/*
 * Holds the seed, general, field, team and inputs of a battle, from which it can be run, saved or
 * turned into a replay. Create chooses the source by the options, Read loads a file saved by
 * Write, and ReadField, ReadTeam and ReadInputs deserialize the data on each call. Only the inputs
 * can change later: ReplaceInputs must be called before Write or ToReplay if inputs made during
 * the battle are to be kept.
 */
using System.Runtime.Serialization;

namespace Tovari.Battles;

/// <summary>Everything that determines a battle. The data stays serialized, so that each battle gets its own objects.</summary>
public class BattleRecording
{
    /// <summary>The general that every player has from the beginning.</summary>
    public const int FIRST_GENERAL_ID = 101;

    private const string FREE_BATTLES_FOLDER = "FreeBattles/";

    private readonly byte[] field;
    private readonly byte[] team;
    private byte[] inputs;

    /// <summary>
    /// Serializes at once, so later changes to the passed objects don't affect the recording.
    /// </summary>
    public BattleRecording(int seed, int generalId, Field field, List<Card> team, EventRecorder inputs)
        : this(seed, generalId, SerializeUtils.GetByteArray(field), SerializeUtils.GetByteArray(team), SerializeUtils.GetByteArray(inputs))
    {
    }

    private BattleRecording(int seed, int generalId, byte[] field, byte[] team, byte[] inputs) =>
        (Seed, GeneralId, this.field, this.team, this.inputs) = (seed, generalId, field, team, inputs);

    public int Seed { get; }

    public int GeneralId { get; }

    /// <summary>Always 1 after <see cref="Read"/>, because files don't contain it.</summary>
    public int GeneralLevel { get; init; } = 1;

    public static BattleRecording Create(Options options)
    {
        // The order decides if several options are set: a random battle ignores the plan, and a
        // plan ignores the team, base and input file.
        if (options.RandomBattleSeed is { } seed)
            return RandomBattle.Create(seed, options.HasConstructionWork);
        if (options.PlanFile != null)
        {
            // The stage comes from the file name: 100101.plan gives 100101. A name that isn't a
            // number is rejected before the plan is read.
            var stage = int.TryParse(Path.GetFileNameWithoutExtension(options.PlanFile), out var id) ? id : throw new InvalidDataException(options.PlanFile + " must be named after the ID of a stage, such as 100101.plan");
            return PlannedBattle.Record(Story.GetStage(stage), Plan.Read(options.PlanFile), options.Seed);
        }
        var team = options.Team.Split(',').Select(CreateCard).ToList();
        var field = CreateBase(options.Base);
        var script = options.InputFile == null ? InputScript.CreateAttackInputs(field, team) : InputScript.Read(options.InputFile, field, team);
        return new(options.Seed, FIRST_GENERAL_ID, field, team, script);
    }

    /// <summary>Creates a battle whose only inputs place the headquarters and start the assault.</summary>
    /// <param name="name">The ID of a stage, or another base as described in <see cref="Options.Help"/>.</param>
    public static BattleRecording Create(string name, List<Card> team, (int X, int Y) camp, int seed, int generalId = FIRST_GENERAL_ID, int generalLevel = 1)
    {
        var field = CreateBase(name);
        return new(seed, generalId, field, team, InputScript.CreateAssaultStart(field, camp)) { GeneralLevel = generalLevel };
    }

    public static BattleRecording Read(string file)
    {
        try
        {
            // Five lines are expected, in the order in which Write puts them. With another number,
            // the pattern fails and the exception below is thrown.
            if (File.ReadAllLines(file) is [var seed, var general, var field, var team, var inputs])
            {
                var recording = new BattleRecording(int.Parse(seed), int.Parse(general), Convert.FromBase64String(field), Convert.FromBase64String(team), Convert.FromBase64String(inputs));
                // Deserializes everything once and discards the objects, so that damaged data is
                // found here and not during a later use.
                _ = (recording.ReadField(), recording.ReadTeam(), recording.ReadInputs());
                return recording;
            }
        }
        catch (Exception error) when (IsReadError(error))
        {
            // The file is damaged or isn't a recording.
        }
        throw new InvalidDataException(file + " isn't a recording of a battle");
    }

    public void Write(string file) =>
        File.WriteAllLines(file, [Seed.ToString(), GeneralId.ToString(), Convert.ToBase64String(field), Convert.ToBase64String(team), Convert.ToBase64String(inputs)]);

    public Field ReadField() => SerializeUtils.GetObject<Field>(field)!;

    public List<Card> ReadTeam() => SerializeUtils.GetObject<List<Card>>(team)!;

    public EventRecorder ReadInputs() => SerializeUtils.GetObject<EventRecorder>(inputs)!;

    /// <summary>Replaces the inputs with those of the finished battle, which include inputs made during it.</summary>
    public void ReplaceInputs(EventRecorder recordedInputs) => inputs = SerializeUtils.GetByteArray(recordedInputs);

    /// <summary>Returns the battle as a replay that the game can show.</summary>
    public Replay ToReplay()
    {
        var attacker = HeadlessBattle.CreateAttacker(this);
        // The fixed date keeps the replay independent of the time at which it is made.
        var replay = new Replay(ReadInputs(), 0, Seed, DateTime.UnixEpoch);
        replay.SetPlayers(attacker, new Player { Id = HeadlessBattle.DEFENDER_ID, Field = ReadField(), Resources = new UserResources(HeadlessBattle.DEFENDER_ID) });
        return replay;
    }

    private static Card CreateCard(string text, int index)
    {
        var parts = text.Split(':');
        var level = 1;
        // 9200101:10 gives level 10, and 9200101 alone keeps level 1, because the second part is
        // parsed only if there is one. Further parts are ignored.
        if (!int.TryParse(parts[0], out var id) || Master<CardType>.GetOrDefault(id) is not { } type || parts.Length > 1 && !int.TryParse(parts[1], out level))
            throw new InvalidDataException($"{text} must be the ID of a card, or an ID and a level such as 9200101:10. --cards lists all cards");
        var card = new Card(HeadlessBattle.ATTACKER_ID, type, 0, 0, [], index + 1);
        // Levels up to 1, including 0 and negative ones, leave the card as created.
        if (level > 1)
            card.AddExp(card.GetNeedExpByLevel(level), ResourceChangeReason.UNKNOWN);
        return card;
    }

    /// <summary>
    /// The exception of the File methods for a missing file isn't among these, so it reaches the
    /// caller unchanged.
    /// </summary>
    private static bool IsReadError(Exception error) => error
        is FormatException or OverflowException or KeyNotFoundException or EndOfStreamException or InvalidDataException or SerializationException;

    /// <param name="name">A value of the option "--base", see <see cref="Options.Help"/>.</param>
    public static Field CreateBase(string name)
    {
        if (name == "new")
            return Field.CreateInitialField(HeadlessBattle.DEFENDER_ID);
        if (name == "full")
            return Field.CreateFullSize(HeadlessBattle.DEFENDER_ID);
        try
        {
            // A number is a stage, the prefix FreeBattles/ selects game content under Masters/,
            // and other names are paths on disk. A file named 12 must therefore be given with its
            // folder, such as ./12.
            var bytes = int.TryParse(name, out var stage) ? GameContent.GetBytes(AllStoryData.StageIdToFilename(stage))
                : name.StartsWith(FREE_BATTLES_FOLDER, StringComparison.Ordinal) ? GameContent.GetBytes("Masters/" + name) : File.ReadAllBytes(name);
            // The data can be a field or a player who owns one. Other data, or a player without a
            // field, gives null and leads to the exception below.
            if ((SerializeUtils.GetObjectInternal(bytes) switch { Field field => field, Player player => player.Field, _ => null }) is { } found)
                return found;
        }
        catch (Exception error) when (IsReadError(error))
        {
            // The stage doesn't exist, or the file contains other data.
        }
        throw new InvalidDataException($"{name} isn't a base. --help lists the possible values");
    }
}
