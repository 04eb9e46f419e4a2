/*
 * Fills the banner of an event in the battle menu. Initialize chooses the method by the item's
 * type and leaves the banner as it is for types other than raids and score events. A score event
 * needs its chapter from the master data, while a raid brings its data in the item and also sets
 * the button's state and the label for the remaining time.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The banner of a score event or of a raid.</summary>
public class AttackMenuEventScrollItemComponent : Component, IAttackMenuEventScrollItemComponent
{
    private static readonly TimeSpan MAX_COUNTDOWN = TimeSpan.FromDays(100);

    [TemplateField] private VKUIButtonComponent button;
    [TemplateField] private TextureWidget texture;

    /// <summary>Marks a story that the player hasn't read.</summary>
    [TemplateField] private SceneObject? hasUnreadStoryRoot;
    [TemplateField] private Label titleLabel;

    /// <summary>Shown for raids only.</summary>
    [TemplateField] private Label? remainingTimeLabel;

    public void Initialize(ScrollItemInfo scrollItemInfo)
    {
        if (scrollItemInfo.type == ScrollItemInfo.ItemType.RaidBossEvent)
            InitializeRaidBossEvent(scrollItemInfo);
        else if (scrollItemInfo.type == ScrollItemInfo.ItemType.ScoreEvent)
            InitializeScoreEvent(scrollItemInfo);
    }

    /// <summary>
    /// InitializeScoreEvent doesn't touch this label, so it has to be hidden here.
    /// </summary>
    protected override void OnCreate() => remainingTimeLabel?.SceneObject.SetActive(false);

    private void InitializeScoreEvent(ScrollItemInfo info)
    {
        // Without a chapter for this id, the banner keeps the template's content and its button
        // gets no handler.
        if (Master<ScoreEventStoryChapter>.GetOrDefault(info.id) is not { } chapter)
            return;
        var session = GameEnvironment.GetGameLogicComponent()!;
        button.ClickEvent += _ => session.GuaranteeCampaignDataAndExecute(chapter.CreateMainUI);
        titleLabel.Text = chapter.Title;
        texture.Texture = Resources2.Load<Texture>(UIUtils.GetMenuBannerPath(chapter), allowNull: true);
        // The comparison with false also covers a missing StoryDatabase: the result is then null,
        // and the mark stays hidden.
        hasUnreadStoryRoot?.SetActive(session.StoryDatabase?.IsRead(StoryCategory.LIMITED, chapter.PrologueStoryId, isEpilogue: false) == false);
    }

    private void InitializeRaidBossEvent(ScrollItemInfo info)
    {
        // An enabled raid gives (true, true) with a server and (false, true) without one. A raid
        // that isn't enabled gives (false, false).
        var isOpen = AttackMenuSubview.IsOpen(info);
        // Without a server the button looks disabled, but a tap shows why.
        (button.IsEnabled, button.CallDisableButtonEvent) = (isOpen, info.enable);
        if (!isOpen)
            texture.Color = UIUtils.DISABLED_COLOR;
        // Without an end date this is null. The comparison below then yields false, and the
        // countdown is skipped.
        var remaining = info.EndDate - TimeService.GetCurrentServerTime();
        var isOver = remaining < TimeSpan.Zero;
        // Raids have no story.
        hasUnreadStoryRoot?.SetActive(false);
        titleLabel.Text = info.eventMaster!.Title;
        if (remaining != null && remainingTimeLabel.Exists())
        {
            // No countdown for events with at least 100 days left.
            remainingTimeLabel.SceneObject.SetActive(!isOver && remaining < MAX_COUNTDOWN);
            remainingTimeLabel.Text = isOver ? "終了しました" : "残り: " + UIUtils.RemainingTime(remaining.Value);
        }
        // Must follow the countdown, because it replaces that text. It also shows the label where
        // the countdown has just hidden it, for example with 120 days left.
        if (!OnlineFeatures.AreAvailable && remainingTimeLabel.Exists())
        {
            remainingTimeLabel.SceneObject.SetActive(true);
            remainingTimeLabel.Text = OnlineFeatures.OfflineMessage;
        }
        texture.Texture = Resources2.Load<Texture>(UIUtils.GetMenuBannerPath(info.eventMaster!), allowNull: true);
        button.ClickEvent += _ => info.eventMaster!.CreateMainUI();
    }
}
