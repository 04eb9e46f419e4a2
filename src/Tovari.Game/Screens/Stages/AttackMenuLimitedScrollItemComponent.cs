using Tovari.Engine;

namespace Tovari;

/// <summary>The banner of a chapter that is open for a limited time.</summary>
public class AttackMenuLimitedScrollItemComponent : Component, IAttackMenuEventScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent button;
    [TemplateField] private TextureWidget texture;
    [TemplateField] private Label titleLabel;
    [TemplateField] private Label closeDateLabel;
    [TemplateField] private Label castleLabel;

    private LimitedStoryChapter? chapter;

    public void Initialize(ScrollItemInfo scrollItemInfo)
    {
        chapter = Master<LimitedStoryChapter>.GetOrDefault(scrollItemInfo.id);
        if (chapter == null)
            return;
        button.ClickEvent += _ => Open(chapter.Id);
        texture.Texture = Resources2.Load<Texture>(UIUtils.GetMenuBannerPath(chapter), allowNull: true);
        titleLabel.Text = chapter.Title;
        // The recommended castle level. Needed because all chapters, even difficult ones, open at the same low castle level.
        var advice = UIUtils.GetUIString("LIMITED_STORY_CASTLE_" + chapter.Id);
        castleLabel.SceneObject.SetActive(advice != null);
        castleLabel.Text = advice ?? "";
        closeDateLabel.Text = UIUtils.GetChapterEndText(chapter.CloseDate);
    }

    private static void Open(int areaId) => GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(
        () => new SelectLimitedStoryStageUIAction(LimitedStoryData.Instance.GetAreaById(areaId)).Perform());
}
