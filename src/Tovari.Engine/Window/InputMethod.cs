using System.Collections.Concurrent;
using SDL;
using Tmds.DBus.Protocol;

namespace Tovari.Engine;

/// <summary>
/// The player's input method on X11. With SDL, the composition would appear outside the text field, and long sentences would get lost. So
/// the game uses the D-Bus interface for sandboxed programs, which both IBus and fcitx5 support.
/// </summary>
internal sealed class InputMethod : IInputMethod
{
    private const string Service = "org.freedesktop.portal.IBus";
    private const string Context = "org.freedesktop.IBus.InputContext";

    /// <summary>Capabilities of the game: it shows the composition itself, and it reports when a text field gets or loses the focus.</summary>
    private const uint CompositionCapability = 1, FocusCapability = 8;

    /// <summary>The type of a text attribute that sets the background colour.</summary>
    private const uint BackgroundAttribute = 3;

    private static readonly TimeSpan AvailabilityCheckTimeout = TimeSpan.FromSeconds(1);

    private readonly DBusConnection bus;
    private readonly ConcurrentQueue<Action<InputDevices>> pendingChanges = new();

    // The input context, which all text fields share, to keep the player's choice between Latin letters and kana. Null before the first call and
    // after a failed one.
    private Task<string>? context;

    /// <summary>
    /// Number of <see cref="LeaveField"/> calls that the input method hasn't processed yet. Until it has, its changes are outdated and ignored.
    /// </summary>
    private volatile int pendingLeaveCount;

    /// <summary>Set when the input method sends a pressed key back to the game, because it doesn't need the key.</summary>
    private volatile bool isKeyRejected;

    private InputMethod(DBusConnection bus) => this.bus = bus;

    /// <summary>Returns null if the game can't communicate with the input method directly; SDL must handle it then.</summary>
    public static async Task<InputMethod?> Find()
    {
        // Without an address, the D-Bus package would connect to the display to find one. A virtual display restarts when that connection closes.
        if (Environment.GetEnvironmentVariable(DBusProbe.SessionBusAddressVariable) is not { Length: > 0 } address)
            return null;
        var bus = new DBusConnection(address);
        try
        {
            if (await IsAvailable(bus).WaitAsync(AvailabilityCheckTimeout))
                return new InputMethod(bus);
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException or TimeoutException)
        {
            // SDL handles the input method then.
        }
        bus.Dispose();
        return null;
    }

    public void EnterField() => _ = Call("FocusIn");

    public void LeaveField()
    {
        Interlocked.Increment(ref pendingLeaveCount);
        _ = Call("Reset");
        _ = Call("FocusOut").ContinueWith(_ => Interlocked.Decrement(ref pendingLeaveCount), TaskContinuationOptions.ExecuteSynchronously);
        pendingChanges.Clear();
    }

    /// <summary>Sets the area of the caret, next to which candidates are listed. Its position is relative to the top left of the desktop.</summary>
    public void SetCaretArea(int x, int y, int width, int height) => _ = Call("SetCursorLocation", "iiii", (uint)x, (uint)y, (uint)width, (uint)height);

    public Task<bool> ProcessKey(in SDL_KeyboardEvent key)
    {
        var (symbol, code, state) = X11Key.Of(key);
        isKeyRejected = false;
        return IsKeyUsed(Call("ProcessKeyEvent", "uuu", symbol, code, state));

        // Some input methods accept every key and immediately return those that they don't need.
        async Task<bool> IsKeyUsed(Task<bool> pendingAnswer) => await pendingAnswer && !isKeyRejected;
    }

    public void ApplyChanges(InputDevices devices)
    {
        while (pendingChanges.TryDequeue(out var applyChange))
            applyChange(devices);
    }

    private static async Task<bool> IsAvailable(DBusConnection bus)
    {
        await bus.ConnectAsync();
        var names = await bus.ListServicesAsync();
        // A selected input method that isn't running yet may still start if the game was opened together with the desktop. An fcitx that runs without
        // this service is too old for it.
        return names.Contains(Service)
            || Environment.GetEnvironmentVariable(Display.InputMethodVariable) is "@im=ibus" or "@im=fcitx" or "@im=fcitx5" && !names.Any(static it => it.StartsWith("org.fcitx."));
    }

    /// <summary>Calls a method of the input context. Returns its answer, or false if it has none or the call fails.</summary>
    private async Task<bool> Call(string method, string? signature = null, params uint[] values)
    {
        var usedContext = context ??= CreateContext();
        try
        {
            var request = WriteRequest(await usedContext, method, signature, values);
            return await bus.CallMethodAsync(request, static (answer, _) => !answer.Signature.IsEmpty && answer.GetBodyReader().ReadBool());
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException)
        {
            // The input method has ended or isn't running yet. The next call tries to connect again.
            if (context == usedContext)
                context = null;
            pendingChanges.Enqueue(static devices => devices.CommitComposition());
            return false;
        }
    }

    private async Task<string> CreateContext()
    {
        var path = await bus.CallMethodAsync(WriteContextRequest(), static (answer, _) => answer.GetBodyReader().ReadObjectPathAsString());
        await bus.AddMatchAsync(new MatchRule { Type = MessageType.Signal, Path = path, Interface = Context }, ReadSignal, OnSignal);
        await bus.CallMethodAsync(WriteRequest(path, "SetCapabilities", "u", CompositionCapability | FocusCapability));
        // If this context replaces that of an input method that has ended, the player may already be in a text field.
        await bus.CallMethodAsync(WriteRequest(path, "FocusIn"));
        return path;
    }

    private void OnSignal(Notification<Action<InputDevices>?> notification)
    {
        if (notification is { HasValue: true, Value: { } applyChange } && pendingLeaveCount == 0)
            pendingChanges.Enqueue(applyChange);
    }

    private static void ClearComposition(InputDevices devices) => devices.Composition = "";

    private Action<InputDevices>? ReadSignal(Message message, object? state)
    {
        var body = message.GetBodyReader();
        switch (message.MemberAsString)
        {
            case "CommitText":
                var written = GetText(body.ReadVariantValue());
                return devices => devices.Type(written);
            case "UpdatePreeditText":
                var word = body.ReadVariantValue();
                var caret = (int)body.ReadUInt32();
                if (!body.ReadBool())
                    return ClearComposition;
                var (text, (start, length)) = (GetText(word), FindClause(word) ?? (caret, 0));
                return devices => devices.UpdateComposition(text, start, length);
            case "HidePreeditText":
                return ClearComposition;
            case "ForwardKeyEvent":
                body.ReadUInt32();
                body.ReadUInt32();
                isKeyRejected = (body.ReadUInt32() & X11Key.ReleasedFlag) == 0;
                return null;
            default:
                return null;
        }
    }

    /// <summary>Returns the text of a serialized IBusText. Its first items are a type name and attachments.</summary>
    private static string GetText(VariantValue word) => word.GetItem(2).GetString();

    /// <summary>Returns the clause that the player is converting: the part with a background colour. Null if there is none.</summary>
    private static (int Start, int Length)? FindClause(VariantValue word)
    {
        var marks = word.GetItem(3).GetItem(2);
        for (var i = 0; i < marks.Count; i++)
        {
            // Items 2, 4 and 5 of a mark are its type, start and end.
            var mark = marks.GetItem(i);
            if (mark.GetItem(2).GetUInt32() != BackgroundAttribute)
                continue;
            var start = (int)mark.GetItem(4).GetUInt32();
            return (start, (int)mark.GetItem(5).GetUInt32() - start);
        }
        return null;
    }

    private MessageBuffer WriteContextRequest()
    {
        using var writer = bus.GetMessageWriter();
        // Without the flag NoAutoStart, so that the desktop starts the service if necessary.
        writer.WriteMethodCallHeader(Service, "/org/freedesktop/IBus", "org.freedesktop.IBus.Portal", "CreateInputContext", "s");
        writer.WriteString(AppInfo.ProductName);
        return writer.CreateMessage();
    }

    private MessageBuffer WriteRequest(string path, string method, string? signature = null, params ReadOnlySpan<uint> values)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, path, Context, method, signature, MessageFlags.NoAutoStart);
        foreach (var value in values)
            writer.WriteUInt32(value);
        return writer.CreateMessage();
    }
}
