namespace Tovari;

/// <summary>Shoots fire arrows, which cause much more damage to war machines, cavalry and elephants.</summary>
public class FireArcherTower : Cannon
{
    /// <summary>Factor for the damage to all units that are weak to fire, not only to rams.</summary>
    public const int DAMAGE_RATIO_FOR_RAM = 20;

    public override MapType MapType => MapType.FireArcherTower;

    public override WeakType? AttackType => WeakType.Fire;

    public override bool CheckWeakTypeTarget(FieldElement target) => target is Unit unit && unit.CheckWeakType(WeakType.Fire);

    protected override void OnHit(IShell shell)
    {
        if (shell.TargetElement is not Unit { IsAlive: true } target)
            return;
        var isCritical = CheckWeakTypeTarget(target);
        Strike(target, isCritical ? AttackDamage * DAMAGE_RATIO_FOR_RAM : AttackDamage, isCritical);
    }
}
