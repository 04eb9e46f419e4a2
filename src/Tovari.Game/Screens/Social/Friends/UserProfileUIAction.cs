/*
 * Fetches a player's profile by id and shows it in a popup with a list of quests. Create waits for
 * the server's answer and then builds the action, whose constructor hands the profile to the view
 * before it is performed. The view fills the labels and supplies the quest subview, which selects
 * the quests and draws their progress, while the row component writes the title.
 */
using Tovari.Engine;
using UserProfile = Tovari.GetUserProfileCommand.UserProfile;

namespace Tovari;

/// <summary>Shows a player's profile and his quests.</summary>
public class UserProfileUIAction : GUISharedViewAction<UserProfileUIView>
{
    public UserProfileUIAction(UserProfile profile)
    {
        View.Profile = profile;
        Properties.Add(new GUIControllerInfo
        {
            // Only visible in the player's own profile, because it opens a window about his own gems.
            Name = "PurchaseInfoButton", Visible = profile.Id == Player.Id,
            ClickEvent = static button => new PurchaseInformationUIAction().Perform(button.SceneObject),
        });
    }

    /// <summary>Loads a player's profile from the server and opens it.</summary>
    public static void Create(long targetId, SceneObject? sender)
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecutePlayerService(new GetUserProfileCommand(targetId)), profile => new UserProfileUIAction(profile).Perform(sender));
    }
}

public class UserProfileUIView : GUIListPopupView
{
    public UserProfileUIView()
    {
        WindowTitle = "プロフィール";
        TemplatePathList.Add(GUITemplatePaths.USER_PROFILE_MENU);
    }

    public UserProfile Profile { get; set; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        var isOwn = Profile.Id == Player.Id;
        var access = UIUtils.SimpleElapsedTime(TimeService.UtcNow - Profile.LastAccessDate) + "前";
        // Profile.Level is shown one higher, so 0 appears as 1. The last access is left out of the
        // player's own profile.
        UpdateProperties([
            PlainText("NameLabel", Profile.Name),
            Text("LevelLabel", $"{UIStrings.Get("CASTLE_LEVEL")}:{Profile.Level + 1}"),
            Text("TrophyLabel", $"{UIStrings.Get("LEAGUE_RANK")}:{Profile.LeagueRate}"),
            Text("UserIdLabel", $"{UIStrings.Get("FRIEND")}ID:{UIUtils.GetDisplayUserId(Profile.Id)}"),
            Text("LastAccessLabel", $"{UIStrings.Get("LAST_ACCESS")}:{access}", !isOwn),
        ]);
        RootObject!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetCard(Master<CardType>.GetOrDefault(Profile.LeaderCardTypeId), "");
    }

    /// <summary>
    /// Without quest data there is no list at all, rather than an empty one.
    /// </summary>
    protected override GUICameraScrollSubview? CreateList() => Profile.QuestData == null ? null : new UserProfileSubview(this, Profile.QuestData);
}

/// <summary>Lists the current quests except daily and weekly ones, and the last quest of each completed series. Sorted by descending id.</summary>
public class UserProfileSubview(GUIWindowedView view, QuestData questData) : GUIRecordListSubview<Quest>(view, GUITemplatePaths.USER_PROFILE_QUEST_SCROLL)
{
    /// <summary>
    /// For example, of quest 3 (reward taken, not last), quest 7 (reward not taken) and quest 9
    /// (reward taken, last), none of them daily, the list shows 9 and then 7.
    /// </summary>
    protected override IEnumerable<Quest> GetRecords()
        => questData.Quests.Where(static quest => !quest.IsDailyQuest && (!quest.GotReward || quest.IsLast)).OrderByDescending(static quest => quest.Id);

    protected override long GetId(Quest record) => record.Id;

    protected override string GetRowTemplatePath(Quest record) => GUITemplatePaths.USER_PROFILE_QUEST_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, Quest record)
    {
        row.GetComponent<UserProfileScrollItemComponent>()!.Initialize(record);
        // The progress is drawn here and not in the row component, because counting it needs
        // questData.
        UpdateQuestStatus(record, row.GetComponentInChildren<QuestCompletionBarUIViewComponent>(includeInactive: true)!);
    }

    private void UpdateQuestStatus(Quest quest, QuestCompletionBarUIViewComponent questBarComp)
    {
        // Only the first condition is shown. A quest without conditions leaves the bar untouched.
        if (quest.Conditions.FirstOrDefault() is not { } condition)
            return;
        var (count, requiredCount) = (condition.GetCount(questData), condition.CompleteCount);
        // The last quest of a series may count past its goal: with 12 of 10 it reads 12 / 10,
        // while any other quest reads 10 / 10.
        if (!quest.IsLast)
            count = Math.Min(count, requiredCount);
        questBarComp.Label!.Text = $"{FormatCount(count)} / {FormatCount(requiredCount)}";
        // The cast prevents integer division, which would turn 3 of 10 into 0 instead of 0.3. The
        // cap keeps a last quest with 12 of 10 at a full bar.
        questBarComp.Slider!.Value = Math.Min(1, (float)count / requiredCount);

        // Play time is counted in seconds, so 90 is formatted as a time of one and a half minutes.
        string FormatCount(int amount) => condition.ConditionType == QuestConditionType.PlayTime
            ? UIUtils.RemainingTime(TimeSpan.FromSeconds(amount))
            : UIUtils.ToAmount(amount);
    }
}

public class UserProfileScrollItemComponent : Component
{
    /// <summary>
    /// Takes the title from the same first condition as the progress bar, so the two match; without
    /// conditions the title is empty.
    /// </summary>
    public void Initialize(Quest quest)
        => SceneObject.GetComponentInNamedChild<Label>("TitleLabel", includeInactive: true)!.Text = quest.Conditions.FirstOrDefault()?.Comment ?? "";
}
