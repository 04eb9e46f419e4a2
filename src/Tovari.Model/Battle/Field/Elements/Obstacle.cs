namespace Tovari;

/// <summary>A tree, islet or stone. Clearing it can give gems. Their number only depends on the obstacle's kind and cell.</summary>
public class Obstacle : MapElement
{
    private ObstacleMaster? obstacleMaster;

    /// <summary>Raised with the number of gems found.</summary>
    public event Action<int>? CollectObservers;

    public ObstacleType ObstacleType => obstacleMaster!.ObstacleType;

    public int MaxReward => obstacleMaster!.MaxReward;

    public override MapType MapType => MapType.Obstacle;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ObstacleMaster;

    public override bool IsDecorative => true;

    /// <summary>Returns the width in cells, which is also the height.</summary>
    public static int GetSizeByType(ObstacleType type)
    {
        switch (type)
        {
            case ObstacleType.MediumTree2 or ObstacleType.LargeIslet or ObstacleType.LargeStone1:
                return 6;
            case >= ObstacleType.SmallTree and <= ObstacleType.LargeStone2:
                return 4;
            default:
                LogService.LogWarning("Unknown obstacle type? " + type);
                return 8;
        }
    }

    public override int GetSubId() => (int)ObstacleType;

    public override bool[,] GetRoomsInternal() => GetSizeByType(ObstacleType) == 6 ? Rooms.EMPTY_6_6 : Rooms.EMPTY_4_4;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    /// <summary>Returns a number from min to max − 1 that depends only on the obstacle's kind and cell.</summary>
    public int GetPseudoRandomInt(int min, int max) => RandomUtils.GetPseudoRandomInt(MapPosition, (int)ObstacleType, min, max);

    /// <summary>Returns the number of gems found. Call it only once, because it raises <see cref="CollectObservers"/>.</summary>
    public int GetRandomGemAmount()
    {
        var amount = GetPseudoRandomInt(obstacleMaster!.MinReward, obstacleMaster.MaxReward + 1);
        CollectObservers?.Invoke(amount);
        return amount;
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        CollectObservers = null;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref obstacleMaster);
    }
}
