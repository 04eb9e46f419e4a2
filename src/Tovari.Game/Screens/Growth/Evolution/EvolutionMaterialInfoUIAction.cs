using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows an evolution material and where the player can get it.</summary>
public class EvolutionMaterialInfoUIAction : GUISharedViewAction<EvolutionMaterialInfoUIView>
{
    private readonly EvolutionMaterial evolutionMaterial;

    public EvolutionMaterialInfoUIAction(EvolutionMaterial evolutionMaterial)
    {
        this.evolutionMaterial = evolutionMaterial;
        View.WindowTitle = evolutionMaterial.DisplayName;
        OnClick("OkButton", View.Close);
        var source = FindStage(Player, evolutionMaterial.Type);
        Properties.Add(Text("SourceLabel", GetSourceText(source)));
        OnClick("StageButton", () =>
        {
            if (source != null || !IsMaterialAvailableInFreeBattles && ReleaseCastleLevel == null)
            {
                ShowStage(source?.Stage.id);
                return;
            }
            View.Close();
            if (IsMaterialAvailableInFreeBattles)
                EvolutionMaterialSearchConfirmUIAction.Open(evolutionMaterial.Type.MaterialKind);
            else
                new SelectEvolutionMaterialTypeUIAction().Perform();
        });
    }

    /// <summary>
    /// Whether the player can get the material in free battles. With a server, ignores the castle level that the material requires.
    /// </summary>
    private bool IsMaterialAvailableInFreeBattles => Player.Field.Castle!.IsReleasedFreeBattle
        && (GameLogicComponent.UseNetwork() ? !evolutionMaterial.IsLimitedMaterial : FreeBattleRewards.IsReleased(evolutionMaterial.Type.MaterialKind, Player.Field.GetCastleLevel()));

    /// <summary>
    /// The zero-based castle level from which free battles will offer the material; null, for example, if the main story still offers it.
    /// </summary>
    private int? ReleaseCastleLevel => GameLogicComponent.UseNetwork() || !Player.Field.Castle!.IsReleasedFreeBattle || IsMaterialAvailableInFreeBattles
        || SinglePlayerData.Instance.Areas.Exists(area => area.Stages.Exists(stage => FindStarWithMaterial(Player, stage, evolutionMaterial.Type) >= 0))
        ? null
        : FreeBattleRewards.GetMaterialKinds().Results.Find(status => status.Kind == evolutionMaterial.Type.MaterialKind)?.ReleaseCastleLevel;

    /// <summary>Opens the window, also for a material that the player doesn't own.</summary>
    public static void Open(EvolutionMaterialType type, SceneObject? sender)
        => new EvolutionMaterialInfoUIAction(
            (EvolutionMaterial)Tovari.Player.Instance!.ItemBox.SafeGetItem(ItemBox.CategoryType.EvolutionMaterial, type.Id)).Perform(sender);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateInfo(evolutionMaterial);
    }

    /// <summary>Returns the first playable stage that still rewards the player with the material, and the stars required for it.</summary>
    private static (CampaignData.Stage Stage, int Stars)? FindStage(Player player, EvolutionMaterialType type)
    {
        var results = player.StageResults;
        var stages = results.GetShowAreaList(SinglePlayerData.Instance, true)
            .SelectMany(area => results.GetUnlockedStageListForSingleStage(player, area))
            .Concat(SideStoryData.Instance.Areas.SelectMany(area => results.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList)));
        foreach (var stage in stages)
        {
            if (FindStarWithMaterial(player, stage, type) is >= 0 and var index)
                return (stage, index + 1);
        }
        return null;
    }

    /// <summary>Returns the index, from 0, of the first missing star that is rewarded with the material; −1 for none.</summary>
    private static int FindStarWithMaterial(Player player, CampaignData.Stage stage, EvolutionMaterialType type)
    {
        var rewards = StoryMedalReward.GetList(stage.id);
        return Array.FindIndex(
            rewards, Math.Min(player.StageResults.GetResult(stage.id).stars, rewards.Length),
            reward => reward.RewardType == MedalRewardType.EvolutionMaterial && reward.Id == type.Id);
    }

    private string GetSourceText((CampaignData.Stage Stage, int Stars)? source) => source is var (stage, stars)
        ? $"「{stage.name}」で星{stars}つを取るともらえます。"
        : IsMaterialAvailableInFreeBattles ? "対戦で手に入ります。"
        : ReleaseCastleLevel is { } level ? $"城レベル{level + 1}から、対戦で手に入ります。"
        : "本伝を進めると手に入ります。";

    /// <summary>Opens the map with the stage, or the latest chapter of the main story if the id is null.</summary>
    private void ShowStage(int? stageId) => GameLogicComponent.GuaranteeCampaignDataAndExecute(() =>
    {
        // Closes the open windows, because some of them, such as the evolution dialog, use the player's base, which is unloaded for a battle.
        GUIStackableView.CloseAllWindows();
        if (stageId is not { } id)
            new SelectStageUIAction().Perform();
        else if (AllStoryData.GetCategory(id) == CampaignData.StageCategory.SingleStage)
            new SelectStageUIAction(id).Perform();
        else
            new SelectSideStoryStageUIAction(SideStoryData.Instance.GetAreaByStageId(id), Player.GotCardTypeIdList, null).Perform();
    });
}

public class EvolutionMaterialInfoUIView : GUIPopupView
{
    public EvolutionMaterialInfoUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.MATERIAL_DETAIL);
        TemplatePathList.Add(GUITemplatePaths.MATERIAL_DETAIL_BUTTONS);
    }

    public void UpdateInfo(EvolutionMaterial material)
    {
        UpdateProperties([Text("DescriptionLabel", material.Flavor)]);
        RootObject!.GetComponentInChildren<SquareCardComponent>()?.SetEvolutionMaterial(material.Type, material.Number);
    }
}
