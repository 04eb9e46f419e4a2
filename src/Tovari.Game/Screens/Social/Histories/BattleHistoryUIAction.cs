using Tovari.Engine;

namespace Tovari;

public class AttackHistoryUIAction : GUISharedViewAction<AttackHistoryUIView>;

public class DefenceHistoryUIAction : GUISharedViewAction<DefenceHistoryUIView>;

/// <summary>Without a server the battles of this machine.</summary>
public class AttackHistoryUIView() : BattleHistoryUIView(BattleHistoryType.ATTACK, AttackHistoryCache.Instance)
{
    public override List<BattleHistorySummary> Histories => GameLogicComponent.UseNetwork() ? base.Histories : GameLogicComponent.AttackHistories;

    protected override string EmptyText => "まだ戦の記録がありません。";
}

/// <summary>A shielded town hasn't felt the attack.</summary>
public class DefenceHistoryUIView() : BattleHistoryUIView(BattleHistoryType.DEFENCE, DefenceHistoryCache.Instance)
{
    public override List<BattleHistorySummary> Histories => base.Histories.FindAll(static battle => !battle.EnabledShield);

    protected override string EmptyText => OnlineOnly.GetEmptyText("まだ攻め込まれたことはありません。");
}

/// <summary>The battles of one side, the newest first. Who has looked at them has read them.</summary>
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
        // Without a server nothing remembers what was seen.
        subview = new BattleHistorySelecterSubview(this, GameLogicComponent.UseNetwork() ? cache.LastReadDate : DateTime.MaxValue);
        subview.Create();
        ShowEmptyLabel();
        // The cache, which hears of them first, tells only of those that go.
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

    protected override string GetRowTemplate(BattleHistorySummary record) => GUITemplatePaths.BATTLE_HISTORY_SCROLL_ITEM;

    protected override void ShowRow(SceneObject row, BattleHistorySummary record)
        => row.GetComponent<BattleHistoryItemComponent>()!.Initialize(view.BattleHistoryType, record, record.CreateDate > lastReadDate, OnUpdateShareButtons);

    protected override void OnCreate()
    {
        base.OnCreate();
        var timer = ContentObject!.GetOrAddComponent<VKUITimerComponent>();
        timer.Interval = UPDATE_SHARE_BUTTON_SPAN_SECOND;
        timer.IntervalEvent += _ => OnUpdateShareButtons();
        timer.Activate();
    }

    /// <summary>Sharing one battle closes the way for all others, for a while.</summary>
    private void OnUpdateShareButtons()
    {
        foreach (var row in GetRows<BattleHistoryItemComponent>())
            row.OnUpdateShareButton();
    }
}
