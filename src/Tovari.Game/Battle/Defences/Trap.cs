namespace Tovari;

/// <summary>Lies hidden in the ground until an attacker comes near.</summary>
public abstract partial class Trap : MapElement
{
    public override bool[,] GetMatrix() => Matrix.TRAP;
}

/// <summary>A trap that moves about during a battle.</summary>
public interface IMoveableTrap
{
    VectorFixedPoint2 CurrentPosition { get; }
}

/// <summary>A trap whose damage abilities can change.</summary>
public interface IAttackableTrap
{
    RaisableValue AttackDamageValue { get; }
}
