namespace Tovari;

/// <summary>A piece of wall, which connects with the pieces next to it. Spells can open it for a while.</summary>
public class Wall : MapElement
{
    public const int SEQUENCE_OFFSET = 1000000;

    private WallType? wallType;
    private int disableCount;

    /// <summary>Whether a spell lets units pass the wall.</summary>
    public bool IsDisabled => disableCount > 0;

    /// <summary>Id that all connected walls share; 0 for none.</summary>
    public int GroupId { get; set; }

    /// <summary>Whether walking around the wall takes no longer than breaking through it, as estimated by <see cref="WallOutline"/>.</summary>
    public bool Extraneous { get; set; }

    public override MapType MapType => MapType.Wall;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.Wall;

    /// <summary>Shape of the wall. Determined from the neighbouring walls at the first access, and not updated when they change.</summary>
    public WallType WallType => wallType ??= WallType.Get(FindDirectionsWithWalls(Direction4.Up | Direction4.Right | Direction4.Down | Direction4.Left));

    public override bool[,] GetRoomsInternal() => Rooms.WALL;

    public override bool[,] GetMatrix() => WallType.Matrix;

    /// <summary>Doesn't include <see cref="CardFavorite.Any"/>, because units without a preference look for buildings, not for walls.</summary>
    public override uint CalculateFavoriteMask() => 1u << (int)CardFavorite.Wall;

    public override int GetDisplayClass() =>
        base.GetDisplayClass() + 4 * Level + (int)FindDirectionsWithWalls(Direction4.Right | Direction4.Down) / 2;

    /// <summary>Derives the number from the object id, because the records of walls contain no sequence numbers.</summary>
    public override void SetSequenceId(Field field) => FieldSequenceId = ObjectId + SEQUENCE_OFFSET;

    public override void Initialize(int pos, bool completed, bool forceUpgrading)
    {
        base.Initialize(pos, completed, forceUpgrading);
        wallType = null;
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        disableCount = 0;
    }

    /// <summary>Opens the wall, or reverts one opening. Returns whether <see cref="IsDisabled"/> has changed.</summary>
    public bool SetJumpability(bool jumpable)
    {
        var before = IsDisabled;
        disableCount = Math.Max(disableCount + (jumpable ? 1 : -1), 0);
        if (before == IsDisabled)
            return false;
        ChangeElementObservers.Execute(jumpable ? CardElement.Forest : CardElement.None);
        return true;
    }

    private Direction4 FindDirectionsWithWalls(Direction4 directions)
    {
        var found = default(Direction4);
        // Walls cover 2 × 2 cells, so neighbouring walls are 2 cells apart.
        foreach (var neighbour in Field.Map.GetNeighborPos(MapPosition, directions, 2))
        {
            if (Field.Map[neighbour.t1] == (short)MapType.Wall)
                found |= neighbour.t2;
        }
        return found;
    }
}
