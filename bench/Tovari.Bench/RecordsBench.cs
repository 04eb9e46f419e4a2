/*
 * Converts one generated player to a FlatBuffers record and back, and does the same with JSON. The
 * record and the JSON text that the reading rounds use are made once beforehand, so reading times
 * don't include writing. Both formats start from the same Owner object and end in a complete new
 * one, which keeps the work comparable.
 */
using Google.FlatBuffers;
using Newtonsoft.Json;

namespace Tovari.Bench;

/// <summary>Measures writing and reading a player with 300 cards and 400 map elements as a FlatBuffers record. Compared with JSON.</summary>
public sealed class RecordsBench : IBench
{
    /// <summary>
    /// Fields that aren't set here keep their defaults. JSON spells them out, whereas FlatBuffers
    /// normally omits values that equal the default in the schema.
    /// </summary>
    private readonly Owner owner = new()
    {
        Name = "トヴァリ",
        Cards = [.. Enumerable.Range(1, 300).Select(i => new OwnedCard { Id = i, OwnerId = 77, Exp = i * 900, CardTypeId = 101 + i })],
        Elements = [.. Enumerable.Range(1, 400).Select(i => new Element { ObjectId = i, MapPosition = i * 17, FieldSequenceId = i, TypeId = i << 8 })],
    };

    public void Run(TextWriter output)
    {
        var record = Write(owner);
        var json = JsonConvert.SerializeObject(owner);
        Compare(output, "write player", () => Write(owner), () => JsonConvert.SerializeObject(owner));
        Compare(output, "read player ", () => Read(record), () => JsonConvert.DeserializeObject<Owner>(json));
    }

    /// <summary>
    /// Prints how many times as long JSON takes: 0.2 ms against 0.8 ms gives 4.0. Above 1, the
    /// record is faster.
    /// </summary>
    private static void Compare(TextWriter output, string what, Func<object?> record, Func<object?> json)
    {
        var ours = BenchTimer.MeasureBestMilliseconds(() => record());
        var theirs = BenchTimer.MeasureBestMilliseconds(() => json());
        output.WriteLine($"{what}: {ours:0.000} ms, as JSON {theirs:0.000} ms ({theirs / ours:0.0} times as long)");
    }

    /// <summary>
    /// Works from the inside out, because a FlatBuffers table can only refer to what is already in
    /// the buffer: cards and map elements first, then the field that holds the elements, and the
    /// player last.
    /// </summary>
    private static byte[] Write(Owner owner)
    {
        // Starts small, so each round also pays for growing the buffer, which copies what was
        // written so far.
        var builder = new FlatBufferBuilder(32);
        var cards = Array.ConvertAll(owner.Cards, card => CardData.CreateCardData(
            builder, card.Id, card.OwnerId, card.Exp, card.CardTypeId, card.LimitBreakCount, card.IsLock));
        var elements = Array.ConvertAll(owner.Elements, element => MapElementData.CreateMapElementData(
            builder,
            element.ObjectId,
            element.AllocatedBuilders,
            element.BuildingState,
            element.BuildStartTime,
            element.BuildStartTimeForKPI,
            element.MapPosition,
            element.FieldSequenceId,
            element.TypeId,
            isEndUpgrade: element.IsEndUpgrade,
            buildAlertId: element.BuildAlertId));
        var field = FieldData.CreateFieldData(builder, 84, 84, FieldData.CreateMapElementsVector(builder, elements));
        var player = PlayerData.CreatePlayerData(
            builder, field: field, name: builder.CreateString(owner.Name), cards: PlayerData.CreateCardsVector(builder, cards));
        PlayerData.FinishPlayerDataBuffer(builder, player);
        // The builder fills its buffer from the end. This copies the used part into an array of
        // its own.
        return builder.SizedByteArray();
    }

    /// <summary>
    /// Wraps the record without parsing it. Values are decoded when a property is read, so the work
    /// happens in the constructors of OwnedCard and Element.
    /// </summary>
    private static Owner Read(byte[] record)
    {
        var player = PlayerData.GetRootAsPlayerData(new ByteBuffer(record));
        // Not null here, because Write puts a field into each record.
        var field = player.Field!;
        // One accessor of each kind is reused and pointed at one entry after another, which saves
        // an allocation per entry. This works because the constructors copy the values at once; a
        // stored accessor would show a later entry.
        var (card, element) = (new CardData(), new MapElementData());
        return new Owner
        {
            Name = player.Name,
            Cards = [.. Enumerable.Range(0, player.CardsLength).Select(i => new OwnedCard(player.GetCards(card, i)!))],
            Elements = [.. Enumerable.Range(0, field.MapElementsLength).Select(i => new Element(field.GetMapElements(element, i)!))],
        };
    }

    private sealed class Owner
    {
        public string? Name;
        public OwnedCard[] Cards = [];
        public Element[] Elements = [];
    }

    private sealed class OwnedCard
    {
        public long Id;
        public long OwnerId;
        public int Exp;
        public int CardTypeId;
        public int LimitBreakCount;
        public bool IsLock;

        /// <summary>
        /// Needed by the initializers above and by Json.NET, which would otherwise call the
        /// constructor below without any CardData.
        /// </summary>
        public OwnedCard()
        {
        }

        public OwnedCard(CardData data)
        {
            Id = data.Id;
            OwnerId = data.OwnerId;
            Exp = data.Exp;
            CardTypeId = data.CardTypeId;
            LimitBreakCount = data.LimitBreakCount;
            IsLock = data.IsLock;
        }
    }

    private sealed class Element
    {
        public int ObjectId;
        public int AllocatedBuilders;
        /// <summary>
        /// The generated elements don't set this, so they are all written as Normal.
        /// </summary>
        public BuildingState BuildingState = BuildingState.Normal;
        public long BuildStartTime;
        public long BuildStartTimeForKPI;
        public int MapPosition;
        public int FieldSequenceId;
        public int TypeId;
        public bool IsEndUpgrade;
        public int BuildAlertId;

        public Element()
        {
        }

        /// <summary>
        /// Reads each field, so that no value is left undecoded in the comparison with JSON.
        /// </summary>
        public Element(MapElementData data)
        {
            ObjectId = data.ObjectId;
            AllocatedBuilders = data.AllocatedBuilders;
            BuildingState = data.BuildingState;
            BuildStartTime = data.BuildStartTime;
            BuildStartTimeForKPI = data.BuildStartTimeForKPI;
            MapPosition = data.MapPosition;
            FieldSequenceId = data.FieldSequenceId;
            TypeId = data.TypeId;
            IsEndUpgrade = data.IsEndUpgrade;
            BuildAlertId = data.BuildAlertId;
        }
    }
}
