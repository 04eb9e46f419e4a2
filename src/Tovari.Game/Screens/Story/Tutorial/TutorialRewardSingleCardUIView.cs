namespace Tovari;

public class TutorialRewardSingleCardUIView : GUIPopupView
{
    private UnitTextureData? picture;

    public TutorialRewardSingleCardUIView()
    {
        (WindowTitle, WindowType, IsVisibleCloseButton) = (" ", PopupWindowType.Large, false);
        TemplatePathList.Add(GUITemplatePaths.TUTORIAL_REWARD_CARD_SINGLE);
    }

    public int CardId { get; set; }

    internal override bool IsInformationOnly => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        PopupWindowComponent!.SceneObject.FindInChildren("WindowTitle", includeInactive: true)?.SetActive(false);
        if (Master<CardType>.GetOrDefault(CardId) is not { } type)
            return;
        picture = UnitTextureManager.Instance.GetUnitTextureData(type);
        UpdateProperties(
        [
            Text("CardName", type.Name),
            Text("CardStars", type.RarityStar()),
            Picture("CardPicture", picture),
        ]);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        picture?.Destroy();
        picture = null;
    }
}
