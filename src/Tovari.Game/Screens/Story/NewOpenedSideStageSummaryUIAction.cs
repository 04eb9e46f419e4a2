/*
 * Shows a large popup with pages of pictures and a button that leads to the side stories. The
 * action's constructor connects the arrows and the button to the view, which is created and then
 * initialized when the action is performed. The pages come from a subview that supplies the image
 * folder and the name of the CSV file.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Explains side stories in a few pictures, with a button that opens them.</summary>
public class NewOpenedSideStageSummaryUIAction : GUISharedViewAction<NewOpenedSideStageSummaryUIView>
{
    public NewOpenedSideStageSummaryUIAction()
    {
        Properties.AddRange(View.ArrowButtonInfos);
        OnClick("OkButton", OpenSideStories);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }

    private void OpenSideStories()
    {
        // Closes the windows before the selection opens, so that they don't remain below it.
        NewOpenedStageNewsUIAction.CloseWindowsForStage(View);
        GameLogicComponent.GuaranteeCampaignDataAndExecute(static () =>
        {
            // The loading scope lasts until Open returns.
            using (Loader.StartLoad())
                SelectSideStoryAreaUIAction.Open();
        });
    }
}

public class NewOpenedSideStageSummaryUIView : GUITexturePagesView
{
    public NewOpenedSideStageSummaryUIView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = "外伝を進めよう";
        TemplatePathList.Add(GUITemplatePaths.SUB_TUTORIAL_SUMMARY);
        Properties.Add(Text("Caption", "将兵が加わるか、鍛錬を終えると、その人の外伝が開きます。"));
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Text = "外伝へ" });
    }

    protected override GUITextureScrollSubview CreateSubview(SceneObject? contentObject) => new NewOpenedSideStageSummarySubview(this, contentObject);
}

public class NewOpenedSideStageSummarySubview(GUIViewNGUI view, SceneObject? contentObject) : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => "UI/UIResource/UIImages/";

    protected override string SETTING_CSV => "newOpenedSideStage_summary_images.csv";
}
