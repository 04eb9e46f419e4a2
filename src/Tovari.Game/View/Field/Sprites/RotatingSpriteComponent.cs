using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a rotating weapon. In battle, the model determines its direction. Outside battles, most weapons turn now and then, but usually point away
/// from the castle.
/// </summary>
public abstract class RotatingSpriteComponent : AttackRangeSpriteComponent
{
    /// <summary>Number of directions in which a weapon can point. Some weapons are drawn in only half of them.</summary>
    protected const int DirectionCount = 16;

    private const float MinIdleSeconds = 4;

    [TemplateField] protected List<SpriteRenderer> barrelSpriteRenderer = [];
    [TemplateField] protected AnimationBuildingSpriteData animationBarrelSpriteData;

    protected RotatingDefenceBuilding? defenceBuilding;

    /// <summary>Index of the direction in which the weapon is drawn at first. Updated while the weapon turns automatically outside battles.</summary>
    protected int rotateNum;

    protected Sprite?[] FirstFrameByDirection => animationBarrelSpriteData.Animation.Sequence[0].Parts;

    /// <summary>Wraps the index of a direction around, so that it is less than the number of directions in which the weapon is drawn.</summary>
    protected virtual int UpdateMaxRotationNum(int rotateNum) => rotateNum & MapElement!.MapType switch
    {
        MapType.Railgun => DirectionCount / 2 - 1,
        _ => DirectionCount - 1,
    };

    /// <summary>Shows the barrels in the direction with that number.</summary>
    protected abstract void SetBarrelSprite(int index);

    /// <summary>Returns whether the weapon turns automatically.</summary>
    protected virtual bool CanRotation() => MapElement is Cannon { } cannon && cannon.IsCompleted();

    /// <summary>Returns the index of the picture for a direction.</summary>
    /// <param name="rad">Angle to the x axis in radians.</param>
    protected virtual int GetTextureNum(FixedPoint rad)
        => MapElement.GetDirectionNumber(rad) / (MapElement!.MapType == MapType.Railgun ? 2 : 1);

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        defenceBuilding = MapElement as RotatingDefenceBuilding;
        // Also during an upgrade, when most weapons don't turn.
        if (defenceBuilding != null)
            rotateNum = GetTextureNum(defenceBuilding.GetAngleToCastle());
        if (IsPeaceful && CanRotation())
            InvokeRepeating(Rotation, GetRandomInterval(), GetRandomInterval());
        if (defenceBuilding is Railgun railgun)
        {
            rotateNum = GetTextureNum(railgun.Angle);
            railgun.RotationObservers += UpdateSprite;
        }
        SetBarrelSprite(rotateNum);
    }

    protected override void UpdateInternal()
    {
        if (!IsPeaceful && CanRotation())
            UpdateSprite();
    }

    protected void UpdateSprite() => SetBarrelSprite(GetTextureNum(defenceBuilding!.Angle));

    protected override void SetBuildingSortingDepth(int layerId, short order)
    {
        base.SetBuildingSortingDepth(layerId, order);
        // Draws the barrels of a tower even above buildings and walking units in front of the tower.
        var isOnTower = MapElement != null && BuildingData.GetOrDefault(MapElement).HasBarrelOnTop;
        foreach (var barrel in barrelSpriteRenderer)
        {
            if (isOnTower)
                barrel.SortingLayer = IsForcedToFront ? VKSortingLayers.FLIGHT_UNIT : VKSortingLayers.GROUND_UNIT;
            else
                Sort(barrel, layerId, order);
        }
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        CancelInvoke();
        if (defenceBuilding is Railgun railgun)
            railgun.RotationObservers -= UpdateSprite;
    }

    private void UpdateSprite(IRotatingEffect effect) => UpdateSprite();

    private static float GetRandomInterval() => MinIdleSeconds + MinIdleSeconds * Random.Shared.NextSingle();

    private void Rotation()
    {
        var directionDifference = MapElement?.Field.Castle == null ? 0 : rotateNum - GetTextureNum(defenceBuilding!.GetAngleToCastle());
        rotateNum = UpdateMaxRotationNum(rotateNum + ChooseStep(directionDifference, UpdateMaxRotationNum(-1) + 1, Random.Shared.NextSingle()));
        SetBarrelSprite(rotateNum);
    }

    /// <summary>Returns a random step of 1 or −1, mostly the one that brings <paramref name="directionDifference"/> closer to 0.</summary>
    /// <param name="directionDifference">Index of the current direction minus that of the direction away from the castle.</param>
    /// <param name="directions">Number of directions in which the weapon can be drawn.</param>
    internal static int ChooseStep(int directionDifference, int directions, float randomValue) => directionDifference == 0
        ? randomValue >= 0.5f ? 1 : -1
        // The directions form a circle: if this bit is set, steps of 1 reach 0 at least as soon as steps of −1.
        : randomValue >= 0.2f == ((directionDifference & directions / 2) == 0) ? -1 : 1;
}
