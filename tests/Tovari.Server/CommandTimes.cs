namespace Tovari.Server;

/// <summary>
/// Between two orders no more time may pass than has really passed. Each of them may be dated back a little, since lines are slow: whoever
/// dated them back and ahead in turns would make time of it.
/// </summary>
public sealed class OrderTimes
{
    /// <summary>As much as a single order may be off. In a walk the second player's clock runs ahead for a whole battle.</summary>
    private static readonly TimeSpan Slack = TimeSpan.FromMinutes(5);

    /// <summary>So the slack comes back.</summary>
    private const double Haste = 1.1;

    private TimeSpan left = Slack;
    private DateTime last;
    private DateTime lastNow;

    public void Check(DateTime time, DateTime now)
    {
        if (last != default)
        {
            var rest = left + (now - lastNow) * Haste - (time > last ? time - last : TimeSpan.Zero);
            if (rest < TimeSpan.Zero)
                throw new VokCommonException("端末の時刻が正しくありません。", true);
            left = rest < Slack ? rest : Slack;
        }
        (last, lastNow) = (time, now);
    }
}
