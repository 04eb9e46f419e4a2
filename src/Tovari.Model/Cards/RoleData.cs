namespace Tovari;

/// <summary>Properties of units that depend only on the role of their card.</summary>
public class RoleData(bool canDealDamage, bool needGrid, bool isBuffTarget)
{
    private static readonly RoleData none = new(false, false, false);

    private static readonly Dictionary<CardRole, RoleData> roles = new()
    {
        [CardRole.Attacker] = new(true, true, true),
        [CardRole.WallBreaker] = new(false, true, true),
        [CardRole.AttackRaiser] = new(false, false, false),
        [CardRole.AttackWaitReducer] = new(false, false, false),
        [CardRole.Stopper] = new(false, false, true),
        [CardRole.Healer] = new(false, false, false),
        [CardRole.Poisoner] = new(true, true, true),
        [CardRole.Charm] = new(true, true, true),
        [CardRole.ElementChanger] = new(true, true, true),
        [CardRole.Avenger] = new(true, true, true),
        [CardRole.Necromancer] = new(true, true, true),
        [CardRole.DamageInvalidator] = new(false, false, false),
        [CardRole.Sweeper] = new(true, false, true),
        [CardRole.WallJumper] = new(true, true, true),
        [CardRole.Parasite] = new(true, true, true),
        [CardRole.AreaBreaker] = new(false, true, true),
        [CardRole.AssaultAttacker] = new(true, true, true),
    };

    /// <summary>Whether units with this role normally attack enemies. Others explode, stop enemies or support allies.</summary>
    public bool CanDealDamage => canDealDamage;

    /// <summary>Whether the field creates shared path finders to the targets of ground units with this role.</summary>
    public bool NeedGrid => needGrid;

    /// <summary>Whether other units can support units with this role.</summary>
    public bool IsBuffTarget => isBuffTarget;

    public static RoleData Get(CardRole role) => roles.GetValueOrDefault(role, none);
}
