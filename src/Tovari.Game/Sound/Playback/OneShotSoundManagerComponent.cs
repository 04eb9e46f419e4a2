using System.Collections;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Plays short sounds: there is one for effects and one for voices.</summary>
public class OneShotSoundManagerComponent : BaseSoundManagerComponent
{
    /// <summary>Sounds that wait, by the id of the element that may cancel them.</summary>
    private readonly Dictionary<int, List<Coroutine>> delayed = [];

    private bool isPaused;

    /// <param name="cancelOwner">When it falls, a sound that still waits isn't heard.</param>
    /// <param name="pitchOwner">When it is sped up, the sound is higher and comes earlier.</param>
    /// <param name="primaryClip">In place of the file.</param>
    public void PlayOneShotOrLoop(SEInfo info, FieldElement? cancelOwner, FieldElement? pitchOwner, AudioClip? primaryClip)
    {
        if (EnableMute)
            return;
        if (info.Delay <= 0)
        {
            SkipOrPlay(info, pitchOwner, primaryClip);
            return;
        }
        var waiting = StartCoroutine(PlayDelay(info, pitchOwner, primaryClip));
        if (cancelOwner == null)
            return;
        if (!delayed.TryGetValue(cancelOwner.ObjectId, out var sounds))
            delayed[cancelOwner.ObjectId] = sounds = [];
        sounds.RemoveAll(static sound => !sound.IsRunning);
        sounds.Add(waiting);
    }

    /// <summary>Cuts what the same source plays.</summary>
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

    /// <summary>Ends one loop, also while muted.</summary>
    public void StopLoop(SEInfo info)
    {
        if (SoundManager.TryGetAudioClip(info.Name, info.IsInternal) is not { } clip)
            return;
        if (SoundManager.GetAudioSourceSet(info.AudioSourceType, AudioSourceMultiType.PRIMARY) is not { } sources)
            LogService.LogWarning("audioSourceの取得に失敗: " + info.AudioSourceType);
        else if (SoundManager.SkipManager.TryRemoveLoop(info))
            sources.StopLoop(clip, info.FadeOutTime);
    }

    /// <summary>What was silenced doesn't begin again.</summary>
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
        if (delayed.Remove(element.ObjectId, out var sounds))
            sounds.ForEach(StopCoroutine);
    }

    public void CancelSEAll()
    {
        foreach (var sound in delayed.Values.SelectMany(static sounds => sounds))
            StopCoroutine(sound);
        delayed.Clear();
    }

    protected override void OnPause(bool paused) => isPaused = paused;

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

    /// <summary>Waits in real time, but not while the game is out of sight. The owner's speed may change meanwhile.</summary>
    private IEnumerator PlayDelay(SEInfo info, FieldElement? pitchOwner, AudioClip? primaryClip)
    {
        for (var progress = 0f; progress < 1;)
        {
            var delay = pitchOwner is { IsPitchUp: true } ? info.PitchUpDelay : info.Delay;
            if (delay <= 0)
                break;
            yield return null;
            if (!isPaused)
                progress += Time.UnscaledDelta / delay;
        }
        SkipOrPlay(info, pitchOwner, primaryClip);
    }
}
