namespace Tovari.Bench;

/// <summary>
/// Measures the longest frame of two lists with 1,000 rows, players and news: while they open, while they scroll from end to end, and when a row is
/// added to the news. Compared with lists of ten rows.
/// </summary>
public sealed class LongListBench : IBench
{
    /// <summary>Number of frames that are measured when a list opens, and when a row is added.</summary>
    private const int OpeningFrames = 30;

    // At least two, because the time of the first opening is printed separately from that of later ones.
    private static readonly int Rounds = Program.IsBrief ? 2 : 5;
    private static readonly int ScrollingFrames = Program.IsBrief ? 30 : 300;

    public void Run(TextWriter output)
    {
        using var game = new HeadlessGame();
        // Excludes what the home screen does in its first seconds.
        game.Step(5);
        foreach (var rows in (int[])[10, 1000])
        {
            var players = Enumerable.Range(1, rows).Select(CreatePlayer).ToList();
            Measure(game, output, $"{rows} players", () => new SearchFriendResultUIAction(players).Perform(), static _ => { });
            var news = NewsCache.Instance.Elements;
            news.Clear();
            news.AddRange(Enumerable.Range(1, rows).Select(CreateNews));
            Measure(game, output, $"{rows} news", static () => new NewsUIAction().Perform(), list => ((NewsSubview)list).AddOnTop(CreateNews(rows + 1)));
        }
    }

    private static FriendInfo CreatePlayer(int id)
        => new() { UserId = id, Name = "領主" + id, LeaderCardType = Master<CardType>.Get(Player.INITIAL_CARD_ID), LastAccessDate = TimeService.UtcNow };

    /// <summary>Creates news with a date in the past. The higher the ID, the newer they are.</summary>
    private static NewsSummary CreateNews(int id)
        => new() { NewsId = id, Title = "お知らせ" + id, Summary = "本日の出来事です。", CreatedDate = TimeService.UtcNow.AddMinutes(id - 2000) };

    private static void Measure(HeadlessGame game, TextWriter output, string name, Action open, Action<GUICameraScrollSubview> add)
    {
        var (first, later, scrolling, adding) = (0.0, 0.0, 0.0, 0.0);
        for (var round = 0; round < Rounds; round++)
        {
            var opening = MeasureLongestFrame(game, OpeningFrames, frame => { if (frame == 0) open(); });
            (first, later) = round == 0 ? (opening, 0) : (first, Math.Max(later, opening));
            var view = GUIView.CreatedViews.OfType<GUIStackableView>().Last();
            var list = view.CameraScrollSubview!;
            scrolling = Math.Max(scrolling, MeasureLongestFrame(game, ScrollingFrames, frame => list.ViewCamera!.Position = (float)frame / ScrollingFrames));
            adding = Math.Max(adding, MeasureLongestFrame(game, OpeningFrames, frame => { if (frame == 0) add(list); }));
            view.Back();
            game.Step(1);
        }
        output.WriteLine($"{name}: the longest frame takes {first:0.0} ms at the first opening, {later:0.0} ms at later ones, {scrolling:0.0} ms while scrolling and {adding:0.0} ms when a row is added");
    }

    private static double MeasureLongestFrame(HeadlessGame game, int frames, Action<int> act)
    {
        var longest = 0.0;
        for (var frame = 0; frame < frames; frame++)
        {
            var start = CpuClock.ThreadMilliseconds;
            act(frame);
            game.World.Step(1 / 60f);
            longest = Math.Max(longest, CpuClock.ThreadMilliseconds - start);
        }
        return longest;
    }
}
