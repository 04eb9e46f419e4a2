/*
 * Listens to the battle result and, on each change, rewrites the percentage and lights as many
 * stars as have been earned. Effect objects are created inactive up front, one per star type, and
 * stay in a dictionary until Destroy clears it. A newly lit star picks one of them, and a timer on
 * that object removes it after playing. Starting an effect first removes the one still held in
 * currentFX.
 */
using Tovari.Engine;

namespace Tovari;

public enum StarType
{
    BREAK_50,
    BREAK_100,
    BREAK_CASTLE,
}

/// <summary>
/// Shows how much of the base is destroyed, and the stars. The stars light up in a fixed order, whichever of their conditions the player fulfils
/// first.
/// </summary>
public class RateOfDestructionPartsUIViewComponent : Component
{
    private const float StarEffectSeconds = 3;

    [TemplateField] private SpriteWidget[] stars = [];
    [TemplateField] private Label? label;

    private readonly Dictionary<StarType, SceneObject> starFXs = [];
    private BattleResult? battleResult;
    private Field? field;
    private bool isBrokenCastle;
    private SceneObject? currentFX;

    /// <summary>Plays the effect of a star once, then destroys its object.</summary>
    public static void ActivateEffect(SceneObject? effectObj, Action? destroyCallback)
    {
        if (!effectObj.Exists())
            return;
        effectObj.SetActive(true);
        var timer = effectObj.GetOrAddComponent<VKUITimerComponent>();
        timer.Delay = StarEffectSeconds;
        timer.TimeoutEvent += _ =>
        {
            Scene.DestroyNow(effectObj);
            destroyCallback?.Invoke();
        };
        timer.Activate();
        SoundManager.PlayCommonSE(SEClips.GetStar);
    }

    public void PreLoadEffect()
    {
        // OnStart also calls this, so an earlier call from elsewhere must not lead to a second set
        // of objects.
        if (starFXs.Count > 0)
            return;
        foreach (var (type, name) in (ReadOnlySpan<(StarType, string)>)[(StarType.BREAK_50, "50"), (StarType.BREAK_100, "100"), (StarType.BREAK_CASTLE, "castle")])
            starFXs[type] = UIFXUtils.CreateInactiveFX($"Effects/UI/battle_star_get_{name}.prefab");
    }

    public void Destroy()
    {
        if (battleResult != null)
            battleResult.ProgressChangeObservers -= OnPercentChange;
        (field, battleResult) = (null, null);
        foreach (var effect in starFXs.Values)
            Scene.Destroy(effect);
        starFXs.Clear();
    }

    protected override void OnStart()
    {
        if (GameEnvironment.GetFieldComponent() is not { } view)
            return;
        field = view.Field;
        battleResult = field.BattlePlayer!.BattleResult;
        battleResult.ProgressChangeObservers += OnPercentChange;
        PreLoadEffect();
        OnPercentChange();
    }

    protected override void OnDestroy() => Destroy();

    private void OnPercentChange()
    {
        for (var i = 0; i < Math.Min(battleResult!.CurrentStars, stars.Length); i++)
        {
            // The sprite itself records whether a star is lit, so repeated progress events don't
            // replay its effect.
            if (stars[i].Exists() && stars[i].SpriteName == UIUtils.GetStarSpriteName(isWon: false))
                ShowStar(stars[i]);
        }
        if (label.Exists())
            label.Text = battleResult.CurrentValue + "%";
    }

    private void ShowStar(SpriteWidget star)
    {
        star.SpriteName = UIUtils.GetStarSpriteName(isWon: true);
        var type = battleResult!.CurrentValue > 99 ? StarType.BREAK_100 : StarType.BREAK_50;
        // The castle's effect takes precedence once, also when the field has no castle. A star
        // earned at 40% with the castle down plays BREAK_CASTLE; the next one, earned at 50%,
        // plays BREAK_50.
        if (!isBrokenCastle && field!.Castle is not { IsAlive: true })
            (isBrokenCastle, type) = (true, StarType.BREAK_CASTLE);
        // During the tutorial the star still lights up, but only the castle's effect is played.
        if (type != StarType.BREAK_CASTLE && GameEnvironment.GetCurrentPlayer() is { TutorialData.IsNotOver: true })
            return;
        Scene.DestroyNow(currentFX);
        currentFX = starFXs.GetValueOrDefault(type);
        ActivateEffect(currentFX, () => currentFX = null);
    }
}
