using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A piece on a raid map, which hops from position to position.</summary>
public class WalkingPieceComponent : Component
{
    private const float PACE = 420;
    private const float HOP_LENGTH = 52;
    private const float HOP_HEIGHT = 18;

    private readonly Queue<Vector3> way = [];
    private Vector3 ground;
    private float gone;
    private Action? arrived;

    public bool IsWalking => way.Count > 0;

    public void Put(Vector3 place)
    {
        way.Clear();
        arrived = null;
        ground = Transform.LocalPosition = place;
    }

    /// <param name="places">The positions to visit, in order.</param>
    /// <param name="then">Called at the last position, unless the piece is redirected before.</param>
    public void Go(IEnumerable<Vector3> places, Action? then = null)
    {
        way.Clear();
        foreach (var place in places)
            way.Enqueue(place);
        (gone, arrived) = (0, then);
    }

    protected override void OnUpdate()
    {
        if (!way.TryPeek(out var next))
            return;
        var (step, rest) = (PACE * World.Clock.Delta, next - ground);
        gone += step;
        if (rest.Length() > step)
            ground += Vector3.Normalize(rest) * step;
        else
            ground = way.Dequeue();
        Transform.LocalPosition = ground + (IsWalking ? new Vector3(0, HOP_HEIGHT * MathF.Abs(MathF.Sin(gone / HOP_LENGTH * MathF.PI)), 0) : Vector3.Zero);
        if (IsWalking)
            return;
        var then = arrived;
        arrived = null;
        then?.Invoke();
    }
}
