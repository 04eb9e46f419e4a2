/*
 * Explains in a popup what a card still needs to evolve. The action hands the card to the view
 * before creating it. The view then shows either the plain level or a warning, and builds a
 * subview that fills the grid with pages of materials. The subview supplies the owned amounts and
 * the taps, while its base class does the paging.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Lists the materials for a card's evolution, and warns if its level or its limit breaks are too low.</summary>
public class NeedEvolutionMaterialsInfoUIAction(Card card) : GUISharedViewAction<NeedEvolutionMaterialsInfoUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        // Must come before Create, because OnCreated reads the card.
        View.TargetCard = card;
        View.Create();
    }
}

public class NeedEvolutionMaterialsInfoUIView : GUISinglePopupView
{
    public NeedEvolutionMaterialsInfoUIView()
    {
        WindowTitle = UIStrings.Get("NEED_EVOLUTION_MATERIALS");
        TemplatePathList.Add(GUITemplatePaths.NEED_MATERIALS_DETAIL);
    }

    public Card? TargetCard { get; set; }

    public NeedEvolutionMaterialsInfoSubview? Subview { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var (card, warning) = (TargetCard!, GetWarningText());
        // Exactly one of the two labels is visible, depending on whether there is a warning.
        UpdateProperties(
        [
            Text("InfoLabel", $"レベル{card.Level}/{card.CurrentMaxLevel}", warning.Length == 0),
            Text("WarningLabel", warning, warning.Length > 0),
        ]);
        Subview = new NeedEvolutionMaterialsInfoSubview(this, FastFindInChildrenCache("ContentsGrid"), card);
        Subview.Create();
        // Comes after Subview.Create, which adds the pages and their items to the view.
        RefreshCaches();
    }

    /// <summary>Returns a warning if the card's level or limit breaks are too low; otherwise an empty text.</summary>
    private string GetWarningText()
    {
        var card = TargetCard!;
        // With 4 limit breaks needed and 1 done, 3 are missing and the warning names that number.
        // Missing limit breaks take precedence: the level is only checked once they suffice.
        var missingBreaks = card.GetEvolutionNeedLimitBreakingCount() - card.LimitBreakCount;
        var reason = missingBreaks > 0 ? $"(あと{missingBreaks}回上限突破が必要です)" : card.IsEnoughEvolutionLevel ? "" : "(レベルが不足しています)";
        return reason.Length == 0 ? "" : $"レベル{card.Level}/{card.NeedLevelForEvolution}{reason}";
    }
}

public class NeedEvolutionMaterialsInfoSubview(GUIViewNGUI view, SceneObject? contentObject, Card card)
    : MaterialPagesSubview<EvolutionMaterialType>(view, contentObject, card.GetEvolutionMaterialTypes())
{
    protected override int CountOwned(EvolutionMaterialType type)
        => Player.Instance!.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, type.Id);

    protected override void SetMaterial(SquareCardComponent square, EvolutionMaterialType type, int have, int need)
        => square.SetEvolutionMaterial(type, have, need);

    /// <summary>
    /// Each material gets the handler, even if the player already owns enough of it.
    /// </summary>
    protected override void SetUpButton(VKUIButtonComponent button, EvolutionMaterialType type)
        => button.ClickEvent += _ => EvolutionMaterialInfoUIAction.Open(type, ContentObject);
}
