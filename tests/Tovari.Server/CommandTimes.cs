namespace Tovari.Server;

/// <summary>
/// Checks that the times of a client's commands don't run much faster than the server's clock. The server accepts a command whose time is off by a
/// few minutes. Without this check, a client could gain time by alternately backdating and postdating its commands.
/// </summary>
public sealed class CommandTimes
{
    /// <summary>How far the commands of a client may run ahead of the server's clock.</summary>
    private static readonly TimeSpan MaxAdvance = TimeSpan.FromMinutes(5);

    /// <summary>Factor for the time that has passed on the server. Above 1, so that <see cref="remainingAdvance"/> slowly recovers.</summary>
    private const double RecoveryRate = 1.1;

    private TimeSpan remainingAdvance = MaxAdvance;
    private DateTime lastCommandTime;
    private DateTime lastServerTime;

    public void Check(DateTime time, DateTime now)
    {
        if (lastCommandTime != default)
        {
            var rest = remainingAdvance + (now - lastServerTime) * RecoveryRate - (time > lastCommandTime ? time - lastCommandTime : TimeSpan.Zero);
            if (rest < TimeSpan.Zero)
                throw new VokCommonException("端末の時刻が正しくありません。", true);
            remainingAdvance = rest < MaxAdvance ? rest : MaxAdvance;
        }
        (lastCommandTime, lastServerTime) = (time, now);
    }
}
