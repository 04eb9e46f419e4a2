namespace Tovari;

/// <summary>An effect that faces a position.</summary>
public interface IRotatingEffect : IPositioned
{
    VectorFixedPoint3 TargetPosition { get; }
}

/// <summary>Position and direction of a weapon's beam. The object is reused for all shots.</summary>
public class BasicRotatingEffect(VectorFixedPoint3 pos, VectorFixedPoint3 targetPos) : IRotatingEffect, IDestroyable
{
    public event Action? DestroyObservers;

    public VectorFixedPoint3 Position3d => pos;

    public VectorFixedPoint3 TargetPosition { get; set; } = targetPos;

    public void ExecuteDestroyObservers() => DestroyObservers?.Invoke();
}
