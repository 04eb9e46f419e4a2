/*
 * Tests the reliable protocol without sockets or real waiting, since the current time in
 * milliseconds is an argument. Long transfers run in a SimulatedNetwork, which connects a client
 * and a server and applies loss, delay and interruptions derived from a seed. Tests of single
 * rules create two connections and carry datagrams between them with TransferDatagrams. Such a
 * test follows one cycle: TryEnqueue, transfer, TryRead with Release, and a transfer back for the
 * acknowledgements. Update is called with a later time where something has to become due.
 */
namespace Tovari;

public class ReliableConnectionTests
{
    private const int SEED_COUNT = 5;
    /// <summary>
    /// Such a message fills exactly 15 packets, a number that the count of resent packets relies
    /// on.
    /// </summary>
    private const int USUAL_MESSAGE_LENGTH = 15 * ReliableUDPClient.DATA_MTU;

    /// <summary>
    /// Loss and duplicates are percentages, delay and jitter are milliseconds, and the last two
    /// columns are simulated seconds. In the row ending with 5, 15 the network is cut from 1000 to
    /// 6000 ms, and everything must have arrived after 15 s. A cut of 0 gives an empty interval.
    /// </summary>
    [Theory]
    [InlineData(0, 30, 0, 0, 0, 3)]
    [InlineData(1, 30, 0, 0, 0, 5)]
    [InlineData(5, 30, 0, 0, 0, 12)]
    [InlineData(20, 30, 0, 0, 0, 40)]
    [InlineData(0, 300, 0, 0, 0, 30)]
    [InlineData(1, 700, 0, 0, 0, 120)]
    [InlineData(2, 0, 400, 10, 0, 60)]
    [InlineData(5, 300, 400, 10, 0, 150)]
    [InlineData(1, 30, 10, 0, 5, 15)]
    [InlineData(1, 30, 10, 0, 30, 40)]
    public void Three_megabytes_arrive_intact_over_a_bad_connection(int loss, int delay, int jitter, int duplicates, int cutSeconds, int limitSeconds)
    {
        ForEachSeed(seed =>
        {
            var network = new SimulatedNetwork(seed)
            {
                LossPercent = loss, Delay = delay, MaxJitter = jitter, DuplicatePercent = duplicates, Interruption = (1000, 1000 + cutSeconds * 1000)
            };
            // The division rounds down, so the total is slightly below three megabytes and
            // consists of full packets only.
            var messages = CreateMessages(seed, 3_000_000 / USUAL_MESSAGE_LENGTH, _ => USUAL_MESSAGE_LENGTH);
            network.Client.Send(messages);

            Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count == messages.Length, limitSeconds * 1000), $"Seed {seed}: not all messages arrived in time");
            AssertSame(messages, network.Server.ReceivedMessages);
        });
    }

    [Theory]
    [InlineData(5, 30, 0, 0)]
    [InlineData(20, 30, 60, 10)]
    [InlineData(1, 0, 400, 10)]
    public void Messages_of_all_sizes_arrive_once_and_in_order_both_ways(int loss, int delay, int jitter, int duplicates)
    {
        ForEachSeed(seed =>
        {
            var network = new SimulatedNetwork(seed) { LossPercent = loss, Delay = delay, MaxJitter = jitter, DuplicatePercent = duplicates };
            // The upper limit is itself random, which favours short messages but still yields long
            // ones. The inner minimum of 2 keeps the outer range valid, because its end is
            // exclusive: Next(1, 2) gives 1, the shortest length.
            var up = CreateMessages(seed, 300, random => random.Next(1, random.Next(2, USUAL_MESSAGE_LENGTH)));
            var down = CreateMessages(-seed, 300, random => random.Next(1, random.Next(2, USUAL_MESSAGE_LENGTH)));
            network.Client.Send(up);
            network.Server.Send(down);

            // Data flows both ways at once, so acknowledgements and requests have to share each
            // direction with messages.
            Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count == up.Length && network.Client.ReceivedMessages.Count == down.Length, 120_000));
            AssertSame(up, network.Server.ReceivedMessages);
            AssertSame(down, network.Client.ReceivedMessages);
        });
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 0)]
    [InlineData(1, 60)]
    public void Messages_are_exchanged_with_a_different_implementation_of_the_protocol(int loss, int jitter)
    {
        ForEachSeed(seed =>
        {
            // Only the client is a ReliableConnection of the usual kind here. An error that both
            // ends of that class make alike would cancel out in the other tests, but not against
            // ForeignPeer.
            var network = new SimulatedNetwork(seed) { LossPercent = loss, Delay = 30, MaxJitter = jitter, Server = new ForeignPeer() };
            var up = CreateMessages(seed, 100, random => random.Next(1, USUAL_MESSAGE_LENGTH));
            var down = CreateMessages(-seed, 100, random => random.Next(1, USUAL_MESSAGE_LENGTH));
            network.Client.Send(up);
            network.Server.Send(down);

            Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count == up.Length && network.Client.ReceivedMessages.Count == down.Length, 100_000));
            AssertSame(up, network.Server.ReceivedMessages);
            AssertSame(down, network.Client.ReceivedMessages);
        });
    }

    /// <summary>
    /// With a limit of 200 the messages are short, so slots advance by few packets per message. The
    /// second row mixes in messages of many packets.
    /// </summary>
    [Theory]
    [InlineData(200)]
    [InlineData(USUAL_MESSAGE_LENGTH)]
    public void Duplicates_that_arrive_late_are_not_taken_for_new_packets(int longest)
    {
        ForEachSeed(seed =>
        {
            // The slot numbers can be reused many times before a late copy arrives.
            var network = new SimulatedNetwork(seed) { Delay = 1, LossPercent = 1, LateDatagrams = (20, 1500) };
            // These need at least 3000 packets, while a slot is a single byte with 256 values. The
            // numbers thus wrap around more than ten times, and a late copy can carry a slot that
            // is in use again.
            var messages = CreateMessages(seed, 3000, random => random.Next(1, longest));
            network.Client.Send(messages);

            Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count == messages.Length, 30_000));
            AssertSame(messages, network.Server.ReceivedMessages);
        });
    }

    /// <summary>
    /// The period is the length of the random block that is repeated, so 1 means five million equal
    /// bytes. The limit is in simulated milliseconds and is wider in the row where 20 of 1000
    /// datagrams are late.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 500)]
    [InlineData(1000, 0, 500)]
    [InlineData(USUAL_MESSAGE_LENGTH, 0, 500)]
    [InlineData(1, 20, 5000)]
    public void Repetitive_data_is_transferred_intact_and_in_time(int period, int latePerThousand, int limit)
    {
        ForEachSeed(seed =>
        {
            var network = new SimulatedNetwork(seed) { Delay = 1, LateDatagrams = (latePerThousand, 1500) };
            var (bytes, random) = (new byte[5_000_000], new Random(seed));
            random.NextBytes(bytes.AsSpan(0, period));
            // Each byte is copied from one period earlier, which may itself be a copy. With a
            // period of 1000, byte 2500 comes from 1500, and that one from 500.
            for (var i = period; i < bytes.Length; i++)
                bytes[i] = bytes[i - period];
            network.Client.SendStream(bytes);

            // SendStream may divide the data into several messages, so progress is measured in
            // bytes, and the messages are joined before the comparison.
            Assert.True(network.RunUntil(() => network.Server.ReceivedByteCount == bytes.Length, limit), $"Seed {seed}: not all bytes arrived in time");
            Assert.True(network.Server.ReceivedMessages.SelectMany(static message => message).ToArray().AsSpan().SequenceEqual(bytes));
        });
    }

    [Fact]
    public void An_object_of_forty_kilobytes_arrives_in_one_message()
    {
        // Some peers expect a complete object in each message.
        var network = new SimulatedNetwork(1) { LossPercent = 5, Delay = 30 };
        // This is the greatest length that must stay in one piece. AssertSame also checks the
        // count, so a split would be noticed.
        var bytes = CreateMessages(1, 1, static _ => SendWindow.MAX_UNSPLIT_LENGTH)[0];
        network.Client.SendStream(bytes);

        Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count > 0, 10_000));
        AssertSame([bytes], network.Server.ReceivedMessages);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_old_acknowledgement_taken_for_a_new_one_never_stops_the_transfer(bool areDatagramsLost)
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        // Time stands still until the final loop. The counters number the messages, and their
        // lowest byte is the content.
        var (now, sent, read) = (0, 0, 0);
        SendAndRead(1);
        var old = Acknowledge();
        // Together with the first message, 252 packets are sent but only 251 acknowledgements are
        // made, because the first round sends two packets for one. Slots 0 to 251 are then used
        // up.
        for (var i = 0; i < 250; i++)
        {
            SendAndRead(i == 0 ? 2 : 1);
            from.Receive(Acknowledge(), now);
        }

        // Now the old acknowledgement looks like a new one: its id and the slot that it confirms are about to be reused.
        for (var i = 0; i < 10; i++)
            from.TryEnqueue([(byte)sent++]);
        // The ten new packets occupy slots 252 to 255 and, after the wrap, 0 to 5, so slot 0 is
        // waiting for confirmation again. In the lost case a throwaway connection swallows them:
        // the sender regards them as sent, but the real receiver knows nothing of them.
        if (areDatagramsLost)
            TransferDatagrams(from, new ReliableConnection("key", 0));
        else
            SendAndRead(0);
        from.Receive(old, now);

        // The transfer has ten simulated seconds to recover. Both ends are updated in steps of 16
        // ms, so that requests and repetitions become due.
        for (; now < 10_000 && read < 1000; now += 16)
        {
            // The counter only advances when the message was accepted. A full window ends the
            // loop, and the same number is offered again in the next step.
            while (sent < 1000 && from.TryEnqueue([(byte)sent]))
                sent++;
            from.Update(now);
            to.Update(now);
            SendAndRead(0);
            TransferDatagrams(to, from, now);
        }
        Assert.Equal(1000, read);

        // Sends the given number of one-byte messages and reads whatever has become complete. With
        // 0 it only moves datagrams that are already waiting. Comparing each byte with the read
        // counter reveals a lost, repeated or swapped message at once.
        void SendAndRead(int count)
        {
            for (; count > 0; count--)
                Assert.True(from.TryEnqueue([(byte)sent++]));
            TransferDatagrams(from, to, now);
            for (; to.TryRead(now, out var message); to.Release())
                Assert.Equal((byte)read++, message.AsSpan()[0]);
        }

        // Takes a single datagram and copies it, because the first one is kept for 250 rounds
        // before it is replayed.
        byte[] Acknowledge()
        {
            to.Update(now);
            Assert.True(to.TryGetDatagram(now, out var datagram));
            return datagram.ToArray();
        }
    }

    [Fact]
    public void Random_datagrams_cause_no_exceptions_or_invalid_messages()
    {
        ForEachSeed(seed =>
        {
            var (connection, random) = (new ReliableConnection("key", 0), new Random(seed));
            // The connection has 15 packets of its own waiting, so random acknowledgements and
            // requests can refer to something.
            connection.TryEnqueue(new byte[USUAL_MESSAGE_LENGTH]);
            // Parity has only seven bits, so one in 128 random packets passes the check.
            for (var now = 0; now < 200_000; now++)
            {
                // One datagram in eight may have up to 1299 bytes. The others have at most 11, so
                // that short packets are tried often.
                var datagram = new byte[random.Next(random.Next(8) == 0 ? 1300 : 12)];
                random.NextBytes(datagram);
                connection.Receive(datagram, now);
                connection.Update(now);
                connection.TryGetDatagram(now, out _);
                if (connection.TryRead(now, out var message))
                {
                    // A random packet may pass as a message, which can't be prevented, but its
                    // length must stay within what the slots can hold.
                    Assert.InRange(message.len, 1, ReliableUDPClient.MAX_COUNT * ReliableUDPClient.DATA_MTU);
                    connection.Release();
                }
            }
        });
    }

    [Fact]
    public void Hardly_more_packets_are_resent_than_were_lost()
    {
        var (sent, packets) = (0, 0);
        ForEachSeed(seed =>
        {
            var network = new SimulatedNetwork(seed) { LossPercent = 5, Delay = 30 };
            var messages = CreateMessages(seed, 3_000_000 / USUAL_MESSAGE_LENGTH, _ => USUAL_MESSAGE_LENGTH);
            network.Client.Send(messages);
            network.RunUntil(() => network.Server.ReceivedMessages.Count == messages.Length, 60_000);
            // The seeds run in parallel and add to the same two variables, so the additions have
            // to be atomic.
            Interlocked.Add(ref sent, network.Client.SentDatagramCount);
            Interlocked.Add(ref packets, messages.Length * 15);
        });

        // At 5 % loss a packet has to be sent 1 / 0.95 = 1.053 times on average. The upper bound
        // leaves little room for needless repetitions, and a result below 1.04 would mean that
        // losses weren't simulated or counted properly.
        Assert.InRange(sent / (double)packets, 1.04, 1.1);
    }

    /// <summary>
    /// The lengths cover one full packet, one byte more, which needs a second packet, a message of
    /// 192 packets, and the longest one allowed, which can't be in flight as a whole.
    /// </summary>
    [Theory]
    [InlineData(ReliableUDPClient.DATA_MTU, 10)]
    [InlineData(ReliableUDPClient.DATA_MTU + 1, 10)]
    [InlineData(192 * ReliableUDPClient.DATA_MTU, 10)]
    [InlineData(ReliableUDPClient.MAX_MESSAGE_LENGTH, 0)]
    public void Messages_arrive_complete_even_if_they_are_longer_than_the_window(int length, int loss)
    {
        ForEachSeed(seed =>
        {
            var network = new SimulatedNetwork(seed) { Delay = 10, LossPercent = loss };
            // About half of the messages have a random length, so that the long ones begin at different packet numbers.
            var messages = CreateMessages(seed, 10, random => random.Next(2) == 0 ? length : random.Next(1, USUAL_MESSAGE_LENGTH));
            network.Client.Send(messages);

            Assert.True(network.RunUntil(() => network.Server.ReceivedMessages.Count == messages.Length, 60_000));
            AssertSame(messages, network.Server.ReceivedMessages);
        });
    }

    [Fact]
    public void The_rest_of_a_long_message_is_requested_soon_if_the_peer_stops_sending()
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        // The message takes slots 0 to 99. Its first packet names the last slot, so the receiver
        // knows that the end is missing although nothing after slot 69 arrives.
        from.TryEnqueue(new byte[100 * ReliableUDPClient.DATA_MTU]);
        while (from.TryGetDatagram(0, out var datagram))
        {
            // Packet 3 and all packets from 70 on get lost.
            if (datagram[0] is not 3 and < 70)
                to.Receive(datagram, 0);
        }
        // The first request is for packet 3. The following ones are for 1, 2, 4, 8 and 15 of the packets from 70 on.
        foreach (var now in new[] { 100, 3000, 3400, 3800, 4200, 4600 })
        {
            // Failing to read before each request proves that the earlier ones weren't enough. The
            // five later requests cover 1 + 2 + 4 + 8 + 15 = 30 packets, exactly those from 70 to
            // 99, so the message is complete only after the last.
            Assert.False(to.TryRead(now, out _));
            to.Update(now);
            TransferDatagrams(to, from);
            TransferDatagrams(from, to);
        }
        Assert.True(to.TryRead(4600, out _));
    }

    [Fact]
    public void A_full_send_window_refuses_messages_until_the_peer_acknowledges()
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        for (var i = 0; i < 255; i++)
            Assert.True(from.TryEnqueue([1]));
        // Each one-byte message takes a packet of its own, so 255 of them are waiting, one fewer
        // than a slot byte has values.
        Assert.False(from.TryEnqueue([1]));

        // The messages are read before the way back, because acknowledgements name the last
        // delivered slot.
        TransferDatagrams(from, to);
        while (to.TryRead(0, out _))
            to.Release();
        TransferDatagrams(to, from);

        Assert.True(from.TryEnqueue([1]));
    }

    [Fact]
    public void Sending_and_receiving_packets_allocates_almost_no_memory()
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        var (message, random) = (new byte[3000], new Random(1));

        // The run sends 5000 messages, 15 MB in total. Even one small object per message would far
        // exceed the 1000 bytes allowed.
        Assert.InRange(Allocations.MeasureBytes(() =>
        {
            for (var i = 0; i < 500; i++)
                SendTenMessages();
        }), 0, 1000);

        void SendTenMessages()
        {
            for (var i = 0; i < 10; i++)
            {
                random.NextBytes(message);
                Assert.True(from.TryEnqueue(message));
            }
            TransferDatagrams(from, to);
            while (to.TryRead(0, out _))
                to.Release();
            // The acknowledgements must return after every ten messages, since the window would
            // otherwise fill up and TryEnqueue would fail.
            TransferDatagrams(to, from);
        }
    }

    [Fact]
    public void Damaged_and_foreign_datagrams_are_refused_without_side_effects()
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        from.TryEnqueue([1, 2, 3, 4, 5]);
        Assert.True(from.TryGetDatagram(0, out _), "The new connection didn't send a ping first");
        from.TryGetDatagram(0, out var datagram);
        var damaged = datagram.ToArray();
        // One flipped bit changes the parity, so this copy differs from the valid datagram in
        // nothing else.
        damaged[^1] ^= 4;
        // Apart from the damaged copy, these are too short, longer than a packet may be, or not
        // made with the key.
        byte[][] forged = [[], [1], [1, 2, 3], damaged, new byte[ReliableUDPClient.MTU + 1], [9, 9, 0, 1]];

        Assert.All(forged, f => Assert.Equal(ReliableConnection.ReceiveResult.Ignored, to.Receive(f, 1000)));
        // The refused datagrams arrived at 1000, but the time is still that of the creation.
        // Otherwise foreign traffic could keep a dead connection alive.
        Assert.Equal(0, to.LastReceivedAt);
        Assert.False(to.TryRead(1000, out _));

        // The intact datagram is still accepted, which shows that the damaged copy with the same
        // slot left nothing behind.
        Assert.Equal(ReliableConnection.ReceiveResult.Accepted, to.Receive(datagram, 2000));
        Assert.Equal(2000, to.LastReceivedAt);
        Assert.True(to.TryRead(2000, out var message));
        Assert.Equal([1, 2, 3, 4, 5], message.AsSpan().ToArray());
    }

    [Fact]
    public void An_idle_connection_sends_pings_and_its_close_datagram_is_recognized()
    {
        var (from, to) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        // The first pings are exchanged in both directions, because an unanswered one would be
        // repeated much sooner and hide the idle interval, which lies between 6000 and 6250 ms.
        TransferDatagrams(from, to);
        TransferDatagrams(to, from);
        from.Update(6000);
        Assert.False(from.TryGetDatagram(6000, out _));

        from.Update(6250);
        Assert.True(from.TryGetDatagram(6250, out var ping));
        Assert.Equal(ReliableConnection.ReceiveResult.Accepted, to.Receive(ping, 6250));
        Assert.Equal(ReliableConnection.ReceiveResult.CloseDatagram, to.Receive(from.CloseDatagram, 6250));
    }

    [Fact]
    public void The_first_ping_is_repeated_soon_without_an_answer()
    {
        var connection = new ReliableConnection("key", 0);
        Assert.True(connection.TryGetDatagram(0, out _));
        // Nothing was received, so the ping is due again after at most 500 ms and not only after
        // the idle interval.
        connection.Update(500);
        Assert.True(connection.TryGetDatagram(500, out _));
    }

    [Fact]
    public void Both_ends_receive_packets_again_soon_after_an_interruption()
    {
        var network = new SimulatedNetwork(1) { Delay = 100, Interruption = (20_000, 50_000) };
        // The smaller of the two times counts, so both ends must have received something after the
        // cut. They have one second for this, including the delay of 100 ms.
        Assert.True(network.RunUntil(() => Math.Min(network.Client.Connection.LastReceivedAt, network.Server.Connection.LastReceivedAt) >= 50_000, 51_000));
    }

    /// <summary>Simulates a whole day with 1440 interruptions, to find rare faults, too.</summary>
    [Fact]
    public void An_idle_connection_survives_interruptions_of_twenty_seconds_every_minute()
    {
        var network = new SimulatedNetwork(1) { LossPercent = 15, Delay = 300, MaxJitter = 100 };
        for (var minute = 0; minute < 24 * 60; minute++)
        {
            // The cut lasts from second 20 to second 40 of each minute, which leaves 40 seconds of
            // contact between two cuts.
            network.Interruption = (minute * 60_000 + 20_000, minute * 60_000 + 40_000);
            // The condition describes the failure, so a good run uses up the whole minute, and the
            // assertion after it checks the state.
            network.RunUntil(() => network.Client.Connection.IsLost || network.Server.Connection.IsLost, (minute + 1) * 60_000);
            Assert.False(network.Client.Connection.IsLost || network.Server.Connection.IsLost, $"The connection was lost in minute {minute}");
        }
        // The ends must not answer every answer, because they would then never stop sending.
        Assert.InRange(network.Client.SentDatagramCount, 0, 24 * 60 * 60);
    }

    /// <summary>
    /// The two rows enclose the limit: a gap of 39 seconds is survived, and one of 40 seconds
    /// isn't.
    /// </summary>
    [Theory]
    [InlineData(39_000, false)]
    [InlineData(40_000, true)]
    public void A_connection_is_lost_after_a_long_sleep_despite_waiting_packets(int sleep, bool isLost)
    {
        var (sleeper, peer) = (new ReliableConnection("key", 0), new ReliableConnection("key", 0));
        sleeper.Update(0);
        // Only the peer is updated, so it has datagrams waiting when the sleeper wakes up.
        for (var now = 0; now < sleep; now += 16)
            peer.Update(now);
        TransferDatagrams(peer, sleeper, sleep);

        // The waiting packets have just renewed the time of the last reception. The loss therefore
        // has to be detected from the gap before them, even though data has arrived again.
        Assert.Equal(sleep, sleeper.LastReceivedAt);
        sleeper.Update(sleep);
        Assert.Equal(isLost, sleeper.IsLost);
    }

    /// <summary>
    /// Empties the sender's queue of due datagrams and ignores how the receiver judges them.
    /// Answers stay with the receiver until a call in the opposite direction.
    /// </summary>
    private static void TransferDatagrams(ReliableConnection from, ReliableConnection to, long now = 0)
    {
        while (from.TryGetDatagram(now, out var datagram))
            to.Receive(datagram, now);
    }

    /// <summary>
    /// Lengths and contents come from one generator, the length of a message before its bytes, so a
    /// seed reproduces the same messages in every run.
    /// </summary>
    private static byte[][] CreateMessages(int seed, int count, Func<Random, int> getLength)
    {
        var random = new Random(seed);
        var messages = new byte[count][];
        for (var i = 0; i < count; i++)
            random.NextBytes(messages[i] = new byte[getLength(random)]);
        return messages;
    }

    /// <summary>Compares spans, because <c>Assert.Equal</c> would compare the nested collections byte by byte, which is slow for megabytes.</summary>
    private static void AssertSame(byte[][] sent, List<byte[]> received)
    {
        // The count is compared first, because Zip stops at the end of the shorter list and would
        // overlook missing or surplus messages.
        Assert.Equal(sent.Length, received.Count);
        Assert.All(sent.Zip(received), pair => Assert.True(pair.First.AsSpan().SequenceEqual(pair.Second)));
    }

    /// <summary>
    /// The upper bound is exclusive, so the seeds are 1 to 5. They run at the same time, so a test
    /// body must create its own network and connections.
    /// </summary>
    private static void ForEachSeed(Action<int> test) => Parallel.For(1, SEED_COUNT + 1, test);
}
