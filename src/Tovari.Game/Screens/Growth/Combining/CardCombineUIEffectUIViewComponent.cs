using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Animates the card's experience bar level by level.</summary>
public class CardCombineUIEffectUIViewComponent : Component
{
    private readonly CardExperienceGaugeComponent gaugeComponent = new();

    [TemplateField] private Animator anim;
    [TemplateField] private ProgressBar slider;
    [TemplateField] private Label nextExpLabel;
    [TemplateField] private SceneObject nextLevel;
    [TemplateField] private SceneObject nextHp;
    [TemplateField] private SceneObject nextSpecialParam;
    [TemplateField] private SceneObject levelupSprite;
    [TemplateField] private SceneObject tapText;
    [TemplateField] private SpriteWidget paramNameSprite;

    private Card? card;
    private bool hasGainedLevel;

    /// <summary>
    /// Factor for the speed of the bar. Rises with the number of gained levels, so that many levels don't take much longer than one.
    /// </summary>
    private int speed = 1;

    /// <summary>Time between the end of the bar's animation and the prompt to tap, in seconds.</summary>
    public float TapTextShowTime { get; set; }

    /// <summary>Whether the bar moves. Set by the template's animation.</summary>
    public bool StartUISlider { get; set; }

    /// <summary>Returns the name of the icon for the attack or, for medics, for the healing.</summary>
    public static string GetParamNameSprite(CardBranch branch) => branch == CardBranch.Medic ? "combine_text5" : "combine_text4";

    /// <param name="card">The card with its new experience.</param>
    public void SetCard(Card card, int oldLevel, int oldExp)
    {
        (this.card, hasGainedLevel, speed) = (card, card.Level > oldLevel, card.Level - oldLevel + 1);
        paramNameSprite.SpriteName = GetParamNameSprite(card.Type.Branch);
        gaugeComponent.ValueChangeObservers += OnValueChange;
        gaugeComponent.LevelUpObservers += OnLevelUp;
        gaugeComponent.FinishedObservers += _ => OnFinished();
        gaugeComponent.AwakeProcess(SceneObject, slider);
        gaugeComponent.SetCard(card, oldLevel, oldExp, false);
    }

    /// <summary>Skips to the end of the animation.</summary>
    /// <returns>False if it had already ended.</returns>
    public bool Skip()
    {
        if (gaugeComponent.IsFinished)
            return false;
        anim.SkipToEnd();
        gaugeComponent.Skip();
        return true;
    }

    public void PlayAuraSound() => SoundManager.PlayCommonSE(SEClips.CombineReady);

    public void PlayFlushSound() => SoundManager.PlayCommonSE(SEClips.CombineFlush);

    protected override void OnUpdate()
    {
        for (var remainingSteps = FixedRateSteps.CountInFrame * speed; remainingSteps > 0 && StartUISlider && !gaugeComponent.IsFinished; remainingSteps--)
            gaugeComponent.Update();
    }

    protected override void OnDestroy() => gaugeComponent.Destroy();

    private void OnValueChange(BaseResource exp)
    {
        if (gaugeComponent.CurrentLevel >= 0)
            nextExpLabel.Text = gaugeComponent.CurrentLevel < card!.CurrentMaxLevel ? UIUtils.ToAmount(exp.MaxAmount - exp.EffectAmount) : "0";
    }

    private void OnLevelUp(bool isSkip)
    {
        // Deactivated first, because only an activation restarts the sprite's animation.
        levelupSprite.SetActive(false);
        levelupSprite.SetActive(true);
        SoundManager.PlayCommonSE(SEClips.CombineLevelup);
    }

    private void OnFinished()
    {
        nextExpLabel.Text = UIUtils.ToAmount(card!.GetNextLevelExp() - card.Exp);
        nextHp.SetActive(hasGainedLevel);
        nextLevel.SetActive(hasGainedLevel);
        nextSpecialParam.SetActive(hasGainedLevel && card.Type.HasAbilityValueDescription());
        StartCoroutine(ShowTapText());
    }

    private IEnumerator ShowTapText()
    {
        yield return new WaitSeconds(TapTextShowTime);
        tapText.SetActive(true);
    }
}
