/*
 * Opens a large popup that explains the learning of abilities on picture pages. The action creates
 * the view before it initializes it, and the view's subview gets the picture path and the name of
 * the CSV file.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Explains in pictures how cards learn abilities.</summary>
public class CardAbilitySummaryUIAction : GUISharedViewAction<CardAbilitySummaryUIView>
{
    public CardAbilitySummaryUIAction()
    {
        // The arrow buttons are defined by the view, but the action has to register them among its
        // own properties.
        Properties.AddRange(View.ArrowButtonInfos);
        OnClick("OKButton", View.Close);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }
}

public class CardAbilitySummaryUIView : GUITexturePagesView
{
    public CardAbilitySummaryUIView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = "研鑚について";
        TemplatePathList.Add(GUITemplatePaths.CARD_ABILITY_SUMMARY);
    }

    protected override GUITextureScrollSubview CreateSubview(SceneObject? contentObject) =>
        new EventSummarySelectorSubview(this, contentObject, UIUtils.GetCardAbilitySummaryUIPath(), "summary_images.csv");
}
