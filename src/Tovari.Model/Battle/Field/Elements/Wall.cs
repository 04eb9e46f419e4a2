namespace Tovari;

/// <summary>A piece of wall, which joins the pieces beside it. Spells can let units pass for a while.</summary>
public class Wall : MapElement
{
    public const int SEQUENCE_OFFSET = 1000000;

    private WallType? wallType;
    private int disableCount;

    /// <summary>Units can pass.</summary>
    public bool IsDisabled => disableCount > 0;

    /// <summary>Connected walls have the same; 0 for none.</summary>
    public int GroupId { get; set; }

    /// <summary>Can be walked around about as fast as it can be broken.</summary>
    public bool Extraneous { get; set; }

    public override MapType MapType => MapType.Wall;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.Wall;

    /// <summary>The shape as it was when it was first asked for after the wall had been placed.</summary>
    public WallType WallType => wallType ??= WallType.Get(FindWalls(Direction4.Up | Direction4.Right | Direction4.Down | Direction4.Left));

    public override bool[,] GetRoomsInternal() => Rooms.WALL;

    public override bool[,] GetMatrix() => WallType.Matrix;

    /// <summary>Those who attack anything leave walls alone.</summary>
    public override uint CalculateFavoriteMask() => 1u << (int)CardFavorite.Wall;

    public override int GetDisplayClass() =>
        base.GetDisplayClass() + 4 * Level + (int)FindWalls(Direction4.Right | Direction4.Down) / 2;

    /// <summary>Walls take no part in the order of placement.</summary>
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

    /// <summary>Opens the wall, or takes one opening back. True when that changed whether units can pass.</summary>
    public bool SetJumpability(bool jumpable)
    {
        var before = IsDisabled;
        disableCount = Math.Max(disableCount + (jumpable ? 1 : -1), 0);
        if (before == IsDisabled)
            return false;
        ChangeElementObservers.Execute(jumpable ? CardElement.Forest : CardElement.None);
        return true;
    }

    private Direction4 FindWalls(Direction4 directions)
    {
        var found = default(Direction4);
        foreach (var neighbour in Field.Map.GetNeighborPos(MapPosition, directions, 2))
        {
            if (Field.Map[neighbour.t1] == (short)MapType.Wall)
                found |= neighbour.t2;
        }
        return found;
    }
}
