using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Manages both loading indicators and their camera. While an indicator is active, the camera is active, too, and Escape is blocked. Touches are
/// blocked by the colliders of the indicators.
/// </summary>
public class LoadingEffectManager : Component, IBackHandler
{
    [TemplateField] private Camera? effectCamera;

    private LoadingEffect? loadingEffect;
    private BattleLoadingEffect? battleLoadingEffect;

    public bool IsFullScreen { get; set; }

    public bool IsReady => !IsFullScreen || (GetBattleEffect()?.IsReady ?? true);

    public bool IsActiveEffect => loadingEffect.Exists() && loadingEffect.IsActive || IsShown(battleLoadingEffect);

    /// <summary>Higher than the rank of windows, so that Escape is also blocked for windows that open after the indicator.</summary>
    int IBackHandler.Rank => 1;

    public bool HasLoadingEffect => loadingEffect.Exists();

    public bool HasBattleLoadingEffect => battleLoadingEffect.Exists();

    bool IBackHandler.OnBack() => IsActiveEffect;

    /// <summary>Shows or hides the indicators, depending on whether something is loading.</summary>
    public void FixActive()
    {
        if (IsFullScreen)
            GetNormalEffect()?.SetActive(false);
        else
            GetNormalEffect()?.FixActive();
        if (IsFullScreen || HasBattleLoadingEffect)
            GetBattleEffect()?.FixActive(IsFullScreen);
    }

    public void SetActive(bool isActive, bool isImmediate)
    {
        // A loading screen that is no longer needed is already fading out.
        if (IsFullScreen)
            GetBattleEffect()?.SetActive(isActive, isImmediate);
        else
            GetNormalEffect()?.SetActive(isActive);
    }

    public void Reset()
    {
        IsFullScreen = false;
        if (loadingEffect.Exists())
            Scene.Destroy(loadingEffect.SceneObject);
        if (battleLoadingEffect.Exists())
            Scene.Destroy(battleLoadingEffect.SceneObject);
        (loadingEffect, battleLoadingEffect) = (null, null);
    }

    protected override void OnCreate() => World.Module<BackKey>().Add(this);

    protected override void OnLateUpdate()
    {
        if (effectCamera.Exists())
            effectCamera.CoversScreen = battleLoadingEffect.Exists() && battleLoadingEffect.IsOpaque;
    }

    protected override void OnDestroy() => World.Module<BackKey>().Remove(this);

    private LoadingEffect? GetNormalEffect() => GetOrCreateEffect(ref loadingEffect, GUITemplatePaths.LOADING_EFFECT);

    private BattleLoadingEffect? GetBattleEffect() => GetOrCreateEffect(ref battleLoadingEffect, GUITemplatePaths.EFFECT_BATTLE_LOADING);

    private T? GetOrCreateEffect<T>(ref T? effect, string path) where T : Component, ILoadingIndicator
    {
        if (effect.Exists() || Resources2.LoadPrefab(path, allowNull: true) is not { } template)
            return effect;
        var instance = Scene.Instantiate(template, Transform);
        instance.Transform.LocalPosition = Vector3.Zero;
        effect = instance.GetComponent<T>();
        if (effect != null)
            effect.OnPostChangeActive += UpdateCamera;
        return effect;
    }

    private void UpdateCamera()
    {
        if (effectCamera.Exists())
            effectCamera.SceneObject.SetActive(IsShown(loadingEffect) || IsShown(battleLoadingEffect));
    }

    private static bool IsShown(Component? effect) => effect.Exists() && effect.SceneObject.ActiveInHierarchy;
}

internal interface ILoadingIndicator
{
    event Action OnPostChangeActive;
}

/// <summary>
/// The small loading indicator. It blocks touches immediately but appears only after a moment. Otherwise short operations, such as filling a list,
/// would make the screen flash. When it ends, it fades out, because a message with its own shade often follows.
/// </summary>
public class LoadingEffect : Component, ILoadingIndicator
{
    /// <summary>Time before the indicator appears, in seconds. Longer than the fade-out of a dialog that the player confirms.</summary>
    private const float AppearDelay = 0.4f;
    private const float FadeTime = 0.1f;

    [TemplateField] private Widget shield;
    [TemplateField] private Widget sign;

    /// <summary>
    /// Time since the indicator became active, in seconds. It runs backwards after the end, so that consecutive requests to the server look like a
    /// single one.
    /// </summary>
    private float activeTime;

    public event Action OnPostChangeActive = static () => { };

    /// <summary>Whether the indicator blocks touches. False while it fades out.</summary>
    public bool IsActive { get; private set; }

    public void FixActive()
    {
        if (Loader.IsIndicatorNeeded != IsActive)
            SetActive(Loader.IsIndicatorNeeded);
    }

    public void SetActive(bool isActive)
    {
        IsActive = isActive && !Loader.IsDisableLoader;
        shield.SceneObject.SetActive(IsActive);
        SetActiveTime(activeTime);
    }

    /// <summary>Returns the alpha of an indicator that became active this many seconds ago.</summary>
    internal static float GetAlpha(float activeTime) => Math.Clamp((activeTime - AppearDelay) / FadeTime, 0, 1);

    protected override void OnUpdate() => SetActiveTime(activeTime + (IsActive ? Time.ClampedRealDelta : -Time.ClampedRealDelta));

    private void SetActiveTime(float seconds)
    {
        activeTime = Math.Clamp(seconds, 0, AppearDelay + FadeTime);
        sign.Alpha = GetAlpha(activeTime);
        SceneObject.SetActive(IsActive || activeTime > 0);
        OnPostChangeActive();
    }
}
