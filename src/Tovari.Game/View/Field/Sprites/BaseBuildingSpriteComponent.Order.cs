using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Determines the drawing order of the building. Buildings that overlap nothing behind them are drawn first, and those that overlap nothing in front
/// of them last, in both cases grouped by texture. The remaining buildings are sorted by distance, together with units. Some overlaps between
/// buildings of the same texture don't count: see <see cref="GroupStanding"/>.
/// </summary>
public partial class BaseBuildingSpriteComponent
{
    /// <summary>Sorting order of a building that is drawn above all others. The arrows around it have a higher one.</summary>
    private const int FrontOrder = short.MaxValue - 1;

    private readonly OverlapSideData bottomData = new();
    private readonly OverlapSideData topData = new();
    private int buildingTextureHash;
    private bool forceFront;

    /// <summary>Whether the building is drawn below units and other buildings.</summary>
    protected bool forceFloor;

    /// <summary>Whether the building overlaps other pictures on one side.</summary>
    private enum GroupStanding : byte
    {
        /// <summary>The building overlaps no other picture on this side.</summary>
        EDGE,

        /// <summary>Overlaps only buildings that have the same texture and aren't <see cref="NOT_EDGE"/> themselves.</summary>
        MAYBE_EDGE,
        NOT_EDGE,
    }

    /// <summary>The bottom side is the one behind the building, because pictures there are drawn beneath it.</summary>
    private enum Side
    {
        Bottom,
        Top,
    }

    /// <summary>The cells that the picture covers; null in battle for a trap that is drawn flat on the ground.</summary>
    public HitboxList? HitboxData { get; protected set; }

    private static Queues WorkLists => World.Current.State<Queues>();

    public static void PrepareUnitQueue() => WorkLists.OverlappedByUnit.Clear();

    /// <param name="diff">Change of the number of units that overlap the queued buildings: 1 or −1.</param>
    public static void DoBottomProcessing(int diff) => ChangeUnitCounts(Side.Bottom, diff);

    public static void DoTopProcessing(int diff) => ChangeUnitCounts(Side.Top, diff);

    public void TryEnqueueForBottom() => Enqueue(WorkLists.OverlappedByUnit, this);

    public void TryEnqueueForTop() => Enqueue(WorkLists.OverlappedByUnit, this);

    /// <summary>Sets whether the building is drawn above all other buildings, for example while the player moves it.</summary>
    public void ForceFront(bool isActive)
    {
        if (forceFront == isActive)
            return;
        forceFront = isActive;
        UpdateDepth();
    }

    /// <summary>Updates the overlaps and the drawing order for a new position. Doesn't move the picture.</summary>
    /// <param name="prevPos">The previous cell; −1 for a new building.</param>
    public void Move(List<BaseBuildingSpriteComponent>?[] overlapData, int prevPos, int newPos)
    {
        if (prevPos == newPos)
            return;
        if (prevPos >= 0)
            RemoveFromOverlappingBuildings(prevPos);
        if (newPos >= 0)
        {
            if (MapElementComponent?.FieldComponent is { } field)
            {
                field.RegisterHitboxes(this, newPos);
                field.DoRefreshDepth(this, newPos);
            }
            CheckOverlappingBuildings(overlapData, newPos);
            AddToOverlappingBuildings();
        }
        if (UpdateStanding(Side.Bottom) | UpdateStanding(Side.Top))
            AddToOverlappingBuildings();
        UpdateDepth();
    }

    /// <summary>Finds the buildings that overlap this one, both behind it and in front of it.</summary>
    /// <param name="forcePos">The cell of the building; −1 for its cell in the model.</param>
    public void CheckOverlappingBuildings(List<BaseBuildingSpriteComponent>?[] overlapData, int forcePos)
    {
        if (HitboxData is not { Data: { } offsets } hitbox || MapElementComponent is not { MapElement: { } element } view)
            return;
        var found = WorkLists.Buildings;
        found.Clear();
        var from = forcePos < 0 ? element.MapPosition : forcePos;
        var count = hitbox.GetLengthAtX(from % Field.EXPECTED_WIDTH);
        for (var i = 0; i < count; i++)
        {
            if (from + offsets[i] is var cell and >= 0 && cell < overlapData.Length && overlapData[cell] is { Count: > 1 } sprites)
            {
                foreach (var other in sprites)
                {
                    if (other != this)
                        Enqueue(found, other);
                }
            }
        }
        bottomData.Standing = topData.Standing = GroupStanding.EDGE;
        var distance = GetDistance(view);
        foreach (var other in found)
        {
            if (other.MapElementComponent is not { MapElement: not null } otherView || other.GetDistance(otherView) == distance)
                continue;
            var side = other.GetDistance(otherView) > distance ? bottomData : topData;
            Enqueue(side.Overlaps, other);
            if (other.buildingTextureHash != buildingTextureHash)
                side.Standing = GroupStanding.NOT_EDGE;
            else if (side.Standing == GroupStanding.EDGE)
                side.Standing = GroupStanding.MAYBE_EDGE;
        }
        found.Clear();
    }

    /// <summary>
    /// If the bottom side of the building is <see cref="GroupStanding.NOT_EDGE"/>, the bottom sides of overlapping buildings in front of it become
    /// NOT_EDGE, too, and so on. The same applies to the top side and the buildings behind it.
    /// </summary>
    /// <param name="update">Whether to update the drawing order of the changed buildings.</param>
    public void FloodGroupStanding(bool update)
    {
        PropagateNotEdge(this, Side.Bottom, update);
        PropagateNotEdge(this, Side.Top, update);
    }

    /// <summary>Updates the drawing order of the building if it overlaps others.</summary>
    public void FloodGroup()
    {
        if (bottomData.Overlaps.Count > 0 || topData.Overlaps.Count > 0)
            UpdateDepth();
    }

    protected virtual void SetBuildingSortingDepth(int layerId, short order)
    {
        foreach (var renderer in BuildingColorComponent.BuildingSprites)
        {
            if (renderer != floorSpriteRenderer)
                Sort(renderer, layerId, order);
        }
        Sort(upgradeSprite?.SpriteRenderer, layerId, order);
        Sort(underConstructionSprite?.FenceSpriteRenderer, layerId, order);
    }

    /// <summary>Returns the position that determines the building's distance from the camera, in cells.</summary>
    protected virtual VectorFixedPoint2 GetCenter(MapElementComponent view) => view.GetCenterPositionTemporaryOrReal();

    protected static void Sort(SpriteRenderer? renderer, int layerId, short order)
    {
        if (renderer.Exists())
            (renderer.SortingLayer, renderer.SortingOrder) = (layerId, order);
    }

    protected bool IsForcedToFront => forceFront;

    private static int GetTextureHash(Sprite? sprite) => sprite == null ? 0 : Animator.GetStateHash(sprite.Texture.Name);

    /// <summary>Returns the same order for all pictures of a texture, so that they are drawn together.</summary>
    private static short GetSortingOrder(int hash) => (short)(hash | hash >> 16);

    /// <summary>Returns the sum of the coordinates of the building's centre, which increases with the distance from the camera.</summary>
    private int GetDistance(MapElementComponent view)
    {
        var center = GetCenter(view);
        return center.x.GetRaw() + center.y.GetRaw();
    }

    private static void Enqueue(List<BaseBuildingSpriteComponent> queue, BaseBuildingSpriteComponent building)
    {
        if (!queue.Contains(building))
            queue.Add(building);
    }

    private static void ChangeUnitCounts(Side side, int diff)
    {
        var queue = WorkLists.OverlappedByUnit;
        for (var i = 0; i < queue.Count; i++)
        {
            var building = queue[i];
            var data = building.GetSideData(side);
            data.NearbyUnitCount += diff;
            // Only the first unit that is added and the last one that is removed make a difference.
            if (data.NearbyUnitCount is not (0 or 1) || !building.UpdateStanding(side))
                continue;
            building.UpdateDepth();
            if (data.Standing == GroupStanding.NOT_EDGE)
                PropagateNotEdge(building, side, true);
            else
                RevertPropagatedNotEdge(building, side);
        }
        queue.Clear();
    }

    /// <summary>
    /// If <paramref name="start"/> is NOT_EDGE on this side, the buildings that overlap it on its other side change from MAYBE_EDGE to NOT_EDGE, and
    /// so on.
    /// </summary>
    private static void PropagateNotEdge(BaseBuildingSpriteComponent start, Side side, bool updateDepth)
    {
        if (start.GetSideData(side).Standing != GroupStanding.NOT_EDGE)
            return;
        var queue = WorkLists.Buildings;
        queue.Clear();
        queue.Add(start);
        for (var i = 0; i < queue.Count; i++)
        {
            foreach (var next in queue[i].GetOppositeSideData(side).Overlaps)
            {
                if (next.GetSideData(side).Standing != GroupStanding.MAYBE_EDGE)
                    continue;
                next.GetSideData(side).Standing = GroupStanding.NOT_EDGE;
                if (updateDepth)
                    next.UpdateDepth();
                queue.Add(next);
            }
        }
        queue.Clear();
    }

    /// <summary>If <paramref name="start"/> is no longer NOT_EDGE, updates the buildings that became NOT_EDGE only because of it.</summary>
    private static void RevertPropagatedNotEdge(BaseBuildingSpriteComponent start, Side side)
    {
        if (start.GetSideData(side).Standing == GroupStanding.NOT_EDGE)
            return;
        var queue = WorkLists.Buildings;
        queue.Clear();
        queue.Add(start);
        for (var i = 0; i < queue.Count; i++)
        {
            foreach (var next in queue[i].GetOppositeSideData(side).Overlaps)
            {
                if (next.GetSideData(side).Standing != GroupStanding.NOT_EDGE || !next.UpdateStanding(side))
                    continue;
                next.UpdateDepth();
                queue.Add(next);
            }
        }
        queue.Clear();
    }

    private OverlapSideData GetSideData(Side side) => side == Side.Bottom ? bottomData : topData;

    private OverlapSideData GetOppositeSideData(Side side) => side == Side.Bottom ? topData : bottomData;

    private void OnMapElementKilled()
    {
        if (MapElementComponent is { MapElement: { } element })
            RemoveFromOverlappingBuildings(element.MapPosition);
    }

    /// <summary>Updates the standing of one side, and returns whether it has changed.</summary>
    private bool UpdateStanding(Side side)
    {
        var data = GetSideData(side);
        var former = data.Standing;
        data.Standing = data.NearbyUnitCount >= 1 ? GroupStanding.NOT_EDGE
            : data.Overlaps.Count == 0 ? GroupStanding.EDGE
            : IsAnyOverlapRelevant(data.Overlaps, side) ? GroupStanding.NOT_EDGE
            : GroupStanding.MAYBE_EDGE;
        return data.Standing != former;
    }

    private bool IsAnyOverlapRelevant(List<BaseBuildingSpriteComponent> overlaps, Side side)
    {
        foreach (var other in overlaps)
        {
            if (other.buildingTextureHash != buildingTextureHash || other.GetSideData(side).Standing == GroupStanding.NOT_EDGE)
                return true;
        }
        return false;
    }

    private void AddToOverlappingBuildings()
    {
        if (MapElementComponent == null)
            return;
        foreach (var other in bottomData.Overlaps)
            other.AddOverlap(this, Side.Top);
        foreach (var other in topData.Overlaps)
            other.AddOverlap(this, Side.Bottom);
    }

    private void AddOverlap(BaseBuildingSpriteComponent target, Side side)
    {
        var data = GetSideData(side);
        Enqueue(data.Overlaps, target);
        if (data.Standing == GroupStanding.NOT_EDGE || !UpdateStanding(side))
            return;
        UpdateDepth();
        PropagateNotEdge(this, side, true);
    }

    private void RemoveFromOverlappingBuildings(int pos)
    {
        if (MapElementComponent?.FieldComponent is { } field)
        {
            field.UnregisterHitboxes(this, pos);
            topData.Overlaps.ForEach(other => other.RemoveOverlap(this));
            bottomData.Overlaps.ForEach(other => other.RemoveOverlap(this));
        }
        bottomData.Clear();
        topData.Clear();
    }

    private void RemoveOverlap(BaseBuildingSpriteComponent target)
    {
        if (RemoveOverlap(target, Side.Bottom) | RemoveOverlap(target, Side.Top))
            UpdateDepth();
    }

    private bool RemoveOverlap(BaseBuildingSpriteComponent target, Side side)
    {
        var data = GetSideData(side);
        if (!data.Overlaps.Remove(target) || data.Standing != GroupStanding.NOT_EDGE)
            return false;
        UpdateStanding(side);
        RevertPropagatedNotEdge(this, side);
        return true;
    }

    private void UpdateDepth()
    {
        var order = GetSortingOrder(buildingTextureHash);
        if (forceFront)
            SetBuildingSortingDepth(VKSortingLayers.RIVER_EFFECT, FrontOrder);
        else if (forceFloor)
            SetBuildingSortingDepth(VKSortingLayers.FLOOR, order);
        else if (!bottomData.HasRelevantOverlap)
            SetBuildingSortingDepth(VKSortingLayers.EARLY_BUILDINGS, order);
        else if (!topData.HasRelevantOverlap)
            SetBuildingSortingDepth(VKSortingLayers.LATE_BUILDINGS, order);
        else
            // Walking units have the same layer and order, so they and the building are sorted by distance.
            SetBuildingSortingDepth(VKSortingLayers.DEFAULT, -1);
    }

    private class OverlapSideData
    {
        public List<BaseBuildingSpriteComponent> Overlaps { get; } = [];

        public GroupStanding Standing { get; set; }

        /// <summary>Number of units whose pictures overlap the building's picture.</summary>
        public int NearbyUnitCount { get; set; }

        public bool HasRelevantOverlap => Standing == GroupStanding.NOT_EDGE || NearbyUnitCount > 0;

        public void Clear()
        {
            Overlaps.Clear();
            (Standing, NearbyUnitCount) = (GroupStanding.EDGE, 0);
        }
    }

    /// <summary>
    /// Work lists that are reused. Two are needed because <see cref="Buildings"/> is used while <see cref="OverlappedByUnit"/> is processed.
    /// </summary>
    private class Queues
    {
        public List<BaseBuildingSpriteComponent> Buildings { get; } = [];

        /// <summary>Buildings whose number of overlapping units changes.</summary>
        public List<BaseBuildingSpriteComponent> OverlappedByUnit { get; } = [];
    }
}
