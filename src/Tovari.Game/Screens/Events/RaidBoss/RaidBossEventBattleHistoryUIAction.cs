/*
 * Shows a popup with two tabs for one raid map: its latest answers from the server fill either a
 * battle history or a ranking. The action passes the map to the view and connects the tab buttons
 * to RefreshSubview. CreateSubview clears the list, sends the request for the current tab, and
 * lets FillList add the rows when the answer arrives. The field viewMode is shared by these steps:
 * it selects the request, and FillList compares it with the tab that the answer was requested for.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows who has fought on a raid map, as a list of battles and as a ranking.</summary>
public class RaidBossEventBattleHistoryUIAction : GUISharedViewAction<RaidBossEventBattleHistoryUIView>
{
    public RaidBossEventBattleHistoryUIAction(IRaidBossEventUIView view)
    {
        View.Initialize(view.RaidBossEventMap!);
        OnClick("Group1Button", () => View.RefreshSubview(RaidBossEventBattleHistoryUIView.ViewMode.History));
        OnClick("Group2Button", () => View.RefreshSubview(RaidBossEventBattleHistoryUIView.ViewMode.Ranking));
        OnClick("CloseButton", View.Close);
    }
}

public class RaidBossEventBattleHistoryUIView : GUIPopupView
{
    /// <summary>
    /// Applied to the answer on the client, and only to the history. The ranking is shown at the
    /// length the server sends.
    /// </summary>
    private const int MAX_DISPLAYED_BATTLES = 100;

    private RaidBossEventMap map = null!;
    /// <summary>
    /// Starts as History, the enum's zero value, so OnCreated loads the history without a tab
    /// having been tapped.
    /// </summary>
    private ViewMode viewMode;

    public RaidBossEventBattleHistoryUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_BATTLE_HISTORY_POPUP);
    }

    /// <summary>
    /// The first member is the tab shown on opening, because viewMode is never set before
    /// OnCreated.
    /// </summary>
    public enum ViewMode : byte
    {
        History,
        Ranking,
    }

    private Grid List => RootObject!.GetComponentInNamedChild<Grid>("BattlesGrid", includeInactive: true)!;

    /// <summary>
    /// Must be called before the view is created, because OnCreated reads the map for the header
    /// and for the first request.
    /// </summary>
    public void Initialize(RaidBossEventMap map) => (this.map, WindowTitle) = (map, UIUtils.ToPlainText(map.OwnerUserName) + "立案作戦");

    public void RefreshSubview(ViewMode viewMode)
    {
        // Tapping the tab that is already shown neither clears the list nor sends another request.
        if (this.viewMode == viewMode)
            return;
        // Must be set before CreateSubview, which reads the field to choose the labels and the
        // request.
        this.viewMode = viewMode;
        CreateSubview();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperty(Text("HeaderLabel", $"作戦レベル{map.Level} {map.MapType?.Name} 参加人数: {map.DisplayedMembersCount}人"));
        CreateSubview();
    }

    private void CreateSubview()
    {
        var isHistory = viewMode == ViewMode.History;
        // The text for an empty list is prepared here but stays hidden while the answer is
        // pending. Only FillList knows whether there are records.
        UpdateProperties([
            Visible("Group1ButtonOn", isHistory),
            Visible("Group2ButtonOn", !isHistory),
            Visible("LimitInfoLabel", isHistory),
            Text("EmptyLabel", isHistory ? "履歴がありません" : "ランキングがありません", isVisible: false),
        ]);
        UIUtils.Clear(List);
        var session = GameLogicComponent;
        if (isHistory)
        {
            // The mode is passed as a constant rather than read from viewMode, which may have
            // changed by the time the answer arrives.
            session.WhenAnswered(session.ExecuteRaidBossEventService(new GetRaidBossEventBattleHistoryCommand(map.MapId)), history => FillList(
                ViewMode.History, history.History?.Take(MAX_DISPLAYED_BATTLES), GUITemplatePaths.RAIDBOSS_EVENT_BATTLE_HISTORY_SCROLL_ITEM,
                (BattleHistoryScrollItemComponent row, RaidBossEventStageResult battle) => row.Initialize(battle)));
        }
        else
        {
            session.WhenAnswered(session.ExecuteRaidBossEventService(new GetRaidBossEventBattleRankingCommand(map.MapId)), ranking => FillList(
                ViewMode.Ranking, ranking.Ranking, GUITemplatePaths.RAIDBOSS_EVENT_BATTLE_RANKING_SCROLL_ITEM,
                (BattleRankingScrollItemComponent row, RaidBossEventRankingUserData user) => row.Initialize(user)));
        }
    }

    /// <summary>
    /// Adds one row per record and then decides whether the label for an empty list is shown. If
    /// the player switches to the ranking before the history arrives, mode is History but viewMode
    /// is Ranking, so the answer is dropped.
    /// </summary>
    private void FillList<ROW, T>(ViewMode mode, IEnumerable<T>? records, string template, Action<ROW, T> initializeRow) where ROW : Component
    {
        // Ignores the answer if its list isn't shown any more.
        if (mode != viewMode || !RootObject.Exists())
            return;
        // A missing list counts as an empty one, so the player sees the label for an empty list in
        // both cases.
        T[] all = [.. records ?? []];
        foreach (var record in all)
            initializeRow(UIUtils.AddTemplate(List, template).GetComponent<ROW>()!, record);
        // Positions the rows once, after the last one has been added.
        List.Reposition();
        UpdateProperty(Visible("EmptyLabel", all.Length == 0));
    }
}

/// <summary>A battle in the history of a map.</summary>
public class BattleHistoryScrollItemComponent : Component
{
    [TemplateField] private SquareCardComponent squareCardComponent;
    [TemplateField] private Label userNameLabel;
    [TemplateField] private Label stageNameLabel;
    [TemplateField] private SpriteWidget[] stars = [];
    [TemplateField] private Label breakPercentLabel;
    [TemplateField] private Label battleTimeLabel;
    [TemplateField] private Label pointLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private VKUIButtonComponent userInfoButton;

    public void Initialize(RaidBossEventStageResult result)
    {
        userNameLabel.Text = result.UserName ?? "";
        // If the leader's card isn't in the master data, the card picture keeps the state it has
        // in the template.
        if (Master<CardType>.GetOrDefault(result.LeaderCardTypeId) is { } leader)
            squareCardComponent.SetCard(leader, "", isNew: false, "");
        stageNameLabel.Text = Master<RaidBossEventStageType>.GetOrDefault(result.StageTypeId) is { } fort ? "ステージ:" + fort.Name : "";
        UIUtils.UpdateStarSprites(stars, result.Stars);
        breakPercentLabel.Text = result.BreakPercent + "%";
        battleTimeLabel.Text = $"({UIUtils.ToBattleTimeString(result.BattleTime)})";
        // The server's date is converted to UTC before it is subtracted from the current server
        // time.
        timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetCurrentServerTime() - TimeService.ConvertServerDateToUtc(result.CreateDate)) + "前";
        pointLabel.Text = UIUtils.ToAmount(result.EventPoint);
        userInfoButton.OpenUserMenuOnClick(result.UserId);
    }
}

/// <summary>A player in the ranking of a map.</summary>
public class BattleRankingScrollItemComponent : Component
{
    [TemplateField] private SquareCardComponent squareCardComponent;
    [TemplateField] private Label userNameLabel;
    [TemplateField] private Label pointLabel;
    [TemplateField] private SpriteWidget rankingIcon1st;
    [TemplateField] private SpriteWidget rankingIcon2nd;
    [TemplateField] private SpriteWidget rankingIcon3rd;

    /// <summary>The rank as text. Hidden for ranks 1 to 3, which have an icon.</summary>
    [TemplateField] private Label rankingLabel;
    [TemplateField] private VKUIButtonComponent userInfoButton;

    public void Initialize(RaidBossEventRankingUserData result)
    {
        userNameLabel.Text = result.UserName ?? "";
        if (Master<CardType>.GetOrDefault(result.LeaderCardTypeId) is { } leader)
            squareCardComponent.SetCard(leader, "", isNew: false, "");
        pointLabel.Text = UIUtils.ToAmount(result.Score);
        rankingIcon1st.SceneObject.SetActive(result.Rank == 1);
        rankingIcon2nd.SceneObject.SetActive(result.Rank == 2);
        rankingIcon3rd.SceneObject.SetActive(result.Rank == 3);
        // Rank 2 shows only the second icon, while rank 4 hides the three icons and shows "4位".
        rankingLabel.SceneObject.SetActive(result.Rank > 3);
        rankingLabel.Text = result.Rank + "位";
        userInfoButton.OpenUserMenuOnClick(result.UserId);
    }
}

internal static class UserMenuButtonExtension
{
    /// <summary>Makes the button open the menu of the given player, or disables it for the current player.</summary>
    public static void OpenUserMenuOnClick(this VKUIButtonComponent button, long userId)
    {
        button.IsEnabled = userId != Player.Instance!.Id;
        // Each call adds another handler, so call this once per button. The rows do so, because
        // FillList initializes each new row once.
        button.ClickEvent += _ => UserPopupMenuUIAction.Open(userId, "参加者情報", button.SceneObject, null);
    }
}
