/*
 * Drives one gauge made of a fill bar, a light bar that follows the same value, and a sprite that
 * marks it as full. The sprite's active state serves as the record of fullness, which SetMaxSprite
 * changes and IsActiveMaxSprite reads. Setting the fill value leaves that mark untouched.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One gauge of skill power.</summary>
public class SkillPowerSliderUIViewComponent : Component
{
    [TemplateField] private ProgressBar slider;

    /// <summary>Flashes over <see cref="slider"/> when the team gains power.</summary>
    [TemplateField] private ProgressBar lightSlider;
    [TemplateField] private SpriteWidget maxSprite;

    public float Value
    {
        get => slider.Value;
        set
        {
            slider.Value = value;
            lightSlider.Value = value;
        }
    }

    public bool IsActiveMaxSprite => maxSprite.SceneObject.ActiveSelf;

    public void SetMaxSprite(bool on)
    {
        if (!on)
            lightSlider.SceneObject.SetActive(false);
        else if (!IsActiveMaxSprite)
            SoundManager.PlayCommonSE(SEClips.SkillGaugeReady);
        // Must come after the test above, which reads this state to play the ready sound only on
        // the change from off to on.
        maxSprite.SceneObject.SetActive(on);
    }

    public void SetLightSlider(float alpha)
    {
        lightSlider.SceneObject.SetActive(alpha > 0);
        if (alpha > 0 && lightSlider.Bar is { } bar)
            bar.Alpha = Math.Min(alpha, 1);
    }

    protected override void OnCreate()
    {
        if (Resources2.LoadPrefab("Effects/UI/GetPower/get_power_flash_gauge.prefab", allowNull: true) is { } flash)
            Scene.Instantiate(flash, maxSprite.Transform).SetLayerRecursively(SceneObject.Layer);
    }
}
