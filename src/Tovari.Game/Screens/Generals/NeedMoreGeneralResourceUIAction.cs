namespace Tovari;

/// <summary>Shows how many books of strategy the player needs, with a button for a screen where he can earn them.</summary>
public class NeedMoreGeneralResourceUIAction : GUISharedViewAction<NeedMoreGeneralResourceUIView>
{
    public NeedMoreGeneralResourceUIAction(int needResourceAmount)
    {
        Properties.Add(Text("Description", UIStrings.Get("GENERAL_NEED_MORE_TRAINING_POINT_DESCRIPTION")));
        Properties.Add(Text("RequiredValueLabel", UIUtils.ToAmount(needResourceAmount)));
        Properties.Add(Text("HaveValueLabel", UIUtils.ToAmount(Player.Resources.GeneralResource.Amount)));
        OnClick("OkButton", OpenResourceSource);
    }

    /// <summary>Opens the tournament if there is a server, otherwise the quests, if possible at one that rewards books of strategy.</summary>
    private void OpenResourceSource()
    {
        View.Close();
        if (GameLogicComponent.UseNetwork())
        {
            TournamentMainUIAction.CreateAndPerform();
            return;
        }
        var quests = Player.QuestData;
        quests.RefreshQuests(false);
        var source = quests.Quests
            .Where(static quest => !quest.GotReward && quest.Reward is ResourceRewardDefinition { ResourceType: ResourceType.GeneralResource } && QuestListSubview.IsVisibleQuest(quest))
            .OrderByDescending(quest => quest.IsCompleted(quests)).ThenBy(static quest => quest.Priority).FirstOrDefault();
        if (source == null)
            new QuestUIAction().Perform();
        else
            new QuestListUIAction(QuestListSubview.GetCategory(source), source.Id).Perform();
    }
}

public class NeedMoreGeneralResourceUIView : GUIPopupView
{
    public NeedMoreGeneralResourceUIView()
    {
        WindowTitle = UIStrings.Get("GENERAL_NEED_MORE_TRAINING_POINT");
        TemplatePathList.Add(GUITemplatePaths.GENERAL_NEED_MORE_TRAINING_POINT);
    }
}
