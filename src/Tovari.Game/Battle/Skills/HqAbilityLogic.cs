namespace Tovari;

/// <summary>What a general's headquarters does to those around it, for the whole battle.</summary>
public partial class HqAbilityLogic
{
    public static HqAbilityLogic Create(
        VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general) => new();

    public virtual void Destroy()
    {
    }
}
