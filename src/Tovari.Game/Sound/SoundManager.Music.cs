using Tovari;
using Tovari.Engine;

namespace Velmora;

public static partial class SoundManager
{
    /// <summary>Seconds in which one piece makes way for the next.</summary>
    private const float MUSIC_FADE_TIME = 0.4f;

    private const int EVENING = 18;

    /// <summary>Until midnight; the town has other music then, and crickets.</summary>
    public static bool IsEvening => TimeService.UtcNow.ToLocalTime().Hour >= EVENING;

    public static BGMClips TownMusic => IsEvening ? BGMClips.FieldEvening : BGMClips.Field;

    /// <summary>Goes on where the same music plays already.</summary>
    public static void PlayBGM(BGMClips clip, SoundScene scene, Action? onPlayed = null) => PlayBGM(clip.ToString(), scene, onPlayed);

    /// <summary>The town's music, or that of a window over it. Each goes on where it was left.</summary>
    public static void PlayTownBGM(BGMClips? window = null)
    {
        if (!IsCreated || State.Scenes!.LastChangeScene?.Scene != SoundScene.FIELD)
            return;
        var piece = Catalogue.Music[(window ?? TownMusic).ToString()];
        State.Music!.Play(piece, SoundScene.FIELD, null, null, 0, MUSIC_FADE_TIME, State.Music.GetPlace(piece));
    }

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
        State.Music!.Play(Catalogue.Music[clip], scene, onPlayed, null, 0, MUSIC_FADE_TIME, 0);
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
