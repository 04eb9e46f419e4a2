using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the gems that the player gets at the end of the tutorial.</summary>
public class TutorialRewardGemUIAction : GUISharedViewAction<TutorialRewardGemUIView>
{
    public TutorialRewardGemUIAction(int amount, Action? okAction)
    {
        Properties.Add(Text("LabelLeft", "紅玉"));
        Properties.Add(Text("LabelRight", "xxxx個入手しました".Replace("xxxx", amount.ToString())));
        OnClick("OkButton", () => okAction?.Invoke());
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SoundManager.PlayCommonSE(SEClips.GemGetTutorial);
    }
}

public class TutorialRewardGemUIView : GUISinglePopupView
{
    public TutorialRewardGemUIView()
    {
        (WindowTitle, WindowType, IsVisibleCloseButton) = ("紅玉獲得", PopupWindowType.Large, false);
        TemplatePathList.Add(GUITemplatePaths.TUTORIAL_REWARD_GEM);
    }

    internal override bool IsInformationOnly => true;
}
