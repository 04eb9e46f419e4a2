using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the menu of battles, or the main story if the menu isn't available yet.</summary>
[UIAction(UIActionType.AttackMenuUIAction, AllowedInNewsPages = true)]
public class CheckAttackMenuUIAction : GUIController
{
    /// <summary>
    /// Returns whether the menu is available: always while it lists a raid, otherwise from the castle level before the one that unlocks tournaments.
    /// </summary>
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
