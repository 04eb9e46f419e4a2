namespace Tovari.Walkthrough;

/// <summary>
/// Finds what no picture of a standing game shows: things that are there for a few frames only, or gone for a moment, or come at full before
/// they fade in, ground that nobody draws, shades that don't fade, and a field that stutters.
/// </summary>
internal sealed class FrameJudge
{
    /// <summary>In frames. What comes and goes more slowly is meant.</summary>
    private const int LongestFlash = 30;

    /// <summary>So many frames after a touch the game may still be answering it, and so many after a finding the next one belongs to it.</summary>
    private const int Rest = 12;

    /// <summary>What stays no longer than these frames can't be meant, whatever follows.</summary>
    private const int Moment = 2;

    /// <summary>Differences of colours that a player notices at once, and that he doesn't.</summary>
    private const int Loud = 28;
    private const int Quiet = 8;

    /// <summary>In tiles with neighbours. Sparks and lines of text are smaller.</summary>
    private const int SmallestFlash = 8;

    /// <summary>As parts of the screen.</summary>
    private const float SmallestHole = 0.1f;
    private const float SmallestGlide = 0.2f;

    /// <summary>As a part of the screen. Smaller shades belong to what they lie on.</summary>
    private const float SmallestShade = 0.6f;

    /// <summary>From 0 to 1: how much a picture is like itself under a shade.</summary>
    private const double LeastLikeness = 0.8;

    /// <summary>In tiles.</summary>
    private const int Surroundings = 8;

    private readonly List<Frame> frames = [];
    private readonly List<int> changed = [];
    private Finding? found;
    private int lastStill = -Rest;

    /// <returns>What was found some frames ago, once nothing more belongs to it.</returns>
    public Finding? Look(Frame frame)
    {
        if (frames.Count > 0 && !frames[^1].IsBefore(frame))
            frames.Clear();
        if (frames.Count == LongestFlash + Rest)
            frames.RemoveAt(0);
        frames.Add(frame);
        FindHole();
        FindShade();
        FindFlashes();
        FindStutter();
        return found != null && frame.Number > found.Last.Number + Rest ? TakeLast() : null;
    }

    /// <summary>At the end nothing more can follow.</summary>
    public Finding? TakeLast()
    {
        var last = found;
        found = null;
        return last;
    }

    /// <summary>Where nobody draws any more it is black at once. What fades to black is dark before.</summary>
    private void FindHole()
    {
        if (frames.Count < 2 || frames[^1].IsSame(frames[^2]))
            return;
        var (before, now, area) = (frames[^2], frames[^1], new TileArea(frames[^1]));
        for (var tile = 0; tile < now.Tiles; tile++)
        {
            if (now.IsBlack(tile) && now.Difference(before, tile) > Loud)
                area.Add(tile);
        }
        if (area.Count > now.Tiles * SmallestHole)
            Take("hole", 1, frames.Count - 1, area);
    }

    /// <summary>The same picture is lighter or darker at once, where it should have faded. Only the sign of a game that loads comes and goes like that.</summary>
    private void FindShade()
    {
        if (frames.Count < 4 || frames[^3].IsSame(frames[^2]) || frames[^3].IsLoading || frames[^2].IsLoading)
            return;
        var (earlier, before, now, next, area) = (frames[^4], frames[^3], frames[^2], frames[^1], new TileArea(frames[^2]));
        for (var tile = 0; tile < now.Tiles; tile++)
        {
            if (before.Difference(now, tile) > Loud && earlier.Difference(before, tile) <= Quiet && now.Difference(next, tile) <= Quiet)
                area.Add(tile);
        }
        if (area.Count > now.Tiles * SmallestShade && before.FindLikeness(now) > LeastLikeness)
            Take("shade", 1, frames.Count - 2, area);
    }

    /// <summary>
    /// What fills much of the screen and glides, but stands still for a frame again and again. Once is no fault: it may lie between one popup
    /// that fades out and the next.
    /// </summary>
    private void FindStutter()
    {
        if (frames.Count < 6 || frames[^5..].Exists(static frame => frame.IsTouched))
            return;
        var (still, least) = (frames[^3], frames[^1].Tiles * SmallestGlide);
        if (still.Changes > least / 4 || !new[] { frames[^5], frames[^4], frames[^2], frames[^1] }.All(frame => frame.Changes > least))
            return;
        var isFirst = still.Number - lastStill > Rest;
        lastStill = still.Number;
        if (isFirst)
            return;
        var area = new TileArea(still);
        for (var tile = 0; tile < still.Tiles; tile++)
        {
            if (still.Difference(frames[^2], tile) > 0)
                area.Add(tile);
        }
        Take("stutter", 1, frames.Count - 3, area);
    }

    private void FindFlashes()
    {
        if (frames.Count < 3 || frames[^3].IsSame(frames[^2]))
            return;
        var (last, after, next) = (frames[^3], frames[^2], frames[^1]);
        changed.Clear();
        for (var tile = 0; tile < after.Tiles; tile++)
        {
            if (last.Difference(after, tile) > Loud && after.Difference(next, tile) <= Quiet)
                changed.Add(tile);
        }
        for (var length = 1; length <= LongestFlash && length + 4 <= frames.Count && changed.Count >= SmallestFlash; length++)
            FindFlash(length);
    }

    /// <summary>One that ended two frames ago.</summary>
    private void FindFlash(int length)
    {
        var start = frames.Count - 2 - length;
        var (earlier, before, first) = (frames[start - 2], frames[start - 1], frames[start]);
        var (last, after, next) = (frames[^3], frames[^2], frames[^1]);
        var area = new TileArea(after);
        // A screen that opens behind the sign of a game that loads may show with it for a moment.
        var isMoment = length <= Moment && !frames[(start - 1)..^2].TrueForAll(static frame => frame.IsLoading);
        foreach (var tile in changed)
        {
            var coming = before.Difference(first, tile);
            if (coming <= Loud || earlier.Difference(before, tile) > Quiet)
                continue;
            // After a moment something new may follow, unless this was only a step on the way there.
            var change = before.Difference(after, tile);
            if (change <= Quiet || isMoment && 2 * change <= coming + last.Difference(after, tile))
                area.Add(tile);
        }
        // What glides by leaves one place while it comes to another.
        if (area.CountThick() >= SmallestFlash && !IsAnswer(start, length) && CountLoud(earlier, before, area) + CountLoud(after, next, area) <= area.Count / 4)
            Take("flash", length, start, area);
    }

    /// <summary>Who touches something meanwhile has ended it himself. Between two screens that he opens may be nothing for longer than a moment.</summary>
    private bool IsAnswer(int start, int length)
        => frames.Skip(length > Moment ? start - Rest : start + 1).Any(static frame => frame.IsTouched);

    private static int CountLoud(Frame one, Frame other, TileArea area)
        => one.IsSame(other) ? 0 : area.FindAround(Surroundings).Count(tile => one.Difference(other, tile) > Loud);

    /// <summary>One event may change the picture several times: the largest change tells most.</summary>
    private void Take(string kind, int length, int start, TileArea area)
    {
        if (found != null && area.Count <= found.Area.Count)
            return;
        int[] row = [start - 2, start - 1, start, start + length / 2, start + length - 1, start + length, start + length + 1];
        found = new Finding(kind, frames[start], frames[start + length - 1], area,
            [.. row.Distinct().Where(i => i >= 0 && i < frames.Count).Select(i => frames[i])]);
    }
}
