namespace Tovari;

/// <summary>Determines what a unit may attack and which targets it prefers.</summary>
public partial class Unit
{
    /// <summary>Returns whether the target is of the given kind. "Self side" always means attackers, "other side" always defenders.</summary>
    public static bool CheckFavoriteTargetType(CardFavorite favorite, FieldElement? target)
    {
        switch (favorite)
        {
            case CardFavorite.Any:
                return true;
            case CardFavorite.DefenceBuilding:
                return target is DefenceBuilding;
            case CardFavorite.Wall:
                return target is Wall;
            case CardFavorite.Treasure:
                return target is ResourceBuilding;
            case CardFavorite.SelfSideUnit:
                return target is Unit { BattleSide: BattleSide.Attacker };
            case CardFavorite.Grave:
                return false;
            case CardFavorite.OtherSideUnit:
                return target is Unit { BattleSide: BattleSide.Defence };
            case CardFavorite.Barracks:
                return target is Barrack or Unit { BattleSide: BattleSide.Defence };
            default:
                LogService.LogError("UnknownTarget : " + target);
                return false;
        }
    }

    /// <summary>
    /// Returns whether the target is null or a map element that units of the side must not attack. Attackers spare their own headquarters, which is
    /// the only map element that defenders attack. Neither side attacks traps, obstacles or destroyed elements.
    /// </summary>
    public static bool IsInvalidAttackBuilding(BattleSide battleSide, FieldElement? target)
    {
        if (target is not MapElement element)
            return target == null;
        return IsHQ(element) != (battleSide == BattleSide.Defence) || element is Trap || element.MapType == MapType.Obstacle || !element.IsAlive;
    }

    public bool IsInvalidBuilding(FieldElement? target) => IsInvalidAttackBuilding(battleSide, target);

    public override bool CheckWeakTypeTarget(FieldElement target) =>
        type.Branch == CardBranch.ArcheryCavalry && target is Unit unit && unit.CheckWeakType(WeakType.Fire);

    public bool CheckWeakType(WeakType? weak)
    {
        if (weak == null)
            return false;
        foreach (var status in InvalidWeakSet)
        {
            if (status.WeakType == weak)
                return false;
        }
        return type.CheckWeakType(weak);
    }

    public void SetInvalidWeak(WeakTypeStatus status) => InvalidWeakSet.Add(status);

    public void RemoveInvalidWeak(WeakTypeStatus status) => InvalidWeakSet.Remove(status);

    public override bool IsInvalidDamage()
    {
        var chance = Field.Units[battleSide].GetPassiveBuffValue(BuffType.InvalidDamage, this);
        return chance != 0 && RandomUtils.Range(0, 100) < chance;
    }

    public MapElement? GetFavoriteNearestMapElement() => GetNearestMapElement(type.Favorite);

    /// <summary>
    /// Returns the nearest resource or defence building if that is the favourite kind and there is one, otherwise the nearest building of any kind.
    /// </summary>
    public MapElement? GetNearestMapElement(CardFavorite favorite)
    {
        MapElement? nearest = favorite switch
        {
            CardFavorite.Treasure => Field.GetNearestMapElement<ResourceBuilding>(position),
            CardFavorite.DefenceBuilding => Field.GetNearestMapElement<DefenceBuilding>(position),
            _ => null,
        };
        return nearest ?? Field.GetNearestMapElement<Building>(position);
    }

    /// <summary>Returns the enemy units on a cell, then the map element there. Omits flying or ground targets if the card can't hit them.</summary>
    public IEnumerable<FieldElement> GetAttackableTargets(int pos)
    {
        foreach (var unit in Field.Units[battleSide.OtherSide()].GetByPosition(pos))
        {
            if (type.IsTargetable(unit.IsFlying))
                yield return unit;
        }
        if (type.IsTargetable(false) && Field.GetMapElement(pos) is { } element)
            yield return element;
    }

    public IEnumerable<FieldElement> GetAlliedTargets(int pos) => Field.Units[battleSide].GetByPosition(pos);

    private static bool IsHQ(MapElement element) => element.MapType == MapType.HQ;
}
