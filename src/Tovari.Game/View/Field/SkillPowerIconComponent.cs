using Tovari.Engine;

namespace Tovari;

/// <summary>Shows above a building how much skill power the attacker gets for destroying it, in percent.</summary>
public class SkillPowerIconComponent : Component
{
    private const int MaxShownPercent = 999;

    /// <summary>One renderer per character, from right to left.</summary>
    [TemplateField] private SpriteRenderer[] spriteLabelRendererArray = [];
    [TemplateField] private MultiSpriteContainer multiSpriteContainer;

    public void SetLabel(int rate)
    {
        var text = $"+{Math.Clamp(rate, 0, MaxShownPercent)}%";
        for (var i = 0; i < spriteLabelRendererArray.Length; i++)
        {
            var renderer = spriteLabelRendererArray[i];
            renderer.Sprite = i < text.Length ? multiSpriteContainer.GetSprite(GetSpriteName(text[^(i + 1)])) : null;
        }
    }

    private static string GetSpriteName(char character) => character switch
    {
        '%' => "fontBpercent",
        '+' => "fontBplus",
        _ => "fontB" + character,
    };
}

/// <summary>Plays the sounds of a ball that flies from a destroyed building or unit to a gauge. Called by the ball's animation.</summary>
public class SkillPowerBallComponent : Component
{
    public void PlayEnergyBallAppearSE() => SoundManager.PlayCommonSE(SEClips.EnergyBallAppear);

    public void PlayEnergyBallFlyingSE() => SoundManager.PlayCommonSE(SEClips.EnergyBallFlying);
}

/// <summary>Shows the skill power of a building as a text above it until the assault begins.</summary>
public class SkillPowerIconUIAction : GUISharedViewAction<SkillPowerIconUIView>
{
    public SkillPowerIconUIAction(MapElementComponent element)
    {
        View.Target = element.Transform;
        Properties.Add(Text("Label", $"+{element.MapElement!.SkillPowerPercent}%"));
        GameEnvironment.GetFieldComponent()!.OnStartBattleObservers.Add(View.Close);
    }
}

public class SkillPowerIconUIView : GUIHoverView
{
    public SkillPowerIconUIView() => TemplatePathList.Add(GUITemplatePaths.SKILL_POWER_ICON_HOVERVIEW);
}
