using System.Collections;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>
/// Changes the sound scene: fades out the old scene, stops its music and sounds, and applies the mixer settings of the new one. If several changes
/// overlap, only the settings of the last requested scene are applied.
/// </summary>
public class SoundSceneManagerComponent : Component
{
    /// <summary>Types of voices and effects that are stopped when the scene changes.</summary>
    private static readonly AudioSourceType[] sceneSourceTypes =
        [AudioSourceType.BASE_VOICE, AudioSourceType.PERFORMANCE_VOICE, AudioSourceType.BASE_SE, AudioSourceType.PERFORMANCE_SE];

    private int transitionningCount;

    /// <summary>The scene that is playing or fading out; null before the first one.</summary>
    public SoundSceneInfo? CurrentScene { get; private set; }

    /// <summary>The scene that was requested last.</summary>
    public SoundSceneInfo? LastChangeScene { get; private set; }

    public bool IsTransitionning => transitionningCount > 0;

    /// <param name="isExecuteSameScene">Whether to fade out and stop the sounds even if the last request was for the same scene.</param>
    /// <param name="isUseTimeToReach2">Whether to use the second fade-out time of the old scene.</param>
    public void ChangeScene(SoundScene nextScene, bool isExecuteSameScene, bool isUseTimeToReach2) =>
        StartCoroutine(Change(nextScene, isExecuteSameScene, isUseTimeToReach2, -1, 0));

    /// <summary>Fades out the current scene, stops its sounds, and fades it in again.</summary>
    public void FadeCurrentScene(float fadeOutTime, float fadeInTime)
    {
        if (CurrentScene == null)
            LogService.LogWarning("Not exist current scene!");
        else
            StartCoroutine(Change(CurrentScene.Scene, true, false, fadeOutTime, fadeInTime));
    }

    /// <param name="fadeOutTime">In seconds; negative to use the fade-out time of the old scene.</param>
    private IEnumerator Change(SoundScene nextScene, bool isExecuteSameScene, bool isUseTimeToReach2, float fadeOutTime, float fadeInTime)
    {
        var previousScene = LastChangeScene;
        if (previousScene?.Scene == nextScene && !isExecuteSameScene)
            yield break;
        LastChangeScene = SoundManager.GetSceneInfo(nextScene);
        transitionningCount++;
        try
        {
            if (previousScene != null && CurrentScene != null)
            {
                var time = fadeOutTime >= 0 ? fadeOutTime : isUseTimeToReach2 ? CurrentScene.TimeToReach2 : CurrentScene.TimeToReach;
                if (TransitionTo(CurrentScene.StopAllSnapShot, time) && time > 0)
                    yield return new WaitSeconds(time);
                StopSounds();
            }
            SoundManager.CheckUpdateMixer();
            CurrentScene = SoundManager.GetSceneInfo(nextScene);
            if (CurrentScene != null && CurrentScene.Scene == LastChangeScene?.Scene)
                TransitionTo(CurrentScene.MainSnapShot, fadeInTime);
        }
        finally
        {
            transitionningCount--;
        }
    }

    private static bool TransitionTo(string snapShotName, float seconds)
    {
        if (SoundManager.AudioMixer.FindSnapshot(snapShotName) is not { } snapshot)
        {
            LogService.LogWarning("Not found snapshot: " + snapShotName);
            return false;
        }
        SoundManager.AudioMixer.TransitionTo(snapshot, seconds);
        return true;
    }

    /// <summary>Stops the music and sounds of the old scene. Sounds of the user interface, jingles, cut-ins and reinforcements continue.</summary>
    private static void StopSounds()
    {
        SoundManager.BGMManagerComp.ClearInterruptedPositions();
        SoundManager.BGMManagerComp.Stop(AudioSourceType.BASE_BGM, 0);
        SoundManager.BGMManagerComp.Stop(AudioSourceType.BASE_AMBIENCE, 0);
        SoundManager.GetAudioSourceSet(AudioSourceType.BASE_LOOP_SE, AudioSourceMultiType.PRIMARY)?.Stop();
        foreach (var type in sceneSourceTypes)
            SoundManager.GetMainAudioSource(type, AudioSourceMultiType.PRIMARY)?.Stop();
    }
}
