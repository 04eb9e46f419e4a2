using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Limits how many instances of the same sound can play at the same time. The first request for a file determines its limit.</summary>
public class SoundSkipManager
{
    private readonly Dictionary<string, Counter> counters = [];

    /// <summary>Registers a request for the sound. Returns false if it must not be played, because the limit is reached.</summary>
    public bool TryAdd(SEInfo info, AudioClip clip) => FindOrCreate(info).TryAdd(clip);

    /// <summary>
    /// Removes a loop from the count. Returns whether a playing loop must be stopped: false if more loops were requested than may play.
    /// </summary>
    public bool TryRemoveLoop(SEInfo info) => FindOrCreate(info).TryRemoveLoop();

    /// <summary>
    /// Called when the field is destroyed. Resets the counts and stops the loops of buildings, because the buildings can't stop them any more.
    /// </summary>
    public void ClearCounters()
    {
        counters.Clear();
        foreach (var sources in SoundManager.GetAllAudioSources())
            sources.StopLoop(0);
        // Unmutes the loops, because the player may have left a paused battle or replay.
        SoundManager.SetLoopsMuted(false);
    }

    private Counter FindOrCreate(SEInfo info)
    {
        if (!counters.TryGetValue(info.Name, out var counter))
            counters[info.Name] = counter = new Counter(info.PlayLimit, info.IsLoop);
        return counter;
    }

    private class Counter(int limit, bool isLoop)
    {
        /// <summary>The playing sounds, with the real time of their start. <see cref="TryAdd"/> removes sounds that have ended.</summary>
        private readonly List<(AudioClip Clip, double Start)> playingSounds = [];

        /// <summary>Number of loops that were added and not removed yet, including those that exceed the limit.</summary>
        private int loopCount;

        public bool TryAdd(AudioClip clip)
        {
            if (isLoop)
                return ++loopCount <= limit;
            // A clip that is still loading has no length yet. It starts to play when it is loaded.
            playingSounds.RemoveAll(static sound => sound.Clip.IsLoaded && sound.Start + sound.Clip.Length <= Time.RealNow);
            if (playingSounds.Count >= limit)
                return false;
            playingSounds.Add((clip, Time.RealNow));
            return true;
        }

        public bool TryRemoveLoop()
        {
            var wasPlayed = loopCount <= limit;
            // Not below 0: loops that began while sounds were muted were never counted.
            loopCount = Math.Max(loopCount - 1, 0);
            return wasPlayed;
        }
    }
}
