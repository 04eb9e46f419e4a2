using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Keeps the same sound from being heard too often at once. The first row that names a file decides how often that is.</summary>
public class SoundSkipManager
{
    private readonly Dictionary<string, Counter> counters = [];

    /// <summary>Counts the sound. False when it mustn't be played.</summary>
    public bool TryAdd(SEInfo info, AudioClip clip) => FindOrCreate(info).TryAdd(clip);

    /// <summary>Takes one loop back. False when it was one too many and never played, so that none has to end.</summary>
    public bool TryRemoveLoop(SEInfo info) => FindOrCreate(info).TryRemoveLoop();

    /// <summary>For another field. Loops of the old one end: nobody is left who would.</summary>
    public void ClearCounters()
    {
        counters.Clear();
        foreach (var sources in SoundManager.GetAllAudioSources())
            sources.StopLoop(0);
        // The player may have left while all stood still.
        SoundManager.HoldLoops(false);
    }

    private Counter FindOrCreate(SEInfo info)
    {
        if (!counters.TryGetValue(info.Name, out var counter))
            counters[info.Name] = counter = new Counter(info.PlayLimit, info.IsLoop);
        return counter;
    }

    private class Counter(int limit, bool isLoop)
    {
        /// <summary>Those that sound, with the real time when they began.</summary>
        private readonly List<(AudioClip Clip, double Start)> sounding = [];

        /// <summary>Loops that were asked for and not ended since, also those that were not played.</summary>
        private int loops;

        public bool TryAdd(AudioClip clip)
        {
            if (isLoop)
                return ++loops <= limit;
            // A clip that is still being read has no length yet, and is heard as soon as it has one.
            sounding.RemoveAll(static sound => sound.Clip.IsLoaded && sound.Start + sound.Clip.Length <= Time.RealNow);
            if (sounding.Count >= limit)
                return false;
            sounding.Add((clip, Time.RealNow));
            return true;
        }

        public bool TryRemoveLoop()
        {
            var wasPlayed = loops <= limit;
            // One that began while effects were muted was never counted, and must not let another in.
            loops = Math.Max(loops - 1, 0);
            return wasPlayed;
        }
    }
}
