using Tovari.Engine;

namespace Tovari;

/// <summary>A row of a list that names a card, with one more figure.</summary>
public static class CardRow
{
    public const string TemplatePath = GUITemplatePaths.PATH + "/Panels/ScrollElements/CardRow";

    public static void Show(VKUIDragPanelContentComponent row, Card card, string figure, bool isEnabled)
    {
        ShowFace(row.sprite!, card);
        row.labels[0].Text = card.Type.Name;
        row.labels[1].Text = $"レベル{card.Level}";
        row.labels[2].Text = figure;
        row.IsEnabled = isEnabled;
        row.objects[0].SetActive(!isEnabled);
    }

    /// <summary>Those without a face are known by their weapon.</summary>
    private static void ShowFace(SpriteWidget sprite, Card card)
    {
        var face = UnitHoverUIView.GetUnitFaceSpriteInfo(card);
        sprite.Atlas = face.Atlas ?? sprite.Atlas;
        sprite.SpriteName = face.SpriteName ?? UIUtils.ToBranchIconSpriteName(card.Type);
    }
}
