/*
 * Drives the view of one unit on the field, first for its placeholder if there is one, then for
 * the unit itself. InitializeDummy or Initialize binds the view, and SetUp completes it once
 * OnStart has run; a view that began as a placeholder goes through SetUp a second time when its
 * unit arrives. From then on, FastUpdate reads position and direction from the simulation, while
 * the events connected in SubscribeToUnit trigger sounds, numbers, the gauge and the jolt. The
 * picture code shares unitSprites, totalTime, initY and lastCell with these methods. OnDestroyUnit
 * ends the view, and OnDestroy disconnects it from the unit, the placeholder and the field.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The view of a unit or of its placeholder. A unit that enters the field takes over the view of its placeholder.</summary>
public partial class UnitComponent : FieldElementComponent
{
    private static readonly Color COLOR_DEFAULT = Color.Neutral;
    /// <summary>
    /// Reddish tint, with green and blue at half the strength of red.
    /// </summary>
    private static readonly Color COLOR_NOT_PLACEABLE = new(1, 0.5f, 0.5f);

    /// <summary>How long a unit is shown displaced after a hit, in seconds.</summary>
    private const float JOLT_SECONDS = 0.08f;
    private static readonly Vector3 JOLT_OFFSET = new(0.3f, 0, -0.3f);

    [TemplateField] private SceneObject? depthObject;
    [TemplateField] private SceneObject shadowObject;

    /// <summary>Markers on the ground that distinguish the player's own units from others in battle.</summary>
    [TemplateField] private Sprite? friendRing;
    /// <summary>
    /// Chosen in SetUp if exactly one of two conditions holds: the unit defends, and the base
    /// belongs to the player. A defender in somebody else's base is one such case.
    /// </summary>
    [TemplateField] private Sprite? foeRing;
    [TemplateField] private SpriteRenderer spriteRenderer;

    /// <summary>Additional renderers that always show the same picture as <see cref="spriteRenderer"/>.</summary>
    [TemplateField] private List<SpriteRenderer> dummySpriteRenderers = [];
    [TemplateField] private Animator? animator;
    [TemplateField] private HpGauge? hpGauge;

    private Unit? unit;
    /// <summary>
    /// Set from InitializeDummy until ReleaseDummy. While it is set, SetUp keeps the view in the
    /// layer of the flying units.
    /// </summary>
    private DummyUnit? dummyUnit;
    private Card? card;

    /// <summary>Whether the unit only walks around in a base outside of battles, without battle effects.</summary>
    private bool noEffect;

    /// <summary>
    /// Tells Initialize whether it must call SetUp itself. Before OnStart has run, SetUp is left to
    /// OnStart.
    /// </summary>
    private bool isCalldStart;
    /// <summary>
    /// Set by Initialize; from then on InitializeDummy does nothing, so a view that shows a unit
    /// can't turn back into a placeholder.
    /// </summary>
    private bool isInitialized;
    private bool isBlowing;
    private int blowingFrames;
    private float remainingJoltSeconds;
    /// <summary>
    /// World height of the view on the ground, taken in SetUpSprites. Jump heights are added to it.
    /// </summary>
    private float initY;
    private float floatAltitude;
    private IFieldSession gameLogicComponent = null!;

    /// <summary>Raised when a heal is shown. Arguments: whether it comes from a skill that heals only once, and the duration in seconds.</summary>
    public event Action<bool, float>? HealedObservers;

    public event Action<bool>? SelectedObservers;

    /// <summary>
    /// A value that isn't a Unit, including null, clears the unit.
    /// </summary>
    public override FieldElement? FieldElement
    {
        get => unit;
        set => unit = value as Unit;
    }

    /// <summary>
    /// Without depthObject, the first child counts as the picture, so the order of the children
    /// matters and there must be at least one.
    /// </summary>
    public Transform DepthObjectTransform => depthObject?.Transform ?? Transform.Children[0];

    public HpGauge? HpGauge => hpGauge;

    /// <summary>World height of a flying unit's picture plus <see cref="Unit.FloatAltitude"/>; 0 for other units.</summary>
    public float Height { get; private set; }

    public bool IsJumping => unit is { JumpStartTime: not -1 };

    public bool IsAttacking => unit is { IsAttacking: true };

    /// <summary>
    /// Takes over a placeholder's view or fills a new one. The placeholder must be released and
    /// noEffect set before SetUp, which derives the sorting layer and the ground marker from them.
    /// </summary>
    public void Initialize(FieldComponent fieldComponent, Unit unit)
    {
        isInitialized = true;
        base.Initialize(fieldComponent, unit);
        Bind(fieldComponent);
        (card, floatAltitude) = (unit.Card, unit.FloatAltitude);
        if (dummyUnit != null)
        {
            ReleaseDummy();
            if (animator != null)
                animator.Enabled = true;
        }
        noEffect = unit.Algorithm is BuildingModeAlgorithm;
        if (!noEffect)
            effectState = EffectCreaterManager.Instance?.UnitEffectCreater.RegisterUnitEffect(unit, this);
        if (isCalldStart)
            SetUp();
    }

    /// <summary>
    /// Binds the view to a placeholder, whose destruction also removes the view. The animator stays
    /// off until Initialize switches it on for the real unit.
    /// </summary>
    public void InitializeDummy(FieldComponent fieldComponent, DummyUnit dummyUnit)
    {
        if (isInitialized)
            return;
        FieldComponent = fieldComponent;
        Bind(fieldComponent);
        this.dummyUnit = dummyUnit;
        dummyUnit.DestroyObservers += OnDestroyUnit;
        dummyUnit.OnChangePlaceable += OnChangePlaceable;
        if (animator != null)
        {
            animator.Rebind();
            animator.Enabled = false;
        }
        (card, floatAltitude) = (dummyUnit.Card, dummyUnit.FloatAltitude);
        SetSortingDepth(VKSortingLayers.FLIGHT_UNIT);
    }

    /// <summary>Returns whether this view shows the placeholder of the unit.</summary>
    public bool IsMyDummy(Unit unit) => dummyUnit != null && dummyUnit.Card.Id == unit.Card.Id && dummyUnit.Position == unit.Position;

    /// <summary>
    /// Prefers the unit to the placeholder; one of them must be set.
    /// </summary>
    public Vector3 GetUnitPosition()
        => FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(unit?.Position ?? dummyUnit!.Position);

    public int GetUnitDirection() => unit?.GetDirection() ?? dummyUnit!.GetDirection();

    /// <summary>Sets the sorting layer. Flying units ignore <paramref name="defaultLayerId"/>, because they are drawn above other units.</summary>
    public void SetSortingDepth(int defaultLayerId)
    {
        // Needs card. A placeholder of a ground unit gets the flying layer with order −1, whereas
        // flying units have order 0 there.
        var isFlying = card!.Type.IsFlyable;
        foreach (var renderer in dummySpriteRenderers.Prepend(spriteRenderer))
            (renderer.SortingLayer, renderer.SortingOrder) = isFlying ? (VKSortingLayers.FLIGHT_UNIT, 0) : (defaultLayerId, -1);
    }

    public void PlayHealAnimation(string triggerName) => animator?.SetTrigger(triggerName);

    public override void FastUpdate()
    {
        // In a paused battle, units stand still, but the player can move placeholders.
        if (!FieldComponent.Exists() || unitSprites == null || unit != null && gameLogicComponent.LogicSpeed == FixedPoint.ZERO)
            return;
        UpdateTexture();
        if (isBlowing)
        {
            MoveBlownAwayUnit();
            return;
        }
        // Advances the walk animation. During an attack animation, ShowAttack overwrites this
        // value in the next update.
        totalTime += Time.Delta;
        Transform.Position = GetUnitPosition() with { Y = initY + GetJumpHeight() };
        if (remainingJoltSeconds <= 0)
            return;
        // The position was computed afresh above, so the offset doesn't add up over frames. At 60
        // frames per second, 0.08 s displaces the unit for 5 frames.
        remainingJoltSeconds -= Time.Delta;
        Transform.Position += JOLT_OFFSET;
    }

    protected override void OnStart()
    {
        base.OnStart();
        isCalldStart = true;
        SetUp();
    }

    protected override void OnDestroy()
    {
        var field = FieldComponent;
        base.OnDestroy();
        if (field != null)
            field.OnRefreshDepthObservers -= RefreshDepth;
        ReleaseDummy();
        if (unit != null)
        {
            if (!noEffect)
                EffectCreaterManager.Instance?.UnitEffectCreater.Unregister(effectState);
            UnsubscribeFromUnit(unit);
        }
        (HealedObservers, SelectedObservers, FieldComponent, unitSprites, card) = (null, null, null, null, null);
        // Clears just the renderers. The sprites stay loaded, because GetUnitSprites shares them
        // among views of the same card type.
        Show(null);
    }

    private void Bind(FieldComponent fieldComponent)
    {
        gameLogicComponent = fieldComponent.GameLogicComponent;
        // Removing the handler first keeps it registered once when a placeholder's view is bound
        // again for its unit.
        fieldComponent.OnRefreshDepthObservers -= RefreshDepth;
        fieldComponent.OnRefreshDepthObservers += RefreshDepth;
    }

    private void ReleaseDummy()
    {
        if (dummyUnit is not { } dummy)
            return;
        // Clears the field and disconnects the handlers before Destroy; otherwise DestroyObservers
        // could run OnDestroyUnit and remove the view that the unit is just taking over.
        dummyUnit = null;
        dummy.DestroyObservers -= OnDestroyUnit;
        dummy.OnChangePlaceable -= OnChangePlaceable;
        dummy.Destroy();
    }

    private void SetUp()
    {
        if (!FieldComponent.Exists())
            return;
        // The unit may have died between Initialize and OnStart.
        if (unit is { IsDead: true })
        {
            OnDestroyUnit();
            return;
        }
        // Must precede SetUpSprites, which reads initY from this position. In a second run
        // SetUpSprites returns at once, so initY keeps the value from the placeholder.
        Transform.Position = GetUnitPosition();
        SetUpSprites();
        SetSortingDepth(dummyUnit != null ? VKSortingLayers.FLIGHT_UNIT : VKSortingLayers.DEFAULT);
        // A placeholder is complete here; the rest needs a unit.
        if (unit == null)
            return;
        SubscribeToUnit(unit);
        // Marks units as the player's own if they defend his base or attack another one.
        if (!noEffect && unit.Field.BattlePlayer != null && shadowObject.GetComponent<SpriteRenderer>() is { } ground)
            ground.Sprite = (unit.BattleSide == BattleSide.Defence) == (unit.Field.User?.Id == Player.Instance?.Id) ? friendRing : foeRing;
        hpGauge ??= SceneObject.GetComponentInChildren<HpGauge>(includeInactive: true);
        hpGauge?.Initialize(unit, initY);
        UpdateGauge();
        // Adds the unit to the overlap counts of its first cell. As lastCell is still −1, nothing
        // is subtracted.
        OnMove(-1, unit.MapPosition);
        if (unit.Algorithm is BuildingModeAlgorithm { Citizen: { Home: not null } citizen })
            unit.Field.OnBuildModeUnitHomeChange(unit, citizen);
    }

    /// <summary>
    /// Each handler added here must also be removed in UnsubscribeFromUnit.
    /// </summary>
    private void SubscribeToUnit(Unit unit)
    {
        unit.DestroyObservers += OnDestroyUnit;
        unit.DamagedObservers += OnDamage;
        unit.HealedObservers += OnHealed;
        unit.BlowObservers += OnBlow;
        unit.PlayAttackSEObservers += OnPlayAttackSE;
        unit.PlayShellLaunchSEObservers += OnPlayShellLaunchSE;
        unit.ChangeBattleSideObservers += OnChangeBattleSide;
        unit.CancelSEObservers += OnCancelSE;
        unit.SelectEffectObservers += OnSelect;
        unit.MoveObservers += OnMove;
    }

    private void UnsubscribeFromUnit(Unit unit)
    {
        unit.DestroyObservers -= OnDestroyUnit;
        unit.DamagedObservers -= OnDamage;
        unit.HealedObservers -= OnHealed;
        unit.BlowObservers -= OnBlow;
        unit.PlayAttackSEObservers -= OnPlayAttackSE;
        unit.PlayShellLaunchSEObservers -= OnPlayShellLaunchSE;
        unit.ChangeBattleSideObservers -= OnChangeBattleSide;
        unit.CancelSEObservers -= OnCancelSE;
        unit.SelectEffectObservers -= OnSelect;
        unit.MoveObservers -= OnMove;
        // OnHealed may have left this handler waiting for the end of a cutin; if not, the removal
        // has no effect.
        if (unit.Field?.BattlePlayer is { } player)
            player.EndCutinObservers -= OnEndSkillCutin;
    }

    private void OnDestroyUnit()
    {
        if (FieldComponent.Exists())
            FieldComponent.OnRefreshDepthObservers -= RefreshDepth;
        if (unit != null)
        {
            // Takes the unit out of the overlap counts of its last cell. This sets lastCell to −1,
            // so a repeated call subtracts nothing.
            OnMove(lastCell, -1);
            if (unit.Field.BattlePlayer is { BattleStatus.IsBattleOver: false })
                SoundManager.PlayDestroyUnit(unit);
        }
        FXPool.ReleaseAndDestroy(SceneObject);
    }

    private void OnDamage(int damage)
    {
        UpdateGauge();
        remainingJoltSeconds = JOLT_SECONDS;
        if (unit!.BattleSide != BattleSide.Defence)
            return;
        // The hit that kills the unit shows no number.
        if (unit.Hp > 0)
            ShowNumber(damage, CollectResourceLabelUIAction.LABEL_COLOR_UNIT_DMG, false);
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateGetPowerBallEffect(this);
    }

    /// <summary>
    /// Before a cutin, the number appears at once, but gauge and heal colour wait for
    /// OnEndSkillCutin.
    /// </summary>
    private void OnHealed(int heal, bool isBeforeCutin)
    {
        if (isBeforeCutin)
        {
            // Removed before it is added, so that several heals before the same cutin lead to one
            // call.
            unit!.Field.BattlePlayer!.EndCutinObservers -= OnEndSkillCutin;
            unit.Field.BattlePlayer.EndCutinObservers += OnEndSkillCutin;
        }
        else
        {
            UpdateGauge();
            SetHealColor(false);
        }
        ShowNumber(heal, CollectResourceLabelUIAction.LABEL_COLOR_HEAL, true);
    }

    private void OnEndSkillCutin()
    {
        unit!.Field.BattlePlayer!.EndCutinObservers -= OnEndSkillCutin;
        UpdateGauge();
        SetHealColor(true);
    }

    private void SetHealColor(bool isHealFromSkill) => HealedObservers?.Invoke(isHealFromSkill, 1);

    private void ShowNumber(int amount, Color color, bool lowPrio) => CollectResourceLabelUIAction.CreateLabel(
        FieldComponent!.GetWorldPositionFromFixedPointPosition(unit!.Position), amount, color, 1, lowPrio);

    private void UpdateGauge()
    {
        // The cast precedes the division, so 50 of 200 HP gives 0.25 instead of being cut to 0.
        if (hpGauge != null)
            hpGauge.Ratio = (float)unit!.Hp / unit.MaxHp;
    }

    private void OnBlow() => isBlowing = true;

    /// <summary>Lets a unit that was blown away fly off, at most to the height of the camera.</summary>
    private void MoveBlownAwayUnit()
    {
        // Counts updates, not seconds. With the camera at height 50, the view ends in the 25th
        // update, after moving 50 units along X and Z. Without a camera it ends in the first.
        blowingFrames++;
        var position = Transform.Position;
        Transform.Position = new Vector3(position.X + 2, 2 * blowingFrames, position.Z + 2);
        if (GameEnvironment.GetMainCameraTransform() is not { } camera || 2 * blowingFrames >= camera.Position.Y)
            OnDestroyUnit();
    }

    private void OnPlayAttackSE() => SoundManager.PlayAttackUnit(unit!);

    private void OnPlayShellLaunchSE() => SoundManager.PlayShellLaunch(unit!);

    /// <summary>Destroys this view, because a unit that changes sides gets a new one.</summary>
    private void OnChangeBattleSide()
    {
        // OnDestroy doesn't correct the overlap counts, so this must happen before the view is
        // destroyed.
        OnMove(lastCell, -1);
        Scene.DestroyNow(SceneObject);
    }

    private void OnCancelSE(FieldElement element) => SoundManager.CancelSE(element);

    private void OnSelect(bool isSelected)
    {
        animator?.SetBool(noEffect ? "SelectHome" : "Select", isSelected);
        SelectedObservers?.Invoke(isSelected);
    }

    private void OnChangePlaceable(bool isPlaceable)
    {
        foreach (var renderer in dummySpriteRenderers.Prepend(spriteRenderer))
            renderer.Color = isPlaceable ? COLOR_DEFAULT : COLOR_NOT_PLACEABLE;
    }
}
