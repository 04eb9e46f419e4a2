using Tmds.DBus.Protocol;

namespace Tovari.Engine;

/// <summary>The lines on which the programs of a desktop talk, by the variables that lead there.</summary>
internal static class MessageBuses
{
    public const string Session = "DBUS_SESSION_BUS_ADDRESS";

    /// <summary>An address where nobody is.</summary>
    public const string Nowhere = "disabled:";

    private const string System = "DBUS_SYSTEM_BUS_ADDRESS";

    /// <summary>A desktop that has just begun is busy.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    /// <summary>Those that take a line and say nothing. The window's library would wait there for ever.</summary>
    public static async Task<string[]> FindSilent()
    {
        var (session, system) = (IsSilent(Environment.GetEnvironmentVariable(Session), AskDesktop), IsSilent(DBusAddress.System, static _ => Task.CompletedTask));
        var all = new[] { (Name: Session, IsSilent: await session), (Name: System, IsSilent: await system) };
        return [.. all.Where(static it => it.IsSilent).Select(static it => it.Name)];
    }

    private static async Task<bool> IsSilent(string? address, Func<DBusConnection, Task> ask)
    {
        if (string.IsNullOrEmpty(address))
            return false;
        using var bus = new DBusConnection(address);
        try
        {
            await Talk().WaitAsync(Patience);
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException)
        {
            // Whoever asks there hears at once that there is none.
        }
        catch (TimeoutException)
        {
            return true;
        }
        return false;

        async Task Talk()
        {
            await bus.ConnectAsync();
            await ask(bus);
        }
    }

    /// <summary>On Wayland the library also asks the desktop itself how its mouse looks, and gives it 25 seconds for each answer.</summary>
    private static Task AskDesktop(DBusConnection bus)
    {
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")))
            return Task.CompletedTask;
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader("org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", "org.freedesktop.portal.Settings", "Read", "ss");
        writer.WriteString("org.gnome.desktop.interface");
        writer.WriteString("cursor-size");
        return bus.CallMethodAsync(writer.CreateMessage());
    }
}
