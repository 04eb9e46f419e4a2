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

    /// <summary>Those that take a line and say nothing. Who has no limit of his own would wait there for ever.</summary>
    public static async Task<string[]> FindSilent()
    {
        var (session, system) = (IsSilent(Environment.GetEnvironmentVariable(Session)), IsSilent(DBusAddress.System));
        var all = new[] { (Name: Session, IsSilent: await session), (Name: System, IsSilent: await system) };
        return [.. all.Where(static it => it.IsSilent).Select(static it => it.Name)];
    }

    private static async Task<bool> IsSilent(string? address)
    {
        if (string.IsNullOrEmpty(address))
            return false;
        using var bus = new DBusConnection(address);
        try
        {
            await bus.ConnectAsync().AsTask().WaitAsync(Patience);
        }
        catch (DBusConnectionException)
        {
            // Whoever asks there hears at once that there is none.
        }
        catch (TimeoutException)
        {
            return true;
        }
        return false;
    }
}
