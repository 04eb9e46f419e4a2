using Tovari.Engine;

namespace Tovari;

/// <summary>The banner of a chapter that is open for a time.</summary>
public class AttackMenuLimitedScrollItemComponent : Component, IAttackMenuEventScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent button;
    [TemplateField] private TextureWidget texture;
    [TemplateField] private Label titleLabel;
    [TemplateField] private Label closeDateLabel;

    private LimitedStoryChapter? chapter;

    public void Initialize(ScrollItemInfo scrollItemInfo)
    {
        chapter = Master<LimitedStoryChapter>.GetOrDefault(scrollItemInfo.id);
        if (chapter == null)
            return;
        button.ClickEvent += _ => Open(chapter.Id);
        texture.Texture = Resources2.Load<Texture>(UIUtils.GetMenuBannerPath(chapter), allowNull: true);
        titleLabel.Text = chapter.Title;
        closeDateLabel.Text = UIUtils.DateTimeToSimpleString(TimeService.ConvertFromUtc(chapter.CloseDate)) + "まで";
    }

    private static void Open(int areaId) => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(
        () => new SelectLimitedStoryStageUIAction(LimitedStoryData.Instance.GetAreaById(areaId)).Perform());
}
