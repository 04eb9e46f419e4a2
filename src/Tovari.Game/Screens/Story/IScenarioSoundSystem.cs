using Tovari.Engine;

namespace Tovari;

/// <summary>What a scene wants to have heard.</summary>
/// <param name="File">Null when there is no such sound.</param>
public sealed record ScenarioSoundData(string Name, ScenarioSoundFile? File);

/// <param name="Label">Its row in the game's tables, which says how loud it is; null for one without.</param>
public sealed record ScenarioSoundFile(string FileName, string? Label, AssetRequest Request)
{
    /// <summary>There is nothing more to wait for, whether it could be loaded or not.</summary>
    public bool IsLoadEnd => Request.IsDone && Clip is not { IsLoaded: false };

    /// <summary>Null before it is loaded, and for a missing one for good.</summary>
    public AudioClip? Clip => Request.Asset as AudioClip;
}

/// <summary>
/// Plays what scenes ask for. Groups are "Bgm", "Ambience", "Voice" and "Se"; a label tells apart sounds of one group, where a
/// system plays several of them.
/// </summary>
public interface IScenarioSoundSystem
{
    /// <summary>Nothing can be heard yet.</summary>
    bool IsLoading { get; }

    void Init(ScenarioPlayer player, IReadOnlyList<string> savedStreamNames);

    void Play(string groupName, string label, ScenarioSoundData data, float fadeInTime, float fadeOutTime);

    void Stop(string groupName, string label, float fadeTime);

    bool IsPlaying(string groupName, string label);

    AudioSource? GetAudioSource(string groupName, string label);

    float GetSamplesVolume(string groupName, string label);

    void StopGroup(string groupName, float fadeTime);

    void StopGroupIgnoreLoop(string groupName, float fadeTime);

    void StopAll(float fadeTime);

    float GetMasterVolume(string groupName);

    void SetMasterVolume(string groupName, float volume);

    float GetGroupVolume(string groupName);

    void SetGroupVolume(string groupName, float volume);

    bool IsMultiPlay(string groupName);

    void SetMultiPlay(string groupName, bool multiPlay);

    void WriteSaveData(BinaryWriter writer);

    void ReadSaveDataBuffer(BinaryReader reader);
}
