/*
 * Prepares the whole result screen in Initialize, then lets the animator drive the phases.
 * Initialize must run first, because BattlePlayer and Result read the view it stores. It sets the
 * texts, gauges, reward slots and team slots to their starting state, and SetProperties sets the
 * animator's "Start" flag. From then on BattleResultStateMachine calls the phase methods, which
 * run the prepared counters and slots and set "Transition" when these have finished. Clicks on the
 * full-screen button arrive in ClickEvent, and OnStateMachineExit closes the view.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Fills the result screen and plays its phases: stars, experience, loot and rewards. The animator controls them, and a click skips ahead.
/// </summary>
public partial class BattleResultComponent : Component, IBattleResultUIViewEventHandler
{
    /// <summary>
    /// Shared by the percentage, time and score counters, so they end together.
    /// </summary>
    private const float CountUpSeconds = 0.5f;
    /// <summary>
    /// Sets how long the loot phase lasts: WaitForResourceCounters waits for the gauges to finish,
    /// then for one more second.
    /// </summary>
    private const float resourceGaugeAnimationDuration = 1;

    [TemplateField] private Animator animator;
    [TemplateField] private VKUIBaseButtonComponent? fullScreenButton;
    [TemplateField] private TextureWidget cardTexture;
    [TemplateField] private TextureWidget? cardShadowTexture;

    /// <summary>The expression of the portrait: glad after a victory, worried after a defeat.</summary>
    [TemplateField] private MoodComponent leaderMood;
    [TemplateField] private Label? adviceLabel;
    [TemplateField] private VKUIBaseButtonComponent againButton;
    [TemplateField] private VKUIBaseButtonComponent replayButton;
    [TemplateField] private ResourceGaugeUIViewComponent? gold;
    [TemplateField] private ResourceGaugeUIViewComponent? wheat;
    [TemplateField] private ResourceGaugeUIViewComponent? milk;
    [TemplateField] private SpriteWidget trophyIcon;
    [TemplateField] private TrophyLabelUIViewComponent trophy;
    [TemplateField] private SpriteWidget? rankIcon;
    [TemplateField] private SpriteWidget? rankNumSprite;
    [TemplateField] private SceneObject? normalInfoRoot;
    [TemplateField] private Label percentLabel;
    [TemplateField] private Label clearTimeLabel;
    [TemplateField] private SceneObject? eventInfoRoot;
    [TemplateField] private Label damageScoreLabel;
    [TemplateField] private SpriteWidget? eventGradeIconSprite;
    [TemplateField] private Label eventPointLabel;
    [TemplateField] private Label? eventEndLabel;
    [TemplateField] private SceneObject? winEffectObjectParent;
    [TemplateField] private SceneObject? loseEffectObjectParent;
    [TemplateField] private SceneObject[] starObjects = [];
    [TemplateField] private NewCardStateUIViewComponent? newCardGetEffect;
    [TemplateField] private Label headline;
    [TemplateField] private SpriteWidget resultDecoSpriteL;
    [TemplateField] private SpriteWidget resultDecoSpriteR;
    [TemplateField] public Label? continueLabel;
    [TemplateField] private Label? backLabel;
    [TemplateField] private Label? expUpLabel;
    [TemplateField] private Label? treatureUpLabel;
    [TemplateField] private TeamGridItemUIViewComponent[] teamGridItemUIViewComponents = [];
    [TemplateField] private SquareRewardUIViewComponent[] squareRewardUIViewComponents = [];

    private BattleResultUIView? view;
    private UnitTextureData? cardTextureData;
    /// <summary>
    /// Kept after Initialize because PlayWinVoice needs it to choose the voice.
    /// </summary>
    private CardType? mainCardType;

    private BattlePlayer BattlePlayer => view!.BattlePlayer;

    private BattleResult Result => view!.BattleResult;

    /// <summary>
    /// Being fought on an event field switches the layout, starts the score counter, and rules out
    /// the stage advice and the retry and replay buttons.
    /// </summary>
    private bool IsScoreEventBattle => BattlePlayer.Field.EventId != null;

    public void Initialize(BattleResultUIView view)
    {
        this.view = view;
        SetActive(eventInfoRoot, IsScoreEventBattle);
        SetActive(normalInfoRoot, !IsScoreEventBattle);
        mainCardType = BattlePlayer.GetBattleMainCard().Type;
        cardTextureData = UnitTextureManager.Instance.GetUnitTextureData(mainCardType);
        leaderMood.Mood = Result.Won ? "glad" : "worry";
        cardTextureData.SetUITextures(cardTexture);
        if (cardShadowTexture.Exists())
            cardTextureData.SetUITextures(cardShadowTexture);
        // Clears the labels and hides the hints before the calls below fill in the details of this
        // battle.
        SetProperties(Result.CurrentStars);
        fullScreenButton!.SceneObject.SetActive(true);
        fullScreenButton.ClickEvent += ClickEvent;
        InitializeResourceCounters();
        SetActive(newCardGetEffect?.SceneObject, false);
        GenerateRewardItems();
        ShowRank();
        ShowBoosts();
        // Must come before ShowTeam, which reads the advice text to decide how much room the cards
        // have.
        ShowAdvice();
        ShowTeam();
    }

    /// <summary>Starts the animation for a victory or a defeat, shows the stars won, and resets the other values.</summary>
    public void SetProperties(int currentStars)
    {
        // Victory is derived from the stars here, so one star is enough and zero means defeat.
        var isWon = currentStars > 0;
        animator.SetBool("Win", isWon);
        animator.SetBool("Start", true);
        SetActive(winEffectObjectParent, isWon);
        SetActive(loseEffectObjectParent, !isWon);
        // With 2 stars, indexes 0 and 1 are shown and index 2 is hidden. PlayStar later checks
        // these active flags to decide whether a star makes a sound.
        for (var i = 0; i < starObjects.Length; i++)
            starObjects[i].SetActive(currentStars > i);
        headline.Text = isWon ? "勝利！" : "敗北…";
        resultDecoSpriteL.SpriteName = resultDecoSpriteR.SpriteName = isWon ? "result_dec" : "result_dec_lose";
        (percentLabel.Text, clearTimeLabel.Text) = ("0%", "-");
        (damageScoreLabel.Text, eventPointLabel.Text) = ("", "");
        // Each of these appears later: ShowGrade shows the event notice or the grade icon,
        // EndExperienceGauge the continue label, and StartGetReward2 the back label.
        foreach (var widget in (ReadOnlySpan<Widget?>)[eventEndLabel, eventGradeIconSprite, continueLabel, backLabel])
            SetActive(widget?.SceneObject, false);
    }

    protected override void OnDestroy()
    {
        // The texture data is null if the screen is destroyed before Initialize has run.
        cardTextureData?.Destroy();
        if (fullScreenButton.Exists())
            fullScreenButton.ClickEvent -= ClickEvent;
    }

    /// <summary>
    /// Tolerates objects that the template lacks, so layouts may omit optional widgets.
    /// </summary>
    private static void SetActive(SceneObject? sceneObject, bool isActive)
    {
        if (sceneObject.Exists())
            sceneObject.SetActive(isActive);
    }

    /// <summary>
    /// Shows advice about the battle, if there is any. After a lost stage, also shows the buttons to retry it and to watch the replay, if these are
    /// available.
    /// </summary>
    private void ShowAdvice()
    {
        var (isLost, isStage) = (!Result.Won, BattlePlayer.BattleMode == BattleMode.Single && !IsScoreEventBattle);
        // Stages give advice after a victory too, but multiplayer battles only after a defeat.
        var showsAdvice = isStage || (isLost && BattlePlayer.BattleMode == BattleMode.Multi);
        // An empty text means no advice, which ShowTeam relies on.
        adviceLabel!.Text = showsAdvice ? BattleAdvice.Get(BattlePlayer) ?? "" : "";
        againButton.SceneObject.SetActive(isLost && isStage && view!.CanTryAgain);
        againButton.ClickEvent += _ => view!.TryAgain();
        // Only without a server: online, replays of lost stages aren't stored.
        replayButton.SceneObject.SetActive(isLost && isStage && !view!.GameLogicComponent.UseNetwork());
        replayButton.ClickEvent += _ => view!.ShowReplay();
    }

    /// <summary>Shows the team's cards as large as the page's width allows. Their maximum size is smaller if there is advice below them.</summary>
    private void ShowTeam()
    {
        const float SlotWidth = 98, PageWidth = 680;
        var (team, hasAdvice) = (BattlePlayer.Team, adviceLabel!.Text is { Length: > 0 });
        for (var i = 0; i < teamGridItemUIViewComponents.Length; i++)
        {
            // Slots without a card are initialized too and hidden afterwards. They stay in the
            // array, and WaitForExperience waits until isFinished is set on every slot.
            teamGridItemUIViewComponents[i].Initialize(team, i, Result);
            if (i >= team.CardList.Count)
                teamGridItemUIViewComponents[i].SceneObject.SetActive(false);
        }
        // Five cards allow 680 / (98 * 5) = 1.39, so the size is 1.3 with advice and 1.39 without.
        // Three cards would allow 2.31, so the cap applies. An empty team counts as one card.
        var size = Math.Min(hasAdvice ? 1.3f : 1.8f, PageWidth / (SlotWidth * Math.Max(1, team.CardList.Count)));
        var row = teamGridItemUIViewComponents[0].Transform.Parent!;
        (row.LocalScale, row.LocalPosition) = (new(size, size, 1), new(0, hasAdvice ? 4 : -42, 0));
    }

    private void InitializeResourceCounters()
    {
        var (resources, status) = (view!.Player.Resources, BattlePlayer.BattleStatus);
        foreach (var (type, gauge) in (ReadOnlySpan<(ResourceType, ResourceGaugeUIViewComponent?)>)[(ResourceType.Gold, gold), (ResourceType.Wheat, wheat), (ResourceType.Milk, milk)])
        {
            gauge!.Initialize(resources.GetResourceByType(type)!.MaxAmount, status.GetResourceAmountBeforeBattle(type), status.GetResourceAmountByType(type),
                view.GetWinBonus(type), resourceGaugeAnimationDuration);
        }
        var mode = BattlePlayer.BattleMode;
        trophyIcon.SpriteName = UIUtils.ToIconSpriteName(mode);
        // Other modes hide the trophy counter and don't initialize it here, but the loot phase
        // still starts it and checks its IsFinised.
        SetActive(trophy.SceneObject, view.IsOnlineFreeBattle || mode == BattleMode.League);
        if (mode == BattleMode.League)
        {
            // The league points come from cached data. If any link is missing, counting starts
            // from 0.
            var before = LeagueDataGetter.Instance.LeagueCurrentDataCache?.Matching?.Users.GetValueOrDefault(view.Player.Id)?.Point ?? 0;
            // League points have no storage limit, hence the largest int as maximum.
            trophy.Initialize(int.MaxValue, before, Result.DiffPoint, resourceGaugeAnimationDuration);
        }
        else if (view.IsOnlineFreeBattle)
        {
            trophy.Initialize(resources.GetResourceByType(ResourceType.Trophy)!.MaxAmount, status.GetResourceAmountBeforeBattle(ResourceType.Trophy),
                status.GetResourceAmountByType(ResourceType.Trophy), resourceGaugeAnimationDuration);
        }
    }

    private void GenerateRewardItems()
    {
        var rewards = view!.GetRewardList();
        for (var i = 0; i < squareRewardUIViewComponents.Length; i++)
        {
            var slot = squareRewardUIViewComponents[i];
            // Spare slots are emptied instead of skipped, because RevealRewards walks through the
            // whole array. Rewards beyond the last slot aren't shown.
            if (i >= rewards.Count)
            {
                slot.Initialize(null, null, false, false);
                continue;
            }
            var (reward, isBonus) = rewards[i];
            // The first match wins, so a reward for two stars reads "星2" even if it is also marked
            // as a clear time reward.
            slot.Reason = rewards[i] switch
            {
                { Stars: > 0 and var stars } => "星" + stars,
                { IsClearTimeReward: true } => "時間",
                _ => "",
            };
            var icon = view.AddChild(slot.CardIconObject, Resources2.LoadPrefab(UIUtils.GetTemplatePath(reward, isBattleResult: true), allowNull: false)!);
            // Compares with the card types owned before the battle, so two copies of the same new
            // type both count as new.
            var isNew = reward is Card card && !BattlePlayer.BattleStatus.GotCardTypeIdListBeforeBattle.Contains(card.Type.Id);
            slot.Initialize(reward, icon.GetComponent<SquareCardComponent>(), isNew, isBonus);
        }
    }

    /// <summary>Shows the player's rank if it brought a bonus.</summary>
    private void ShowRank()
    {
        var isShown = view!.IsShowWinBonus();
        SetActive(rankIcon?.SceneObject, isShown);
        SetActive(rankNumSprite?.SceneObject, isShown);
        if (!isShown)
            return;
        // The rank is calculated from the trophies that the view's player holds now.
        var rank = Rank.CalculateGetRank(view.Player.Trophy);
        (rankIcon!.SpriteName, rankNumSprite!.SpriteName) = (UIUtils.GetSmallRankSpriteName(rank), UIUtils.GetRankSpriteNum(rank));
    }

    private void ShowBoosts()
    {
        var player = view!.Player;
        // A boost counts if it was active when the opponent was found.
        var time = view.GameLogicComponent.BattleSearchedTime;
        ShowBoost(treatureUpLabel, player.IsBoostBattleEvolutionMaterial(time), BoostBattleType.EvolutionMaterial, player.BoostBattleEvolutionMaterialRate);
        ShowBoost(expUpLabel, player.IsBoostBattleExp(time), BoostBattleType.Exp, player.BoostBattleExpRate);
    }

    private void ShowBoost(Label? label, bool isBoosted, BoostBattleType type, FixedPoint rate)
    {
        if (!label.Exists())
            return;
        // Boosts are shown for multiplayer battles only. The text is set either way, so the label
        // is ready even while disabled.
        label.Enabled = isBoosted && BattlePlayer.BattleMode == BattleMode.Multi;
        // Up to three decimals are shown and trailing zeros dropped: 1.5 gives "1.5倍!" and 2 gives
        // "2倍!".
        label.Text = $"{UIUtils.ToDisplayName(type)}{rate.ToFloat():0.###}倍!";
    }
}
