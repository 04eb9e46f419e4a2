using Tovari.Engine;

namespace Tovari;

/// <summary>Shows during a drag where the platoon would be placed and what it would attack.</summary>
public partial class UnitDragDropCardComponent
{
    private const float FADE_OUT_DURATION = 0.4f;
    private const float FADE_IN_DURATION = 0.1f;
    private const float MAX_ALPHA = 0.3125f;

    private SceneObject? draggingFx;
    private SceneObject? targetFx;
    private ForecastUnitAssaltComponent? forecastComp;
    private FieldElement? currentTarget;
    private FieldElement? nextTarget;
    private double targetSwitchTime;

    /// <summary>Time at which the forecast for the current target began to fade in.</summary>
    private double lastSwitchTime;

    private void ShowEffects(VectorFixedPoint2 pos)
    {
        PlaceEffect(ref draggingFx, "Effects/Battle/UNIT_DRAG/UNIT_DRAG.prefab", pos);
        UpdateTarget();
        if (card!.IsAssault)
            ShowForecast(pos);
        if (parentDummy!.NeedTargetMarker())
        {
            PlaceEffect(ref targetFx, FXPrefabPaths.TARGET_LOOP, parentDummy.TentativeTargetPos);
            TargetMark.SetLayer(targetFx!, parentDummy.GetTarget());
        }
        else
            ReleaseEffect(ref targetFx);
    }

    private void ClearEffects()
    {
        ReleaseEffect(ref draggingFx);
        ReleaseEffect(ref targetFx);
        if (!forecastComp.Exists())
            return;
        forecastComp.ReleaseFx();
        Scene.Destroy(forecastComp.SceneObject);
        forecastComp = null;
    }

    private void PlaceEffect(ref SceneObject? effect, string path, VectorFixedPoint2 pos)
    {
        effect ??= FXPool.GetInstance(path, ClipWrap.Loop, fieldComp!.TransCache, false);
        effect.Transform.Position = fieldComp!.GetHalfWorldPositionFromFixedPointPosition(pos);
    }

    private static void ReleaseEffect(ref SceneObject? effect)
    {
        if (effect.Exists())
            FXPool.ReleaseInstance(effect);
        effect = null;
    }

    /// <summary>
    /// Selects the first target immediately. Switches to another one only after the platoon has preferred it for <see cref="FADE_OUT_DURATION"/>, so
    /// that a shaking finger doesn't make the formation turn back and forth.
    /// </summary>
    private void UpdateTarget()
    {
        var candidate = parentDummy!.GetTarget() is { IsAlive: true } target ? target : null;
        if (currentTarget == null)
            SetTarget(candidate);
        else if (candidate != nextTarget)
            (nextTarget, targetSwitchTime) = (candidate, Time.RealNow + FADE_OUT_DURATION);
        else if (candidate != currentTarget && Time.RealNow >= targetSwitchTime)
            SetTarget(candidate);
    }

    private void SetTarget(FieldElement? target)
    {
        (currentTarget, nextTarget) = (target, null);
        targetPos = parentDummy!.TentativeTargetPos;
        parentDummy.SetTargetPosition(targetPos);
        lastSwitchTime = Time.RealNow;
    }

    private void ShowForecast(VectorFixedPoint2 pos)
    {
        if (!forecastComp.Exists())
        {
            forecastComp = Resources2.LoadAndInstantiatePrefab("Effects/Battle/FORECAST/FORECAST_UNIT_ASSALT.prefab", fieldComp!.TransCache)
                .GetComponent<ForecastUnitAssaltComponent>();
            forecastComp?.Initialize(fieldComp, card!.Type);
        }
        forecastComp?.Refresh(pos, targetPos, GetForecastOpacity() * MAX_ALPHA);
    }

    /// <summary>
    /// Returns the current opacity of the forecast, from 0 for invisible to 1 for <see cref="MAX_ALPHA"/>. While fading out, also adjusts the start
    /// time of the fade-in, so that a reversal continues from the current opacity.
    /// </summary>
    private float GetForecastOpacity()
    {
        var now = Time.RealNow;
        if (nextTarget != null && nextTarget != currentTarget)
        {
            var opacity = (float)Math.Clamp((targetSwitchTime - now) / FADE_OUT_DURATION, 0, 1);
            lastSwitchTime = now - FADE_IN_DURATION * opacity;
            return opacity;
        }
        var opacityIn = (float)Math.Clamp((now - lastSwitchTime) / FADE_IN_DURATION, 0, 1);
        targetSwitchTime = now + FADE_OUT_DURATION * opacityIn;
        return opacityIn;
    }
}
