/*
 * Shows a popup for one new stage and, on a click, opens the matching selection of stages. The
 * action looks up the stage and hands it to its view, which derives the title, card picture and
 * button text from the stage's category. Once the view is created, the caller's callback runs. The
 * button waits for the campaign data, closes the windows and then chooses the selection by
 * category.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Announces a new stage, with a button that opens the selection of stages.</summary>
public class NewOpenedStageNewsUIAction : GUISharedViewAction<NewOpenedStageNewsUIView>
{
    private readonly Action lateOnPerformAction;

    /// <param name="lateOnPerformAction">Called when the player sees the news.</param>
    public NewOpenedStageNewsUIAction(int stageId, Action lateOnPerformAction)
    {
        this.lateOnPerformAction = lateOnPerformAction;
        // Must be set before the view is created, because CreateInternal builds the texts and the
        // picture from it.
        View.Stage = AllStoryData.GetStageById(stageId);
        OnClick("OkButton", () => OnClickedButton(stageId));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Runs after Create, so the news counts as seen only once the popup has been built.
        lateOnPerformAction();
    }

    private void OnClickedButton(int stageId) => GameLogicComponent.GuaranteeCampaignDataAndExecute(() =>
    {
        CloseWindowsForStage(View);
        // For a stage of another category, the windows close and no selection opens.
        switch (AllStoryData.GetCategory(stageId))
        {
            case CampaignData.StageCategory.SideStory:
                using (Loader.StartLoad())
                    new SelectSideStoryStageUIAction(AllStoryData.GetAreaByStageId(stageId), Player.GotCardTypeIdList, null).Perform();
                break;
            case CampaignData.StageCategory.SingleStage:
                new SelectStageUIAction(stageId).Perform();
                break;
        }
    });

    /// <summary>Closes all windows, so that the back button leads from the selection of stages to the home screen.</summary>
    internal static void CloseWindowsForStage(GUIView popup)
    {
        GUIView.CloseByPredicate(view => view is GUIWindowedView && view != popup, destroyImmediate: true);
        popup.Close();
    }
}

public class NewOpenedStageNewsUIView : GUIPopupView
{
    /// <summary>
    /// Belongs to this view, which destroys it with itself. Null if the stage has no card to show.
    /// </summary>
    private UnitTextureData? picture;

    public NewOpenedStageNewsUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.NEW_OPENED_STAGE_NEWS);
    }

    public CampaignData.Stage Stage { get; set; }

    protected override SceneObject[] CreateInternal()
    {
        AddStageProperties();
        return base.CreateInternal();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        picture?.Destroy();
    }

    private void AddStageProperties()
    {
        var area = AllStoryData.GetAreaByStageId(Stage.id);
        var (title, card, buttonTextKey) = Stage.stageCategory switch
        {
            CampaignData.StageCategory.SingleStage
                => ("新しい本伝が解放されました", SelectStageUIView.GetCardType(Stage), "story_ui_01"),
            CampaignData.StageCategory.SideStory => ("新しい外伝が解放されました", SideStoryData.GetCardType(area, Stage), "story_ui_02"),
            _ => ("", null, ""),
        };
        // Without a card, for example in another category, no properties are added and no picture
        // is loaded.
        if (card == null)
            return;
        picture = UnitTextureManager.Instance.GetUnitTextureData(card);
        Properties.Add(Text("TitleLabel", title));
        Properties.Add(Text("Label", $"{area.Name}\n{Stage.name}"));
        Properties.Add(Picture("CardPicture", picture));
        Properties.Add(Text("CardName", card.Name));
        Properties.Add(Text("OkButtonSprite", UIStrings.Get(buttonTextKey)));
    }
}
