/*
 * Maps the scenario engine's sound groups "Bgm", "Ambience", "Voice" and "Se" to the game's audio
 * sources. Play starts a coroutine that waits for the sound file and then plays it, unless a later
 * request for the same group has come in. Stopping and IsPlaying work on the audio sources
 * directly and by group, not by label. Unknown group names are only logged. The constructor also
 * subscribes to the engine's events to play the interface sounds.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays the sounds of story scenes with the game's own sound tables and mixer. Also plays a sound when the player continues, skips the scene, or
/// opens or closes the log.
/// </summary>
public class CustomUtageSoundSystem : IScenarioSoundSystem
{
    /// <summary>The row of the sound table that defines the volume of voices without a label.</summary>
    private const string DefaultVoiceLabel = "ScenarioVoiceDefault";

    /// <summary>The skip button's name in the logs.</summary>
    private const string SkipButton = "StorySkipButton";

    /// <summary>Music and ambient sounds play their intro on one channel and their loop on the other.</summary>
    private static readonly AudioSourceMultiType[] bothChannels = Enum.GetValues<AudioSourceMultiType>();

    /// <summary>
    /// Source of the page, log and skip events, and the object on which the play coroutines run.
    /// </summary>
    private readonly ScenarioPlayer engine;

    /// <summary>Number of play requests per group. A sound that has been loaded is only played if there was no later request.</summary>
    private readonly Dictionary<string, int> reservationSoundCounters = [];

    public CustomUtageSoundSystem(ScenarioPlayer engine)
    {
        this.engine = engine;
        engine.LogClosed += static () => SoundManager.PlayCommonSE(SEClips.Cancel);
        engine.LogOpened += static () => SoundManager.PlayCommonSE(SEClips.Touch);
        engine.PageEnded += OnPageEnded;
        engine.SkipTapped += OnSkipTapped;
    }

    /// <summary>
    /// Tells whether a scene transition is running, not whether sound files are loading:
    /// PlayRoutine waits for those itself. False if there is no scene manager.
    /// </summary>
    public bool IsLoading => SoundManager.SceneManagerComp is { IsTransitionning: true };

    /// <summary>
    /// Returns without waiting for the file. The label isn't used, because the sound table's label
    /// comes from the file in the data.
    /// </summary>
    public void Play(string groupName, string label, ScenarioSoundData data, float fadeInTime, float fadeOutTime)
        => engine.StartCoroutine(PlayRoutine(groupName, data, fadeInTime, fadeOutTime));

    /// <summary>
    /// The label is ignored, so this stops the whole group.
    /// </summary>
    public void Stop(string groupName, string label, float fadeTime) => Stop(groupName, fadeTime);

    /// <summary>
    /// The label is ignored: true means that something in the group is playing. "Se" also covers
    /// SYSTEM_SE, which Stop doesn't fade out.
    /// </summary>
    public bool IsPlaying(string groupName, string label) => groupName switch
    {
        "Bgm" => bothChannels.Any(static channel => IsPlaying(AudioSourceType.BASE_BGM, channel)),
        "Ambience" => bothChannels.Any(static channel => IsPlaying(AudioSourceType.BASE_AMBIENCE, channel)),
        "Voice" => IsPlaying(AudioSourceType.BASE_VOICE) || IsPlaying(AudioSourceType.PERFORMANCE_VOICE),
        "Se" => IsPlaying(AudioSourceType.BASE_SE) || IsPlaying(AudioSourceType.PERFORMANCE_SE) || IsPlaying(AudioSourceType.SYSTEM_SE),
        _ => Warn("Not defined labelName: " + groupName),
    };

    /// <summary>
    /// Does the same as Stop, but also leaves a warning in the log.
    /// </summary>
    public void StopGroup(string groupName, float fadeTime)
    {
        LogService.LogWarning($"[StopGroup]: {groupName} {fadeTime}");
        Stop(groupName, fadeTime);
    }

    public void StopAll(float fadeTime)
    {
        foreach (var groupName in (string[])["Bgm", "Ambience", "Voice", "Se"])
            Stop(groupName, fadeTime);
    }

    /// <summary>
    /// A source that doesn't exist counts as not playing.
    /// </summary>
    private static bool IsPlaying(AudioSourceType type, AudioSourceMultiType channel = AudioSourceMultiType.PRIMARY)
        => SoundManager.GetMainAudioSource(type, channel) is { IsPlaying: true };

    /// <summary>
    /// Music and ambient sounds are stopped through the BGM manager, which gets only the type and
    /// no channel. Voices and effects are faded out directly on their primary sources. A missing
    /// manager or source is passed over.
    /// </summary>
    private static void Stop(string groupName, float fadeTime)
    {
        switch (groupName)
        {
            case "Bgm":
                SoundManager.BGMManagerComp?.Stop(AudioSourceType.BASE_BGM, fadeTime);
                break;
            case "Ambience":
                SoundManager.BGMManagerComp?.Stop(AudioSourceType.BASE_AMBIENCE, fadeTime);
                break;
            case "Voice":
                FadeOut(AudioSourceType.BASE_VOICE, AudioSourceType.PERFORMANCE_VOICE);
                break;
            case "Se":
                FadeOut(AudioSourceType.BASE_SE, AudioSourceType.PERFORMANCE_SE);
                break;
            default:
                Warn("Not defined streamName: " + groupName);
                break;
        }

        // Stops each of the given sources over fadeTime, so that a base sound and a performance
        // sound of one group end together.
        void FadeOut(params AudioSourceType[] types)
            => Array.ForEach(types, type => SoundManager.GetMainAudioSource(type, AudioSourceMultiType.PRIMARY)?.Stop(fadeTime, null));
    }

    /// <returns>Always false: the result of <see cref="IsPlaying(string, string)"/> for unknown groups.</returns>
    private static bool Warn(string text)
    {
        LogService.LogWarning(text);
        return false;
    }

    private IEnumerator PlayRoutine(string groupName, ScenarioSoundData data, float fadeInTime, float fadeOutTime)
    {
        // Leaves before the request is counted, so data without a file doesn't cancel an earlier
        // sound that is still loading.
        if (data.File is not { } file)
        {
            Warn("UtageSound load error: file is not found" + data.Name);
            yield break;
        }
        // Numbers the request within its group. If two tracks are requested for "Bgm", they get 1
        // and 2 and the counter stays at 2, so the first is dropped whichever file loads sooner.
        var request = reservationSoundCounters[groupName] = reservationSoundCounters.GetValueOrDefault(groupName) + 1;
        // Checks once per frame. Loading can also finish without a clip, which is handled next.
        while (!file.IsLoadingFinished)
            yield return null;
        if (file.Clip is not { } clip)
        {
            Warn($"UtageSound load error: {file.FileName} is not found");
            yield break;
        }
        // Must come after the wait, because later requests arrive during it. Other groups have
        // their own counters and don't interfere.
        if (reservationSoundCounters[groupName] != request)
            yield break;
        switch (groupName)
        {
            case "Bgm" or "Ambience":
                // Needs no Stop before it, because the call takes both fade times. The group name
                // isn't passed on, only the file's label, which must be set here.
                SoundManager.PlayScenarioBGM(file.Label!, clip, fadeInTime, fadeOutTime);
                break;
            case "Voice":
                // The voice call takes no fade times, so the previous voice is faded out here
                // first. The fade-in time isn't used for voices or effects.
                Stop(groupName, fadeOutTime);
                // Voices may lack a label and then use the default row. Music and effects have no
                // such fallback.
                SoundManager.PlayScenarioVoice(file.Label ?? DefaultVoiceLabel, clip);
                break;
            case "Se":
                // Fades out the group's previous effects, so a new effect replaces them.
                Stop(groupName, fadeOutTime);
                SoundManager.PlayScenarioSE(file.Label!, clip);
                break;
            default:
                // An unknown group is noticed only here, after its file has loaded.
                Warn("Not defined groupName: " + groupName);
                break;
        }
    }

    private void OnPageEnded()
    {
        // No sound after the last page, because no other page follows.
        if (!engine.IsOnLastPage)
            SoundManager.PlayCommonSE(SEClips.NextStoryPage);
    }

    /// <summary>
    /// Only gives feedback and records the tap, in the client log and in the KPI data, both under
    /// the same button name. It doesn't skip the scene itself.
    /// </summary>
    private void OnSkipTapped()
    {
        SoundManager.PlayCommonSE(SEClips.Touch);
        LogService.LogOnClient("タッチ操作 " + SkipButton);
        MoveSceneKPIManager.Instance.OnOperation(SkipButton);
    }

    // The members below aren't supported: they do nothing or only log the call.

    public void Init(ScenarioPlayer player, IReadOnlyList<string> savedStreamNames)
    {
    }

    /// <summary>
    /// Callers must expect null for every group and label.
    /// </summary>
    public AudioSource? GetAudioSource(string groupName, string label)
    {
        LogService.LogWarning($"[GetAudioSource]: {groupName} {label}");
        return null;
    }

    /// <summary>
    /// The 0 that this and the other volume getters return is no real volume.
    /// </summary>
    public float GetSamplesVolume(string groupName, string label) => LogIgnoredRequest($"[GetSamplesVolume]: {groupName} {label}");

    public void StopGroupIgnoreLoop(string groupName, float fadeTime) => LogIgnoredRequest($"[StopGroupIgnoreLoop]: {groupName} {fadeTime}");

    public float GetMasterVolume(string groupName) => LogIgnoredRequest("[GetMasterVolume]: " + groupName);

    public void SetMasterVolume(string groupName, float volume) => LogIgnoredRequest($"[SetMasterVolume]: {groupName} {volume}");

    public float GetGroupVolume(string groupName) => LogIgnoredRequest("[GetGroupVolume]: " + groupName);

    public void SetGroupVolume(string groupName, float volume) => LogIgnoredRequest($"[SetGroupVolume]: {groupName} {volume}");

    /// <summary>
    /// Always false, because the logged request returns 0 and 0 &gt; 0 is false.
    /// </summary>
    public bool IsMultiPlay(string groupName) => LogIgnoredRequest("[IsMultiPlay]: " + groupName) > 0;

    public void SetMultiPlay(string groupName, bool multiPlay) => LogIgnoredRequest($"[SetMultiPlay]: {groupName} {multiPlay}");

    /// <summary>
    /// Writes nothing, and ReadSaveDataBuffer reads nothing, so the two leave the stream position
    /// alike.
    /// </summary>
    public void WriteSaveData(BinaryWriter writer)
    {
    }

    public void ReadSaveDataBuffer(BinaryReader reader)
    {
    }

    /// <returns>Always 0, as the result of unsupported getters.</returns>
    private static float LogIgnoredRequest(string request)
    {
        LogService.LogWarning(request);
        return 0;
    }
}
