using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A piece on a raid map, which hops from position to position.</summary>
public class WalkingPieceComponent : Component
{
    /// <summary>In units per second.</summary>
    private const float SPEED = 420;
    private const float HOP_LENGTH = 52;
    private const float HOP_HEIGHT = 18;

    private readonly Queue<Vector3> path = [];

    /// <summary>The position without the height of the current hop.</summary>
    private Vector3 groundPosition;
    private float walkedDistance;
    private Action? arrivalHandler;

    public bool IsWalking => path.Count > 0;

    public void PlaceAt(Vector3 position)
    {
        path.Clear();
        arrivalHandler = null;
        groundPosition = Transform.LocalPosition = position;
    }

    /// <param name="positions">The positions to visit, in order.</param>
    /// <param name="onArrived">Called at the last position, unless the piece is redirected before.</param>
    public void WalkAlong(IEnumerable<Vector3> positions, Action? onArrived = null)
    {
        path.Clear();
        foreach (var position in positions)
            path.Enqueue(position);
        (walkedDistance, arrivalHandler) = (0, onArrived);
    }

    protected override void OnUpdate()
    {
        if (!path.TryPeek(out var next))
            return;
        var (step, remaining) = (SPEED * World.Clock.Delta, next - groundPosition);
        walkedDistance += step;
        if (remaining.Length() > step)
            groundPosition += Vector3.Normalize(remaining) * step;
        else
            groundPosition = path.Dequeue();
        Transform.LocalPosition = groundPosition + (IsWalking ? new Vector3(0, HOP_HEIGHT * MathF.Abs(MathF.Sin(walkedDistance / HOP_LENGTH * MathF.PI)), 0) : Vector3.Zero);
        if (IsWalking)
            return;
        var handler = arrivalHandler;
        arrivalHandler = null;
        handler?.Invoke();
    }
}
