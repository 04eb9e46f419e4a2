/*
 * Base for team slots that show a card, an empty place or a locked one. InitializeInternal picks
 * the state, and subclasses draw it in SetCard and SetEmpty.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A slot of a team as a tall picture.</summary>
public abstract class RectangleCardThumbnailComponent : Component
{
    public TextureWidget? cardTexture;
    public TextureWidget? backGroundTexture;
    public SpriteWidget? frameSprite;
    public SpriteWidget? elementSprite;

    private List<Widget> uiWidgets = [];

    public bool isActive { get; set; }

    public TextureWidget? CardTexture => cardTexture;

    public virtual void SetActiveElements(bool enable)
    {
        FindWidgets();
        uiWidgets.ForEach(widget => widget.SceneObject.SetActive(enable));
        isActive = enable;
    }

    public abstract void SetCard(Card card);

    /// <param name="isUnlock">The team could have a card there.</param>
    public abstract void SetEmpty(bool isUnlock);

    public void SetColor(Color color)
    {
        FindWidgets();
        uiWidgets.ForEach(widget => widget.Color = color);
    }

    /// <summary>
    /// With 3 cards and room for 5, index 2 shows a card, 3 and 4 are empty but unlocked, and 5 is
    /// locked.
    /// </summary>
    protected void InitializeInternal(Team team, int cardIndex)
    {
        if (cardIndex < team.CardList.Count)
            SetCard(team.CardList[cardIndex]);
        else
            SetEmpty(cardIndex < team.MaxCards);
    }

    /// <summary>
    /// Searches once and keeps the result. Inactive widgets are included, so hidden ones can be
    /// shown again.
    /// </summary>
    private void FindWidgets()
    {
        if (uiWidgets.Count == 0)
            uiWidgets = SceneObject.GetComponentsInChildren<Widget>(includeInactive: true);
    }
}
