using System.Collections.Concurrent;
using SDL;
using Tmds.DBus.Protocol;

namespace Tovari.Engine;

/// <summary>
/// The player's input method on X11. The library asks there in a way that shows the word being made beside the field and loses long
/// sentences, so the game asks as programs in a sandbox do: IBus and fcitx5 both answer to that.
/// </summary>
internal sealed class InputMethod : IInputMethod
{
    private const string Service = "org.freedesktop.portal.IBus";
    private const string Context = "org.freedesktop.IBus.InputContext";

    /// <summary>It shows the other words itself, and needs to know where the player writes.</summary>
    private const uint ShowsComposition = 1, TellsFocus = 8;

    /// <summary>A kind of mark on a text.</summary>
    private const uint Background = 3;

    private static readonly TimeSpan TimeToStart = TimeSpan.FromSeconds(1);

    private readonly DBusConnection bus;
    private readonly ConcurrentQueue<Action<InputDevices>> sent = new();

    // Keeps the player's choice between Latin letters and kana from field to field. It is gone with the program that gave it.
    private Task<string>? context;
    private volatile int leaving;
    private volatile bool isGivenBack;

    private InputMethod(DBusConnection bus) => this.bus = bus;

    /// <summary>Null where the library has to ask.</summary>
    public static async Task<InputMethod?> Find()
    {
        // The package would look for others on the display, and leave it again. That ends a virtual one.
        if (Environment.GetEnvironmentVariable(MessageBuses.Session) is not { Length: > 0 } address)
            return null;
        var bus = new DBusConnection(address);
        try
        {
            if (await IsHere(bus).WaitAsync(TimeToStart))
                return new InputMethod(bus);
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException or TimeoutException)
        {
            // A desktop without such a line has its other ways.
        }
        bus.Dispose();
        return null;
    }

    public void Enter() => _ = Ask("FocusIn");

    public void Leave()
    {
        Interlocked.Increment(ref leaving);
        _ = Ask("Reset");
        _ = Ask("FocusOut").ContinueWith(_ => Interlocked.Decrement(ref leaving), TaskContinuationOptions.ExecuteSynchronously);
        sent.Clear();
    }

    /// <summary>Where it may list its words, from the top left of the desktop.</summary>
    public void Place(int x, int y, int width, int height) => _ = Ask("SetCursorLocation", "iiii", (uint)x, (uint)y, (uint)width, (uint)height);

    public Task<bool> Take(in SDL_KeyboardEvent key)
    {
        var (symbol, code, state) = X11Key.Of(key);
        isGivenBack = false;
        return Keeps(Ask("ProcessKeyEvent", "uuu", symbol, code, state));

        // Some take each key, and give back at once what they don't need.
        async Task<bool> Keeps(Task<bool> taking) => await taking && !isGivenBack;
    }

    public void Deliver(InputDevices devices)
    {
        while (sent.TryDequeue(out var write))
            write(devices);
    }

    private static async Task<bool> IsHere(DBusConnection bus)
    {
        await bus.ConnectAsync();
        var names = await bus.ListServicesAsync();
        // Where the game opens with the desktop, the chosen one may come later. An old fcitx knows only its own way.
        return names.Contains(Service)
            || Environment.GetEnvironmentVariable(Display.X11Method) is "@im=ibus" or "@im=fcitx" or "@im=fcitx5" && !names.Any(static it => it.StartsWith("org.fcitx."));
    }

    private async Task<bool> Ask(string method, string? signature = null, params uint[] values)
    {
        var asked = context ??= Open();
        try
        {
            var question = Write(await asked, method, signature, values);
            return await bus.CallMethodAsync(question, static (answer, _) => !answer.Signature.IsEmpty && answer.GetBodyReader().ReadBool());
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException)
        {
            // It ended. Another may have started.
            if (context == asked)
                context = null;
            sent.Enqueue(static devices => devices.TypeComposition());
            return false;
        }
    }

    private async Task<string> Open()
    {
        var path = await bus.CallMethodAsync(WriteOpening(), static (answer, _) => answer.GetBodyReader().ReadObjectPathAsString());
        await bus.AddMatchAsync(new MatchRule { Type = MessageType.Signal, Path = path, Interface = Context }, Read, Hear);
        await bus.CallMethodAsync(Write(path, "SetCapabilities", "u", ShowsComposition | TellsFocus));
        await bus.CallMethodAsync(Write(path, "FocusIn"));
        return path;
    }

    private void Hear(Notification<Action<InputDevices>?> news)
    {
        if (news is { HasValue: true, Value: { } write } && leaving == 0)
            sent.Enqueue(write);
    }

    private static void ForgetWord(InputDevices devices) => devices.Composition = "";

    private Action<InputDevices>? Read(Message message, object? state)
    {
        var body = message.GetBodyReader();
        switch (message.MemberAsString)
        {
            case "CommitText":
                var written = TextOf(body.ReadVariantValue());
                return devices => devices.Type(written);
            case "UpdatePreeditText":
                var word = body.ReadVariantValue();
                var caret = (int)body.ReadUInt32();
                if (!body.ReadBool())
                    return ForgetWord;
                var (text, (start, length)) = (TextOf(word), ClauseOf(word) ?? (caret, 0));
                return devices => devices.Compose(text, start, length);
            case "HidePreeditText":
                return ForgetWord;
            case "ForwardKeyEvent":
                body.ReadUInt32();
                body.ReadUInt32();
                isGivenBack = (body.ReadUInt32() & X11Key.Released) == 0;
                return null;
            default:
                return null;
        }
    }

    /// <summary>Behind the name of its kind and what is attached to it.</summary>
    private static string TextOf(VariantValue word) => word.GetItem(2).GetString();

    /// <summary>The part that the next key converts has a background of its own.</summary>
    private static (int Start, int Length)? ClauseOf(VariantValue word)
    {
        var marks = word.GetItem(3).GetItem(2);
        for (var i = 0; i < marks.Count; i++)
        {
            var mark = marks.GetItem(i);
            if (mark.GetItem(2).GetUInt32() != Background)
                continue;
            var start = (int)mark.GetItem(4).GetUInt32();
            return (start, (int)mark.GetItem(5).GetUInt32() - start);
        }
        return null;
    }

    private MessageBuffer WriteOpening()
    {
        using var writer = bus.GetMessageWriter();
        // The desktop may start the service only now.
        writer.WriteMethodCallHeader(Service, "/org/freedesktop/IBus", "org.freedesktop.IBus.Portal", "CreateInputContext", "s");
        writer.WriteString(AppInfo.ProductName);
        return writer.CreateMessage();
    }

    private MessageBuffer Write(string path, string method, string? signature = null, params ReadOnlySpan<uint> values)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, path, Context, method, signature, MessageFlags.NoAutoStart);
        foreach (var value in values)
            writer.WriteUInt32(value);
        return writer.CreateMessage();
    }
}
