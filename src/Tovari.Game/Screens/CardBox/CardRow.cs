using Tovari.Engine;

namespace Tovari;

/// <summary>Fills a row of a list with a card and an additional value.</summary>
public static class CardRow
{
    public const string TemplatePath = GUITemplatePaths.PATH + "/Panels/ScrollElements/CardRow";

    public static void Show(VKUIDragPanelContentComponent row, Card card, string value, bool isEnabled)
    {
        ShowFace(row.sprite!, card);
        row.labels[0].Text = card.Type.Name;
        row.labels[1].Text = $"レベル{card.Level}";
        row.labels[2].Text = value;
        row.IsEnabled = isEnabled;
        row.objects[0].SetActive(!isEnabled);
    }

    /// <summary>Shows the card's portrait, or the icon of its branch if there is none.</summary>
    private static void ShowFace(SpriteWidget sprite, Card card)
    {
        var face = UnitHoverUIView.GetUnitFaceSpriteInfo(card);
        sprite.Atlas = face.Atlas ?? sprite.Atlas;
        sprite.SpriteName = face.SpriteName ?? UIUtils.ToBranchIconSpriteName(card.Type);
    }
}
