/*
 * Shows one card in full: names, skill, values, evolution stages, side story medals and a large
 * picture. UpdateInfo is the entry point; it stores its arguments in fields, from which
 * UpdateInfoByTovari and its helpers fill the widgets, and OnReturn repeats it to refresh the
 * screen. The view must have been created first, because the helpers search below RootObject. The
 * view keeps the loaded pictures and the background between updates and frees them in OnDestroyed.
 * FullScreenCardComponent connects the large picture to the back key.
 */
using Tovari.Engine;

namespace Tovari;

public class CardDetailsUIView : GUIFullScreenStackableView
{
    /// <summary>The maximum number of evolution stages of a card.</summary>
    public const int MAX_EVOLUTION_STAGE_COUNT = 4;

    /// <summary>The large pictures of the card, by evolution stage.</summary>
    private readonly Dictionary<int, UnitTextureData> unitTextureDataDic = [];

    /// <summary>
    /// Unset until the first UpdateInfo. Methods that read it, such as SetLockButtonSprite, must
    /// not run earlier.
    /// </summary>
    private Card currentCard = null!;
    private int currentLevel;
    private Player? generalPassivePlayer;
    private Team? generalPassiveTeam;
    private bool previewMode;
    /// <summary>
    /// Found during the first UpdateInfo and then kept. The popup methods can run before that,
    /// hence their null checks.
    /// </summary>
    private UnitSpriteThumbnailComponent? thumbnailComp;
    /// <summary>
    /// Held by this view until ReleaseBackground gives it back.
    /// </summary>
    private Texture? background;

    public CardDetailsUIView() => TemplatePathList.Add(GUITemplatePaths.CARD_DETAILS_MENU);

    /// <summary>
    /// The type whose names, pictures and stages are shown. It is passed separately from the card,
    /// which supplies the level-dependent values.
    /// </summary>
    public CardType CurrentCardType { get; private set; } = null!;

    protected override StackableWindowType WindowType => StackableWindowType.Normal;

    protected override bool IsEnableFooter => false;

    protected override bool IsEnableFooterGauges => false;

    /// <summary>
    /// Call it after the view is created. It does not select a status page, so the caller has to
    /// follow the first call with ChangeStatusView.
    /// </summary>
    public void UpdateInfo(CardType cardType, int level, Card card, Player? generalPassivePlayer, Team? generalPassiveTeam, bool previewMode)
    {
        WindowTitle = cardType.Name ?? "";
        (CurrentCardType, currentLevel, currentCard, this.previewMode) = (cardType, level, card, previewMode);
        (this.generalPassivePlayer, this.generalPassiveTeam) = (generalPassivePlayer, generalPassiveTeam);
        UIUtils.UpdateEvolutionLevelSprites(RootObject!, cardType.EvolutionLevel());
        UpdateInfoByTovari();
    }

    /// <summary>
    /// Reads the lock state from the card again, so call it after each change of the lock.
    /// </summary>
    public void SetLockButtonSprite()
        => UpdateProperties([Picture("LockButtonSprite", currentCard.IsLock ? "button_unit_lock" : "button_unit_unlock")]);

    /// <param name="evoLevel">The evolution stage to show; -1 for the card's current one.</param>
    public void ShowFullScreenCard(int evoLevel)
    {
        // The picture is null for a stage that SetSideStoryThumbnail did not load.
        var picture = unitTextureDataDic.GetValueOrDefault(evoLevel == -1 ? CurrentCardType.EvolutionLevel() : evoLevel);
        UpdateProperties(
        [
            Visible("FullScreenCard", true),
            Visible("UnitSprite", false),
            Picture("FullScreenCardPicture", picture),
        ]);
    }

    /// <summary>
    /// Closes the large picture. Does nothing during its opening animation, because a double click would otherwise close it immediately.
    /// </summary>
    public void HideFullScreenCard()
    {
        // Without a FullScreenCard object there is nothing to close, and no sound is played
        // either.
        if (RootObject!.FindInChildren("FullScreenCard") is not { } picture || picture.GetComponent<ClipPlayer>() is { IsPlaying: true })
            return;
        SoundManager.PlayCommonSE(SEClips.Touch);
        UpdateProperties([Visible("FullScreenCard", false), Visible("UnitSprite", true)]);
    }

    public override void ShowByPopupView()
    {
        base.ShowByPopupView();
        // The animated thumbnail is switched on and off separately, in step with the view itself.
        thumbnailComp?.SceneObject.SetActive(true);
    }

    public override void HideByPopupView()
    {
        base.HideByPopupView();
        thumbnailComp?.SceneObject.SetActive(false);
    }

    public void ChangeStatusView(UnitInfomationType type) => UpdateProperties(GetChangeShowStatusGUIViewInfo(type));

    protected override void OnReturn()
    {
        base.OnReturn();
        // Takes type and level from the card again instead of the stored copies, so that an
        // evolution or a level gained in a window above this one becomes visible.
        UpdateInfo(currentCard.Type, currentCard.Level, currentCard, generalPassivePlayer, generalPassiveTeam, previewMode);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The pictures are shared by all updates of this view, so they are destroyed only here.
        // Clearing the dictionary keeps destroyed pictures from being found again.
        foreach (var picture in unitTextureDataDic.Values)
            picture.Destroy();
        unitTextureDataDic.Clear();
        ReleaseBackground();
    }

    /// <summary>Shows the data of <see cref="currentCard"/>.</summary>
    private void UpdateInfoByTovari()
    {
        var (type, skill) = (CurrentCardType, CurrentCardType.SkillType());
        // False both without a skill and for a skill that costs 0. The icon name is requested only
        // when this is true, so the skill is not null there.
        var hasCost = skill is { Cost: not 0 };
        // Each update fetches a background anew, so the previous one has to be given back first or
        // it would stay loaded.
        ReleaseBackground();
        background = UIUtils.GetBackgroundTexture(type);
        UpdateProperties(
        [
            Text("UnitNickNameLabel", type.NickName ?? ""),
            Text("UnitTypeLabel", type.RoleDescription ?? ""),
            Text("SkillNameLabel", skill?.Name ?? ""),
            Text("AbilityDescLabel", skill == null ? "" : UIUtils.GetFlavor(skill, currentCard.GetSkillLevel(), null, null)),
            Text("SkillPointLabel", skill?.GetCostString(), hasCost),
            Picture("SkillPointIcon", hasCost ? UIUtils.GetSkillPointIconSpriteName(skill!) : null, hasCost),
            Text("UnitSizeLabel", currentCard.Size(generalPassivePlayer, generalPassiveTeam).ToString()),
            Picture("CardBackground", background),
            new GUIViewInfo { Name = "CardFrame", SpriteName = type.CardFrameName(), Color = Color.Neutral * UIUtils.GetFrameTint(type), MakePixelPerfect = false },
            Picture("Emblem", UIUtils.ToBranchEmblemSpriteName(type), isVisible: true),
            Picture("Faction", UIUtils.ToFactionEmblemSpriteName(type), isVisible: true),
            new GUIControllerInfo { Name = "SubStoryButton", Enabled = SideStoryData.HasSideStory(type) && !previewMode },
            Visible("VoiceButton", !previewMode && SoundManager.IsContainsUnitSE(type, UnitSEType.DetailsVoice)),
            Visible("ZoomButton", !previewMode),
            Visible("FullScreenCard", false),
        ]);
        SetLockButtonSprite();
        // Must run before InitializeStatusGUIView, which takes the card's picture from the
        // dictionary that is filled here.
        SetSideStoryThumbnail();
        InitializeStatusGUIView();
        thumbnailComp ??= RootObject!.GetComponentInChildren<UnitSpriteThumbnailComponent>(includeInactive: true);
        thumbnailComp?.StartAnimation(type);
        CreateSpecialAttackIcon();
    }

    private void ReleaseBackground()
    {
        if (background != null)
            Resources2.Release(background);
        // Makes a second call harmless: OnDestroyed would otherwise release the same texture
        // again.
        background = null;
    }

    /// <summary>
    /// Shows the card's evolution stages and the medals of their side stories. Stages unknown to the player look locked; in preview mode, all except
    /// the first do.
    /// </summary>
    private void SetSideStoryThumbnail()
    {
        var (player, chain) = (Player, CurrentCardType.Evolutions());
        // Without an area, as in preview mode, the comparison with the stage count below is false
        // and no medal appears.
        var area = previewMode ? null : SideStoryData.GetAreaOf(CurrentCardType);
        for (var i = 0; i < MAX_EVOLUTION_STAGE_COUNT; i++)
        {
            // Null both for a stage beyond the end of the evolution chain and for one that is not
            // released yet. Its button is then hidden, not just disabled.
            var type = chain.ElementAtOrDefault(i) is { } stage && stage.GetIsReleased() ? stage : null;
            // The shown type counts as known even if the player's list lacks it.
            var isKnown = type != null && (previewMode ? i == 0 : type == CurrentCardType || player.GotCardTypeIdList.Contains(type.Id));
            // The shown type is loaded even when it is not known. A preview of a card at its third
            // stage, for example, has only the first slot open, but still needs the third picture
            // as its main picture. The key check keeps repeated updates from loading a picture
            // twice.
            if (type != null && (isKnown || type == CurrentCardType) && !unitTextureDataDic.ContainsKey(type.EvolutionLevel()))
                unitTextureDataDic.Add(type.EvolutionLevel(), UnitTextureManager.Instance.GetUnitTextureData(type));
            RootObject!.FindInChildren("CardThubnail" + (i + 1), includeInactive: true)!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!
                .SetCard(isKnown ? type : null, "");
            // Side story stages are matched to evolution stages by position. Null hides the medal,
            // whereas a result of 0 stars shows story_medal_0.
            int? stars = isKnown && i < area?.Stages.Count ? player.StageResults.GetResult(area.Stages[i].id).stars : null;
            UpdateProperties(
            [
                new GUIControllerInfo { Name = "CardTypeFullScreenButton" + (i + 1), Visible = type != null, Enabled = isKnown },
                Picture("MedalSprite" + (i + 1), "story_medal_" + (stars ?? 0), stars != null),
            ]);
        }
    }

    /// <summary>
    /// Exactly one page is visible for each value of the enum. Flavor appears only on the unit
    /// page, and the ability block only on the platoon page.
    /// </summary>
    private IEnumerable<GUIInfo> GetChangeShowStatusGUIViewInfo(UnitInfomationType type)
    {
        var (isPlatoon, isUnit, isCharacter)
            = (type == UnitInfomationType.PlatoonPotential, type == UnitInfomationType.UnitPotential, type == UnitInfomationType.CharacterPotential);
        return
        [
            new GUIControllerInfo { Name = "PlatoonStatusButton", Enabled = !isPlatoon },
            new GUIControllerInfo { Name = "UnitStatusButton", Enabled = !isUnit },
            new GUIControllerInfo { Name = "CharacterStatusButton", Enabled = !isCharacter },
            Visible("PlatoonStatus", isPlatoon),
            Visible("UnitStatus", isUnit),
            Visible("CharacterStatus", isCharacter),
            Text("FlavorLabel", (isCharacter ? CurrentCardType.Flavor : UIUtils.GetBranchDescription(CurrentCardType.Branch)) ?? ""),
            Visible("Flavor", isUnit),
            Visible("UnitAbilityStatus", isPlatoon),
            Visible("BattleTypeIcon", !isCharacter),
            Visible("BattleTypeLabel", !isCharacter),
            Visible("UnitThumbnail", !isCharacter),
        ];
    }

    /// <summary>
    /// Fills all three pages regardless of which one is visible, so changing the page needs no new
    /// calculation.
    /// </summary>
    private void InitializeStatusGUIView()
    {
        var (card, type, player, team) = (currentCard, CurrentCardType, generalPassivePlayer, generalPassiveTeam);
        var picture = unitTextureDataDic.GetValueOrDefault(type.EvolutionLevel());
        var hasSubAbility = type.HasSubAbilityValueDescription();
        UpdateProperties(
        [
            Text("LevelLabel", currentLevel.ToString()),
            Text("MaxLevelLabel", "/" + card.CurrentMaxLevel),
            new GUIViewInfo { Name = "ExperienceBar", Value = new CombineForecast(card, []).Rate },
            Text("ExperienceLabel", GetExperienceText(card)),
            Picture("CardPicture", picture),
            Picture("FullScreenCardPicture", picture),
            Text("EvolutionLabel", type.RarityStar()),
            Text("LimitBreakLabel", card.LimitBreakCount.ToString()),
            Text("MaxLimitBreakLabel", "/" + Card.MAX_COUNT_OF_LIMIT_BREAK),
            Picture("BattleTypeIcon", UIUtils.ToBranchIconSpriteName(type)),
            Text("BattleTypeLabel", NameUtils.GetName(type.Branch)),
            .. GetBarViewInfos("UnitHp", UIUtils.ToAmount(card.Hp(player, team)), card.Hp(player, team), card.FinalMaxHp(player, team)),
            Text("UnitAbilityTitle", type.AbilityValueDescription ?? ""),
            .. GetBarViewInfos("UnitAbility", UIUtils.ToAbilityAmount(type, card.AbilityValue(player, team)), card.AbilityValue(player, team), card.FinalMaxAbilityValue(player, team)),
            Visible("UnitSubAbilityLine", hasSubAbility),
            Text("UnitSubAbilityTitle", type.SubAbilityValueDescription ?? ""),
            .. GetBarViewInfos("UnitSubAbility", UIUtils.ToAmount(card.SubAbilityValue), card.SubAbilityValue, card.FinalMaxSubAbilityValue),
            .. GetBarViewInfos("UnitStrength", UIUtils.ToAmount(card.Strength), card.Strength, card.FinalMaxStrength),
            Text("UnitSpeedLabel", (player == null ? type.Velocity : card.Velocity(player, team)).ToString()),
            Text("UnitCountLabel", type.UnitTotalCount.ToString()),
            Text("UnitTargetLabel", type.FavoriteDescription ?? ""),
            Text("UnitRangeLabel", type.RoleDescription ?? ""),
        ]);
    }

    /// <summary>Returns the experience since the start of the card's level, and how much the level needs in total.</summary>
    private static string GetExperienceText(Card card)
    {
        if (card.IsMaxLevel)
            return "-/-";
        // The card's experience is a running total, so the start of the level is subtracted from
        // both numbers. If the level starts at 1000 and the next one at 1500, a card with 1200 has
        // 200 of 500.
        var start = card.GetNeedExpByLevel(card.Level);
        return $"{UIUtils.ToAmount(card.Exp - start)}/{UIUtils.ToAmount(card.GetNextLevelExp() - start)}";
    }

    /// <summary>
    /// The text is passed separately from the value because it may be formatted, while the bar
    /// needs the plain number. The cast to float matters: 450 of 600 would give 0 as an integer
    /// division instead of 0.75.
    /// </summary>
    private static GUIViewInfo[] GetBarViewInfos(string name, string text, int value, int maximum) =>
    [
        Text(name + "Label", text),
        new() { Name = name + "Bar", Value = maximum > 0 ? Math.Clamp((float)value / maximum, 0, 1) : 0 },
    ];

    /// <summary>Shows the categories of enemies against which the card causes more damage.</summary>
    private void CreateSpecialAttackIcon()
    {
        var rates = CardAbility.GetSpecialAttackRate(currentCard);
        CardSpecialAttackIconComponent.FillGrid(RootObject!.GetComponentInNamedChild<Grid>("SpecialAttackGrid", includeInactive: true)!, rates);
        RefreshCaches();
        // The label stands in for the icons when the card has no such bonus.
        UpdateProperties([Visible("SpecialAttackLabel", rates.Count == 0)]);
    }

    /// <summary>The pages of the details, which the player selects with buttons.</summary>
    public enum UnitInfomationType
    {
        /// <summary>
        /// The page that CardDetailsUIAction selects when the screen opens.
        /// </summary>
        PlatoonPotential,
        UnitPotential,
        CharacterPotential,
    }
}

/// <summary>Makes the back key close the large picture instead of the whole screen.</summary>
public class FullScreenCardComponent : Component, IBackHandler
{
    /// <summary>
    /// Clicks the button on the same object, so the back key runs the same handler as a tap. It
    /// returns true whatever the click did, so a press during the opening animation does not close
    /// the screen either.
    /// </summary>
    bool IBackHandler.OnBack()
    {
        SceneObject.GetComponent<VKUIButtonComponent>()!.Click();
        return true;
    }

    /// <summary>
    /// Registered only while the object is enabled, so a hidden picture does not catch the back
    /// key.
    /// </summary>
    protected override void OnEnable() => World.Module<BackKey>().Add(this);

    protected override void OnDisable() => World.Module<BackKey>().Remove(this);
}
