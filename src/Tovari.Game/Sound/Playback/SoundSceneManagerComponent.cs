using System.Collections;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>
/// Leads the mixer from scene to scene: the old one falls silent, its music and sounds end, and the new one's mix begins. Of
/// changes that overlap, the last one wins.
/// </summary>
public class SoundSceneManagerComponent : Component
{
    private static readonly AudioSourceType[] baseSounds =
        [AudioSourceType.BASE_VOICE, AudioSourceType.PERFORMANCE_VOICE, AudioSourceType.BASE_SE, AudioSourceType.PERFORMANCE_SE];

    private int transitionningCount;

    /// <summary>The one that is heard.</summary>
    public SoundSceneInfo? CurrentScene { get; private set; }

    /// <summary>The one that was asked for last.</summary>
    public SoundSceneInfo? LastChangeScene { get; private set; }

    public bool IsTransitionning => transitionningCount > 0;

    /// <param name="isExecuteSameScene">Silences and begins anew also where the scene stays.</param>
    /// <param name="isUseTimeToReach2">Takes the old scene's other time to fall silent.</param>
    public void ChangeScene(SoundScene nextScene, bool isExecuteSameScene, bool isUseTimeToReach2) =>
        StartCoroutine(Change(nextScene, isExecuteSameScene, isUseTimeToReach2, -1, 0));

    /// <summary>Ends the scene's sounds and brings its mix back.</summary>
    public void FadeCurrentScene(float fadeOutTime, float fadeInTime)
    {
        if (CurrentScene == null)
            LogService.LogWarning("Not exist current scene!");
        else
            StartCoroutine(Change(CurrentScene.Scene, true, false, fadeOutTime, fadeInTime));
    }

    /// <param name="fadeOutTime">Below 0 for the time that the old scene asks for.</param>
    private IEnumerator Change(SoundScene nextScene, bool isExecuteSameScene, bool isUseTimeToReach2, float fadeOutTime, float fadeInTime)
    {
        var before = LastChangeScene;
        if (before?.Scene == nextScene && !isExecuteSameScene)
            yield break;
        LastChangeScene = SoundManager.GetSceneInfo(nextScene);
        transitionningCount++;
        try
        {
            if (before != null && CurrentScene != null)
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

    /// <summary>Sounds of the interface, jingles and cut-ins go on.</summary>
    private static void StopSounds()
    {
        SoundManager.BGMManagerComp.ForgetPlaces();
        SoundManager.BGMManagerComp.Stop(AudioSourceType.BASE_BGM, 0);
        SoundManager.BGMManagerComp.Stop(AudioSourceType.BASE_AMBIENCE, 0);
        SoundManager.GetAudioSourceSet(AudioSourceType.BASE_LOOP_SE, AudioSourceMultiType.PRIMARY)?.Stop();
        foreach (var type in baseSounds)
            SoundManager.GetMainAudioSource(type, AudioSourceMultiType.PRIMARY)?.Stop();
    }
}
