/*
 * Gives the behaviours declared here types of their own, so that they can be constructed and told
 * apart. Through UnwrittenAlgorithm they get the target bookkeeping of BaseUnitAlgorithm, while
 * the four members which that class leaves abstract throw. DoAbilityIfReady therefore still
 * records the target and returns false for a unit that isn't ready, and reaches DoAbility only for
 * one that is. The two sub-algorithms derive from SubAlgorithm instead and ride along with a
 * behaviour.
 */
namespace Tovari;

/// <summary>Stands in for the behaviours that are still to be written.</summary>
public abstract class UnwrittenAlgorithm(Unit unit) : BaseUnitAlgorithm(unit)
{
    public override FieldElement? CurrentTarget => throw new NotImplementedException();

    public override VectorFixedPoint2 GetDestination() => throw new NotImplementedException();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition) => throw new NotImplementedException();

    public override void DoAbility(FieldElement target) => throw new NotImplementedException();
}

public class BomberAttackerAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class BomberDefenderAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class AttackRaiserAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class AttackSpeedRaiserAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class StopperAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class HealerAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class PoisonerAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class CharmAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class DamageInvalidatorAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class SweeperAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    /// <summary>
    /// The base getter throws InvalidOperationException, so a behaviour that is asked for its
    /// favourite has to override it. The value is fixed at construction.
    /// </summary>
    public override CardFavorite FavoriteTargetType { get; } = favorite;
}

public class AssaultDefenderAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    public override CardFavorite FavoriteTargetType { get; } = favorite;
}

public class MinRangeAttackerAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    public override CardFavorite FavoriteTargetType { get; } = favorite;
}

public class FavoriteOtherSideUnitsFlyingAttackerAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    public override CardFavorite FavoriteTargetType { get; } = favorite;
}

public class FlyingAttackerAlgorithm(Unit unit, CardFavorite favorite) : UnwrittenAlgorithm(unit)
{
    public override CardFavorite FavoriteTargetType { get; } = favorite;
}

public class FavoriteOtherSideUnitsAttackerAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class UnitsAndBarracksAlgorithm(Unit unit, bool isChangeAlgorithmBySkill) : UnwrittenAlgorithm(unit)
{
    public bool IsChangeAlgorithmBySkill { get; } = isChangeAlgorithmBySkill;
}

/// <summary>
/// Inherits a LogicUpdate that answers None, so the behaviour it accompanies goes on. The implicit
/// parameterless constructor meets the new() constraint of AttachSubAlgorithm.
/// </summary>
public class AvengerSubAlgorithm : SubAlgorithm;

public class NecromancerSubAlgorithm : SubAlgorithm;

/// <summary>
/// Not a BaseStraightMoveAlgorithm, so a type test for that class fails here.
/// </summary>
public class StraightMoveAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class AnyAttackerAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

public class DefenderAlgorithm(Unit unit) : UnwrittenAlgorithm(unit);

/// <summary>
/// Each T makes a separate type, so a type test must name the same T.
/// </summary>
public class FavoriteMapElementAttackerAlgorithm<T>(Unit unit) : UnwrittenAlgorithm(unit) where T : Building;

public class IgnoreOtherSideUnitsTargetAttackerAlgorithm<T>(Unit unit) : FavoriteMapElementAttackerAlgorithm<T>(unit) where T : Building;
