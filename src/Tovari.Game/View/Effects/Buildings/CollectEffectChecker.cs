/*
 * Stops the effect at the start and reads its MaximumRate, which OnClick needs for the logged
 * percentage. A click during playback only logs a warning.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>For testing the template of a <see cref="CollectEffectComponent"/>: <see cref="OnClick"/> plays the effect.</summary>
public class CollectEffectChecker : Component
{
    [TemplateField] private CollectEffectComponent comp;
    [TemplateField] private float rate = 1;

    private float maximumRate = 1;

    public void OnClick()
    {
        if (comp.IsPlaying)
        {
            LogService.LogWarning(comp.SceneObject.Name + " : 再生中です。");
            return;
        }
        // A rate of 0.5 with a maximum of 0.8 logs 62.5 %. StartEffect gets the raw rate, because
        // it does the same division and clamping.
        DebugLog.Log($"エフェクト再生 レート ... {Math.Clamp(rate / maximumRate, 0, 1) * 100} %");
        comp.StartEffect(rate);
    }

    protected override void OnStart()
    {
        comp.StopEffect();
        maximumRate = comp.MaximumRate;
    }
}
