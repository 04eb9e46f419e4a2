using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Animates a card's experience from its value before the battle, level by level.</summary>
public class ExperienceGaugeUIViewComponent : Component
{
    private const string levelPrefix = "レベル";

    [TemplateField] private SpriteWidget? levelUpSprite;
    [TemplateField] private Label levelLabel;
    [TemplateField] private Label expLabel;
    [TemplateField] private ProgressBar slider;

    private CardExperienceGaugeComponent? gaugeComponent;
    private Card? card;

    /// <summary>Whether no level-up has been shown yet. The first one has its own sound, which is played even if the player skips.</summary>
    private bool firstPlay;

    public bool IsFinished => gaugeComponent is { IsFinished: true };

    public void SetCard(Card card, BattleResult result)
    {
        gaugeComponent?.Destroy();
        (this.card, firstPlay) = (card, true);
        var start = result.GetBeforeCardExp(card);
        gaugeComponent = new CardExperienceGaugeComponent();
        gaugeComponent.AwakeProcess(SceneObject, slider);
        gaugeComponent.SetCard(card, card.CalculateLevel(start), start, false);
        gaugeComponent.LevelUpObservers += OnLevelUp;
        levelLabel.Text = levelPrefix + gaugeComponent.CurrentLevel;
        // Empty if the card has gained nothing, for example because it has reached its highest level.
        var gained = result.GetCardExp(card);
        expLabel.Text = gained > 0 ? "+" + UIUtils.ToAmount(gained) : "";
        levelUpSprite?.SceneObject.SetActive(false);
    }

    public void Play() => StartCoroutine(PlayCorutine());

    public void Skip()
    {
        if (gaugeComponent!.Skip())
            levelLabel.Text = levelPrefix + card!.Level;
    }

    protected override void OnDestroy() => gaugeComponent?.Destroy();

    private IEnumerator PlayCorutine()
    {
        while (!IsFinished)
        {
            for (var remainingSteps = FixedRateSteps.CountInFrame; remainingSteps > 0 && !IsFinished; remainingSteps--)
                gaugeComponent!.Update();
            yield return null;
        }
    }

    private void OnLevelUp(bool isSkip)
    {
        levelUpSprite?.SceneObject.SetActive(true);
        levelLabel.Text = levelPrefix + gaugeComponent!.CurrentLevel;
        if (firstPlay)
            SoundManager.PlayCommonSE(SEClips.LevelUp_First);
        else if (!isSkip)
            SoundManager.PlayCommonSE(SEClips.LevelUp_AfterSecond);
        firstPlay = false;
    }
}
