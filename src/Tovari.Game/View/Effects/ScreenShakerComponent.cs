using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>How something shakes the screen.</summary>
[TemplateRecord]
public class ScreenShake
{
    public float X { get; set; }

    /// <summary>Seconds.</summary>
    public float Time { get; set; }

    /// <summary>How often it swings.</summary>
    public float Amount { get; set; }

    public float Delay { get; set; }
}

/// <summary>Shakes the camera. Of two shakes the one that ends later is felt. Reinforcements are also heard as long as they come.</summary>
public class ScreenShakerComponent : Component
{
    private float endTime = -1;

    public void Shake(IScreenShakeOwner? owner)
    {
        if (owner is not { ShakeName.Length: > 0 } || Find(owner.ShakeName) is not { } shake)
            return;
        var length = shake.Time;
        if (owner is ShakeOwnerFromSummonUnitSkill summon)
        {
            var seconds = summon.DurationByGameTime * Scheduler.INVERSE_FIXED_FPS;
            length += seconds;
            StartCoroutine(PlayReinforcements(ReinforcementSESettings.GetPlaySETypes(summon.BranchCounts), seconds));
        }
        var end = Time.Now + length + shake.Delay;
        if (end < endTime || GameEnvironment.GetMainCameraTransform()?.Parent is not { } rig)
            return;
        endTime = end;
        Tovari.Engine.Shake.Begin(rig.SceneObject, new Vector3(shake.X, shake.X / 2, 0), shake.Amount, length, shake.Delay);
    }

    /// <summary>Most things shake nothing.</summary>
    private static ScreenShake? Find(string name) =>
        Resources2.Load<ScreenShake>($"Effects/BuildingEffectSettings/ScreenShake/{name}ScreenShake.asset", allowNull: true);

    private static IEnumerator PlayReinforcements(List<ReinforcementSEType> types, float seconds)
    {
        var start = Time.Now;
        var playing = types.Select(static type => (Source: SoundManager.PlayReinforcementSE(type), Info: SoundManager.GetSEInfo(type)))
            .Where(static sound => sound.Source != null).OrderBy(static sound => sound.Info!.GuaranteeTime).ToList();
        foreach (var (source, info) in playing)
        {
            while (Time.Now - start < Math.Max(seconds, info!.GuaranteeTime))
                yield return null;
            source!.Stop(info.FadeOutTime, null);
        }
    }
}
