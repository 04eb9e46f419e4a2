using Tovari.Engine;

namespace Velmora;

/// <summary>
/// The audio sources for one type of sound: the main source, and an additional one for each loop that <see cref="PlayLoop"/> plays at the same time.
/// </summary>
public class AudioSourceWrapperCollection(SceneObject host, bool isLoop, float volume)
{
    private float volume = volume;
    private readonly Stack<AudioSourceWrapper> idleSources = new();
    private readonly Dictionary<AudioClip, List<AudioSourceWrapper>> loops = [];
    private readonly List<AudioSourceWrapper> allSources = [];
    private AudioSourceWrapper? mainSource;
    private AudioGroup? group;
    private bool isMuted;

    public AudioSourceWrapper MainSource => mainSource ??= Create(isLoop);

    /// <summary>Whether a sound is playing. Ignores loops of <see cref="PlayLoop"/> that are fading out.</summary>
    public bool IsPlaying
        => mainSource is { IsPlaying: true } || loops.Values.Any(static playing => playing.Exists(static source => source.IsPlaying));

    /// <summary>Sets the volume for the next sounds.</summary>
    public float Volume
    {
        set
        {
            volume = value;
            foreach (var source in allSources)
                source.Volume = value;
        }
    }

    /// <summary>Sets the mixer group of all sources, including those that are created later.</summary>
    public AudioGroup? OutputAudioMixerGroup
    {
        set
        {
            group = value;
            foreach (var source in allSources)
                source.OutputAudioMixerGroup = value;
        }
    }

    public void SetMuteState(bool mute)
    {
        isMuted = mute;
        foreach (var source in allSources)
            source.SetMuteState(mute);
    }

    public void PlayOneShot(AudioClip clip, float scale) => MainSource.PlayOneShot(clip, scale);

    /// <summary>Starts the clip of the main source.</summary>
    /// <param name="startTime">Start time on the mixer's clock.</param>
    public void PlayScheduled(double startTime, float fadeTime) => MainSource.PlayScheduled(startTime, fadeTime, 0);

    public void PlayLoop(AudioClip clip, float scale)
    {
        var source = idleSources.Count > 0 ? idleSources.Pop() : Create(true);
        source.Clip = clip;
        source.PlayLoop(scale);
        if (!loops.TryGetValue(clip, out var playing))
            loops[clip] = playing = [];
        playing.Add(source);
    }

    /// <summary>Ends the oldest loop of the clip.</summary>
    public void StopLoop(AudioClip clip, float fadeTime)
    {
        if (loops.GetValueOrDefault(clip) is not [var oldest, ..] playing)
            return;
        playing.RemoveAt(0);
        EndLoop(oldest, fadeTime);
    }

    /// <summary>Ends all loops.</summary>
    public void StopLoop(float fadeTime)
    {
        foreach (var source in loops.Values.SelectMany(static playing => playing))
            EndLoop(source, fadeTime);
        loops.Clear();
    }

    public void Stop(float fadeTime = 0)
    {
        StopLoop(fadeTime);
        if (fadeTime > 0)
            mainSource?.Stop(fadeTime, null);
        else
            mainSource?.Stop();
    }

    /// <summary>Stops all sounds immediately and destroys the additional sources for loops.</summary>
    public void Reset()
    {
        foreach (var source in allSources)
        {
            source.Stop();
            if (source != mainSource)
                Scene.Destroy(source);
        }
        loops.Clear();
        idleSources.Clear();
        allSources.RemoveAll(source => source != mainSource);
    }

    private void EndLoop(AudioSourceWrapper source, float fadeTime) => source.Stop(fadeTime, () => idleSources.Push(source));

    private AudioSourceWrapper Create(bool loop)
    {
        var wrapper = host.AddComponent<AudioSourceWrapper>();
        wrapper.Initialize(host.AddComponent<AudioSource>());
        (wrapper.Loop, wrapper.Volume, wrapper.OutputAudioMixerGroup) = (loop, volume, group);
        wrapper.SetMuteState(isMuted);
        allSources.Add(wrapper);
        return wrapper;
    }
}
