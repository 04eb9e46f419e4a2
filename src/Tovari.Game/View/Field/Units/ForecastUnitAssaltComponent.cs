/*
 * Initialize binds the component to a field and a card type, and Refresh then moves the forecast,
 * stretches its line to the target and turns its arrows there. The line and arrows come from
 * FXPool on the first Refresh and are reused by later ones, which update cached values only when
 * the input changes. ReleaseFx gives them back and unbinds the field, after which Initialize may
 * be called again.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows where a platoon would charge: a line leads to its target, and a wider formation has more arrows side by side.</summary>
public class ForecastUnitAssaltComponent : Component
{
    private const float ARROW_WIDTH = 15;
    private const float ARROW_HALF_WIDTH = 7.5f;
    private const int LINE_WIDTH = 3;

    [TemplateField] private Transform arrowParent;
    [TemplateField] private Transform lineParent;

    private readonly List<SceneObject> arrowFxs = [];
    private FieldComponent? fieldComp;
    private CardType? cardType;
    private VectorFixedPoint2? targetPos;
    private Vector3 targetWorldPos;
    private SceneObject? lineFx;
    private HQAbilityRectangleEffectComponent? lineComp;
    private int activeArrowCount;
    /// <summary>
    /// Starts at -1, outside the range of alpha, so the first Refresh after Initialize passes its
    /// opacity to the line.
    /// </summary>
    private float prevAlpha = -1;

    /// <summary>
    /// Six units per line give 2 arrows, seven give 3, and ten or more give 4.
    /// </summary>
    public static int GetBaseForecastArrowCount(int unitCountPerLine) => unitCountPerLine switch
    {
        < 4 => 1,
        < 7 => 2,
        < 10 => 3,
        _ => 4,
    };

    public void Initialize(FieldComponent fieldComp, CardType cardType)
    {
        if (this.fieldComp != null)
            throw new InvalidOperationException("Is already created.");
        (this.fieldComp, this.cardType, prevAlpha) = (fieldComp, cardType, -1);
    }

    /// <param name="alpha">Opacity of the line, 0 to 1.</param>
    public void Refresh(VectorFixedPoint2 fixedPos, VectorFixedPoint2 targetPos, float alpha)
    {
        EnsureInitialized();
        if (targetPos != this.targetPos)
        {
            this.targetPos = targetPos;
            targetWorldPos = fieldComp!.GetWorldPositionFromFixedPointPosition(targetPos);
        }
        UpdateLineFx(alpha);
        ChangeArrowsCount(GetBaseForecastArrowCount(cardType!.UnitCountPerLine));
        for (var i = 0; i < activeArrowCount; i++)
        {
            var arrow = arrowFxs[i].Transform;
            // Centres the row on its parent: three arrows get X = -15, 0 and 15, two get -7.5 and
            // 7.5.
            arrow.LocalPosition = arrow.LocalPosition with { X = (1 - activeArrowCount) * ARROW_HALF_WIDTH + i * ARROW_WIDTH };
        }
        Transform.Position = fieldComp!.GetHalfWorldPositionFromFixedPointPosition(fixedPos);
        arrowParent.LookAt(targetWorldPos);
    }

    public void ReleaseFx()
    {
        EnsureInitialized();
        // The list also holds arrows that are merely hidden, so these return to the pool too.
        foreach (var effect in arrowFxs.Append(lineFx).Where(static effect => effect.Exists()))
            FXPool.ReleaseInstance(effect!);
        arrowFxs.Clear();
        (lineFx, lineComp, activeArrowCount, fieldComp) = (null, null, 0, null);
    }

    private void EnsureInitialized()
    {
        if (fieldComp == null)
            throw new InvalidOperationException("Forecast fx is not created.");
    }

    private void UpdateLineFx(float alpha)
    {
        if (lineFx == null)
        {
            lineFx = FXPool.GetInstance(FXPrefabPaths.FORECAST_LINE, ClipWrap.Loop, lineParent, false);
            lineComp = lineFx.GetComponentInChildren<HQAbilityRectangleEffectComponent>();
            lineComp?.Initialize(LINE_WIDTH, 0);
        }
        if (lineComp == null)
            return;
        lineComp.ForceTargetPosition = targetWorldPos;
        if (alpha == prevAlpha)
            return;
        prevAlpha = alpha;
        lineComp.SetValue(alpha);
    }

    /// <summary>
    /// Keeps surplus arrows for reuse: going from 3 to 1 hides two, and going back to 3 shows them
    /// without asking the pool.
    /// </summary>
    private void ChangeArrowsCount(int count)
    {
        if (count == activeArrowCount)
            return;
        activeArrowCount = count;
        while (arrowFxs.Count < count)
        {
            var arrow = FXPool.GetInstance(FXPrefabPaths.FORECAST_ARROW, ClipWrap.Loop, arrowParent, false);
            // With no rotation of its own, the arrow points where arrowParent is turned.
            arrow.Transform.LocalRotation = Quaternion.Identity;
            arrowFxs.Add(arrow);
        }
        for (var i = 0; i < arrowFxs.Count; i++)
            arrowFxs[i].SetActive(i < count);
    }
}
