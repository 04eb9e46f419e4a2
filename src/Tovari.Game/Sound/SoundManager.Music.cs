using Tovari;
using Tovari.Engine;

namespace Velmora;

public static partial class SoundManager
{
    /// <summary>Duration of the fade-out before another piece starts, in seconds.</summary>
    private const float MUSIC_FADE_TIME = 0.4f;

    private const int EVENING_HOUR = 18;
    private const int MORNING_HOUR = 6;

    /// <summary>
    /// Whether it is evening or night. The town then has different music and the sound of crickets. Always false during the tutorial, because it shows
    /// the town in the morning.
    /// </summary>
    public static bool IsEvening
        => TimeService.UtcNow.ToLocalTime().Hour is >= EVENING_HOUR or < MORNING_HOUR && Player.Instance is not { TutorialData.IsNotOver: true };

    public static BGMClips TownMusic => IsEvening ? BGMClips.FieldEvening : BGMClips.Field;

    /// <summary>Plays the music from its start. If it is already playing in this scene, it simply continues.</summary>
    public static void PlayBGM(BGMClips clip, SoundScene scene, Action? onPlayed = null) => PlayBGM(clip.ToString(), scene, onPlayed);

    /// <summary>
    /// Plays the music of a window over the town, or of the town itself if <paramref name="window"/> is null. Only has an effect in
    /// the scene <see cref="SoundScene.FIELD"/>. Until the scene changes, each piece continues where it was interrupted.
    /// </summary>
    public static void PlayTownBGM(BGMClips? window = null)
    {
        if (!IsCreated || State.SceneManager!.LastChangeScene?.Scene != SoundScene.FIELD)
            return;
        var piece = Catalogue.Music[(window ?? TownMusic).ToString()];
        State.MusicManager!.Play(piece, SoundScene.FIELD, null, null, 0, MUSIC_FADE_TIME, State.MusicManager.GetInterruptedPosition(piece));
    }

    /// <inheritdoc cref="PlayBGM(BGMClips, SoundScene, Action?)"/>
    public static void PlayBGM(LocalBGMClips clip, SoundScene scene) => PlayBGM(clip.ToString(), scene, null);

    /// <param name="audioClip">The clip to play instead of the label's music file; null to play the file.</param>
    public static void PlayScenarioBGM(string label, AudioClip? audioClip, float fadeInTime, float fadeOutTime)
    {
        if (!IsCreated || Find(Catalogue.ScenarioMusic, label, "Not exist BGM label: ") is not { } piece)
            return;
        CheckAndChangeScene(SoundScene.SCENARIO);
        State.MusicManager!.Play(piece, SoundScene.SCENARIO, null, audioClip, fadeInTime, fadeOutTime, 0);
    }

    /// <summary>Loads the music, so that it can start without a delay.</summary>
    public static void PreLoad(BGMClips clip)
    {
        if (IsCreated)
            State.MusicManager!.PreLoad(Catalogue.Music[clip.ToString()]);
    }

    private static void PlayBGM(string clip, SoundScene scene, Action? onPlayed)
    {
        if (!IsCreated)
            return;
        CheckAndChangeScene(scene);
        State.MusicManager!.Play(Catalogue.Music[clip], scene, onPlayed, null, 0, MUSIC_FADE_TIME, 0);
    }

    private static void CheckAndChangeScene(SoundScene scene)
    {
        var last = State.SceneManager!.LastChangeScene;
        if (last?.Scene == scene)
            return;
        if (last != null)
            DebugLog.LogWarning("Not equals sound scene: " + scene);
        State.SceneManager.ChangeScene(scene, false, false);
    }
}
