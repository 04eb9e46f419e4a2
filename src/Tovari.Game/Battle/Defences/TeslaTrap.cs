namespace Tovari;

/// <summary>A hidden tower, which rises when attackers come near.</summary>
public partial class TeslaTrap : RangeTrap
{
    public override MapType MapType => MapType.TeslaTrap;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_4_4;

    public override bool[,] GetMatrix() => Matrix.HQ;
}
