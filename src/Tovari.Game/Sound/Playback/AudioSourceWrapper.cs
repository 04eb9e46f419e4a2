using System.Collections;
using Tovari.Engine;

namespace Velmora;

/// <summary>An audio source that can fade in and out. The speed of the game doesn't affect the fades.</summary>
public class AudioSourceWrapper : Component
{
    private AudioSource? source;
    private Coroutine? fadeOutRoutine;
    private Coroutine? fadeInRoutine;

    /// <summary>The clip that the next call of <see cref="PlayLoop"/> or <see cref="PlayScheduled"/> starts.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>Whether <see cref="PlayScheduled"/> repeats the clip.</summary>
    public bool Loop { get; set; }

    /// <summary>The volume without fades. <see cref="PlayOneShot"/> and <see cref="PlayLoop"/> multiply it by the volume of their sound.</summary>
    public float Volume { get; set; }

    public bool IsPlaying => Source.IsPlaying;

    /// <summary>The current position in the clip, in seconds.</summary>
    public double Position => Source.Position;

    public bool IsFadeOut => fadeOutRoutine is { IsRunning: true };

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

    /// <summary>Starts the clip at the given time, but not before a running fade-out has ended.</summary>
    /// <param name="startTime">Start time on the mixer's clock.</param>
    /// <param name="startPosition">Start position in the clip, in seconds.</param>
    public void PlayScheduled(double startTime, float fadeTime, float startPosition)
    {
        CancelFadeIn();
        fadeInRoutine = StartCoroutine(FadeIn(startTime, fadeTime, startPosition));
    }

    public void Stop()
    {
        CancelFadeIn();
        CancelFadeOut();
        StopSource();
    }

    /// <summary>Fades the sound out. If a fade-out is already running, it continues unchanged, and the new callback is never called.</summary>
    public void Stop(float fadeTime, Action? callback)
    {
        CancelFadeIn();
        if (!IsFadeOut)
            fadeOutRoutine = StartCoroutine(FadeOut(fadeTime, callback));
    }

    protected override void OnDestroy() => Scene.Destroy(source);

    private IEnumerator FadeIn(double startTime, float fadeTime, float startPosition)
    {
        while (IsFadeOut)
            yield return null;
        // The volume must be set first, because the device may request samples immediately after the start.
        (Source.Clip, Source.Loop, Source.Volume) = (Clip, Loop, fadeTime > 0 ? 0 : Volume);
        Source.PlayScheduled(startTime, startPosition);
        for (var start = Time.RealNow; Source.Volume < Volume;)
        {
            yield return null;
            Source.Volume = Math.Min((float)(Time.RealNow - start) / fadeTime, 1) * Volume;
        }
    }

    /// <summary>Fades the sound out and stops it. This takes less time for a sound that isn't at full volume.</summary>
    private IEnumerator FadeOut(float fadeTime, Action? callback)
    {
        // A sound that has already ended needs no fade-out, which would only delay the next sound.
        var (start, startVolume) = (Time.RealNow, Source.IsPlaying ? Source.Volume : 0);
        if (Volume > 0)
            fadeTime *= startVolume / Volume;
        while (fadeTime > 0 && Time.RealNow - start < fadeTime)
        {
            Source.Volume = startVolume * (1 - (float)(Time.RealNow - start) / fadeTime);
            yield return null;
        }
        StopSource();
        Source.Volume = 0;
        callback?.Invoke();
    }

    private void StopSource()
    {
        Source.Stop();
        Source.Clip = null;
    }

    private void CancelFadeOut()
    {
        if (!IsFadeOut)
            return;
        StopCoroutine(fadeOutRoutine);
        StopSource();
    }

    private void CancelFadeIn() => StopCoroutine(fadeInRoutine);
}
