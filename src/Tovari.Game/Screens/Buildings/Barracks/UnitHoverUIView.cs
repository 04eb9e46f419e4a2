using Tovari.Engine;

namespace Tovari;

public class UnitHoverUIView : GUIHoverView
{
    private const string AtlasFolder = "UI/UIResource/Images/Atlases/";

    /// <summary>The type of the displayed card, and whether none of its units fit into the building. Null before the first update.</summary>
    private (CardType Type, bool IsEmpty)? displayedCard;

    public UnitHoverUIView() => TemplatePathList.Add(GUITemplatePaths.BARRACK_UNIT_HOVER_VIEW);

    public MapElementComponent? MapElementComponent { get; set; }

    /// <summary>
    /// Returns the properties for showing a card's portrait on the object "Unit". If there is no portrait, the object keeps its picture.
    /// </summary>
    public static GUIViewInfo GetUnitFaceSpriteInfo(Card card)
    {
        var face = UIUtils.ToFaceSpriteName(card.Type);
        var atlas = Resources2.Load<SpriteAtlas>(AtlasFolder + (ExtraAtlasManager.GetExtraAtlasName(face) ?? "Unit_faces"), allowNull: true);
        return atlas?.Find(face) == null
            ? new GUIViewInfo { Name = "Unit" }
            : new GUIViewInfo { Name = "Unit", SpriteName = face, Atlas = atlas, MakePixelPerfect = false };
    }

    public override void Update()
    {
        if (!IsCreated || !MapElementComponent.Exists() || MapElementComponent.MapElement is not IBarrack { Card: { } card } barrack)
            return;
        var current = (card.Type, IsEmpty: barrack.SummonCount < 1);
        if (displayedCard == current)
            return;
        displayedCard = current;
        UpdateProperties(
        [
            GetUnitFaceSpriteInfo(card),
            Picture("Background", current.IsEmpty ? "icon_fukidasi_full" : "icon_fukidasi"),
        ]);
    }
}
