/*
 * Compares serialized messages with fixed texts and bytes, so that an accidental change of a type
 * name, field name, field order or value format fails here. Each JSON example is written, read and
 * written again, and a raid stage is checked as a FlatBuffers record.
 */
using Google.FlatBuffers;
using Velmora.RaidBossEvent;
using static Tovari.TypedJsonTests;

namespace Tovari;

/// <summary>
/// Checks the exact format of messages. The test server can't reveal a wrong format, because it uses the same classes as the game.
/// </summary>
public class WireExampleTests
{
    private static readonly DateTime Time = new(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc);

    /// <summary>
    /// Must stay below Time, since static fields are initialized in textual order and the examples
    /// would otherwise contain the default date. The theory receives only the names and looks up
    /// the messages here.
    /// </summary>
    private static readonly Dictionary<string, (object Message, string Text)> Examples = new()
    {
        ["Player's command"] = (
            new PlayerExecuteCommand(new BuildCommand { CommandTime = Time, Position = 1234, MapType = MapType.Cannon, SubId = 1, Level = 2, AlertId = 3 })
            {
                // The command time below is a second later than the inner one, so the text shows
                // that T holds the outer time.
                ServiceId = 77,
                CommandTime = Time.AddSeconds(1),
            },
            """
            {"$type":"PlayerExecuteCommand, Appcore","playerCommand":{"$type":"BuildCommand, Appcore","<CommandTime":"2020-01-02T03:04:05Z",
            "<Position":1234,"<MapType":"Cannon","<SubId":1,"<Level":2,"<AlertId":3},"S":77,"T":"2020-01-02T03:04:06Z"}
            """),
        ["Inputs of a battle"] = (
            new AddReplayStepCommand(CreateQueue(new GeneralAbilityEvent(101, 10102, 120), new GeneralAbilityEvent(101, 10101, 150))) { ServiceId = 78, CommandTime = Time },
            """
            {"$type":"AddReplayStepCommand, Appcore","e":{"$type":"ControlEventQueue, Appcore","f":[120,30],"t":[6,6],"1":[],"2":[101,0],"3":[10102,-1]},
            "S":78,"T":"2020-01-02T03:04:05Z"}
            """),
        ["Ability of a general"] = (
            new EquipGeneralAbilityCommand(101, 10102, -1) { CommandTime = Time },
            """{"$type":"EquipGeneralAbilityCommand, Appcore","generalId":101,"abilityId":10102,"slot":-1,"<CommandTime":"2020-01-02T03:04:05Z"}"""),
        ["Season"] = (
            new EventSeason { Term = new DateTerm(Time, null) },
            """{"$type":"EventSeason, Appcore","<Term":{"$type":"DateTerm, Appcore","StartDate":"2020-01-02T03:04:05Z","EndDate":null}}"""),
        ["Raid"] = (
            new GetRaidBossEventMapCommand(5) { ServiceId = 1, CommandTime = Time },
            """{"$type":"Velmora.RaidBossEvent.GetRaidBossEventMapCommand, Appcore","mapId":5,"S":1,"T":"2020-01-02T03:04:05Z"}"""),
        ["Answer of a raid"] = (
            new GetRaidBossEventMapCommand.Result(),
            """{"$type":"Velmora.RaidBossEvent.GetRaidBossEventMapCommand+Result, Appcore","<EventMap":null}"""),
    };

    public static TheoryData<string> Names => [.. Examples.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Messages_are_serialized_to_their_exact_text_and_back(string name)
    {
        var (message, text) = Examples[name];
        // The raw strings are wrapped for reading, but the format has no line breaks.
        text = text.ReplaceLineEndings("");

        Assert.Equal(text, Write(message));
        // Writing the copy again compares its whole serialized content, without the messages
        // having to define equality.
        var copy = Read(text);
        Assert.IsType(message.GetType(), copy);
        Assert.Equal(text, Write(copy));
    }

    [Fact]
    public void A_raid_stage_is_serialized_as_a_record_with_its_identifier()
    {
        var record = new RaidBossEventStage { EventId = 3, OwnerMapId = 4, Id = 5 }.SerializeRoot().AsSpan().ToArray();

        // A FlatBuffers record starts with a four-byte offset to its root table, followed by the
        // four-character identifier.
        Assert.Equal("RESD"u8, record.AsSpan(4, 4));
        var copy = new RaidBossEventStage();
        copy.Deserialize(Table.GetRootAsCardType<RaidBossEventStageData>(new ByteBuffer(record)));
        Assert.Equal((3, 4L, 5), (copy.EventId, copy.OwnerMapId, copy.Id));
    }

    private static ControlEventQueue CreateQueue(params ControlEvent[] events)
    {
        // The order of the events matters, because the expected text stores differences: the last
        // arguments 120 and 150 become 120 and 30, and 10102 and 10101 become 10102 and -1.
        var queue = new ControlEventQueue();
        Array.ForEach(events, queue.Push);
        return queue;
    }
}
