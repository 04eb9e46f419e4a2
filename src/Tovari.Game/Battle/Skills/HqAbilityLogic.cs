namespace Tovari;

/// <summary>A commander's ability while it lasts.</summary>
public abstract partial class HqAbilityLogic
{
    public static HqAbilityLogic Create(
        VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general) =>
        throw new NotImplementedException();

    public virtual void Destroy() => throw new NotImplementedException();
}
