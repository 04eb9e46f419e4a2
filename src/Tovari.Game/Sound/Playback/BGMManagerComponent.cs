using System.Collections;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>
/// Plays music and ambient sounds. If a piece has an intro, its loop follows without a gap. If several pieces are requested during a change of scene,
/// only the last music and the last ambient sounds are played.
/// </summary>
public class BGMManagerComponent : BaseSoundManagerComponent
{
    /// <summary>The last requested piece for each type, even after it has started.</summary>
    private readonly Dictionary<AudioSourceType, BGMInfo> reservationBGMs = [];

    private readonly Dictionary<AudioSourceType, BGMInfo> currentBGMs = [];

    /// <summary>Positions at which pieces were interrupted by another one, in seconds.</summary>
    private readonly Dictionary<BGMInfo, float> interruptedPositions = [];

    /// <summary>The clips of the piece of music that was loaded last, by file name.</summary>
    private readonly Dictionary<string, AudioClip> preLoadedClips = [];

    private BGMInfo? preLoadedPiece;

    /// <param name="onPlayed">Called when the piece starts: once for the music, and once for its ambient sounds if it has any.</param>
    /// <param name="primaryClip">The clip to play as a loop instead of the piece's own files; null to play these.</param>
    /// <param name="time">Start position in the clips, in seconds.</param>
    public void Play(BGMInfo bgmInfo, SoundScene scene, Action? onPlayed, AudioClip? primaryClip, float fadeInTime, float fadeOutTime, float time)
    {
        foreach (var type in bgmInfo.AudioSourceInfos.Keys)
            StartCoroutine(PlayPart(bgmInfo, type, scene, onPlayed, primaryClip, fadeInTime, fadeOutTime, time));
    }

    /// <summary>Returns the position at which the piece was interrupted in this scene, in seconds; 0 if it wasn't.</summary>
    public float GetInterruptedPosition(BGMInfo piece) => interruptedPositions.GetValueOrDefault(piece);

    /// <summary>Makes all pieces start from their beginning again. Called when the sounds of a scene are stopped.</summary>
    public void ClearInterruptedPositions() => interruptedPositions.Clear();

    public void Stop(AudioSourceType type, float fadeOutTime)
    {
        foreach (var channel in Enum.GetValues<AudioSourceMultiType>())
            SoundManager.GetMainAudioSource(type, channel)?.Stop(fadeOutTime, null);
        currentBGMs.Remove(type);
    }

    /// <summary>Mutes or unmutes the music. Muted music continues silently.</summary>
    public override void SetMuteState(bool mute)
    {
        EnableMute = mute;
        foreach (var sources in AudioSources)
            sources.SetMuteState(mute);
    }

    public void PreLoad(BGMInfo bgmInfo)
    {
        if (preLoadedPiece == bgmInfo)
            return;
        ClearPreLoadCache();
        preLoadedPiece = bgmInfo;
        foreach (var part in bgmInfo.AudioSourceInfos.Values)
        {
            Load(part.IntroFileName, part.IsInternal);
            Load(part.LoopFileName, part.IsInternal);
        }
    }

    protected override void OnDestroy() => ClearPreLoadCache();

    /// <summary>Plays one part of the piece: the music itself or its ambient sounds, depending on the type.</summary>
    private IEnumerator PlayPart(BGMInfo bgmInfo, AudioSourceType type, SoundScene scene, Action? onPlayed, AudioClip? primaryClip,
        float fadeInTime, float fadeOutTime, float time)
    {
        reservationBGMs[type] = bgmInfo;
        while (SoundManager.SceneManagerComp.IsTransitionning)
            yield return null;
        if (reservationBGMs[type] != bgmInfo || currentBGMs.GetValueOrDefault(type) == bgmInfo)
            yield break;
        if (SoundManager.SceneManagerComp.CurrentScene is { } current && current.Scene != scene)
        {
            LogService.LogWarning($"Not equals sound scene: {bgmInfo.Label},{current.Scene},{scene}");
            yield break;
        }

        var part = bgmInfo.AudioSourceInfos[type];
        if (primaryClip != null)
            ClearPreLoadCache();
        else if (part.IsInternal || GameEnvironment.IsCompletedDLCComponent)
            PreLoad(bgmInfo);
        else
        {
            // The game has returned to the title screen in the meantime, where it loads its content again.
            yield break;
        }
        var intro = primaryClip == null ? Load(part.IntroFileName, part.IsInternal) : null;
        var loop = primaryClip ?? Load(part.LoopFileName, part.IsInternal);
        // Stores no position during a fade-out, because the source then still plays the piece before `previous`.
        if (type == AudioSourceType.BASE_BGM && currentBGMs.GetValueOrDefault(type) is { } previous
            && SoundManager.GetMainAudioSource(type, AudioSourceMultiType.SECONDARY) is { IsPlaying: true, IsFadeOut: false } source)
        {
            interruptedPositions[previous] = (float)source.Position;
        }
        Stop(type, fadeOutTime);
        currentBGMs[type] = bgmInfo;
        // A fade-out would delay the intro, which would then overlap the loop. A change of scene would stop this piece.
        while (intro is { IsLoaded: false } || loop is { IsLoaded: false } || IsFadingOut(type) || SoundManager.SceneManagerComp.IsTransitionning)
            yield return null;
        // The piece was stopped or replaced by another one in the meantime.
        if (currentBGMs.GetValueOrDefault(type) != bgmInfo)
            yield break;

        var start = World.Module<Sound>().Mixer.Now;
        var fullVolume = SoundManager.GetAudioSourceInfo(type)?.Volume ?? 1;
        Schedule(AudioSourceMultiType.PRIMARY, intro, part.IntroVolume, start);
        Schedule(AudioSourceMultiType.SECONDARY, loop, part.LoopVolume, start + (intro?.Length ?? 0));
        onPlayed?.Invoke();

        void Schedule(AudioSourceMultiType channel, AudioClip? clip, float volume, double startTime)
        {
            if (clip == null || SoundManager.GetMainAudioSource(type, channel) is not { } source)
                return;
            (source.Clip, source.Volume) = (clip, volume * fullVolume);
            source.PlayScheduled(startTime, fadeInTime, time);
        }
    }

    private static bool IsFadingOut(AudioSourceType type)
        => Enum.GetValues<AudioSourceMultiType>().Any(channel => SoundManager.GetMainAudioSource(type, channel) is { IsFadeOut: true });

    private AudioClip? Load(string file, bool isInternal)
    {
        if (file == "")
            return null;
        if (!preLoadedClips.TryGetValue(file, out var clip))
            preLoadedClips[file] = clip = SoundManager.GetAudioClip(file, isInternal);
        return clip;
    }

    private void ClearPreLoadCache()
    {
        preLoadedPiece = null;
        foreach (var clip in preLoadedClips.Values)
            Resources2.Release(clip);
        preLoadedClips.Clear();
    }
}
