using Tovari.Engine;

namespace Tovari;

/// <summary>A card as a tall picture in its place in a team.</summary>
public abstract class RectangleCardThumbnailComponent : Component
{
    [TemplateField] protected TextureWidget cardTexture;
    [TemplateField] protected TextureWidget backGroundTexture;
    [TemplateField] protected SpriteWidget frameSprite;
    [TemplateField] protected SpriteWidget elementSprite;

    private Widget[]? uiWidgets;

    private Widget[] Widgets => uiWidgets ??= [.. SceneObject.GetComponentsInChildren<Widget>(includeInactive: true)];

    /// <param name="color">As for pictures; texts show it twice as light, as pictures do.</param>
    public void SetColor(Color color)
    {
        foreach (var widget in Widgets)
            widget.Color = widget is Label ? new Color(color.R * 2, color.G * 2, color.B * 2, color.A) : color;
    }

    /// <summary>Shows the card in a team's slot, or how the slot is without one.</summary>
    public void InitializeInternal(Team team, int cardIndex)
    {
        if (cardIndex < team.CardList.Count)
            SetCard(team.CardList[cardIndex]);
        else
            SetEmpty(cardIndex < team.MaxCards);
    }

    public abstract void SetCard(Card card);

    public abstract void SetEmpty(bool isUnlock);

    protected void SetActiveElements(bool enable)
    {
        foreach (var widget in Widgets)
            widget.SceneObject.SetActive(enable || widget.SceneObject == SceneObject);
    }
}
