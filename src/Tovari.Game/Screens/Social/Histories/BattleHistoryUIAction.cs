using Tovari.Engine;

namespace Tovari;

public class AttackHistoryUIAction : GUISharedViewAction<AttackHistoryUIView>;

public class DefenceHistoryUIAction : GUISharedViewAction<DefenceHistoryUIView>;

/// <summary>Lists the player's attacks. Without a server, these are the ones saved on this machine.</summary>
public class AttackHistoryUIView() : BattleHistoryUIView(BattleHistoryType.ATTACK, AttackHistoryCache.Instance)
{
    public override List<BattleHistorySummary> Histories => GameLogicComponent.UseNetwork() ? base.Histories : GameLogicComponent.AttackHistories;

    protected override string EmptyText => "まだ戦の記録がありません。";
}

/// <summary>Lists the attacks on the player's town, except those during which he had a shield.</summary>
public class DefenceHistoryUIView() : BattleHistoryUIView(BattleHistoryType.DEFENCE, DefenceHistoryCache.Instance)
{
    public override List<BattleHistorySummary> Histories => base.Histories.FindAll(static battle => !battle.EnabledShield);

    protected override string EmptyText => OnlineFeatures.GetEmptyText("まだ攻め込まれたことはありません。");
}

/// <summary>Lists the player's attacks or defences, newest first. Opening the list marks them as read.</summary>
public abstract class BattleHistoryUIView : GUIStackableView
{
    private const string EMPTY_LABEL_NAME = "EmptyLabel";

    private readonly BattleHistoryCache cache;
    private BattleHistorySelecterSubview? subview;

    protected BattleHistoryUIView(BattleHistoryType battleHistoryType, BattleHistoryCache cache)
    {
        (BattleHistoryType, this.cache) = (battleHistoryType, cache);
        WindowTitle = battleHistoryType == BattleHistoryType.ATTACK ? "攻撃履歴" : "防衛履歴";
        TemplatePathList.Add(GUITemplatePaths.BATTLE_HISTORY_MENU);
    }

    public BattleHistoryType BattleHistoryType { get; }

    public virtual List<BattleHistorySummary> Histories => cache.Elements;

    protected abstract string EmptyText { get; }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Without a server, the read date is lost when the game is closed, so no battle is marked as new.
        subview = new BattleHistorySelecterSubview(this, GameLogicComponent.UseNetwork() ? cache.LastReadDate : DateTime.MaxValue);
        subview.Create();
        ShowEmptyLabel();
        // Needed because the cache raises no event for new battles. The cache is notified first, so OnNewBattle finds the battle in Histories.
        GameLogicComponent.RegisterNotificationReceiver(typeof(AddBattleHistoryNotify), OnNewBattle);
        cache.RemoveObservers += OnRemoveItem;
        cache.UpdateLastReadTime(null);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GameLogicComponent.UnregisterNotificationReceiver(typeof(AddBattleHistoryNotify), OnNewBattle);
        cache.RemoveObservers -= OnRemoveItem;
        cache.UpdateLastReadTime(null);
    }

    private void OnNewBattle(object notice)
    {
        var battle = ((AddBattleHistoryNotify)notice).Summary!;
        // The notification may be for the other list, or for a defence under a shield, which isn't listed.
        if (!Histories.Contains(battle))
            return;
        subview!.AddOnTop(battle);
        ShowEmptyLabel();
    }

    private void OnRemoveItem(BattleHistorySummary battle)
    {
        subview!.RemoveById(battle.BattleHistoryId);
        ShowEmptyLabel();
    }

    private void ShowEmptyLabel() => UpdateProperty(Text(EMPTY_LABEL_NAME, EmptyText, Histories.Count == 0));
}

public class BattleHistorySelecterSubview(BattleHistoryUIView view, DateTime lastReadDate)
    : GUIRecordListSubview<BattleHistorySummary>(view, GUITemplatePaths.BATTLE_HISTORY_SCROLL)
{
    private const float UPDATE_SHARE_BUTTON_SPAN_SECOND = 10;

    protected override IEnumerable<BattleHistorySummary> GetRecords() => view.Histories;

    protected override long GetId(BattleHistorySummary record) => record.BattleHistoryId;

    protected override string GetRowTemplatePath(BattleHistorySummary record) => GUITemplatePaths.BATTLE_HISTORY_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, BattleHistorySummary record)
        => row.GetComponent<BattleHistoryItemComponent>()!.Initialize(view.BattleHistoryType, record, record.CreateDate > lastReadDate, OnUpdateShareButtons);

    protected override void OnCreate()
    {
        base.OnCreate();
        var timer = ContentObject!.GetOrAddComponent<VKUITimerComponent>();
        timer.Interval = UPDATE_SHARE_BUTTON_SPAN_SECOND;
        timer.IntervalEvent += _ => OnUpdateShareButtons();
        timer.Activate();
    }

    /// <summary>Updates all rows, because after sharing one battle the player can't share another one for a while.</summary>
    private void OnUpdateShareButtons()
    {
        foreach (var row in GetCreatedRows<BattleHistoryItemComponent>())
            row.OnUpdateShareButton();
    }
}
