namespace Tovari;

/// <summary>Hits everything in a straight line. The player turns it; it doesn't turn by itself.</summary>
public partial class Railgun : RotatingDefenceBuilding
{
    /// <summary>One of the sixteen picture directions.</summary>
    public int RotNum { get; private set; }

    public override MapType MapType => MapType.Railgun;

    /// <summary>Turns by an eighth.</summary>
    public void Rotate() => RotNum = (RotNum + 2) % 16;

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is Railgun old)
            RotNum = old.RotNum;
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        RotNum = data.GetSpecialization(new RailgunData())?.RotNum ?? 0;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.RailgunData;
        offset = RailgunData.CreateRailgunData(fbb, RotNum).Value;
    }
}
