using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Tells of a material for evolutions, and leads to where it can be had.</summary>
public class EvolutionMaterialInfoUIAction : GUISharedViewAction<EvolutionMaterialInfoUIView>
{
    private readonly EvolutionMaterial evolutionMaterial;

    public EvolutionMaterialInfoUIAction(EvolutionMaterial evolutionMaterial)
    {
        this.evolutionMaterial = evolutionMaterial;
        View.WindowTitle = evolutionMaterial.DisplayName;
        OnClick("OkButton", View.Close);
        var stage = FindStage(Player!, evolutionMaterial.Type);
        Properties.Add(new GUIViewInfo
        {
            Name = "SourceLabel", Text = stage is { name: var name } ? $"「{name}」で勝つともらえます。" : "物語を進めると手に入ります。",
        });
        OnClick("StageButton", () => ShowStage(stage));
    }

    /// <summary>Also for a material of which the player has none.</summary>
    public static void Open(EvolutionMaterialType type, SceneObject? sender)
        => new EvolutionMaterialInfoUIAction(
            (EvolutionMaterial)Tovari.Player.Instance!.ItemBox.SafeGetItem(ItemBox.CategoryType.EvolutionMaterial, type.Id)).Perform(sender);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateInfo(evolutionMaterial);
    }

    /// <summary>The first stage that the player can play and that still has the material for him.</summary>
    private static CampaignData.Stage? FindStage(Player player, EvolutionMaterialType type)
    {
        var results = player.StageResults;
        return results.GetShowAreaList(SinglePlayerData.Instance, true)
            .SelectMany(area => results.GetUnlockedStageListForSingleStage(player, area))
            .Concat(SideStoryData.Instance.Areas.SelectMany(area => results.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList)))
            .Where(stage => StoryMedalReward.GetList(stage.id).Skip(results.GetResult(stage.id).stars)
                .Any(reward => reward.RewardType == MedalRewardType.EvolutionMaterial && reward.Id == type.Id))
            .Cast<CampaignData.Stage?>().FirstOrDefault();
    }

    private void OnClick(string name, Action action) => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = _ => action() });

    /// <summary>On the map, where the player sees his team and what else there is to win.</summary>
    private void ShowStage(CampaignData.Stage? stage) => GameLogicComponent!.GuaranteeCampaignDataAndExecute(() =>
    {
        // A battle takes the home base away, and with it what the windows below speak of.
        GUIStackableView.CloseAllWindows();
        if (stage is not { id: var id })
            new SelectStageUIAction().Perform();
        else if (AllStoryData.GetCategory(id) == CampaignData.StageCategory.SingleStage)
            new SelectStageUIAction(id).Perform();
        else
            new SelectSideStoryStageUIAction(SideStoryData.Instance.GetAreaByStageId(id), Player!.GotCardTypeIdList, null).Perform();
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
        UpdateProperties([new GUIViewInfo { Name = "DescriptionLabel", Text = material.Flavor }]);
        RootObject!.GetComponentInChildren<SquareCardComponent>()?.SetEvolutionMaterial(material.Type, material.Number);
    }
}
