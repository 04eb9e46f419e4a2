namespace Tovari;

/// <summary>The units of one card defend the base from here.</summary>
public partial class Barrack : ArmyBuilding
{
    public const int ATTACK_START_TIME_MINIMUM = 20;

    /// <summary>Seconds into the battle at which the units go out.</summary>
    private int attackStartTime = ATTACK_START_TIME_MINIMUM;

    public Card? Card { get; set; }

    /// <summary>The units have gone out in this battle.</summary>
    public bool AttackStarted => throw new NotImplementedException();

    /// <summary>Sends the units out at once.</summary>
    public void AttackStartByForceExecute() => throw new NotImplementedException();

    /// <summary>The units that wait for the battle.</summary>
    public List<UnsummonedUnit<Card>> Contents => throw new NotImplementedException();

    public override MapType MapType => MapType.Barrack;

    public override bool[,] GetRoomsInternal() => Rooms.BARRACK;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override uint CalculateFavoriteMask() => base.CalculateFavoriteMask() | 1u << (int)CardFavorite.Barracks;

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is Barrack old)
            (Card, attackStartTime) = (old.Card, old.attackStartTime);
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        if (data.GetSpecialization(new BarrackData()) is not { } record)
            return;
        attackStartTime = record.AttackStartTime;
        Card = CommandUtils.GetCardFromData(player, record.Card);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.BarrackData;
        offset = BarrackData.CreateBarrackData(fbb, attackStartTime, Card?.Serialize(fbb, false) ?? default).Value;
    }
}
