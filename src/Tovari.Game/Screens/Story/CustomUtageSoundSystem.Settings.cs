/*
 * Answers requests about volumes, simultaneous playback and saved state without acting on them.
 * Most calls go through Refuse, which logs the request with its arguments and returns 0, while
 * Init and the two save data methods do nothing.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Volumes and the like are the player's own settings. A scene that wants to change them is only noted.</summary>
public partial class CustomUtageSoundSystem
{
    public void Init(ScenarioPlayer player, IReadOnlyList<string> savedStreamNames)
    {
    }

    /// <summary>
    /// Callers must expect null, whatever the group or label.
    /// </summary>
    public AudioSource? GetAudioSource(string groupName, string label)
    {
        LogService.LogWarning($"[GetAudioSource]: {groupName} {label}");
        return null;
    }

    /// <summary>
    /// The 0 says nothing about the real volume, as for the other volume getters.
    /// </summary>
    public float GetSamplesVolume(string groupName, string label) => Refuse($"[GetSamplesVolume]: {groupName} {label}");

    public void StopGroupIgnoreLoop(string groupName, float fadeTime) => Refuse($"[StopGroupIgnoreLoop]: {groupName} {fadeTime}");

    public float GetMasterVolume(string groupName) => Refuse("[GetMasterVolume]: " + groupName);

    public void SetMasterVolume(string groupName, float volume) => Refuse($"[SetMasterVolume]: {groupName} {volume}");

    public float GetGroupVolume(string groupName) => Refuse("[GetGroupVolume]: " + groupName);

    public void SetGroupVolume(string groupName, float volume) => Refuse($"[SetGroupVolume]: {groupName} {volume}");

    /// <summary>
    /// Always false, because Refuse returns 0.
    /// </summary>
    public bool IsMultiPlay(string groupName) => Refuse("[IsMultiPlay]: " + groupName) > 0;

    public void SetMultiPlay(string groupName, bool multiPlay) => Refuse($"[SetMultiPlay]: {groupName} {multiPlay}");

    /// <summary>
    /// Writes no bytes, which matches ReadSaveDataBuffer, which reads none.
    /// </summary>
    public void WriteSaveData(BinaryWriter writer)
    {
    }

    public void ReadSaveDataBuffer(BinaryReader reader)
    {
    }

    /// <summary>
    /// Returns a number so that getters can pass it on. The setters discard it.
    /// </summary>
    private static float Refuse(string request)
    {
        LogService.LogWarning(request);
        return 0;
    }
}
