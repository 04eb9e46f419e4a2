using Tmds.DBus.Protocol;

namespace Tovari.Engine;

/// <summary>Finds message buses (D-Bus) on which requests aren't answered in time.</summary>
internal static class DBusProbe
{
    public const string SessionBusAddressVariable = "DBUS_SESSION_BUS_ADDRESS";

    /// <summary>An address at which every connection fails immediately.</summary>
    public const string FailingAddress = "disabled:";

    private const string SystemBusAddressVariable = "DBUS_SYSTEM_BUS_ADDRESS";

    /// <summary>Long enough for a desktop that has just started and is busy.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Finds the buses on which a connection or query times out, because SDL would wait for them too long, sometimes forever. Returns the names of
    /// the environment variables that set their addresses.
    /// </summary>
    public static async Task<string[]> FindUnresponsiveBusVariables()
    {
        var (session, system) = (IsUnresponsive(Environment.GetEnvironmentVariable(SessionBusAddressVariable), QueryDesktopSettings), IsUnresponsive(DBusAddress.System, static _ => Task.CompletedTask));
        var all = new[] { (Name: SessionBusAddressVariable, IsSilent: await session), (Name: SystemBusAddressVariable, IsSilent: await system) };
        return [.. all.Where(static it => it.IsSilent).Select(static it => it.Name)];
    }

    private static async Task<bool> IsUnresponsive(string? address, Func<DBusConnection, Task> query)
    {
        if (string.IsNullOrEmpty(address))
            return false;
        using var bus = new DBusConnection(address);
        try
        {
            await ConnectAndQuery().WaitAsync(Timeout);
        }
        catch (Exception error) when (error is DBusConnectionException or DBusMessageException)
        {
            // The connection failed or the bus returned an error, so SDL won't wait for it.
        }
        catch (TimeoutException)
        {
            return true;
        }
        return false;

        async Task ConnectAndQuery()
        {
            await bus.ConnectAsync();
            await query(bus);
        }
    }

    /// <summary>On Wayland, queries the size of the mouse pointer. SDL sends the same query and would wait 25 seconds for the answer.</summary>
    private static Task QueryDesktopSettings(DBusConnection bus)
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
