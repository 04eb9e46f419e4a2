using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Determines the pictures of the unit, its height during jumps, and its drawing order relative to buildings.</summary>
public partial class UnitComponent
{
    private UnitSprites? unitSprites;
    private UnitSprites.AnimationType animationType;
    private bool useAttackAnimation;
    private float totalTime;

    /// <summary>The direction in which the unit is shown.</summary>
    private int oldDir = 4;

    private Transform? arrowEffect;

    /// <summary>The cell for which the unit's overlaps with buildings were last counted; −1 for none.</summary>
    private int lastCell = -1;

    private static Dictionary<CardType, UnitSprites> SpriteCache => World.Current.State<UnitSpritesByType>();

    public static UnitSprites GetUnitSprites(CardType cardType)
    {
        if (!SpriteCache.TryGetValue(cardType, out var cached))
            SpriteCache[cardType] = cached = new UnitSprites(cardType, cardType.HasAttackAnimation);
        return cached;
    }

    public static void PreLoadUnitSprites(CardType cardType) => GetUnitSprites(cardType);

    public static void ClearCache()
    {
        foreach (var sprites in SpriteCache.Values)
            sprites.Destroy();
        SpriteCache.Clear();
    }

    /// <summary>Sets the effect that points in the same direction as the unit; null for none.</summary>
    public void SetArrowEffect(Transform? trans)
    {
        arrowEffect = trans;
        UpdateEffectRotation(trans);
    }

    public void UpdateEffectRotation(Transform? trans)
    {
        if (trans.Exists() && unit != null)
            trans.LookAt(FieldComponent!.GetHalfWorldPositionFromFixedPointPosition(unit.Position + unit.GetDirectionVector()));
    }

    public void UpdateTexture()
    {
        var direction = GetUnitDirection();
        if (direction != -1)
            oldDir = direction;
        if (IsAttacking && useAttackAnimation)
        {
            SetAnimation(UnitSprites.AnimationType.Attack);
            ShowAttack();
            return;
        }
        SetAnimation(UnitSprites.AnimationType.Walk);
        Show(GetPicture(UnitSprites.AnimationType.Walk, (int)(totalTime * 1000)));
    }

    /// <summary>Returns the height above the ground during a jump, in world units. Long jumps consist of several hops.</summary>
    /// <param name="hops">Number of hops; values up to 2 give a single one.</param>
    /// <param name="progress">Progress of the jump, 0 to 1.</param>
    internal static float GetJumpHeight(float hops, float progress, bool isAtHome)
    {
        var height = isAtHome ? 2f : 8f;
        // A short jump is a single hop, whose height grows with the distance.
        if (hops <= 2)
            (height, hops) = (height + hops, 1);
        var currentHop = hops * progress;
        // Rises from 0 to 1 and falls again during each hop.
        var rise = (0.5f - MathF.Abs(0.5f - (currentHop - MathF.Floor(currentHop)))) * 2;
        if (currentHop < 0.5f)
        {
            // The unit crouches before it jumps: the height first falls below 0 and then rises to its maximum.
            return rise < 0.1f
                ? rise * 20 * -0.15f
                : height * ((2 * InterpolateUtils.SmoothStepBase((rise - 0.1f) * 0.5555555f + 0.5f) - 1) * 1.1f - 0.1f);
        }
        return currentHop >= hops - 0.5f
            ? height * (1 - 2 * InterpolateUtils.SmoothStepBase(currentHop + 0.5f - hops))
            : height * InterpolateUtils.SmoothStepBase(rise * 0.5f + 0.5f);
    }

    private void SetUpSprites()
    {
        if (unitSprites != null)
            return;
        var type = card!.Type;
        useAttackAnimation = type.HasAttackAnimation;
        unitSprites = GetUnitSprites(type);
        SetUnitTexture(UnitSprites.AnimationType.Walk);
        foreach (var renderer in dummySpriteRenderers.Prepend(spriteRenderer))
            unitSprites.SetAlphaMask(renderer);
        Show(GetPicture(UnitSprites.AnimationType.Walk, 0));
        if (type.IsFlyable)
            Height = DepthObjectTransform.Position.Y + floatAltitude;
        initY = Transform.Position.Y;
    }

    private void SetAnimation(UnitSprites.AnimationType type)
    {
        if (animationType == type)
            return;
        animationType = type;
        SetUnitTexture(type);
    }

    private void SetUnitTexture(UnitSprites.AnimationType type)
    {
        var info = unitSprites!.GetAnimationInfo(type);
        var (picture, shadow) = (DepthObjectTransform, shadowObject.Transform);
        picture.LocalPosition = picture.LocalPosition with { Y = (float)info.unitPositionY + floatAltitude };
        shadow.LocalPosition = shadow.LocalPosition with { Y = (float)info.shadowPositionY };
        picture.LocalScale = new Vector3((float)info.unitScale);
        shadow.LocalScale = new Vector3((float)info.shadowScale);
    }

    /// <summary>Shows the attack animation at the speed of the unit's attacks, so that the blow is visible at the time of the next hit.</summary>
    private void ShowAttack()
    {
        var timeScale = unit!.AbilityWait / (float)card!.Type.AbilityWait;
        var wait = unit.AbilityWait * Time.FixedDelta;
        // Seconds since the start of the animation for the hit at the end of AbilityWait. While this time is negative, the unit still shows the
        // animation for the previous hit or, during the windup, for the coming one.
        var animationTime = unit.AbilityProgress * Time.FixedDelta - (wait - timeScale * unitSprites!.AttackTime * 0.001f);
        // Without an earlier attack or a windup, AbilityProgress is Time + 1. Then there is no earlier animation that must be finished.
        var isFirst = unit.AbilityProgress > unit.Time;
        totalTime = animationTime >= 0 ? animationTime : isFirst ? 0 : MathF.Max(wait + animationTime, 0);
        var timeMs = (int)(totalTime / timeScale * 1000);
        // After the animation, slow units hold their weapon ready until the next one begins. Without this check the animation would be repeated, as if
        // they hit more often.
        if (timeMs > unitSprites.GetSpriteAnimation(oldDir, UnitSprites.AnimationType.Attack)?.AnimationDuration)
            timeMs = 0;
        if (GetPicture(UnitSprites.AnimationType.Attack, timeMs) is { } picture)
            Show(picture);
    }

    private Sprite? GetPicture(UnitSprites.AnimationType type, int timeMs)
        => unitSprites!.GetSpriteAnimation(oldDir, type) is { IsInvalid: false } animation ? animation.GetSprite(timeMs) : null;

    private void Show(Sprite? picture)
    {
        spriteRenderer.Sprite = picture;
        foreach (var renderer in dummySpriteRenderers)
            renderer.Sprite = picture;
    }

    private float GetJumpHeight()
    {
        if (unit == null || !IsJumping)
            return 0;
        var progress = (float)(unit.Time - unit.JumpStartTime) / Math.Max(unit.GoalTime - unit.JumpStartTime, 1);
        return GetJumpHeight(unit.JumpDistance, progress, noEffect);
    }

    private void OnMove(int prevPos, int newPos)
    {
        if (unitSprites == null || !FieldComponent.Exists())
            return;
        UpdateEffectRotation(arrowEffect);
        // Uses lastCell, not prevPos, because the unit must be removed from the cell to which it was added.
        if (newPos >= 0)
            ChangeUnitCounts(newPos, 1);
        if (lastCell >= 0)
            ChangeUnitCounts(lastCell, -1);
        lastCell = newPos;
    }

    /// <summary>Adds <paramref name="diff"/> to the unit count of each building that the unit overlaps when it is in this cell.</summary>
    private void ChangeUnitCounts(int cell, int diff)
    {
        var (map, mask) = (FieldComponent!.PotentialOverlapMap, unitSprites!.OverlapMask);
        var column = cell % Field.EXPECTED_WIDTH;
        for (var side = 0; side < 2; side++)
        {
            BaseBuildingSpriteComponent.PrepareUnitQueue();
            for (var i = unitSprites.GetStartAtX(column); i < unitSprites.GetLengthAtX(column); i++)
            {
                if (cell + mask[i] is var overlappedCell && (overlappedCell < 0 || overlappedCell >= map.Length) || map[overlappedCell] is not { } buildings)
                    continue;
                foreach (var building in buildings)
                    building.TryEnqueueForBottom();
            }
            if (side == 0)
                BaseBuildingSpriteComponent.DoBottomProcessing(diff);
            else
                BaseBuildingSpriteComponent.DoTopProcessing(diff);
        }
    }

    /// <summary>If the unit overlaps a building that was placed or moved, adds 1 to the building's number of overlapping units.</summary>
    private void RefreshDepth(BaseBuildingSpriteComponent comp, int from)
    {
        if (unitSprites == null || lastCell < 0 || comp.HitboxData is not { Data: { } offsets } hitbox)
            return;
        var column = lastCell % Field.EXPECTED_WIDTH;
        var (start, end) = (unitSprites.GetStartAtX(column), unitSprites.GetLengthAtX(column));
        var count = hitbox.GetLengthAtX(from % Field.EXPECTED_WIDTH);
        for (var i = 0; i < count; i++)
        {
            if (Array.IndexOf(unitSprites.OverlapMask, from + offsets[i] - lastCell, start, end - start) < 0)
                continue;
            BaseBuildingSpriteComponent.PrepareUnitQueue();
            comp.TryEnqueueForBottom();
            BaseBuildingSpriteComponent.DoBottomProcessing(1);
            comp.TryEnqueueForTop();
            BaseBuildingSpriteComponent.DoTopProcessing(1);
            return;
        }
    }

    private class UnitSpritesByType : Dictionary<CardType, UnitSprites>;
}
