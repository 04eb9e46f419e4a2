namespace Tovari;

/// <summary>What it is worth to destroy one type of building early in an event battle.</summary>
public struct ScoreEventBonusBuildingInfo : IFlatSerializable<ScoreEventBonusBuildingInfoData>
{
    /// <summary>How many buildings of the type are chosen in a battle.</summary>
    public int count;

    /// <summary>From here on there is no bonus.</summary>
    public int limitSeconds;

    /// <summary>Until here the bonus is full.</summary>
    public int constantSeconds;

    // Spelt as it travels.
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
