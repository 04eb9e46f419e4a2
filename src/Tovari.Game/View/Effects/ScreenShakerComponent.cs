using System.Collections;
using System.Numerics;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>The settings for shaking the screen after an event.</summary>
[TemplateRecord]
public class ScreenShake
{
    /// <summary>The amplitude along the x axis, in world units. The amplitude along the y axis is half of it.</summary>
    public float X { get; set; }

    /// <summary>The duration in seconds.</summary>
    public float Time { get; set; }

    /// <summary>
    /// The number of oscillations during <see cref="Time"/>. Reinforcements shake the screen for longer, with proportionally more oscillations.
    /// </summary>
    public float Amount { get; set; }

    public float Delay { get; set; }
}

/// <summary>
/// Shakes the camera. Of two shakes at the same time, only the one that ends later is used. Also plays the sounds of reinforcements.
/// </summary>
public class ScreenShakerComponent : Component
{
    /// <summary>The sounds of reinforcements that are playing, sorted by the earliest time at which each may be stopped.</summary>
    private readonly PriorityQueue<float, (AudioSourceWrapper Source, float FadeoutTime)> playedAudioSources = new();

    private float endTime = -1;

    public void Shake(IScreenShakeOwner? owner)
    {
        if (owner is not { ShakeName.Length: > 0 } || LoadScreenShake(owner.ShakeName) is not { } shake)
            return;
        var (now, length) = (Time.Now, shake.Time);
        var end = now + length + shake.Delay;
        if (owner is ShakeOwnerFromSummonUnitSkill summon)
        {
            var seconds = summon.DurationByGameTime * Scheduler.INVERSE_FIXED_FPS;
            length += seconds;
            end = now + length;
            PlaySummonUnitSkillSE(ReinforcementSESettings.GetPlaySETypes(summon.BranchCounts), now, now + seconds);
        }
        if (end < endTime || GameEnvironment.GetMainCameraTransform()?.Parent is not { } cameraParent)
            return;
        endTime = end;
        Tovari.Engine.Shake.Begin(cameraParent.SceneObject, new Vector3(shake.X, shake.X / 2, 0), shake.Amount * length / shake.Time, length, shake.Delay);
    }

    protected override void OnDestroy()
    {
        while (!playedAudioSources.IsEmpty)
            Stop();
    }

    /// <summary>Returns the settings with that name; null if there are none.</summary>
    private static ScreenShake? LoadScreenShake(string name) =>
        Resources2.Load<ScreenShake>($"Effects/BuildingEffectSettings/ScreenShake/{name}ScreenShake.asset", allowNull: true);

    private void PlaySummonUnitSkillSE(List<ReinforcementSEType> types, float now, float stopTime)
    {
        foreach (var type in types)
        {
            if (SoundManager.PlayReinforcementSE(type) is { } source && SoundManager.GetSEInfo(type) is { } info)
                playedAudioSources.Enqueue(now + info.GuaranteeTime, (source, info.FadeOutTime));
        }
        StartCoroutine(StopSE(stopTime));
    }

    private IEnumerator StopSE(float stopTime)
    {
        while (Time.Now < stopTime)
            yield return null;
        while (!playedAudioSources.IsEmpty)
        {
            if (playedAudioSources.Peek().Key <= Time.Now)
                Stop();
            else
                yield return null;
        }
    }

    private void Stop()
    {
        var (source, fadeoutTime) = playedAudioSources.DequeueValue();
        source.Stop(fadeoutTime, null);
    }
}
