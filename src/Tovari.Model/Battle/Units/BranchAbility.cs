namespace Tovari;

/// <summary>Reacts to damage, healing and cancelled buffs of a branch's units. Only berserkers react at present. Units share the instances.</summary>
public class BranchAbility
{
    private static readonly BranchAbility normalBranchAbility = new();
    private static readonly BranchAbility berserkerBranchAbility = new BerserkerBranchAbility();

    public static BranchAbility Get(CardBranch branch) =>
        branch == CardBranch.Berserker ? berserkerBranchAbility : normalBranchAbility;

    public virtual void OnDamaged(Unit unit, int damage)
    {
    }

    public virtual void OnHealed(Unit unit, int heal)
    {
    }

    public virtual void OnInvalidBuff(Unit unit)
    {
    }
}

/// <summary>Once hurt, berserkers are stronger and faster until their buffs are cancelled.</summary>
public class BerserkerBranchAbility : BranchAbility
{
    public override void OnDamaged(Unit unit, int damage)
    {
        if (unit.AbilityValue.IsBerserk || !unit.IsDamaged)
            return;
        unit.AbilityValue.SetBerserk(unit.SubAbilityValue);
        unit.VelocityValue.SetBerserk(unit.SubAbilityValue);
        unit.BerserkEffectObservers.Execute(true);
    }

    public override void OnInvalidBuff(Unit unit)
    {
        if (!unit.AbilityValue.IsBerserk)
            return;
        unit.AbilityValue.UnsetBerserk(true);
        unit.VelocityValue.UnsetBerserk(true);
        unit.BerserkEffectObservers.Execute(false);
    }
}
