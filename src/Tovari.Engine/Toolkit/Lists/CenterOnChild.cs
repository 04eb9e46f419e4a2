using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Scrolls one child of its object to the middle of the list whenever the player lets go, so that the list stops at a whole page or card.
/// </summary>
public class CenterOnChild : ListPart
{
    /// <summary>
    /// A drag by more than this number of units, including the predicted glide, leads to the next child, even if the current one is still nearer.
    /// </summary>
    private const float MinPullToNextChild = 40;

    /// <summary>After a flick, the list selects the child that it would reach in this time at constant speed. In sixtieths of a second.</summary>
    private const float PredictedFrames = 10;

    private readonly HandlerList<SceneObject> centering = new();
    private readonly HandlerList<SceneObject> reached = new();
    private SceneObject? centeredChild;
    private bool isMoving;
    private bool originalAlwaysAcceptsDrags;

    /// <summary>Raised with the selected child before the list moves to it, even if the child is in the middle already.</summary>
    public event Action<SceneObject> Centering
    {
        add => centering.Add(value);
        remove => centering.Remove(value);
    }

    /// <summary>Raised when the selected child has reached the middle. Not raised for a child if another one was selected meanwhile.</summary>
    public event Action<SceneObject> Reached
    {
        add => reached.Add(value);
        remove => reached.Remove(value);
    }

    /// <summary>The child that was last selected for the middle; null if there is none.</summary>
    public SceneObject? CenteredChild => centeredChild.Exists() ? centeredChild : null;

    /// <summary>Moves the nearest child to the middle. Does nothing without children.</summary>
    public void Recenter(bool immediately = false) => CenterOn(FindNearestChild(Vector2.Zero), immediately);

    /// <summary>
    /// Moves the child to the middle, with an animation unless <paramref name="immediately"/> is set. Does nothing without a list or child.
    /// </summary>
    public void CenterOn(SceneObject? child, bool immediately = false)
    {
        if (List is not { } list || !child.Exists())
            return;
        (centeredChild, isMoving) = (child, true);
        centering.Raise(child);
        // A handler may have selected another child.
        if (centeredChild == child)
            list.ScrollBy(GetDistanceFromMiddle(list, child), immediately);
    }

    protected override void SubscribeTo(Scrollable list)
    {
        // Drags move another child to the middle, even if all children are visible.
        (originalAlwaysAcceptsDrags, list.AlwaysAcceptsDrags) = (list.AlwaysAcceptsDrags, true);
        list.TurnPage = TurnPage;
        list.TouchEnded += SelectChildAfterTouch;
        list.Arrived += OnArrived;
    }

    protected override void UnsubscribeFrom(Scrollable list)
    {
        list.AlwaysAcceptsDrags = originalAlwaysAcceptsDrags;
        list.TurnPage = null;
        list.TouchEnded -= SelectChildAfterTouch;
        list.Arrived -= OnArrived;
    }

    /// <summary>Selects the nearest child only now, because layouts may not have arranged the children in <c>OnEnable</c> yet.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        if (CenteredChild == null)
            Recenter(immediately: true);
    }

    private void TurnPage(int side)
    {
        if (List is { } list && CenteredChild is { } from)
            CenterOn(FindNeighbour(list, from, side) ?? from);
    }

    private void SelectChildAfterTouch(Scrollable list)
    {
        var glideDistance = list.Momentum * PredictedFrames;
        var child = FindNearestChild(glideDistance);
        if (child != null && child == CenteredChild)
        {
            // Distance from the child to the predicted middle of the visible area; positive to the right and downwards.
            var pull = ProjectOnScrollAxis(list, glideDistance - GetDistanceFromMiddle(list, child));
            if (MathF.Abs(pull) > MinPullToNextChild)
                child = FindNeighbour(list, child, MathF.Sign(pull)) ?? child;
        }
        CenterOn(child);
    }

    private void OnArrived(Scrollable list)
    {
        if (!isMoving || CenteredChild is not { } child)
            return;
        isMoving = false;
        reached.Raise(child);
    }

    /// <summary>Returns the child that will be nearest to the middle after the list has moved by the given distance.</summary>
    private SceneObject? FindNearestChild(Vector2 distance)
        => List is { } list ? FindChildWithSmallestDistance(child => MathF.Abs(ProjectOnScrollAxis(list, GetDistanceFromMiddle(list, child) - distance))) : null;

    /// <summary>Returns the next child: to the right or below for 1, to the left or above for -1.</summary>
    private SceneObject? FindNeighbour(Scrollable list, SceneObject origin, int side)
    {
        var from = ProjectOnScrollAxis(list, GetDistanceFromMiddle(list, origin));
        return FindChildWithSmallestDistance(child =>
        {
            var distance = (ProjectOnScrollAxis(list, GetDistanceFromMiddle(list, child)) - from) * side;
            return distance > 0.01f ? distance : float.MaxValue;
        });
    }

    private SceneObject? FindChildWithSmallestDistance(Func<SceneObject, float> getDistance)
    {
        SceneObject? best = null;
        var least = float.MaxValue;
        foreach (var child in Transform.Children)
        {
            if (!child.SceneObject.ActiveSelf)
                continue;
            var distance = getDistance(child.SceneObject);
            if (distance < least)
                (best, least) = (child.SceneObject, distance);
        }
        return best;
    }

    private static Vector2 GetDistanceFromMiddle(Scrollable list, SceneObject child)
    {
        var place = list.Frame.WorldToLocalPoint(child.Transform.Position);
        var (min, max) = list.View;
        return (new Vector2(place.X, place.Y) - (min + max) / 2) * list.Axes;
    }

    private static float ProjectOnScrollAxis(Scrollable list, Vector2 distance) => list.IsVertical ? -distance.Y : distance.X;
}
