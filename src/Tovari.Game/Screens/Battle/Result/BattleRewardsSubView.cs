using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the rewards of a battle for each number of stars, and marks those already received.</summary>
public class BattleRewardsSubView(GUIViewNGUI view, SceneObject contentObject, UISortedGrid[] grids) : GUISubview(view, contentObject)
{
    /// <summary>Distance from the centre of the last row to the lower edge of the background.</summary>
    private const float BottomMargin = 70;

    private BattleMedalRewardSet[][] rewards = [];

    public void Create(BattleMedalRewardSet[][]? rewards)
    {
        this.rewards = rewards ?? [];
        GenerateElements();
        FitBackground();
        ContentObject!.SetActive(rewards != null);
    }

    public void Hide() => ContentObject!.SetActive(false);

    protected override void GenerateElements()
    {
        for (var row = 0; row < Math.Min(rewards.Length, grids.Length); row++)
        {
            foreach (var (reward, isGot) in rewards[row].Where(static set => set.Reward != null))
            {
                var item = View.AddChild(grids[row].SceneObject, Resources2.LoadPrefab(
                    reward is Card ? GUITemplatePaths.BATTLE_REWARD_ITEM_CARD : GUITemplatePaths.BATTLE_REWARD_ITEM_ELSE, allowNull: false)!);
                item.GetComponent<BattleRewardItemComponent>()!.Initialize(reward, GetNeededStars(row), isGot);
            }
            grids[row].Reposition();
        }
    }

    /// <summary>Adjusts the height of the background, because not every opponent has a reward for each number of stars.</summary>
    private void FitBackground()
    {
        var last = Array.FindLastIndex(rewards, static row => Array.Exists(row, static set => set.Reward != null));
        if (last >= 0 && ContentObject!.FindInChildren("RewardsPaper", includeInactive: true)?.GetComponent<SpriteWidget>() is { } paper)
            paper.Height = paper.Transform.LocalPosition.Y - grids[Math.Min(last, grids.Length - 1)].Transform.LocalPosition.Y + BottomMargin;
    }

    private int GetNeededStars(int row)
    {
        // With a boost, all rewards of a free battle but the first need one star less. A boost counts if it was active when the opponent was found.
        var session = View.GameLogicComponent;
        return FreeBattleRewards.GetNeededStars(
            row, session.BattleMode == BattleMode.Multi && View.Player.IsBoostBattleEvolutionMaterial(session.BattleSearchedTime));
    }
}

public class BattleRewardItemComponent : SquareCardComponent
{
    [TemplateField] private SpriteWidget medalSprite;
    [TemplateField] private SpriteWidget gotMaskSprite;

    public void Initialize(IBattleRewardElement elem, int medalCount, bool isGot)
    {
        SetBattleReward(elem);
        if (elem is Card && Label is { } caption)
            caption.Text = UIUtils.ToCount(elem.Number);
        if (medalCount is < 1 or > 3)
            throw new ArgumentException($"Unexpected medal count [{medalCount}] !!");
        medalSprite.SpriteName = "battle_reward" + medalCount;
        gotMaskSprite.SceneObject.SetActive(isGot);
    }
}
