using Tovari;
using Tovari.Engine;

namespace Velmora;

public static partial class SoundManager
{
    /// <summary>Goes on where the same music plays already.</summary>
    public static void PlayBGM(BGMClips clip, SoundScene scene, Action? onPlayed = null) => PlayBGM(clip.ToString(), scene, onPlayed);

    /// <inheritdoc cref="PlayBGM(BGMClips, SoundScene, Action?)"/>
    public static void PlayBGM(LocalBGMClips clip, SoundScene scene) => PlayBGM(clip.ToString(), scene, null);

    /// <param name="audioClip">In place of the label's own music.</param>
    public static void PlayScenarioBGM(string label, AudioClip? audioClip, float fadeInTime, float fadeOutTime)
    {
        if (!IsCreated || Find(Catalogue.ScenarioMusic, label, "Not exist BGM label: ") is not { } piece)
            return;
        CheckAndChangeScene(SoundScene.SCENARIO);
        State.Music!.Play(piece, SoundScene.SCENARIO, null, audioClip, fadeInTime, fadeOutTime, 0);
    }

    /// <summary>Lets the next music begin without a pause.</summary>
    public static void PreLoad(BGMClips clip)
    {
        if (IsCreated)
            State.Music!.PreLoad(Catalogue.Music[clip.ToString()]);
    }

    private static void PlayBGM(string clip, SoundScene scene, Action? onPlayed)
    {
        if (!IsCreated)
            return;
        CheckAndChangeScene(scene);
        State.Music!.Play(Catalogue.Music[clip], scene, onPlayed, null, 0, 0, 0);
    }

    private static void CheckAndChangeScene(SoundScene scene)
    {
        var last = State.Scenes!.LastChangeScene;
        if (last?.Scene == scene)
            return;
        if (last != null)
            DebugLog.LogWarning("Not equals sound scene: " + scene);
        State.Scenes.ChangeScene(scene, false, false);
    }
}
