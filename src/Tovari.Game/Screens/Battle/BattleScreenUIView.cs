/*
 * Builds the battle screen around the field that exists when Initialize runs, and releases it in
 * OnDestroyed. Initialize has to come before OnCreated, which builds nothing without a field
 * component. OnCreated starts a coroutine and creates the subviews; the coroutine waits until the
 * map is loaded, then starts the lessons and the preparation timer. After that, the placement of
 * the headquarters and the start of the assault drive the screen through events.
 */
using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The screen of a battle, from the placement of headquarters and platoons to the end of the fight.</summary>
public partial class BattleScreenUIView : GUIFixedSubView
{
    public const int GENERAL_ABILITY_BUTTON_COUNT = 3;

    /// <summary>Scale for screens with a ratio of about 4:3, which are too narrow for the card bar.</summary>
    private static readonly Vector3 SCALE_4x3 = new(0.85f, 0.85f, 1);

    /// <summary>
    /// An entry is null if the template lacks that button, so callers have to use a null check.
    /// </summary>
    private readonly GeneralAbilityButtonComponent?[] generalAbilityButtons = new GeneralAbilityButtonComponent?[GENERAL_ABILITY_BUTTON_COUNT];
    private FieldComponent? fieldComponent;
    private Field? field;
    /// <summary>
    /// Null until the player has placed the headquarters. The outlook notice and the ability
    /// buttons depend on this.
    /// </summary>
    private HQ? hq;
    private BattleStatus? battleStatus;
    /// <summary>
    /// In the tutorial, the preparation has no time limit, and the lessons, the outlook notice and
    /// the result screen are left out.
    /// </summary>
    private bool isTutorial;
    private SceneObject? battleStartFX;
    private BattleElementsSubview? battleElementsSubview;
    private HQDragDropCardComponent? hqCreator;
    private GeneralTextureComponent? generalTextureComponent;
    private BattleRewardsSubView? battleRewardsSubView;
    private BattleElementDescriptionComponent? battleElementDescription;
    private RateOfDestructionPartsUIViewComponent? rateOfDestructionPartsUIViewComponent;
    private DamageScoreGaugeComponent? damageScoreGauge;
    /// <summary>
    /// Null in the tutorial and until the map is loaded, so calls need a null check.
    /// </summary>
    private BattleLessonComponent? battleLesson;

    public BattleScreenUIView() => TemplatePathList.Add(GUITemplatePaths.BATTLE_MAIN_SCREEN);

    /// <summary>Raised once, when the preparation begins.</summary>
    public event Action? OnActivatedEvent;

    /// <summary>Raised once, when the assault begins.</summary>
    public event Action? CallNextUIActionEvent;

    /// <summary>Raised when the screen has switched from the preparation to the assault.</summary>
    public event Action? CreatedSubviewEvent;

    /// <summary>
    /// BattleScreenUIAction sets this to the skip button during the tutorial. Code that changes the
    /// button's text, visibility or events has to use this name.
    /// </summary>
    public string StopBattleButtonName { get; set; } = BattleScreenUIAction.STOP_BUTTON;

    /// <summary>Whether the battle was left before the assault, by the player or by <see cref="Timeout"/>. The assault can't begin then.</summary>
    public bool IsBattleCanceled { get; set; }

    /// <summary>Whether the battle belongs to a score event.</summary>
    public bool IsUseDamageScoreGauge => this.field?.EventId != null;

    /// <summary>
    /// Called by the constructor of BattleScreenUIAction, before the view has a root object.
    /// Therefore it only fills Properties and subscribes to events, and leaves lookups in the
    /// template to OnCreated.
    /// </summary>
    public void Initialize(bool isTutorial)
    {
        fieldComponent = GameEnvironment.GetFieldComponent();
        if (fieldComponent == null)
        {
            LogService.LogWarning("FieldComponent(あるいはFieldObject)がNullなのでバトルは実行できません(切断された？)");
            return;
        }
        this.isTutorial = isTutorial;
        field = fieldComponent.Field;
        battleStatus = field.BattlePlayer!.BattleStatus;
        Properties.Add(PlainText("EnemyNameLabel", isTutorial ? "" : GetEnemyName(), !isTutorial));
        foreach (var name in (ReadOnlySpan<string>)["Header", "GoldGauge", "WheatGauge", "MilkGauge", "HQPlaceMessageSprite"])
            Properties.Add(Visible(name, !isTutorial));
        Properties.Add(Visible("DamageScoreGauge", !isTutorial && IsUseDamageScoreGauge));
        // BattleScreenUIAction subscribes its own handler before it calls Initialize, so the
        // change of the game mode is requested before this handler switches the screen.
        CallNextUIActionEvent += OnChangeBattleMain;
        // The handler unsubscribes itself on its first call, so it handles one placement.
        field.InitializeHQObservers += OnHQInitialized;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (fieldComponent == null)
            return;
        Activate();
        battleElementDescription = Get<BattleElementDescriptionComponent>("BattleElementDescription");
        battleElementsSubview = new BattleElementsSubview(this, Find("BattleElementsGrid"), battleElementDescription);
        battleElementsSubview.Create();
        battleElementsSubview.OnIgnoredClick += () => new NotificationLabelUIAction("先に自陣を置いてください。", UIUtils.WARNING_COLOR).Perform(RootObject);
        if (Get<SkillCutinUIViewComponent>("SkillCutin") is { } cutin)
            cutin.BattleElementSubview = battleElementsSubview;
        // PutHQButton and Rewards must exist in the template, as they are used without a null
        // check, unlike the optional components around them.
        hqCreator = Find("PutHQButton")!.GetOrAddComponent<HQDragDropCardComponent>();
        hqCreator.Initialze();
        generalTextureComponent = Get<GeneralTextureComponent>("GeneralTextureRoot");
        battleRewardsSubView = new BattleRewardsSubView(this, Find("Rewards")!, [.. Enumerable.Range(1, 3).Select(i => Get<UISortedGrid>("RewardsGrid_" + i)!)]);
        battleRewardsSubView.Create(GameLogicComponent.BattleMedalRewards);
        if (IsUseDamageScoreGauge)
        {
            damageScoreGauge = Get<DamageScoreGaugeComponent>("DamageScoreGauge");
            damageScoreGauge?.Initialize(field!);
        }
        UpdateView();
    }

    protected override void OnDestroyed()
    {
        DeactivateTimer();
        // The fields are null if Initialize found no field component or no headquarters was
        // placed. Removing a handler that was never added does nothing, so it doesn't matter which
        // phase the battle had reached.
        if (field != null)
        {
            field.InitializeHQObservers -= OnHQInitialized;
            field.MapElementDestroyObservers -= OnGetSkillPower;
        }
        if (battleStatus != null)
        {
            battleStatus.BattleEndObservers -= OnBattleEnd;
            battleStatus.TimeChangeObservers -= UpdateOutlook;
        }
        if (hq != null)
            hq.DamagedEffectObservers -= OnDamagedEffectHQ;
        battleElementsSubview?.OnClose();
        // The collection is static and outlives the screen. Poses left in it would make
        // TryStartAssault skip its confirmation in the next battle, although no platoon has been
        // placed there.
        UnitDragDropCardComponent.DroppedPoses.Clear();
        rateOfDestructionPartsUIViewComponent?.Destroy();
        damageScoreGauge?.Clear();
        Scene.Destroy(countdownFX);
        Scene.Destroy(battleStartFX);
        (OnActivatedEvent, CallNextUIActionEvent, CreatedSubviewEvent) = (null, null, null);
        base.OnDestroyed();
    }

    /// <summary>
    /// Includes inactive objects, because SetVisible has to find hidden ones such as the assault's
    /// header in order to show them. Needs the root object, so it can't be used in Initialize.
    /// </summary>
    private SceneObject? Find(string name) => RootObject!.FindInChildren(name, includeInactive: true);

    private T? Get<T>(string name) where T : Component => Find(name)?.GetComponent<T>();

    /// <summary>
    /// In single battles, TargetUser is the id of a stage, whose name is shown instead of a user's.
    /// </summary>
    private string GetEnemyName() => GameLogicComponent.BattleMode == BattleMode.Single
        ? AllStoryData.GetStageById(GameLogicComponent.TargetUser).name
        : field!.User?.Name ?? "";

    private void Activate()
    {
        SoundManager.PlayBGM(field!.EventId != null ? BGMClips.EventPreBattle : BGMClips.PreBattle, SoundScene.BATTLE, static () => SoundManager.PreLoad(SoundManager.BattleMusic));
        rateOfDestructionPartsUIViewComponent = RootObject!.GetComponentInChildren<RateOfDestructionPartsUIViewComponent>(includeInactive: true);
        rateOfDestructionPartsUIViewComponent?.PreLoadEffect();
        fieldComponent!.StartCoroutine(ActivateCoroutine());
    }

    /// <summary>Runs on the field's component, and therefore stops when the field is destroyed.</summary>
    private IEnumerator ActivateCoroutine()
    {
        // The lessons look up the castle's component as soon as they are initialized, so the map
        // elements have to be loaded first.
        while (fieldComponent!.IsLoadingMapElements)
            yield return null;
        // The screen may have been closed while the field was still loading. The timer must not
        // start then.
        if (IsDestroying)
            yield break;
        fieldComponent.CreateUIAndEffenctsOnStartPreBattle();
        Get<TownAreaComponent>("TownArea")?.Initialize(fieldComponent);
        battleLesson = isTutorial ? null : Get<BattleLessonComponent>("Lesson");
        battleLesson?.Initialize(fieldComponent, RootObject!);
        ActivateTimer();
        // Cleared after the call, so that the subscribers are called once and not kept.
        OnActivatedEvent?.Invoke();
        OnActivatedEvent = null;
    }

    private void UpdateView()
    {
        var general = Player.SelectedTeam.GetGeneral(Player);
        UpdateProperty(Picture("GeneralTexture", GeneralTextureManager.Instance.GetTextureDataSetCache(general.Type).ThumbnailTextureData));
        InitializeGeneralAbilityButtons(general);
        // A general without an effect of his own gets the common one. The effect is created
        // inactive here and started when the assault begins.
        var effectPath = "Effects/UI/BattleStart/" + general.Type.PictureSymbol;
        battleStartFX = UIFXUtils.CreateInactiveFX(Resources2.LoadPrefab(effectPath, allowNull: true) != null ? effectPath : "Effects/UI/BattleStart/general");
        if (AspectRatioExtension == ASPECT_4by3)
            RootObject!.Transform.LocalScale = SCALE_4x3;
    }

    /// <summary>Assigns the abilities that are allowed in this battle to the buttons. Buttons without an ability stay hidden.</summary>
    private void InitializeGeneralAbilityButtons(General general)
    {
        // With five usable abilities, the first three get a button. With only one,
        // ElementAtOrDefault passes null to the second and third.
        var abilities = general.EquipmentAbilities.Values.OfType<GeneralAbility>().Where(CanUse).Take(GENERAL_ABILITY_BUTTON_COUNT).ToArray();
        for (var i = 0; i < GENERAL_ABILITY_BUTTON_COUNT; i++)
        {
            // The index is padded to two digits and starts at one, so the names run from
            // GeneralAbilityButton01 to GeneralAbilityButton03.
            generalAbilityButtons[i] = Get<GeneralAbilityButtonComponent>($"GeneralAbilityButton{i + 1:00}");
            generalAbilityButtons[i]?.Initialize(field!.BattlePlayer!, general, abilities.ElementAtOrDefault(i), battleElementDescription);
        }
    }

    /// <summary>
    /// An ability has to call a card's skill and, in league battles, be usable there. Only those
    /// that reinforce face the second test: they pass in a normal stage without an event id, but
    /// fail in a raid or as soon as the field has one. The category is looked up last, because
    /// TargetUser is read as a stage id only for single player battles.
    /// </summary>
    private bool CanUse(GeneralAbility ability)
    {
        var type = ability.Type;
        if (type.LogicType != GeneralAbilityLogicType.CallCardSkill || !type.UsableInLeague && GameLogicComponent.IsLeagueBattle)
            return false;
        // Reinforcements aren't allowed in raids and score events.
        var isRaid = !isTutorial && GameLogicComponent.IsSinglePlayer && !GameLogicComponent.IsReplayMode
            && AllStoryData.GetCategory(GameLogicComponent.TargetUser) == CampaignData.StageCategory.RaidBossEvent;
        return type.Usage != GeneralAbilityUsage.Reinforce || !isRaid && field!.EventId == null;
    }
}
