using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Lists all that a card needs for its evolution, and tells what else it lacks.</summary>
public class NeedEvolutionMaterialsInfoUIAction(Card card) : GUISharedViewAction<NeedEvolutionMaterialsInfoUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.TargetCard = card;
        View.Create();
    }
}

public class NeedEvolutionMaterialsInfoUIView : GUISinglePopupView
{
    public NeedEvolutionMaterialsInfoUIView()
    {
        WindowTitle = UIUtils.GetUIString("NEED_EVOLUTION_MATERIALS") ?? "";
        TemplatePathList.Add(GUITemplatePaths.NEED_MATERIALS_DETAIL);
    }

    public Card? TargetCard { get; set; }

    public NeedEvolutionMaterialsInfoSubview? Subview { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var (card, warning) = (TargetCard!, GetWarningText());
        UpdateProperties(
        [
            new GUIViewInfo { Name = "InfoLabel", Text = $"レベル{card.Level}/{card.CurrentMaxLevel}", Visible = warning.Length == 0 },
            new GUIViewInfo { Name = "WarningLabel", Text = warning, Visible = warning.Length > 0 },
        ]);
        Subview = new NeedEvolutionMaterialsInfoSubview(
            this, FastFindInChildrenCache("ContentsGrid"), card, RootObject!.GetComponentInChildren<BubbleScrollBarComponent>());
        Subview.Create();
        RefreshCaches();
    }

    /// <summary>Empty for a card that has come far enough.</summary>
    private string GetWarningText()
    {
        var card = TargetCard!;
        var missingBreaks = card.GetEvolutionNeedLimitBreakingCount() - card.LimitBreakCount;
        var reason = missingBreaks > 0 ? $"(あと{missingBreaks}回上限突破が必要です)" : card.IsEnoughEvolutionLevel ? "" : "(レベルが不足しています)";
        return reason.Length == 0 ? "" : $"レベル{card.Level}/{card.NeedLevelForEvolution}{reason}";
    }
}

/// <summary>The materials in pages, each with how many there are and how many it takes.</summary>
public class NeedEvolutionMaterialsInfoSubview(GUIViewNGUI view, SceneObject? contentObject, Card card, BubbleScrollBarComponent? bubbles)
    : GUIScrollSubviewPerPage(view, contentObject)
{
    private const int GRID_ELEMENT_COUNT = 6;

    protected override void GenerateElements()
    {
        var pages = card.GetEvolutionMaterialTypes().Chunk(GRID_ELEMENT_COUNT).ToList();
        for (var i = 0; i < pages.Count; i++)
        {
            var page = View.AddChild(ContentObject, SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.BATTLE_TEAM_CARD_GRID));
            var element = page.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            AddChild(element);
            var grid = page.GetComponentInChildren<UISortedGrid>()!;
            foreach (var (type, need) in pages[i])
                AddMaterial(grid, type, need);
            grid.Reposition();
        }
        ViewUpdateEvent += ShowPage;
        ShowPage(0);

        void ShowPage(int page) => bubbles?.UpdateBubbleSprites(pages.Count, page, false);
    }

    private void AddMaterial(UISortedGrid grid, EvolutionMaterialType type, int need)
    {
        var item = View.AddChild(grid.SceneObject, SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.MATERIAL_SELECT_ITEM));
        var have = Player.Instance!.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, type.Id);
        var square = item.GetComponentInChildren<SquareCardComponent>()!;
        square.SetEvolutionMaterial(type, have, need);
        square.SetLabelColor(have < need ? UIUtils.LABEL_CRIMSON_COLOR : UIUtils.LABEL_WHITE_COLOR);
        square.SetLabelOutlineColor(have < need ? UIUtils.LABEL_CRIMSON_OUTLINE_COLOR : UIUtils.LABEL_WHITE_OUTLINE_COLOR);
        item.GetComponentInChildren<VKUIButtonComponent>()!.ClickEvent += _ => EvolutionMaterialInfoUIAction.Open(type, ContentObject);
    }
}
