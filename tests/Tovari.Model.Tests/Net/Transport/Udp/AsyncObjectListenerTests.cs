/*
 * Tests how AsyncObjectListener passes datagrams to its callback and how it closes, using two real
 * UDP sockets on the loopback address. Send puts datagrams on the way from one socket to the
 * other, and the callback created in Listen writes an entry to the log for each call. The callback
 * runs in the background, so the tests take entries from a blocking collection and wait for them.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Tovari;

public sealed class AsyncObjectListenerTests : IDisposable
{
    private readonly Socket socket = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
    private readonly Socket sender = ReliableUDPClient.CreateUDPSocket(IPAddress.Loopback, 0);
    private readonly BlockingCollection<string> callbackLog = [];

    public void Dispose()
    {
        socket.Dispose();
        sender.Dispose();
    }

    [Fact]
    public void Datagrams_are_received_in_order_and_two_empty_ones_are_ignored()
    {
        Listen((data, _) => $"{data![0]}");
        // Two empty datagrams in a row must neither reach the callback nor close the listener. A
        // third one would close it, as the next test shows.
        Send([1], [], [], [2], [3]);
        var port = ((IPEndPoint)sender.LocalEndPoint!).Port;

        Assert.Equal([$"1 from {port}", $"2 from {port}", $"3 from {port}"], [TakeLogEntry(), TakeLogEntry(), TakeLogEntry()]);
    }

    [Theory]
    [InlineData("three empty datagrams")]
    [InlineData("the callback's result")]
    [InlineData("an exception in the callback")]
    [InlineData("a closed socket")]
    public void The_callback_is_notified_exactly_once_when_the_listener_closes(string reason)
    {
        // The first byte selects the behaviour: 1 throws before anything is logged, and 0 gives
        // "stop", which is logged and makes the callback ask for closing. For the other reasons,
        // this function isn't called.
        var listener = Listen((data, _) => data![0] == 1 ? throw new InvalidOperationException() : "stop");
        switch (reason)
        {
            case "three empty datagrams":
                Send([], [], []);
                break;
            case "the callback's result":
                Send([0]);
                Assert.StartsWith("stop", TakeLogEntry());
                break;
            case "an exception in the callback":
                Send([1]);
                break;
            default:
                socket.Dispose();
                break;
        }

        Assert.Equal("closed", TakeLogEntry());
        // Closing again must not call the callback a second time, so the log stays empty.
        listener.Close();
        Assert.Empty(callbackLog);
        Assert.True(listener.IsClosed);
    }

    /// <summary>
    /// Starts a listener. Its callback logs the description and the sender's port of a datagram, and closes the listener if the description begins
    /// with "stop".
    /// </summary>
    private AsyncObjectListener Listen(Func<byte[]?, int, string> describe)
    {
        // On closing, the callback gets null for the data and no sender, so neither may be used
        // then. Otherwise, returning true closes the listener.
        var listener = new AsyncObjectListener(socket, (data, length, from) =>
        {
            var note = data == null ? "closed" : $"{describe(data, length)} from {from!.Port}";
            callbackLog.Add(note);
            return note.StartsWith("stop");
        });
        listener.TryInitialize();
        return listener;
    }

    private void Send(params byte[][] datagrams)
    {
        // An empty array is sent too, as a datagram without content.
        foreach (var datagram in datagrams)
            sender.SendTo(datagram, socket.LocalEndPoint!);
    }

    private string TakeLogEntry() => Polling.TakeItem(callbackLog, "The listener didn't call its callback");
}
