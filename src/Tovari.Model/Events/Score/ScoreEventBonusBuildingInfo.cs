namespace Tovari;

/// <summary>The bonus for destroying one type of building early in an event battle.</summary>
public struct ScoreEventBonusBuildingInfo : IFlatSerializable<ScoreEventBonusBuildingInfoData>
{
    /// <summary>Maximum number of buildings of this type that become bonus buildings in a battle.</summary>
    public int count;

    /// <summary>Battle time after which there is no bonus.</summary>
    public int limitSeconds;

    /// <summary>Battle time until which the full bonus is given.</summary>
    public int constantSeconds;

    // The full bonus, in percent.
    public int percaentage;

    public ScoreEventBonusBuildingInfo(ScoreEventBonusBuildingInfoData data) => Deserialize(data);

    public readonly Offset<ScoreEventBonusBuildingInfoData> Serialize(FlatBufferBuilder fbb, bool finalize) => finalize
        ? throw new NoIdentifierException()
        : ScoreEventBonusBuildingInfoData.CreateScoreEventBonusBuildingInfoData(fbb, count, limitSeconds, constantSeconds, percaentage);

    public void Deserialize(ScoreEventBonusBuildingInfoData data) =>
        (count, limitSeconds, constantSeconds, percaentage) = (data.Count, data.LimitSeconds, data.ConstantSeconds, data.Percentage);

    public override readonly string ToString() =>
        $"ScoreEventBonusBuildingInfo:[count:{count},limitSeconds:{limitSeconds},constantSeconds:{constantSeconds},percentage:{percaentage}]";
}
