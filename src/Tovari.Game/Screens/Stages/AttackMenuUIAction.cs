using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses whom to fight: a stage of the story's first chapter.</summary>
[UIAction(UIActionType.AttackMenuUIAction)]
public partial class AttackMenuUIAction : GUISharedViewAction<AttackMenuUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        var results = Tovari.Player.Instance!.StageResults;
        var stages = Master<CampaignChapter>.GetList()[0].Campaigns;
        for (var i = 0; i < stages.Count; i++)
        {
            var stage = stages[i];
            var stars = results.GetResult(stage.Id).stars;
            Properties.Add(new GUIControllerInfo
            {
                Name = "Stage" + i,
                Text = stage.Title,
                Enabled = i == 0 || results.IsStageCleared(stages[i - 1].Id),
                ClickEvent = _ => Fight(stage.Id),
            });
            Properties.Add(new GUIViewInfo { Name = "Stars" + i, Text = new string('★', stars).PadRight(BattleResult.MAX_STARS, '☆') });
        }
        View.Create();
    }

    private void Fight(int stageId)
    {
        GameLogicComponent!.TargetUser = GameLogicComponent.ReturnSingleStageId = stageId;
        GameLogicComponent.SetupBattle(BattleMode.Single, isRevenge: false);
    }
}

public partial class AttackMenuUIView : GUIGridMenuView
{
    public AttackMenuUIView()
    {
        WindowTitle = "戦う";
        TemplatePathList.Add(GUITemplatePaths.ATTACK_MENU_SELECT_NORMAL);
    }
}
