using System.Collections;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Tells of the gems that the end of the tutorial brings.</summary>
public class TutorialRewardGemUIAction : GUISharedViewAction<TutorialRewardGemUIView>
{
    public TutorialRewardGemUIAction(int amount, Action? okAction)
    {
        Properties.Add(new GUIViewInfo { Name = "LabelLeft", Text = "紅玉" });
        Properties.Add(new GUIViewInfo { Name = "LabelRight", Text = "xxxx個入手しました".Replace("xxxx", amount.ToString()) });
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => okAction?.Invoke() });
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
}

/// <summary>Presents one card that the end of the tutorial brings. The card says hello.</summary>
public class TutorialRewardSingleCardUIAction : GUISharedViewAction<TutorialRewardSingleCardUIView>
{
    /// <summary>The window has opened by then.</summary>
    private static readonly WaitSeconds BeforeVoice = new(0.36f);

    private readonly Action? okAction;
    private Coroutine? waitRoutine;
    private AudioSourceWrapper? audioSourceWrapper;

    public TutorialRewardSingleCardUIAction(int cardId, Action? okAction)
    {
        this.okAction = okAction;
        View.CardId = cardId;
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => Leave() });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        waitRoutine = GameLogicComponent!.StartCoroutine(Greet());
    }

    private IEnumerator Greet()
    {
        yield return BeforeVoice;
        if (Master<CardType>.GetOrDefault(View.CardId) is { } type)
            audioSourceWrapper = SoundManager.StopAndPlay(type, UnitSEType.Get);
    }

    private void Leave()
    {
        GameLogicComponent!.StopCoroutine(waitRoutine);
        audioSourceWrapper?.Stop(0, null);
        GUIView.CloseByPredicate(view => view is GUIWindowedView && view != View, destroyImmediate: true);
        View.Close();
        okAction?.Invoke();
    }
}

public class TutorialRewardSingleCardUIView : GUIPopupView
{
    private UnitTextureData? picture;

    public TutorialRewardSingleCardUIView()
    {
        (WindowTitle, WindowType, IsVisibleCloseButton) = (" ", PopupWindowType.Large, false);
        TemplatePathList.Add(GUITemplatePaths.TUTORIAL_REWARD_CARD_SINGLE);
    }

    public int CardId { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        PopupWindowComponent!.SceneObject.FindInChildren("WindowTitle", includeInactive: true)?.SetActive(false);
        if (Master<CardType>.GetOrDefault(CardId) is not { } type)
            return;
        picture = UnitTextureManager.Instance.GetUnitTextureData(type);
        UpdateProperties(
        [
            new GUIViewInfo { Name = "CardName", Text = type.Name },
            new GUIViewInfo { Name = "CardStars", Text = type.RarityStar() },
            new GUIViewInfo { Name = "CardPicture", UnitTextureData = picture },
        ]);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        picture?.Destroy();
        picture = null;
    }
}
