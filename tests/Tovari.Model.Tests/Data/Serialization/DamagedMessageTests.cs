/*
 * Feeds damaged messages to the deserializers and checks that they fail only in expected ways and
 * without allocating much. Each sample value is serialized both through ObjectStream and through
 * SerializeUtils, and Damage then alters a fresh copy for each read. Read swallows the exceptions
 * that mark bad input and lets others fail the test. Two further tests cover an oversized message
 * and a flood of type names.
 */
using System.Runtime.Serialization;

namespace Tovari;

public class DamagedMessageTests
{
    private const int Rounds = 4000;

    /// <summary>
    /// The text names the format that the value exercises, and its length is also the seed of the
    /// random damage.
    /// </summary>
    public static TheoryData<string, object> Messages => new()
    {
        { "JSON", new List<TweetMessage> { new ShareReplayTweetMessage(7, "秀", SampleCardType.Create(1)) { TimeLineOwnerIds = [1, 2] } } },
        { "JSON with names of types", new Dictionary<ResourceType, Pair<int, string>> { [ResourceType.Gold] = new(1, "x") } },
        { "record", SampleCardType.Create(4000601) },
        { "record of dates", new FriendInfo { AcceptDate = DateTime.UnixEpoch, LastAccessDate = DateTime.UnixEpoch } },
        { "record of groups", CreateBonuses() },
        { "record in JSON", new SupportMessage(1, 2, "運営", SampleCardType.Create(1), "t", "s", "m", ItemSet.CreateByFreeGems(5)) },
    };

    /// <summary>Changes, removes and repeats random bytes, with the same seed in every run.</summary>
    [Theory]
    [MemberData(nameof(Messages))]
    public void Damaged_messages_cause_no_unexpected_exceptions_or_large_allocations(string kind, object value)
    {
        var stream = new MemoryStream();
        new ObjectStream(stream, bufferedWrite: false).Write(value);
        var message = stream.ToArray();
        var plain = SerializeUtils.GetByteArray(value);
        var random = new Random(kind.Length);
        // Counting per thread keeps out tests running in parallel. The counter grows with every
        // allocation, even if the memory is freed later.
        var before = GC.GetAllocatedBytesForCurrentThread();

        for (var i = 0; i < Rounds; i++)
        {
            Read(() => new ObjectStream(new MemoryStream(Damage(message, random)), bufferedWrite: false).Read());
            Read(() => SerializeUtils.GetObjectInternal(Damage(plain, random)));
        }

        // This is the average per round, covering both reads and the damaged copies themselves.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / Rounds, 0, 1_000_000);
    }

    [Fact]
    public void A_message_with_millions_of_empty_lists_is_refused()
    {
        var body = "[" + string.Join(',', Enumerable.Repeat("[]", 5_000_000)) + "]";
        var message = new MemoryStream();
        // The text is pure ASCII, so its length of 15,000,001 characters is also its length in
        // bytes. The prefix is therefore correct, and only the content can be the reason for the
        // refusal.
        SerializeUtils.WriteVarInt(message, body.Length);
        message.Write(System.Text.Encoding.ASCII.GetBytes(body));

        Assert.Throws<InvalidDataException>(() => SerializeUtils.GetObjectInternal(message.ToArray()));
    }

    [Fact]
    public void Many_variants_of_a_type_name_do_not_block_other_types()
    {
        var binder = new VokDeserializationBinder();
        // The names differ only in the made-up assembly of the element type, so a binder that
        // remembers names meets 2000 new ones. A type not requested before must still resolve
        // afterwards.
        for (var i = 0; i < 2000; i++)
            binder.BindToType("Appcore", $"System.Collections.Generic.List`1[[System.Int32, made up {i}]]");

        Assert.Equal(typeof(List<string>), binder.BindToType("mscorlib", "System.Collections.Generic.List`1[[System.String, mscorlib]]"));
    }

    private static ScoreEventBonusSetting CreateBonuses()
    {
        var bonuses = new ScoreEventBonusSetting();
        bonuses.AddSymbolBonus("tomrel", 2, 20);
        bonuses.AddBuildingTypeBonus(ScoreEventCourseRank.A, VKBuildingType.Cannon, new() { count = 3 });
        bonuses.AddBattleScoreBonus(ScoreEventCourseRank.C, 1, 1000, 50);
        return bonuses;
    }

    /// <summary>
    /// Success is accepted too, because damage can leave a message readable.
    /// </summary>
    private static void Read(Action read)
    {
        try
        {
            read();
        }
        catch (Exception error) when (error is InvalidDataException or EndOfStreamException or SerializationException)
        {
        }
    }

    private static byte[] Damage(byte[] message, Random random)
    {
        var damaged = message.ToList();
        for (var i = random.Next(1, 4); i > 0; i--)
        {
            var position = random.Next(damaged.Count);
            switch (random.Next(4))
            {
                case 0:
                    damaged[position] = (byte)random.Next(256);
                    break;
                case 1:
                    damaged[position] ^= (byte)(1 << random.Next(8));
                    break;
                case 2:
                    // At most Count - position - 1 bytes are removed, so the last byte stays and
                    // the list never becomes empty. With 5 bytes and position 2, no more than 2
                    // are removed. An empty list would make the next access by index fail.
                    damaged.RemoveRange(position, Math.Min(damaged.Count - position - 1, random.Next(8)));
                    break;
                default:
                    // Repeats up to 7 bytes directly before themselves, or fewer near the end.
                    // GetRange copies them before the list changes.
                    damaged.InsertRange(position, damaged.GetRange(position, Math.Min(damaged.Count - position, random.Next(8))));
                    break;
            }
        }
        return [.. damaged];
    }
}
