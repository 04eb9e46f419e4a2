using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the hit points of a building or unit. Fades out after each change, unless <see cref="IsAlwaysDisplay"/> is set.</summary>
public class HpGauge : UpdatableMonoBehaviour
{
    private const float FADEOUT_SPEED = 0.5f;
    private const int SortingOrderSteps = 64;

    [TemplateField] private SpriteRenderer background;
    [TemplateField] private SpriteRenderer hpGaudeSprite;
    [TemplateField] private SpriteRenderer barrackUnitSymbol;
    [TemplateField] private SpriteRenderer changeSideSymbol;
    [TemplateField] private Sprite redGauge;
    [TemplateField] private Sprite yellowGauge;
    [TemplateField] private Sprite greenGauge;

    private float ratio = 1;
    private float showedRatio = 1;
    private Color currentPlaneColor = Color.Neutral;
    private float initScaleX;
    private float initPositionX;
    private int extraSortingOrder;
    private bool isAlwaysDisplay;
    private bool initialized;

    /// <summary>Hit points divided by their maximum. The bar moves to a new value gradually.</summary>
    public float Ratio
    {
        get => ratio;
        set
        {
            if (MathF.Abs(ratio - value) < 0.00001f)
                return;
            if (!hpGaudeSprite.Enabled)
                Show();
            ratio = value;
            if (initialized)
                UpdateSortingOrder();
        }
    }

    /// <summary>Whether the battle is paused. <see cref="Time.Delta"/> can't replace this check, because it isn't 0 during the pause.</summary>
    private static bool IsBattlePaused
        => TouchSystem.FieldComponent?.GameLogicComponent is { IsBattleMode: true } session && session.LogicSpeed == FixedPoint.ZERO;

    /// <summary>Whether the gauge stays visible while the hit points don't change.</summary>
    public bool IsAlwaysDisplay
    {
        get => isAlwaysDisplay;
        set
        {
            isAlwaysDisplay = value;
            Show();
        }
    }

    public void Initialize(bool hideSymbols)
    {
        if (initialized)
            return;
        if (hideSymbols)
        {
            barrackUnitSymbol.SceneObject.SetActive(false);
            changeSideSymbol.SceneObject.SetActive(false);
        }
        var bar = hpGaudeSprite.Transform;
        (initScaleX, initPositionX) = (bar.LocalScale.X, bar.LocalPosition.X);
        hpGaudeSprite.Enabled = background.Enabled = false;
        hpGaudeSprite.SortingLayer = background.SortingLayer = VKSortingLayers.UI_ELEMNT;
        (hpGaudeSprite.SortingOrder, background.SortingOrder) = (1, 0);
        UpdateBarPicture();
        SetColor(Color.Neutral);
        initialized = true;
    }

    /// <param name="initY">Height of the ground under the unit, in world units.</param>
    public void Initialize(Unit unit, float initY)
    {
        Initialize(false);
        var isBarrackUnit = unit.BattleSide == BattleSide.Defence && unit.BattleUnitType != BattleUnitType.Peaceful;
        var hasChangedSides = !isBarrackUnit && unit.OriginalBattleSide != unit.BattleSide;
        barrackUnitSymbol.SceneObject.SetActive(isBarrackUnit);
        changeSideSymbol.SceneObject.SetActive(hasChangedSides);
        Transform.Position += new Vector3(0, unit.FloatAltitude + initY, 0);
        if (isBarrackUnit || hasChangedSides)
            IsAlwaysDisplay = true;
    }

    /// <summary>Returns one of three values, depending on the share of the remaining hit points (0 to 1).</summary>
    public static T SelectByHitPoints<T>(float ratio, T healthy, T hurt, T dying) => ratio switch
    {
        >= 0.7f => healthy,
        >= 0.3f => hurt,
        _ => dying,
    };

    public void SetActive(bool enable) => SceneObject.SetActive(enable);

    public override void FastUpdate()
    {
        if (showedRatio != ratio)
            MoveBar();
        else if (hpGaudeSprite.Enabled && !IsBattlePaused)
            Fade();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Initialize(true);
    }

    private void Show() => hpGaudeSprite.Enabled = background.Enabled = true;

    private void MoveBar()
    {
        // 76 % of the distance remains after 1/60 s.
        var remainingShare = MathF.Pow(0.76f, Time.RealDelta * 60);
        showedRatio = MathF.Abs(showedRatio - ratio) < 0.001f ? ratio : ratio + (showedRatio - ratio) * remainingShare;
        var (bar, width) = (hpGaudeSprite.Transform, showedRatio * initScaleX);
        bar.LocalScale = bar.LocalScale with { X = width };
        bar.LocalPosition = bar.LocalPosition with { X = initPositionX - (initScaleX - width) * 0.5f * hpGaudeSprite.Sprite!.Size.X };
        UpdateBarPicture();
        SetColor(Color.Neutral);
    }

    private void Fade()
    {
        var alpha = isAlwaysDisplay ? 1 : currentPlaneColor.A - Time.Delta * FADEOUT_SPEED;
        if (alpha == currentPlaneColor.A)
            return;
        // Disables only the renderers. If a component is disabled during its own update, MonoBehaviourManager skips all components after it in this
        // frame, and other units would stand still.
        if (alpha <= 0)
            hpGaudeSprite.Enabled = background.Enabled = false;
        SetColor(currentPlaneColor.WithAlpha(MathF.Max(alpha, 0)));
    }

    private void UpdateBarPicture() => hpGaudeSprite.Sprite = SelectByHitPoints(showedRatio, greenGauge, yellowGauge, redGauge);

    private void SetColor(Color color) => hpGaudeSprite.Color = background.Color = currentPlaneColor = color;

    /// <summary>Draws a gauge in front of those with a higher <see cref="Ratio"/>.</summary>
    private void UpdateSortingOrder()
    {
        var step = (int)((1.001f - ratio) * SortingOrderSteps);
        if (step == extraSortingOrder)
            return;
        extraSortingOrder = step;
        (hpGaudeSprite.SortingOrder, background.SortingOrder) = (2 * step + 1, 2 * step);
    }
}
