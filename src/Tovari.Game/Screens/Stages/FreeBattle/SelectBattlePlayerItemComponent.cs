using Tovari.Engine;

namespace Tovari;

/// <summary>Shows an opponent, the materials that the player can win, and the number of stars that they require.</summary>
public class SelectBattlePlayerItemComponent : Component
{
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label levelLabel;
    [TemplateField] private Label goldLabel;
    [TemplateField] private SquareCardComponent cardComponent;

    /// <summary>The materials, one square per medal, in the same order as <see cref="medalPictures"/>.</summary>
    [TemplateField] private SquareCardComponent[] materialComponents = [];
    [TemplateField] private SpriteWidget[] medalPictures = [];

    public void SetProperty(BattleTargetInfo info, EvolutionMaterialKind selectKind)
    {
        nameLabel.Text = info.Name;
        levelLabel.Text = "レベル" + (info.CastleLevel + 1);
        goldLabel.Text = UIUtils.ToAmount(info.Gold);
        cardComponent.SetCard(info.LeaderCard, "");
        var isBoosted = GameEnvironment.GetCurrentPlayer()!.IsBoostBattleEvolutionMaterial(TimeService.UtcNow);
        var medals = info.MedalRewards ?? [];
        for (var i = 0; i < Math.Min(materialComponents.Length, medals.Length); i++)
        {
            if (medals[i].Rewards.Length == 0)
            {
                LogService.LogWarning($"メダル{i + 1}の報酬が何もない・・・");
                materialComponents[i].SetVoid("");
                continue;
            }
            ShowMaterial(i, medals[i], selectKind);
            medalPictures[i].SpriteName = "battle_reward" + FreeBattleRewards.GetNeededStars(i, isBoosted);
        }
    }

    private void ShowMaterial(int medalIndex, BattleMedalReward reward, EvolutionMaterialKind kind)
    {
        // The medal's rarest material of this kind: rarer ones have higher ids.
        var best = reward.Rewards.Where(material => Master<EvolutionMaterialType>.Get(material.TypeId).MaterialKind == kind)
            .OrderByDescending(static material => material.TypeId).Take(1).ToList();
        if (best is [var found])
        {
            materialComponents[medalIndex].SetEvolutionMaterial(Master<EvolutionMaterialType>.Get(found.TypeId), found.Value);
            return;
        }
        LogService.LogWarning($"メダル{medalIndex + 1}の報酬に指定した種別の素材が含まれていない");
        materialComponents[medalIndex].SetVoid("");
    }
}
