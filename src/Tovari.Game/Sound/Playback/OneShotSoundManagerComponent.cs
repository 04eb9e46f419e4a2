using System.Collections;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Plays effects or voices. There is one instance for each of the two.</summary>
public class OneShotSoundManagerComponent : BaseSoundManagerComponent
{
    /// <summary>The coroutines of delayed sounds, by the id of the element that can cancel them.</summary>
    private readonly Dictionary<int, List<Coroutine>> delayedSounds = [];

    private bool isPaused;

    /// <param name="cancelOwner">The element that can cancel the sound during its delay, for example when it is destroyed; null for none.</param>
    /// <param name="pitchOwner">While this element is sped up, its sound can be higher and start earlier.</param>
    /// <param name="primaryClip">The clip to play instead of the sound's own file; null to play this file.</param>
    public void PlayOneShotOrLoop(SEInfo info, FieldElement? cancelOwner, FieldElement? pitchOwner, AudioClip? primaryClip)
    {
        if (EnableMute)
            return;
        if (info.Delay <= 0)
        {
            SkipOrPlay(info, pitchOwner, primaryClip);
            return;
        }
        var delayedSound = StartCoroutine(PlayDelay(info, pitchOwner, primaryClip));
        if (cancelOwner == null)
            return;
        if (!delayedSounds.TryGetValue(cancelOwner.ObjectId, out var sounds))
            delayedSounds[cancelOwner.ObjectId] = sounds = [];
        sounds.RemoveAll(static sound => !sound.IsRunning);
        sounds.Add(delayedSound);
    }

    /// <summary>Plays the sound, after stopping all sounds of the same source.</summary>
    public void ForceStopAndPlay(SEInfo info, AudioClip? primaryClip)
    {
        if (EnableMute)
            return;
        var clip = primaryClip ?? SoundManager.TryGetAudioClip(info.Name, info.IsInternal);
        if (clip == null || !SoundManager.SkipManager.TryAdd(info, clip) || SoundManager.GetMainAudioSource(info.AudioSourceType, AudioSourceMultiType.PRIMARY) is not { } source)
            return;
        source.Stop();
        source.PlayOneShot(clip, info.Volume);
    }

    /// <summary>Ends one loop of the sound. Also necessary while sounds are muted: loops that began before still count towards the limit.</summary>
    public void StopLoop(SEInfo info)
    {
        if (SoundManager.TryGetAudioClip(info.Name, info.IsInternal) is not { } clip)
            return;
        if (SoundManager.GetAudioSourceSet(info.AudioSourceType, AudioSourceMultiType.PRIMARY) is not { } sources)
            LogService.LogWarning("audioSourceの取得に失敗: " + info.AudioSourceType);
        else if (SoundManager.SkipManager.TryRemoveLoop(info))
            sources.StopLoop(clip, info.FadeOutTime);
    }

    /// <summary>Mutes or unmutes the sounds. Muting stops the sounds that are playing, and they don't continue afterwards.</summary>
    public override void SetMuteState(bool mute)
    {
        EnableMute = mute;
        if (!mute)
            return;
        foreach (var sources in AudioSources)
            sources.Stop();
    }

    public void CancelSE(FieldElement element)
    {
        if (delayedSounds.Remove(element.ObjectId, out var sounds))
            sounds.ForEach(StopCoroutine);
    }

    public void CancelSEAll()
    {
        foreach (var sound in delayedSounds.Values.SelectMany(static sounds => sounds))
            StopCoroutine(sound);
        delayedSounds.Clear();
    }

    protected override void OnPause(bool paused) => isPaused = paused;

    /// <summary>Plays the sound, unless it is already playing as often as its limit allows.</summary>
    private static void SkipOrPlay(SEInfo info, FieldElement? pitchOwner, AudioClip? primaryClip)
    {
        var isHigh = pitchOwner is { IsPitchUp: true };
        var clip = primaryClip ?? SoundManager.TryGetAudioClip(isHigh ? info.PitchUpName : info.Name, info.IsInternal);
        if (clip == null || !SoundManager.SkipManager.TryAdd(info, clip) || SoundManager.GetAudioSourceSet(info.AudioSourceType, AudioSourceMultiType.PRIMARY) is not { } sources)
            return;
        var volume = isHigh ? info.PitchUpVolume : info.Volume;
        if (info.IsLoop)
            sources.PlayLoop(clip, volume);
        else
            sources.PlayOneShot(clip, volume);
    }

    /// <summary>
    /// Plays the sound after its delay in real time. The delay stops while the game is suspended, and can be shorter while
    /// <paramref name="pitchOwner"/> is sped up.
    /// </summary>
    private IEnumerator PlayDelay(SEInfo info, FieldElement? pitchOwner, AudioClip? primaryClip)
    {
        for (var progress = 0f; progress < 1;)
        {
            var delay = pitchOwner is { IsPitchUp: true } ? info.PitchUpDelay : info.Delay;
            if (delay <= 0)
                break;
            yield return null;
            if (!isPaused)
                progress += Time.RealDelta / delay;
        }
        SkipOrPlay(info, pitchOwner, primaryClip);
    }
}
