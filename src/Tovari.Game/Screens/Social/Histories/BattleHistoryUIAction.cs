using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The battles that the player fought. Nobody attacks him without a server, so that there is no other side to list.</summary>
[UIAction(UIActionType.MessageMenuUIAction)]
public class AttackHistoryUIAction : GUISharedViewAction<BattleHistoryUIView>
{
    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class BattleHistoryUIView : GUIStackableView
{
    private const string EMPTY_LABEL_NAME = "EmptyLabel";

    public BattleHistoryUIView()
    {
        WindowTitle = UIUtils.GetUIString("HISTORIES")!;
        TemplatePathList.Add(GUITemplatePaths.BATTLE_HISTORY_MENU);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var histories = GameLogicComponent!.AttackHistories;
        UpdateProperty(new GUIViewInfo { Name = EMPTY_LABEL_NAME, Visible = histories.Count == 0 });
        new BattleHistorySelecterSubview(this, histories).Create();
    }
}

/// <summary>One row for each battle, the newest first.</summary>
public class BattleHistorySelecterSubview(GUIWindowedView view, List<BattleHistorySummary> histories)
    : GUICameraScrollListSubview(view, ScrollType.VERTICAL, false, GUITemplatePaths.BATTLE_HISTORY_SCROLL)
{
    protected override void GenerateElements() => StartRoutine(Generate());

    private IEnumerator Generate()
    {
        yield return null;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.BATTLE_HISTORY_SCROLL_ITEM);
        for (var i = 0; i < histories.Count; i++)
        {
            var item = CreateScrollElement(i, "Element", template);
            item.GetComponent<BattleHistoryItemComponent>()!.Initialize(histories[i]);
            AddChild(item, false);
        }
        ResetPosition();
        SortPosition();
        CheckVisible();
    }
}
