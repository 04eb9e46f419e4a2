/*
 * Shows the result of a raid map. Initialize fills the score labels, picks a card of the selected
 * team as the picture, and creates the icons for rewards and special cards.
 * MonitorGetRewardCoroutine then plays the reward icons in the order in which SetPrizes stored
 * them, so it must start after Initialize. Skip can be called before or during the playback; it
 * reaches the coroutine through isSkip and currentReward.
 */
using System.Collections;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the score of a map with its bonuses, and reveals the rewards one by one.</summary>
public class RaidBossEventMapResultUIViewComponent : Component
{
    /// <summary>The number of icons that fit in a grid.</summary>
    private const int childCount = 8;

    /// <summary>
    /// Filled by SetPrizes; its order is the order in which the rewards are revealed.
    /// </summary>
    private readonly List<SquareRewardUIViewComponent> squareRewardUIViewComponents = [];
    /// <summary>
    /// Kept so that OnDestroy can release it. Null if no card was picked or no texture data was
    /// found.
    /// </summary>
    private UnitTextureData? cardTextureData;
    /// <summary>
    /// The reward being revealed; null before the first and after the last, when Skip has no
    /// animation to cut short.
    /// </summary>
    private SquareRewardUIViewComponent? currentReward;
    /// <summary>
    /// Never reset, so one call of Skip covers the rewards still to come.
    /// </summary>
    private bool isSkip;

    [TemplateField] private Label baseScoreLabel;
    [TemplateField] private Label specialCardBonusLabel;
    [TemplateField] private Label damageBonusLabel;
    [TemplateField] private Label createBonusLabel;
    [TemplateField] private Label friendBonusLabel;
    [TemplateField] private Label totalScoreLabel;

    /// <summary>The prompt to continue, shown after the last reward.</summary>
    [TemplateField] private Label constantLabel;
    [TemplateField] private SceneObject createBonusParent;
    [TemplateField] private SceneObject friendBonusParent;
    [TemplateField] private Grid prizeGrid;
    [TemplateField] private Grid specialCardGrid;
    [TemplateField] private TextureWidget cardTexture;
    [TemplateField] private TextureWidget cardShadowTexture;

    public void Initialize(RaidBossMapResult result)
    {
        baseScoreLabel.Text = UIUtils.ToAmount(result.BaseScore) + "pt";
        specialCardBonusLabel.Text = $"×{result.SpecialPercent}%";
        damageBonusLabel.Text = $"×{result.DamageBonus}%";
        ShowBonus(createBonusParent, createBonusLabel, result.CreateBonus);
        ShowBonus(friendBonusParent, friendBonusLabel, result.FriendBonus);
        // The font draws the letter s as a star.
        totalScoreLabel.Text = $"s{UIUtils.ToAmount(result.TotalScore)}pt";
        constantLabel.SceneObject.SetActive(false);
        // Without a card, the pictures keep what the template contains.
        if (RaidBossEventUtils.RandomElementAt(Player.Instance!.SelectedTeam.CardList) is { } card)
        {
            cardTextureData = UnitTextureManager.Instance.GetUnitTextureData(card.Type);
            // The picture and its shadow share the same texture data, which is why one Destroy is
            // enough.
            cardTextureData?.SetUITextures(cardTexture);
            cardTextureData?.SetUITextures(cardShadowTexture);
        }
        SetPrizes(result);
        SetSpecialCards(result);
    }

    /// <summary>Reveals the rewards one by one, and then shows the prompt to continue.</summary>
    public IEnumerator MonitorGetRewardCoroutine()
    {
        foreach (var reward in squareRewardUIViewComponents)
        {
            currentReward = reward;
            reward.StartAnimation();
            // Rewards that start after Skip was called are started normally and then skipped at
            // once, so that they still reach their final state.
            if (isSkip)
                reward.Skip();
            // Checks once per frame. A skipped reward must also report that it is finished before
            // the next one starts.
            while (!reward.IsFinised)
                yield return null;
        }
        currentReward = null;
        constantLabel.SceneObject.SetActive(true);
    }

    public void Skip()
    {
        // The flag covers the coming rewards, and the call below the one that is running now.
        isSkip = true;
        currentReward?.Skip();
    }

    protected override void OnDestroy() => cardTextureData?.Destroy();

    /// <param name="percent">0 if the player doesn't get this bonus.</param>
    private static void ShowBonus(SceneObject parent, Label label, int percent)
    {
        // A percent of 20 shows "×20%", while 0 hides the whole row and empties its label.
        parent.SetActive(percent >= 1);
        label.Text = percent >= 1 ? $"×{percent}%" : "";
    }

    private void SetPrizes(RaidBossMapResult data)
    {
        UIUtils.Clear(prizeGrid);
        // The limit applies to all sets together, not to each: of two sets with 5 contents each,
        // all 5 of the first and 3 of the second get an icon. Null drop items give an empty grid.
        foreach (var content in (data.DropItems ?? []).SelectMany(static set => set.Contents).Take(childCount))
        {
            var amount = content.Amount.InitializeAmount;
            var element = content.Data.CreateBoxElem(amount);
            var reward = UIUtils.AddTemplate(prizeGrid, GUITemplatePaths.RAIDBOSS_EVENT_BATTLE_RESULT_GET_CARD).GetComponent<SquareRewardUIViewComponent>()!;
            // The prefab depends on the kind of reward, so it is loaded separately and placed
            // inside the common frame.
            var square = Resources2.LoadAndInstantiatePrefab(UIUtils.GetTemplatePath(element, isBattleResult: true)).SetParent(reward.CardIconObject!);
            // The loaded prefab has layers of its own. It takes over the frame's layer with all
            // its children, so that the camera that draws the frame draws it too.
            square.SetLayerRecursively(reward.SceneObject.Layer);
            var card = square.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!;
            card.SetCardBoxElement(element, null, UIUtils.ToCount(amount), isCheckProtected: false, isNew: false, "");
            reward.Initialize(element, card);
            squareRewardUIViewComponents.Add(reward);
        }
        // Arranges the icons once, after all of them have been added.
        prizeGrid.Reposition();
    }

    private void SetSpecialCards(RaidBossMapResult data)
    {
        UIUtils.Clear(specialCardGrid);
        // Each entry maps a card type's id to its limit break count and bonus: a percent of 30 is
        // shown as "+30%". Entries beyond childCount are left out, and null gives an empty grid.
        foreach (var (cardTypeId, (limitBreakCount, percent)) in (data.SpecialCardInfo ?? []).Take(childCount))
        {
            UIUtils.AddCardType(specialCardGrid, GUITemplatePaths.SCORE_EVENT_BATTLE_CONFIRM_SCROLL_ITEM_SPECIAL_CARD, Master<CardType>.Get(cardTypeId), $"+{percent}%", Color.White)
                .SetLimitBreakCount(limitBreakCount);
        }
        specialCardGrid.Reposition();
    }
}
