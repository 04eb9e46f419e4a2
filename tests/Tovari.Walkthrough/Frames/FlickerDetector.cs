namespace Tovari.Walkthrough;

/// <summary>
/// Detects faults that are only visible in a sequence of frames: objects that appear or disappear only briefly or are fully visible before they
/// fade in, areas that suddenly turn black, sudden changes of brightness, and movements that stutter.
/// </summary>
internal sealed class FlickerDetector
{
    /// <summary>Longest flash, in frames. Objects that appear or disappear for longer count as intended.</summary>
    private const int MaxFlashLength = 30;

    /// <summary>
    /// Number of frames after player input or a fault in which further changes may belong to it. Two stops of a movement within this time are a
    /// stutter.
    /// </summary>
    private const int SettlingFrames = 12;

    /// <summary>In frames. A flash up to this length may be a fault even if a new picture follows it instead of the old one.</summary>
    private const int BriefFlashLength = 2;

    /// <summary>
    /// Difference of two colours, 0 to 255. A player notices larger ones immediately, and doesn't notice those up to <see
    /// cref="UnnoticeableDifference"/>.
    /// </summary>
    private const int NoticeableDifference = 28;
    private const int UnnoticeableDifference = 8;

    /// <summary>Minimum size of a flash, in tiles without thin lines. Excludes small objects, such as sparks.</summary>
    private const int MinFlashTiles = 8;

    /// <summary>Share of the screen that must suddenly turn black to count as a fault.</summary>
    private const float MinHoleShare = 0.1f;

    /// <summary>Minimum share of the screen that changes in each frame of a movement.</summary>
    private const float MinMovingShare = 0.2f;

    /// <summary>Share of the screen that must suddenly change its brightness to count as a fault. A smaller area may be a single object.</summary>
    private const float MinShadeShare = 0.6f;

    /// <summary>Correlation of the colours above which two frames count as the same picture with a different brightness.</summary>
    private const double MinSimilarity = 0.8;

    /// <summary>Width of the margin around a flash that is searched for movements, in tiles.</summary>
    private const int SearchMargin = 8;

    private readonly List<Frame> frames = [];
    private readonly List<int> changedTiles = [];
    private VisualFault? pendingFault;

    /// <summary>Number of the last frame in which a movement stopped. Initially so low that the first stop doesn't count as a stutter.</summary>
    private int lastStopFrameNumber = -SettlingFrames;

    /// <returns>The largest of the last faults as soon as no later change can belong to it; otherwise null.</returns>
    public VisualFault? AddFrame(Frame frame)
    {
        if (frames.Count > 0 && !frames[^1].IsDirectlyBefore(frame))
            frames.Clear();
        if (frames.Count == MaxFlashLength + SettlingFrames)
            frames.RemoveAt(0);
        frames.Add(frame);
        FindHole();
        FindShade();
        FindFlashes();
        FindStutter();
        return pendingFault != null && frame.Number > pendingFault.Last.Number + SettlingFrames ? TakePendingFault() : null;
    }

    /// <summary>
    /// Returns the fault that <see cref="AddFrame"/> hasn't returned yet; null if there is none. To be called after the last frame.
    /// </summary>
    public VisualFault? TakePendingFault()
    {
        var last = pendingFault;
        pendingFault = null;
        return last;
    }

    /// <summary>Finds areas that nothing draws any more. They turn black within one frame, while a fade takes several frames.</summary>
    private void FindHole()
    {
        if (frames.Count < 2 || frames[^1].HasSameColors(frames[^2]))
            return;
        var (before, now, area) = (frames[^2], frames[^1], new TileArea(frames[^1]));
        for (var tile = 0; tile < now.TileCount; tile++)
        {
            if (now.IsBlack(tile) && now.GetDifference(before, tile) > NoticeableDifference)
                area.Add(tile);
        }
        if (area.Count > now.TileCount * MinHoleShare)
            ReportFault("hole", 1, frames.Count - 1, area);
    }

    /// <summary>Finds a picture that suddenly gets lighter or darker instead of fading, unless a loading indicator is active.</summary>
    private void FindShade()
    {
        if (frames.Count < 4 || frames[^3].HasSameColors(frames[^2]) || frames[^3].IsLoading || frames[^2].IsLoading)
            return;
        var (earlier, before, now, next, area) = (frames[^4], frames[^3], frames[^2], frames[^1], new TileArea(frames[^2]));
        for (var tile = 0; tile < now.TileCount; tile++)
        {
            if (before.GetDifference(now, tile) > NoticeableDifference && earlier.GetDifference(before, tile) <= UnnoticeableDifference && now.GetDifference(next, tile) <= UnnoticeableDifference)
                area.Add(tile);
        }
        if (area.Count > now.TileCount * MinShadeShare && before.GetSimilarity(now) > MinSimilarity)
            ReportFault("shade", 1, frames.Count - 2, area);
    }

    /// <summary>
    /// Finds movements on a large part of the screen that repeatedly stop for one frame. A single stop is no fault: it may occur between the fade-out
    /// of one popup and the fade-in of the next.
    /// </summary>
    private void FindStutter()
    {
        if (frames.Count < 6 || frames[^5..].Exists(static frame => frame.HasPlayerInput))
            return;
        var (still, minChangedTiles) = (frames[^3], frames[^1].TileCount * MinMovingShare);
        // A stop is a frame in which few tiles change, while many change in the two frames before it and the two after it.
        if (still.ChangedTileCount > minChangedTiles / 4 || !new[] { frames[^5], frames[^4], frames[^2], frames[^1] }.All(frame => frame.ChangedTileCount > minChangedTiles))
            return;
        var isFirst = still.Number - lastStopFrameNumber > SettlingFrames;
        lastStopFrameNumber = still.Number;
        if (isFirst)
            return;
        var area = new TileArea(still);
        for (var tile = 0; tile < still.TileCount; tile++)
        {
            if (still.GetDifference(frames[^2], tile) > 0)
                area.Add(tile);
        }
        ReportFault("stutter", 1, frames.Count - 3, area);
    }

    /// <summary>Finds tiles that changed suddenly and then stayed the same, and checks whether this was the end of a flash.</summary>
    private void FindFlashes()
    {
        if (frames.Count < 3 || frames[^3].HasSameColors(frames[^2]))
            return;
        var (last, after, next) = (frames[^3], frames[^2], frames[^1]);
        changedTiles.Clear();
        for (var tile = 0; tile < after.TileCount; tile++)
        {
            if (last.GetDifference(after, tile) > NoticeableDifference && after.GetDifference(next, tile) <= UnnoticeableDifference)
                changedTiles.Add(tile);
        }
        for (var length = 1; length <= MaxFlashLength && length + 4 <= frames.Count && changedTiles.Count >= MinFlashTiles; length++)
            FindFlash(length);
    }

    /// <summary>Finds a flash of this length, in frames, that was last visible two frames ago.</summary>
    private void FindFlash(int length)
    {
        var start = frames.Count - 2 - length;
        var (earlier, before, first) = (frames[start - 2], frames[start - 1], frames[start]);
        var (last, after, next) = (frames[^3], frames[^2], frames[^1]);
        var area = new TileArea(after);
        // While the game loads, a flash that ends with a new colour is no fault: the next screen may be visible for a moment behind the loading
        // indicator.
        var isBrief = length <= BriefFlashLength && !frames[(start - 1)..^2].TrueForAll(static frame => frame.IsLoading);
        foreach (var tile in changedTiles)
        {
            var startDifference = before.GetDifference(first, tile);
            if (startDifference <= NoticeableDifference || earlier.GetDifference(before, tile) > UnnoticeableDifference)
                continue;
            // A flash ends with the old colour. A very short one may also end with a new colour, unless its own colour is roughly between the two.
            var change = before.GetDifference(after, tile);
            if (change <= UnnoticeableDifference || isBrief && 2 * change <= startDifference + last.GetDifference(after, tile))
                area.Add(tile);
        }
        // No fault if the surroundings change just before or after the flash, because then an object moves past.
        if (area.CountTilesOutsideThinLines() >= MinFlashTiles && !IsCausedByPlayer(start, length) && CountNoticeableChangesAround(earlier, before, area) + CountNoticeableChangesAround(after, next, area) <= area.Count / 4)
            ReportFault("flash", length, start, area);
    }

    /// <summary>
    /// Whether the player may have caused the flash: any input after its first frame may have ended it. If the flash was longer than
    /// <see cref="BriefFlashLength"/>, input shortly before it counts, too, because the game may show nothing between two screens that the player
    /// opens.
    /// </summary>
    private bool IsCausedByPlayer(int start, int length)
        => frames.Skip(length > BriefFlashLength ? start - SettlingFrames : start + 1).Any(static frame => frame.HasPlayerInput);

    private static int CountNoticeableChangesAround(Frame one, Frame other, TileArea area)
        => one.HasSameColors(other) ? 0 : area.GetTilesAround(SearchMargin).Count(tile => one.GetDifference(other, tile) > NoticeableDifference);

    /// <summary>Keeps only the largest fault, because one event may change the picture several times.</summary>
    private void ReportFault(string kind, int length, int start, TileArea area)
    {
        if (pendingFault != null && area.Count <= pendingFault.Area.Count)
            return;
        // The saved picture shows up to two frames before the fault, its first, middle and last frame, and up to two frames after it.
        int[] frameIndices = [start - 2, start - 1, start, start + length / 2, start + length - 1, start + length, start + length + 1];
        pendingFault = new VisualFault(kind, frames[start], frames[start + length - 1], area,
            [.. frameIndices.Distinct().Where(i => i >= 0 && i < frames.Count).Select(i => frames[i])]);
    }
}
