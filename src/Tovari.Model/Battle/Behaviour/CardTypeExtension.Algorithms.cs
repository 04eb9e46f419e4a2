/*
 * Picks the algorithm that controls a unit and returns a new object for each call. CreateAlgorithm
 * tests for the home base first, then for an attacker's assault, and only then looks at the card's
 * role. Roles that fight in the ordinary way, with or without a sub-algorithm, go on to
 * CreateAttackerOrDefenderAlgorithm, which decides by minimum range, flight, side and favourite
 * target. Both methods return at the first match, so the order of the tests is part of the rules.
 */
namespace Tovari;

/// <summary>Creates the behaviour of a unit, which depends on its card, its side and how it came onto the field.</summary>
public static partial class CardTypeExtension
{
    /// <param name="isChangeAlgorithmBySkill">Whether <paramref name="favorite"/> comes from a skill, not from the unit's card.</param>
    public static Algorithm CreateAlgorithm(
        Unit unit, CardFavorite favorite, bool isAssault = false, bool isBuildingMode = false, bool isChangeAlgorithmBySkill = false)
    {
        if (isBuildingMode)
            return new BuildingModeAlgorithm(unit);
        var isAttacker = unit.BattleSide == BattleSide.Attacker;
        // An assault only counts for attackers; a defender with isAssault set goes on to the
        // choice by role.
        if (isAttacker && isAssault)
            return new StraightMoveAlgorithm(unit);

        var role = unit.Card.Type.Role;
        switch (role)
        {
            case CardRole.Attacker or CardRole.ElementChanger or CardRole.WallJumper:
                return CreateAttackerOrDefenderAlgorithm(unit, favorite, isChangeAlgorithmBySkill);
            case CardRole.WallBreaker or CardRole.AreaBreaker:
                return isAttacker ? new BomberAttackerAlgorithm(unit) : new BomberDefenderAlgorithm(unit);
            case CardRole.AttackRaiser:
                return new AttackRaiserAlgorithm(unit);
            case CardRole.AttackWaitReducer:
                return new AttackSpeedRaiserAlgorithm(unit);
            case CardRole.Stopper:
                return new StopperAlgorithm(unit);
            case CardRole.Healer:
                return new HealerAlgorithm(unit);
            case CardRole.Poisoner:
                return new PoisonerAlgorithm(unit);
            case CardRole.Charm:
                return new CharmAlgorithm(unit);
            case CardRole.Avenger:
                // The role is Avenger here, so the false flag can't lead to the exception for
                // element changers; it only reaches UnitsAndBarracksAlgorithm. A
                // BuildingModeAlgorithm would throw in AttachSubAlgorithm, but units in the home
                // base have already returned above.
                return CreateAttackerOrDefenderAlgorithm(unit, favorite, false).AttachSubAlgorithm<AvengerSubAlgorithm>();
            case CardRole.Necromancer:
                return CreateAttackerOrDefenderAlgorithm(unit, favorite, false).AttachSubAlgorithm<NecromancerSubAlgorithm>();
            case CardRole.Parasite:
                return CreateAttackerOrDefenderAlgorithm(unit, favorite, false).AttachSubAlgorithm<VampireSubAlgorithm>();
            case CardRole.DamageInvalidator:
                return new DamageInvalidatorAlgorithm(unit);
            case CardRole.Sweeper:
                return new SweeperAlgorithm(unit, favorite);
            case CardRole.AssaultAttacker:
                return isAttacker ? new AssaultAttackerAlgorithm(unit, favorite) : new AssaultDefenderAlgorithm(unit, favorite);
            // An unlisted role doesn't throw: the unit gets this fallback on either side, and
            // favorite is ignored.
            default:
                LogService.LogWarning($"Missing algorithm definition for role {role} !!!!");
                return new AnyAttackerAlgorithm(unit);
        }
    }

    public static Algorithm CreateAttackerOrDefenderAlgorithm(Unit unit, CardFavorite favorite, bool isChangeAlgorithmBySkill)
    {
        // A minimum range outweighs side, flight and favourite target, so defenders get this
        // algorithm too.
        if (unit.Card.Type.MinRange > 0)
            return new MinRangeAttackerAlgorithm(unit, favorite);
        var isAttacker = unit.BattleSide == BattleSide.Attacker;
        // Stands before the defender test, so that flying units of both sides can get this
        // algorithm.
        if (favorite == CardFavorite.OtherSideUnit && unit.IsFlying)
            return new FavoriteOtherSideUnitsFlyingAttackerAlgorithm(unit, favorite);
        // The remaining defenders end here, whatever favorite says. Below this line the unit is an
        // attacker.
        if (!isAttacker)
            return new DefenderAlgorithm(unit);
        if (favorite == CardFavorite.OtherSideUnit)
            return new FavoriteOtherSideUnitsAttackerAlgorithm(unit);
        if (unit.IsFlying)
            return new FlyingAttackerAlgorithm(unit, favorite);

        // Only attackers on the ground that don't favour units get here. If a skill sets Treasure,
        // for example, an element changer passes both tests and gets the ResourceBuilding
        // algorithm from the switch.
        if (unit.Card.Type.Role == CardRole.ElementChanger)
        {
            if (favorite == CardFavorite.DefenceBuilding)
                return new FavoriteMapElementAttackerAlgorithm<DefenceBuilding>(unit);
            // An element changer only gets here if its favourite target comes from a skill.
            if (!isChangeAlgorithmBySkill)
                throw new InvalidOperationException("属性変更ユニットだけど優先対象が存在しない" + unit);
        }
        return favorite switch
        {
            CardFavorite.DefenceBuilding => new IgnoreOtherSideUnitsTargetAttackerAlgorithm<DefenceBuilding>(unit),
            CardFavorite.Wall => new BomberAttackerAlgorithm(unit),
            CardFavorite.Treasure => new IgnoreOtherSideUnitsTargetAttackerAlgorithm<ResourceBuilding>(unit),
            CardFavorite.Barracks => new UnitsAndBarracksAlgorithm(unit, isChangeAlgorithmBySkill),
            _ => new AnyAttackerAlgorithm(unit),
        };
    }
}
