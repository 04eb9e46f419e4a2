using System.Collections;
using Tovari.Engine;

namespace Velmora;

/// <summary>A source that fades in real time.</summary>
public class AudioSourceWrapper : Component
{
    private AudioSource? source;
    private Coroutine? fadeOut;
    private Coroutine? fadeIn;

    /// <summary>What the next start plays.</summary>
    public AudioClip? Clip { get; set; }

    public bool Loop { get; set; }

    /// <summary>That of a sound which neither fades in nor out.</summary>
    public float Volume { get; set; }

    public bool IsPlaying => Source.IsPlaying;

    /// <summary>Seconds into the clip.</summary>
    public double Position => Source.Position;

    public bool IsFadeOut => fadeOut is { IsRunning: true };

    public AudioGroup? OutputAudioMixerGroup
    {
        set => Source.Group = value;
    }

    private AudioSource Source => source!;

    public void Initialize(AudioSource source) => this.source = source;

    public void SetMuteState(bool mute) => Source.Mute = mute;

    public void PlayOneShot(AudioClip clip, float volume)
    {
        CancelFadeOut();
        Source.Volume = Volume;
        Source.PlayOneShot(clip, volume);
    }

    public void PlayLoop(float volume)
    {
        CancelFadeOut();
        (Source.Volume, Source.Loop, Source.Clip) = (Volume * volume, true, Clip);
        Source.Play();
    }

    /// <summary>Waits for a fade-out that still goes on.</summary>
    /// <param name="at">On the mixer's clock.</param>
    /// <param name="from">Seconds into the clip.</param>
    public void PlayScheduled(double at, float fadeTime, float from)
    {
        CancelFadeIn();
        fadeIn = StartCoroutine(FadeIn(at, fadeTime, from));
    }

    public void Stop()
    {
        CancelFadeIn();
        CancelFadeOut();
        Silence();
    }

    /// <summary>A fade-out that already goes on isn't disturbed, and keeps its own callback.</summary>
    public void Stop(float fadeTime, Action? callback)
    {
        CancelFadeIn();
        if (!IsFadeOut)
            fadeOut = StartCoroutine(FadeOut(fadeTime, callback));
    }

    protected override void OnDestroy() => Scene.Destroy(source);

    private IEnumerator FadeIn(double at, float fadeTime, float from)
    {
        while (IsFadeOut)
            yield return null;
        // The volume first: the device may ask for the first samples at any moment.
        (Source.Clip, Source.Loop, Source.Volume) = (Clip, Loop, fadeTime > 0 ? 0 : Volume);
        Source.PlayScheduled(at, from);
        for (var start = Time.RealNow; Source.Volume < Volume;)
        {
            yield return null;
            Source.Volume = Math.Min((float)(Time.RealNow - start) / fadeTime, 1) * Volume;
        }
    }

    /// <summary>A sound below its full volume takes less time.</summary>
    private IEnumerator FadeOut(float fadeTime, Action? callback)
    {
        // What has ended already needs no time, and what comes next mustn't wait for it.
        var (start, loudness) = (Time.RealNow, Source.IsPlaying ? Source.Volume : 0);
        if (Volume > 0)
            fadeTime *= loudness / Volume;
        while (fadeTime > 0 && Time.RealNow - start < fadeTime)
        {
            Source.Volume = loudness * (1 - (float)(Time.RealNow - start) / fadeTime);
            yield return null;
        }
        Silence();
        Source.Volume = 0;
        callback?.Invoke();
    }

    private void Silence()
    {
        Source.Stop();
        Source.Clip = null;
    }

    private void CancelFadeOut()
    {
        if (!IsFadeOut)
            return;
        StopCoroutine(fadeOut);
        Silence();
    }

    private void CancelFadeIn() => StopCoroutine(fadeIn);
}
