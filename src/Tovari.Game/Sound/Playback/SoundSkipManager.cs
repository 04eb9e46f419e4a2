using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Keeps the same sound from being heard too often at once. The first row that names a file decides how often that is.</summary>
public class SoundSkipManager
{
    private readonly Dictionary<string, Counter> counters = [];

    /// <summary>Counts the sound. False when it mustn't be played.</summary>
    public bool TryAdd(SEInfo info, AudioClip clip) => FindOrCreate(info).TryAdd(clip);

    /// <summary>Takes one loop back. False when that one was never played.</summary>
    public bool TryRemoveLoop(SEInfo info) => FindOrCreate(info).TryRemoveLoop();

    /// <summary>For another field.</summary>
    public void ClearCounters() => counters.Clear();

    private Counter FindOrCreate(SEInfo info)
    {
        if (!counters.TryGetValue(info.Name, out var counter))
            counters[info.Name] = counter = new Counter(info.PlayLimit, info.IsLoop);
        return counter;
    }

    private class Counter(int limit, bool isLoop)
    {
        /// <summary>When those that sound will have ended, in real time.</summary>
        private readonly List<double> endTimes = [];

        /// <summary>Loops that were asked for and not ended since, also those that were not played.</summary>
        private int loops;

        public bool TryAdd(AudioClip clip)
        {
            if (isLoop)
                return ++loops <= limit;
            endTimes.RemoveAll(static end => end <= Time.RealNow);
            if (endTimes.Count >= limit)
                return false;
            endTimes.Add(Time.RealNow + clip.Length);
            return true;
        }

        public bool TryRemoveLoop()
        {
            if (!isLoop || loops == 0)
                return false;
            return loops-- <= limit;
        }
    }
}
