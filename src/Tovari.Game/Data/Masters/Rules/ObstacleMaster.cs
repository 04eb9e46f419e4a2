namespace Tovari;

public partial class ObstacleMaster
{
    private const int JEWEL_REWARD = 10;

    /// <summary>The rare obstacles, which grow by a chance of their own.</summary>
    public bool IsJewel() => MinReward >= JEWEL_REWARD;
}
