using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a slot of a team, with its card as a tall picture.</summary>
public abstract class RectangleCardThumbnailComponent : Component
{
    [TemplateField] protected TextureWidget cardTexture;
    [TemplateField] protected TextureWidget backGroundTexture;
    [TemplateField] protected SpriteWidget frameSprite;
    [TemplateField] protected SpriteWidget elementSprite;

    private Widget[]? uiWidgets;

    private Widget[] Widgets => uiWidgets ??= [.. SceneObject.GetComponentsInChildren<Widget>(includeInactive: true)];

    /// <param name="color">The colour for pictures, whose neutral value is 0.5. Texts get twice the value, because their neutral value is 1.</param>
    public void SetColor(Color color)
    {
        foreach (var widget in Widgets)
            widget.Color = widget is Label ? new Color(color.R * 2, color.G * 2, color.B * 2, color.A) : color;
    }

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
