/*
 * Fills one team slot's widgets in one of three states. Initialize stores the team and slot index,
 * then hands over to the base class's InitializeInternal. SetCard draws a card, and SetEmpty draws
 * an empty or locked slot. Both set the visibility of the shared widgets again, so the same object
 * can change from one state to another.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a slot of a team: a card with its most important values, an empty slot, or a locked one with the castle level that it needs.
/// </summary>
public class TeamEditScrollItemComponent : RectangleCardThumbnailComponent, ITouchLogPicture
{
    [TemplateField] private SpriteWidget factionSprite;
    [TemplateField] private SpriteWidget evolutionIcon;
    [TemplateField] private Label levelLabel;
    [TemplateField] private Label unitCountLabel;
    [TemplateField] private Label costLabel;
    [TemplateField] private Label unlockLevelLabel;
    [TemplateField] private SpriteWidget skillPowerIcon;
    [TemplateField] private Label skillPowerLabel;

    private Team? team;
    private int index;

    string? ITouchLogPicture.PictureName => cardTexture.Texture?.Name;

    public void Initialize(Team team, int cardIndex)
    {
        (this.team, index) = (team, cardIndex);
        // Must come after the fields are set, because SetCard reads team for the cost and SetEmpty
        // reads index for the unlock level.
        InitializeInternal(team, cardIndex);
    }

    public override void SetCard(Card card)
    {
        var type = card.Type;
        SetActiveElements(true);
        // SetEmpty may have shown this label while the slot was locked.
        unlockLevelLabel.SceneObject.SetActive(false);
        cardTexture.Texture = UIUtils.GetThumbnailTexture(type);
        backGroundTexture.Texture = UIUtils.GetThumbnailBackgroundTexture(type);
        UIUtils.SetFrame(frameSprite, type);
        elementSprite.SpriteName = UIUtils.ToBranchEmblemSpriteName(type);
        factionSprite.SpriteName = UIUtils.ToFactionEmblemSpriteName(type);
        evolutionIcon.SpriteName = UIUtils.ToEvolutionLevelSmallSpriteName(type);
        levelLabel.Text = "レベル" + card.Level;
        unitCountLabel.Text = "兵数" + type.UnitTotalCount;
        costLabel.Text = card.Size(Player.Instance, team).ToString();
        // A card type without a skill gets a hidden icon and a null cost text.
        var skill = type.SkillType();
        skillPowerIcon.SceneObject.SetActive(skill != null);
        skillPowerIcon.SpriteName = skill == null ? "" : UIUtils.ToSkillPowerIcon(skill, false);
        skillPowerLabel.Text = skill?.GetCostString();
    }

    public override void SetEmpty(bool isUnlock)
    {
        SetActiveElements(false);
        // The frame carries the empty or lock picture, so it is switched on again after the other
        // elements are hidden.
        frameSprite.SceneObject.SetActive(true);
        (frameSprite.SpriteName, frameSprite.Color) = (isUnlock ? "deck_empty" : "deck_lock", Color.Neutral);
        unlockLevelLabel.SceneObject.SetActive(!isUnlock);
        // The level shown is one higher than the returned value: 4 appears as 城レベル5.
        if (!isUnlock)
            unlockLevelLabel.Text = $"城レベル{CastleMaster.GetSlotUnlockLevel(index, Player.Instance!.Field.MapElementMasterType) + 1}";
    }
}
