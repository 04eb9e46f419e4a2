/*
 * Tests the JSON format for typed objects: which members are written under which keys, how they
 * are read back, and which type names are accepted. The nested classes are samples, each built for
 * particular rules, and the static constructor registers those that messages may contain with the
 * shared binder. Write and Read convert between JSON text and the length-prefixed bytes of
 * SerializeUtils, so the tests can state plain JSON. Where Read yields only loosely typed data,
 * TryCleanup converts it to the type the test expects.
 */
using System.Runtime.Serialization;
using System.Text;
using Newtonsoft.Json;

namespace Tovari;

public class TypedJsonTests
{
    [WireType]
    public class Command
    {
        [JsonProperty("S")]
        protected readonly long serviceId = 7;

        public DateTime CommandTime { get; protected set; }
    }

    public class BuildOrder : Command
    {
        /// <summary>
        /// The event, Cache and Counter must all be absent from the JSON: the first as an event,
        /// the others because of their attributes.
        /// </summary>
        public event Action? Built;

        [JsonIgnore]
        public int Cache = 5;

        [NonSerialized]
        public int Counter = 6;

        // Tests that the reader supports properties without setters and a private constructor.
        private BuildOrder(int position, ResourceType price, ActionWrapper observers)
        {
            // The parameter name differs from the property's, so a reader can't match JSON keys to
            // constructor parameters by name.
            X = position;
            Price = price;
            Observers = observers;
            // Levels is set only here, so finding [1, 2] after reading JSON without that key shows
            // that the constructor ran.
            Levels = [1, 2];
        }

        public int X { get; }

        public ResourceType Price { get; }

        public List<int>? Levels { get; }

        public Dictionary<ResourceType, int>? Costs { get; set; }

        public ActionWrapper? Observers { get; }

        public BuildOrder? Parent { get; set; }

        public object? Anything { get; set; }

        public FixedPoint Rate = FixedPoint.ONE;

        public byte[] Data = [1, 2];

        public static BuildOrder Create() => new(3, ResourceType.Milk, new ActionWrapper()) { CommandTime = new(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc) };

        public void Build() => Built?.Invoke();
    }

    [WireType]
    public class Amount : ISerializable
    {
        public int Value;
        public int Cap;

        public Amount()
        {
        }

        public Amount(SerializationInfo info, StreamingContext context)
        {
            Value = info.GetInt32("a");
            // GetObjectData doesn't write m, so the fallback of 99 applies after a round trip.
            Cap = info.GetIntSafe("m", 99);
        }

        public void GetObjectData(SerializationInfo info, StreamingContext context) => info.AddValue("a", Value);
    }

    [WireType]
    public class Shadowing : Command
    {
        /// <summary>
        /// The inherited serviceId already uses the key S, so this class can't be serialized
        /// without ambiguity.
        /// </summary>
        [JsonProperty("S")]
        public int Other;
    }

    [WireType]
    public class Price
    {
        public int Gold;
        public Price? Former;

        /// <summary>
        /// Equality by value makes two separate objects equal, which would mislead a check for
        /// circular references that relied on Equals.
        /// </summary>
        public override bool Equals(object? obj) => obj is Price other && other.Gold == Gold;

        public override int GetHashCode() => Gold;
    }

    /// <summary>
    /// Has no WireType attribute and isn't registered below, so both reading and writing must
    /// refuse it.
    /// </summary>
    public class Unmarked;

    /// <summary>
    /// Runs once before the class is first used, so the types are registered before any test needs
    /// them.
    /// </summary>
    static TypedJsonTests()
    {
        Type[] types = [typeof(Command), typeof(BuildOrder), typeof(Amount), typeof(Shadowing), typeof(Price)];
        Array.ForEach(types, SerializeUtils.binder.Add);
    }

    [Fact]
    public void Objects_are_written_with_their_type_and_derived_fields_first()
    {
        var order = BuildOrder.Create();
        order.Costs = new() { [ResourceType.Gold] = 5 };
        // The order refers to itself. The expected JSON has no <Parent key, so such a reference is
        // left out, whereas the null in Anything is written.
        order.Parent = order;

        // Keys of auto-properties start with "<", and the members of BuildOrder precede the
        // inherited S and CommandTime. Rate is 1 in fixed point, written as its raw value 256. The
        // line breaks only keep the literal readable and are removed before comparing.
        Assert.Equal(
            """
            {"$type":"TypedJsonTests+BuildOrder, Appcore","<X":3,"<Price":"Milk","<Levels":[1,2],
            "<Costs":{"$type":"System.Collections.Generic.Dictionary`2[[ResourceType, Appcore],[System.Int32, mscorlib]], mscorlib","Gold":5},
            "<Observers":{"$type":"ActionWrapper, Appcore"},"<Anything":null,"Rate":256,"Data":"AQI=","S":7,"<CommandTime":"2020-01-02T03:04:05Z"}
            """.ReplaceLineEndings(""),
            Write(order));
    }

    [Fact]
    public void Objects_with_constructor_parameters_can_be_deserialized()
    {
        var order = BuildOrder.Create();
        order.Costs = new() { [ResourceType.Gold] = 5 };
        order.Anything = new List<object> { 1, ResourceType.Milk };

        var copy = Assert.IsType<BuildOrder>(Read(Write(order)));

        Assert.Equal((3, ResourceType.Milk, order.CommandTime), (copy.X, copy.Price, copy.CommandTime));
        Assert.Equal([1, 2], copy.Levels);
        Assert.Equal([1, 2], copy.Data);
        Assert.Equal(5, copy.Costs![ResourceType.Gold]);
        copy.Observers.Execute();
        // The static type of Anything is object, so its elements come back without their enum
        // type. TryCleanup then turns the number and the name into strings.
        Assert.True(SerializeUtils.TryCleanup<string[]>(copy.Anything, out var anything));
        Assert.Equal(["1", "Milk"], anything!);
    }

    [Fact]
    public void Missing_fields_keep_their_value_and_unknown_keys_are_skipped()
    {
        // A null for Data counts like a missing key and leaves the initial array in place. Enum
        // names inside typed objects are matched regardless of case, unlike in TryCleanup.
        var order = (BuildOrder)Read("""{"$type":"TypedJsonTests+BuildOrder, Appcore","new":{"a":[1]},"Data":null,"<Price":"miLK"}""")!;

        Assert.Equal([1, 2], order.Levels);
        Assert.Equal([1, 2], order.Data);
        Assert.Equal(ResourceType.Milk, order.Price);
    }

    [Fact]
    public void Positions_are_serialized_as_raw_numbers()
    {
        // Coordinates are stored in units of 1/256, so 1 and 2 appear as 256 and 512.
        var position = new VectorFixedPoint2(1, 2);

        Assert.Equal("""{"$type":"VectorFixedPoint2, Appcore","x":256,"y":512}""", Write(position));
        Assert.Equal(position, Read(Write(position)));
    }

    [Fact]
    public void Byte_arrays_with_a_type_name_can_be_read()
    {
        var order = (BuildOrder)Read("""{"$type":"TypedJsonTests+BuildOrder, Appcore","Data":{"$type":"System.Byte[], mscorlib","$value":"AwQ="}}""")!;

        Assert.Equal([3, 4], order.Data);
    }

    [Fact]
    public void A_field_equal_to_its_containing_object_is_still_serialized()
        => Assert.NotNull(((Price)Read(Write(new Price { Gold = 5, Former = new Price { Gold = 5 } }))!).Former);

    [Fact]
    public void Types_with_ISerializable_define_their_own_keys()
    {
        Assert.Equal("""{"$type":"TypedJsonTests+Amount, Appcore","a":4}""", Write(new Amount { Value = 4 }));

        // The text "5" isn't accepted as a number by GetIntSafe, which returns its fallback of 99.
        // The required key a has no fallback, so its absence throws.
        var amount = (Amount)Read("""{"$type":"TypedJsonTests+Amount, Appcore","a":4,"m":"5"}""")!;
        Assert.Equal((4, 99), (amount.Value, amount.Cap));
        Assert.Throws<SerializationException>(() => Read("""{"$type":"TypedJsonTests+Amount, Appcore"}"""));
    }

    [Fact]
    public void Priority_queues_and_range_dictionaries_are_serialized_without_helper_fields()
    {
        var queue = new PriorityQueue<long, string>();
        queue.Enqueue(5, "b");
        queue.Enqueue(3, "a");
        var ranks = new IntRangeDictionary<string>();
        ranks.Add(new IntRangeKey(1, 10), "gold");
        // Items is read before writing, so the check for "dic" also covers anything its getter may
        // have stored in the object.
        _ = ranks.Items;

        var (queueText, ranksText) = (Write(queue), Write(ranks));
        // Leaving out the first letter matches both "Comparer" and "comparer".
        Assert.DoesNotContain("omparer", queueText);
        Assert.DoesNotContain("dic", ranksText);
        var copy = Assert.IsType<PriorityQueue<long, string>>(Read(queueText));
        // 4 has to land between the restored priorities 3 and 5, which shows that the copy can
        // order its entries although no comparer was written.
        copy.Enqueue(4, "c");
        Assert.Equal(["a", "c", "b"], new[] { 1, 2, 3 }.Select(_ => copy.DequeueValue()));
        Assert.Equal(ranks.Items, Assert.IsType<IntRangeDictionary<string>>(Read(ranksText)).Items);
    }

    [Fact]
    public void Text_that_looks_like_a_date_is_not_converted_to_one()
    {
        // Json.NET by default turns such text into a date while parsing. Here the target member
        // has to decide: Message stays text, and CreatedDate becomes a UTC date.
        var sent = new TweetMessage { Message = "2026-12-25T20:00:00Z", CreatedDate = new(2026, 12, 24, 3, 4, 5, DateTimeKind.Utc) };

        Assert.True(SerializeUtils.TryCleanup<List<TweetMessage>>(Read(Write(new[] { sent })), out var posts));

        var post = Assert.Single(posts!);
        Assert.Equal((sent.Message, sent.CreatedDate, DateTimeKind.Utc), (post.Message, post.CreatedDate, post.CreatedDate.Kind));
        Assert.True(SerializeUtils.TryCleanup<DateTime?>(Read(Write(sent.CreatedDate)), out var date));
        Assert.Equal((sent.CreatedDate, DateTimeKind.Utc), (date, date!.Value.Kind));
    }

    [Fact]
    public void Exceptions_are_serialized_with_their_type()
    {
        Assert.Equal("""{"$x":"Ex","t":"VokService","m":"a\"b"}""", Write(new VokServiceException("a\"b")));
        SerializeUtils.TryCleanup<Exception>(Read(Write(new VokCommonException("c", true))), out var error);
        Assert.True(Assert.IsType<VokCommonException>(error).IsLogout);
    }

    [Fact]
    public void Records_inside_JSON_are_encoded_as_text_and_can_be_read()
    {
        var card = SampleCardType.Create(101);

        var json = Write(new[] { card });

        // Inside JSON a record becomes an object with the single key x and Base64 text. The reader
        // doesn't know the type at that point, so TryCleanup supplies it, while a record sent on
        // its own is recognized directly.
        Assert.Equal("""[{"x":"EAAAAENSVFAIAAgAAAAEAAgAAABlAAAA"}]""", json);
        Assert.True(SerializeUtils.TryCleanup<CardType[]>(Read(json), out var cards));
        Assert.Equal(101, Assert.Single(cards!).Id);
        Assert.Equal(101, Assert.IsType<CardType>(SerializeUtils.GetObjectInternal(SerializeUtils.GetByteArray(card))).Id);
    }

    [Fact]
    public void Serializing_a_class_with_duplicate_field_keys_throws()
        => Assert.Contains("key S", Assert.Throws<JsonSerializationException>(() => Write(new Shadowing())).Message);

    /// <summary>
    /// A permitted generic type isn't enough: its arguments are checked too, and missing or
    /// malformed argument lists are refused with the same message.
    /// </summary>
    [Theory]
    [InlineData("System.IO.FileInfo, mscorlib")]
    [InlineData("Tovari.FileUtils, Tovari.Game")]
    [InlineData("TypedJsonTests+Unmarked, Appcore")]
    [InlineData("System.Collections.Generic.List`1[[System.IO.FileInfo, mscorlib]], mscorlib")]
    [InlineData("System.Collections.Generic.List`1, mscorlib")]
    [InlineData("System.Collections.Generic.List`1[[, mscorlib")]
    public void Types_that_are_not_registered_for_messages_are_refused(string tag)
    {
        Assert.Contains("Messages can't contain this type", Assert.Throws<InvalidDataException>(() => Read($$"""{"$type":"{{tag}}"}""")).Message);
        // The binder reports its own exception type when called directly, while errors during Read
        // arrive as InvalidDataException.
        Assert.Throws<UnknownWireTypeException>(() => SerializeUtils.binder.BindToName(typeof(Unmarked), out _, out _));
    }

    /// <summary>Uses a separate binder, because this test fills the binder's cache of generic types.</summary>
    [Fact]
    public void Many_invented_type_names_do_not_block_the_games_own_types()
    {
        var binder = new VokDeserializationBinder();
        Assert.Throws<UnknownWireTypeException>(() => ResolveType("System.Int32" + string.Concat(Enumerable.Repeat("[]", 600))));
        // Up to 30 * 30 = 900 different generic types are requested. At least one refusal shows
        // that the binder's limit was reached before the final checks.
        var refused = 0;
        foreach (var first in GetTypeNames())
        {
            foreach (var second in GetTypeNames())
                refused += IsRefused($"Pair`2[[{first}, Appcore],[System.Collections.Generic.List`1[[{second}, Appcore]], mscorlib]]") ? 1 : 0;
        }
        Assert.NotEqual(0, refused);

        // These types are requested only after the limit was hit, so they have to resolve
        // regardless of how full the cache is.
        Assert.Equal(typeof(Dictionary<long, List<ItemSet>>), ResolveType(
            "System.Collections.Generic.Dictionary`2[[System.Int64, mscorlib],[System.Collections.Generic.List`1[[ItemSet, Appcore]], mscorlib]]"));
        Assert.Equal(typeof(List<Pair<LeagueAttackPrizeKey, ItemSet>>), ResolveType(
            "System.Collections.Generic.List`1[[Pair`2[[LeagueAttackPrizeKey, Appcore],[ItemSet, Appcore]], Appcore]]"));

        Type ResolveType(string name) => binder.BindToType(null, name);

        bool IsRefused(string name)
        {
            try
            {
                ResolveType(name);
                return false;
            }
            catch (UnknownWireTypeException)
            {
                return true;
            }
        }

        static IEnumerable<string> GetTypeNames() => typeof(Card).Assembly.GetTypes()
            .Where(static type => type is { IsEnum: true, IsNested: false, Namespace: nameof(Tovari) }).Select(static type => type.Name).Take(30);
    }

    /// <summary>
    /// Without a depth limit, recursive parsing could overflow the stack, which .NET can't catch
    /// and which would end the whole test run.
    /// </summary>
    [Fact]
    public void Deeply_nested_JSON_is_refused()
        => Assert.Throws<InvalidDataException>(() => Read(new string('[', 100_000)));

    [Fact]
    public void An_error_does_not_quote_the_message()
    {
        var error = Assert.Throws<InvalidDataException>(() => Read("""{"$type":"TypedJsonTests+BuildOrder, Appcore","<X":"secret"}"""));
        // ToString includes inner exceptions, so a parser error that quotes the value would be
        // found there as well.
        Assert.DoesNotContain("secret", error.ToString());
    }

    /// <summary>
    /// ReadVarInt yields the length of the JSON, and the slice takes that many bytes from the end,
    /// which drops the prefix whatever its size.
    /// </summary>
    internal static string Write(object? value)
    {
        var bytes = new MemoryStream(SerializeUtils.GetByteArray(value));
        var length = SerializeUtils.ReadVarInt(bytes);
        return Encoding.UTF8.GetString(bytes.ToArray()[^length..]);
    }

    internal static object? Read(string json)
    {
        var bytes = new MemoryStream();
        // The prefix counts UTF-8 bytes and not characters, which differ for text outside ASCII.
        SerializeUtils.WriteVarInt(bytes, Encoding.UTF8.GetByteCount(json));
        bytes.Write(Encoding.UTF8.GetBytes(json));
        return SerializeUtils.GetObjectInternal(bytes.ToArray());
    }
}
