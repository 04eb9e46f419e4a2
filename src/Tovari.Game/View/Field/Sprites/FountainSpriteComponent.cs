/*
 * Animates the water and the splash from the global clock, without a timer of its own.
 * Initialization shows or hides the splash and draws time 0, then each update draws the current
 * time. GetPartsByTimeMs wraps that time around.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a fountain with running water. The splash is visible only outside battles.</summary>
public class FountainSpriteComponent : AttackRangeSpriteComponent
{
    [TemplateField] private SpriteRenderer waterSpriteRenderer;
    [TemplateField] private SpriteRenderer splashSpriteRenderer;
    [TemplateField] private AnimationBuildingSpriteData waterSprite;
    [TemplateField] private AnimationBuildingSpriteData splashSprite;

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        splashSpriteRenderer.SceneObject.SetActive(IsPeaceful);
        Draw(0);
    }

    protected override void UpdateInternal() => Draw((int)(Time.Now * 1000));

    protected override void SetHideSpritesDuringUpgrade(HashSet<SpriteRenderer> hidden)
        => hidden.UnionWith([waterSpriteRenderer, splashSpriteRenderer]);

    private void Draw(int timeMs)
    {
        // Uses only the picture for direction 0. With two frames of 100 ms, time 250 wraps to 50
        // and shows the first.
        waterSpriteRenderer.Sprite = waterSprite.Animation.GetPartsByTimeMs(timeMs)[0];
        if (IsPeaceful)
            splashSpriteRenderer.Sprite = splashSprite.Animation.GetPartsByTimeMs(timeMs)[0];
    }
}
