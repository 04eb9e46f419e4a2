using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Fills the experience of the card level by level, once the template's animation lets it.</summary>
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
    private bool hasRisen;

    /// <summary>More for a card that rises by many levels: the show takes about as long.</summary>
    private int pace = 1;

    /// <summary>From the end of the gauge to the words that ask for a tap.</summary>
    public float TapTextShowTime { get; set; }

    /// <summary>The animation switches it on.</summary>
    public bool StartUISlider { get; set; }

    /// <summary>What a card's special value measures, as a picture.</summary>
    public static string GetParamNameSprite(CardBranch branch) => branch == CardBranch.Medic ? "combine_text5" : "combine_text4";

    /// <param name="card">After it has gained.</param>
    public void SetCard(Card card, int oldLevel, int oldExp)
    {
        (this.card, hasRisen, pace) = (card, card.Level > oldLevel, card.Level - oldLevel + 1);
        paramNameSprite.SpriteName = GetParamNameSprite(card.Type.Branch);
        gaugeComponent.ValueChangeObservers += OnValueChange;
        gaugeComponent.LevelUpObservers += OnLevelUp;
        gaugeComponent.FinishedObservers += _ => OnFinished();
        gaugeComponent.AwakeProcess(SceneObject, slider);
        gaugeComponent.SetCard(card, oldLevel, oldExp, false);
    }

    /// <summary>Leads to the end at once.</summary>
    /// <returns>False when it was there already.</returns>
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
        for (var left = Sixtieths.InFrame * pace; left > 0 && StartUISlider && !gaugeComponent.IsFinished; left--)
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
        // Switched on anew, its animation begins anew.
        levelupSprite.SetActive(false);
        levelupSprite.SetActive(true);
        SoundManager.PlayCommonSE(SEClips.CombineLevelup);
    }

    private void OnFinished()
    {
        nextExpLabel.Text = UIUtils.ToAmount(card!.GetNextLevelExp() - card.Exp);
        nextHp.SetActive(hasRisen);
        nextLevel.SetActive(hasRisen);
        nextSpecialParam.SetActive(hasRisen && card.Type.HasAbilityValueDescription());
        StartCoroutine(ShowTapText());
    }

    private IEnumerator ShowTapText()
    {
        yield return new WaitSeconds(TapTextShowTime);
        tapText.SetActive(true);
    }
}
