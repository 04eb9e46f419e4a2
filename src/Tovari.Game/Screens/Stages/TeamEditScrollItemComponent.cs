using Tovari.Engine;

namespace Tovari;

/// <summary>A slot of a team: a card with all that matters for choosing it, an empty place, or one that a larger castle opens.</summary>
public class TeamEditScrollItemComponent : RectangleCardThumbnailComponent
{
    public SpriteWidget? evolutionIcon;
    public Label? levelLabel;
    public Label? unitCountLabel;
    public Label? costLabel;
    public Label? unlockLevelLabel;
    public SpriteWidget? costIcon;
    public SceneObject? newMark;

    private Team? team;
    private int index;

    public void Initialize(Team team, int cardIndex)
    {
        (this.team, index) = (team, cardIndex);
        InitializeInternal(team, cardIndex);
    }

    /// <summary>Shows a card that may join the team, at the price that it would have there; without one, the way to free the slot.</summary>
    public void Initialize(Team? team, Card? card)
    {
        this.team = team;
        if (card != null)
        {
            SetCard(card);
            return;
        }
        SetEmpty(isUnlock: true);
        frameSprite!.SpriteName = "deck_remove";
    }

    /// <summary>Shows the story of a character: his name, and the stars won of those that there are.</summary>
    public void InitializeStory(CardType type, string stars, bool isNew)
    {
        SetPicture(type);
        levelLabel!.Text = type.NameShort;
        unitCountLabel!.Text = "";
        costLabel!.Text = stars;
        costIcon!.SpriteName = "star";
        newMark!.SetActive(isNew);
    }

    public override void SetCard(Card card)
    {
        SetPicture(card.Type);
        levelLabel!.Text = "レベル" + card.Level;
        unitCountLabel!.Text = "兵数" + card.Type.UnitTotalCount;
        costLabel!.Text = card.Size(Player.Instance, team).ToString();
    }

    public override void SetEmpty(bool isUnlock)
    {
        SetActiveElements(false);
        frameSprite!.SceneObject.SetActive(true);
        frameSprite.SpriteName = isUnlock ? "deck_empty" : "deck_lock";
        unlockLevelLabel!.SceneObject.SetActive(!isUnlock);
        if (!isUnlock)
            unlockLevelLabel.Text = $"城レベル{CastleMaster.GetSlotUnlockLevel(index, Player.Instance!.Field.MapElementMasterType) + 1}";
    }

    private void SetPicture(CardType type)
    {
        SetActiveElements(true);
        cardTexture!.Texture = UIUtils.GetThumbnailTexture(type);
        backGroundTexture!.Texture = UIUtils.GetThumbnailBackgroundTexture(type);
        frameSprite!.SpriteName = type.CardFrameName();
        elementSprite!.SpriteName = UIUtils.ToBranchEmblemSpriteName(type);
        evolutionIcon!.SpriteName = UIUtils.ToEvolutionLevelSmallSpriteName(type);
        unlockLevelLabel!.SceneObject.SetActive(false);
        newMark!.SetActive(false);
    }
}
