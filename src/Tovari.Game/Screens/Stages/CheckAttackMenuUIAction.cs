using Tovari.Engine;

namespace Tovari;

/// <summary>The home screen's way to the fights. A small castle leads straight to the story: there is nothing else yet.</summary>
[UIAction(UIActionType.AttackMenuUIAction, OpenToPages = true)]
public class CheckAttackMenuUIAction : GUIController
{
    /// <summary>Something else than the story is open, or soon will be.</summary>
    public static bool IsPerformAttackMenuUI(Player player) => AllStoryData.Wrapper.HasReleasedList(player)
        || player.Field.GetCastleLevel() >= Castle.GetReleaseLeagueLevel(player.Field.MapElementMasterType) - 1;

    public static void TryPerform(Player player, AttackMenuUIView.Tab menuTab, SceneObject? sender)
    {
        if (!IsPerformAttackMenuUI(player))
            return;
        TournamentSummaryDataCache.Instance.ClearData();
        new AttackMenuUIAction(menuTab).Perform(sender);
    }

    internal static void OpenMainStory(SceneObject? sender)
    {
        GameEnvironment.GetGameLogicComponent()!.GuaranteeCampaignDataAndExecute(() =>
        {
            using (Loader.StartLoad())
                new SelectStageUIAction().Perform(sender);
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        TournamentSummaryDataCache.Instance.ClearData();
        if (IsPerformAttackMenuUI(Player.Instance!))
            new AttackMenuUIAction(AttackMenuUIView.Tab.Normal).Perform(sender);
        else
            OpenMainStory(sender);
    }
}
