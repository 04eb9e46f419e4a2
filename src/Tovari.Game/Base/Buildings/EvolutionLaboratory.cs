/*
 * Keeps which card evolves, since when and for how long. These three values belong together:
 * OnUpgrade copies them from the replaced laboratory, and the two specialization methods write and
 * read them in one record, so a new value must be added in all three places.
 */
namespace Tovari;

/// <summary>Cards evolve here. Its levels are the prices of one laboratory after the other.</summary>
public partial class EvolutionLaboratory : Building
{
    /// <summary>
    /// Stands for null in the record, whose field is a plain number, so no real card may have this
    /// id.
    /// </summary>
    private const long NO_CARD = -1;

    private DateTime evolutionStartedTime;
    private TimeSpan evolutionNeedTime;

    /// <summary>The card that evolves; null while the laboratory is idle.</summary>
    public long? EvolutionElemId { get; set; }

    public override MapType MapType => MapType.EvolutionLaboratory;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    /// <summary>
    /// With no next master, StartMultiUpgradeCommand.Upgrade refuses this building.
    /// </summary>
    public override MapElementMaster? GetUpgradeMaster() => null;

    /// <summary>An evolution goes on in the new building.</summary>
    public override void OnUpgrade(MapElement oldElement)
    {
        base.OnUpgrade(oldElement);
        var old = (EvolutionLaboratory)oldElement;
        (EvolutionElemId, evolutionStartedTime, evolutionNeedTime) = (old.EvolutionElemId, old.evolutionStartedTime, old.evolutionNeedTime);
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // Without a record the fields keep their defaults, and the laboratory is idle.
        if (data.GetSpecialization(new EvolutionLaboratoryData()) is not { } record)
            return;
        EvolutionElemId = record.ExecuteEvolutionElemId == NO_CARD ? null : record.ExecuteEvolutionElemId;
        evolutionStartedTime = DateTime.FromBinary(record.EvolutionStartedTime);
        evolutionNeedTime = new TimeSpan(record.EvolutionNeedTime);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.EvolutionLaboratoryData;
        // Must mirror the reading: ToBinary goes with FromBinary and keeps the kind of the time,
        // and Ticks goes with the TimeSpan constructor, so one second is stored as 10,000,000.
        offset = EvolutionLaboratoryData.CreateEvolutionLaboratoryData(
            fbb, EvolutionElemId ?? NO_CARD, evolutionStartedTime.ToBinary(), evolutionNeedTime.Ticks).Value;
    }
}
