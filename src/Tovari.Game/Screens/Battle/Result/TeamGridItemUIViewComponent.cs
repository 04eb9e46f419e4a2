using Tovari.Engine;

namespace Tovari;

/// <summary>A slot of the team on the result screen: the card, and the experience that it gains.</summary>
public class TeamGridItemUIViewComponent : RectangleCardThumbnailComponent
{
    [TemplateField] private ExperienceGaugeUIViewComponent experienceGauge;

    private BattleResult? battleResult;
    private bool isActive;

    /// <summary>Whether the animation of the experience has ended. Always true for empty slots.</summary>
    public bool isFinished => !isActive || experienceGauge.IsFinished;

    public void Initialize(Team team, int cardIndex, BattleResult battleResult)
    {
        this.battleResult = battleResult;
        InitializeInternal(team, cardIndex);
    }

    public override void SetCard(Card card)
    {
        isActive = true;
        SetActiveElements(true);
        cardTexture.Texture = UIUtils.GetThumbnailTexture(card.Type);
        backGroundTexture.Texture = UIUtils.GetThumbnailBackgroundTexture(card.Type);
        UIUtils.SetFrame(frameSprite, card.Type);
        elementSprite.SpriteName = UIUtils.ToBranchEmblemSpriteName(card.Type);
        experienceGauge.SetCard(card, battleResult!);
    }

    public override void SetEmpty(bool isUnlock)
    {
        isActive = false;
        SetActiveElements(false);
        // Locked slots are hidden, so that the others are centred.
        SceneObject.SetActive(isUnlock);
        if (!isUnlock)
            return;
        frameSprite.SceneObject.SetActive(true);
        frameSprite.SpriteName = "card_blank2";
    }

    public void StartExperienceGauge()
    {
        if (isActive)
            experienceGauge.Play();
    }

    public void SkipExperienceGauge()
    {
        if (isActive)
            experienceGauge.Skip();
    }
}
