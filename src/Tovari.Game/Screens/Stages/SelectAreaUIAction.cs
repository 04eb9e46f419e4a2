/*
 * Shows the reached chapters side by side, starting at the latest, with arrows to move between
 * them. The action creates the view and handles taps on chapters, the view chooses the chapters
 * and fills their tiles, and the subview creates the tiles. All three identify a chapter by its
 * AreaId, which is stored as the element's index, and not by its position in the list. A tap looks
 * the chapter up by that id and opens its stages.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the chapters of the main story that the player has reached.</summary>
public class SelectAreaUIAction : GUISharedViewAction<SelectAreaUIView>
{
    /// <summary>Whether the server must still send the stages' remaining rewards. Until then, taps on chapters are ignored.</summary>
    private bool waiting;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([new GUIControllerInfo { Name = SelectAreaUIView.AREA_ELEMENT_NAME, ClickEvent = OnClickedArea }]);
        // Must be set before the call below. If the callback ran immediately and this came
        // afterwards, the flag would stay true and taps would be ignored for good.
        waiting = true;
        GameLogicComponent.GuaranteeCampaignDataAndExecute(() => waiting = false);
    }

    private void OnClickedArea(VKUIElementComponent element)
    {
        if (!waiting)
            new SelectStageUIAction(SinglePlayerData.Instance.GetAreaById(element.Index)).Perform(element.SceneObject);
    }
}

public class SelectAreaUIView : BeforeBattleUIView
{
    public const string AREA_ELEMENT_NAME = "IndividualArea";

    public SelectAreaUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.AREA_SELECTION_MENU);
        WindowTitle = "ストーリー";
        var (story, results) = (SinglePlayerData.Instance, Player.StageResults);
        Properties.Add(Text("TotalStarsLabel", $"{results.GetTotalStars(story)}/{story.GetMaxStars()}"));
        // Subview is null while the constructor runs, so the handlers look it up only when an
        // arrow is pressed.
        Properties.Add(Button("LeftArrowButton", () => Subview!.OnPressedArrow(-1)));
        Properties.Add(Button("RightArrowButton", () => Subview!.OnPressedArrow(1)));
    }

    public AreaSelectorSubview? Subview { get; private set; }

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Other;

    protected override void CreateHeader()
    {
        base.CreateHeader();
        UpdateProperties([
            Text("SingleLabel", UIStrings.Get("battle_text_5")),
            GetTabBackgroundViewInfo("SingleBackground", true),
            GetTabBackgroundViewInfo("Group1Background", true),
        ]);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Needs at least one chapter, because the first and last are read by index. The arrows
        // also rely on ids that ascend through the list.
        var areas = Player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true);
        var (first, last) = (areas[0].AreaId, areas[^1].AreaId);
        // Reversed, because the subview shows its list in reverse order, and the first chapter must be on the left.
        List<CampaignData.Area> reversedAreas = [.. areas.AsEnumerable().Reverse()];
        Subview = new AreaSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, reversedAreas, GUITemplatePaths.AREA_SCROLL_ITEM, InitializeElement)
        {
            InitialIndex = last,
        };
        // The handler receives an AreaId, because that is what the elements carry as their index.
        // The direct call after Create sets the arrows for the chapter shown first.
        Subview.ViewUpdateEvent += ShowArrows;
        Subview.Create();
        ShowArrows(last);

        // With chapters 1 to 3, chapter 3 shows only the left arrow and chapter 2 shows both. With
        // a single chapter, first equals last and both are hidden.
        void ShowArrows(int area) => UpdateProperties([
            Visible("LeftArrowButton", area > first), Visible("RightArrowButton", area < last),
        ]);
    }

    private static void InitializeElement(VKUIDragPanelContentComponent element, CampaignData.Area area)
    {
        var (story, results) = (SinglePlayerData.Instance, Player.Instance!.StageResults);
        element.labels[0].Text = area.Name;
        // The land picture is optional: a template without this child is skipped, and a chapter
        // without a texture gets null.
        if (element.SceneObject.GetComponentInNamedChild<TextureWidget>("ChapterLand", includeInactive: true) is { } land)
            land.Texture = Resources2.Load<Texture>($"UI/UIResource/UIImages/story_map_{area.AreaId}", allowNull: true);
        SafeUIUtils.SetSpriteImage(element.SceneObject, "ChapterPicture", $"chapter_{area.AreaId}");
        SafeUIUtils.SetTextLabel(element.SceneObject, "StarLabel", $"{results.GetAreaStars(story, area.AreaId)}/{area.GetMaxStars()}");
        element.IsChecked = results.IsAreaCleared(story, area.AreaId);
    }
}

/// <summary>Lists the given chapters in reverse order.</summary>
public class AreaSelectorSubview(GUIViewNGUI view, SceneObject? contentObject, List<CampaignData.Area> areas,
    string elementPrefabPath, Action<VKUIDragPanelContentComponent, CampaignData.Area> processElem) : GUIScrollSubviewPerPage(view, contentObject)
{
    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        // Together with the reversal in OnCreated this restores the story's order: chapters 1, 2,
        // 3 arrive as 3, 2, 1 and are added as 1, 2, 3. Changing only one of the two would put the
        // latest chapter on the left.
        for (var i = areas.Count - 1; i >= 0; i--)
        {
            var item = View.AddChild(ContentObject!, template);
            item.Name = SelectAreaUIView.AREA_ELEMENT_NAME;
            var element = item.GetComponent<VKUIDragPanelContentComponent>()!;
            // The chapter's id, not i: OnClickedArea passes it to GetAreaById, and InitialIndex is
            // an id too.
            element.Index = areas[i].AreaId;
            AddChild(element);
            element.DragEvent += OnDrag;
            processElem(element, areas[i]);
        }
    }
}
