namespace Tovari;

/// <summary>What views show at a place and turn towards another.</summary>
public interface IRotatingEffect : IPositioned
{
    VectorFixedPoint3 TargetPosition { get; }
}

/// <summary>The beam of a weapon. It can end and be shown again any number of times.</summary>
public class BasicRotatingEffect(VectorFixedPoint3 pos, VectorFixedPoint3 targetPos) : IRotatingEffect, IDestroyable
{
    public event Action? DestroyObservers;

    public VectorFixedPoint3 Position3d => pos;

    public VectorFixedPoint3 TargetPosition { get; set; } = targetPos;

    public void ExecuteDestroyObservers() => DestroyObservers?.Invoke();
}
