/*
 * Runs the same checks in zones ahead of UTC, behind it and equal to it, because a mix-up of local
 * time and UTC stays invisible where both agree. One test supplies the server's time in several
 * ways and checks events that end a minute before and after now. The other sends a request for
 * reinforcements and measures the wait that follows.
 */
namespace Tovari;

/// <summary>Tests in different time zones when events end and when reinforcements can be requested again.</summary>
[Collection("Shared state")]
public sealed class ServerTimeTests : OnlineTest
{
    /// <summary>The sign in these names is reversed: Etc/GMT-9 is nine hours ahead of UTC.</summary>
    public static TheoryData<string> Zones { get; } = ["Etc/GMT-9", "Etc/GMT+5", "Etc/GMT"];

    [Theory]
    [MemberData(nameof(Zones))]
    public void Events_end_at_the_same_moment_in_every_time_zone(string zone)
    {
        using var timeZone = new TestTimeZone(zone);
        var now = DateTime.UtcNow;
        Server.SendServerTime(now);
        Step(0.1f);
        CheckEvents();
        // Three forms of one moment. At 12:00 UTC in Etc/GMT-9 they read 12:00 as UTC, 12:00
        // without a kind, and 21:00 as local time.
        foreach (var answer in (DateTime[])[now, DateTime.SpecifyKind(now, DateTimeKind.Unspecified), now.ToLocalTime()])
        {
            // Clears the previous time, so that it can't stand in for the new answer.
            session.CurrentServerTime = default;
            Server.Responses[typeof(GetServerDateTimeCommand)] = answer;
            session.SetServerdateTimeAddFutureBlockingObservers(time => session.CurrentServerTime = time);
            Step(0.1f);
            CheckEvents();
        }
        session.VokSettings.UseNetWork = false;
        session.SetServerdateTimeAddFutureBlockingObservers(time => session.CurrentServerTime = time);
        CheckEvents();
    }

    [Theory]
    [MemberData(nameof(Zones))]
    public void Reinforcements_can_be_requested_again_after_20_minutes_in_every_time_zone(string zone)
    {
        using var timeZone = new TestTimeZone(zone);
        RegisterService(new TweetServiceExecutor());
        FriendCache.Instance.Elements.Add(new FriendInfo { UserId = 5 });
        var field = Player.Instance!.Field;
        // Places a castle on a free spot if the field has none.
        var castle = field.GetAnyMapElement<ReinforcementCastle>() ?? (ReinforcementCastle)MapElement.InstantiateFromMaster(
            field, MapElement.GetId(MapType.ReinforcementCastle, 1, 0), field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
        RequestUnitsUIAction.CreateUI(castle, null);
        Step(0.5f);
        GUIViewNGUI.GetFirstView<RequestUnitsUIView>()!.RootObject!.FindInChildren("InputLabel")!.GetComponent<TextInput>()!.Text = "援軍をください";
        Click<RequestUnitsUIView>("OKButton");
        // Ticks carry no time zone, so the client has to read them as UTC.
        Respond<TweetCommand>(new TweetResult { CreateDate = DateTime.UtcNow.Ticks });

        var wait = castle.GetAvailableRequestTime()!.Value - DateTime.UtcNow;
        // Allows a minute for the test to run. Nine hours of error would give about 560 or -520
        // minutes.
        Assert.InRange(wait.TotalMinutes, 19, 20);
    }

    /// <summary>
    /// The margin of one minute is far smaller than the hours that a wrong zone adds or removes, so
    /// an error in either direction fails one of the checks.
    /// </summary>
    private static void CheckEvents()
    {
        Assert.True(new Event(DateTime.UtcNow.AddMinutes(-1)).IsEnd());
        Assert.False(new Event(DateTime.UtcNow.AddMinutes(1)).IsEnd());
    }

    private sealed record Event(DateTime EndDate) : IEndDate;
}
