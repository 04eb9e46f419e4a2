using Tovari.Engine;

namespace Tovari;

/// <summary>A sound that a story scene plays.</summary>
/// <param name="File">Null if no file is known for the name.</param>
public sealed record ScenarioSoundData(string Name, ScenarioSoundFile? File);

/// <param name="Label">The sound's key in the game's sound tables, which define its volume; null if it has none.</param>
public sealed record ScenarioSoundFile(string FileName, string? Label, AssetRequest Request)
{
    /// <summary>Whether loading has ended, successfully or not.</summary>
    public bool IsLoadingFinished => Request.IsDone && Clip is not { IsLoaded: false };

    /// <summary>Null until the request is done, and for a missing file.</summary>
    public AudioClip? Clip => Request.Asset as AudioClip;
}

/// <summary>
/// Plays the sounds of story scenes. The groups are "Bgm", "Ambience", "Voice" and "Se". A label distinguishes the sounds of a group if the system
/// can play several of them at the same time.
/// </summary>
public interface IScenarioSoundSystem
{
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
