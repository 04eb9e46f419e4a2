namespace Tovari;

public abstract partial class MapElement
{
    public Offset<MapElementData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        SerializeSpecialization(fbb, out var kind, out var offset);
        var isNormal = buildingState == BuildingState.Normal;
        var element = MapElementData.CreateMapElementData(fbb, ObjectId, allocatedBuilders, buildingState,
            isNormal ? 0 : buildStartTime.ToBinary(), isNormal ? 0 : buildStartTimeForKPI.ToBinary(),
            mapPosition, FieldSequenceId, masterId, kind, offset, IsEndUpgrade, BuildAlertId);
        if (finalize)
            MapElementData.FinishMapElementDataBuffer(fbb, element);
        return element;
    }

    /// <summary>Reads what all elements have, without the master record.</summary>
    public void Deserialize(MapElementData data)
    {
        ObjectId = data.ObjectId;
        allocatedBuilders = data.AllocatedBuilders;
        buildingState = data.BuildingState;
        buildStartTime = DateTime.FromBinary(data.BuildStartTime);
        buildStartTimeForKPI = DateTime.FromBinary(data.BuildStartTimeForKPI);
        Reposition(data.MapPosition);
        FieldSequenceId = data.FieldSequenceId;
        masterId = data.TypeId;
        IsEndUpgrade = data.IsEndUpgrade;
        BuildAlertId = data.BuildAlertId;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>Reads the table of the element's kind.</summary>
    public virtual void DeserializeSpecialization(Player? player, MapElementData data)
    {
    }

    /// <summary>Writes the table of the element's kind, if it has one.</summary>
    protected virtual void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset) =>
        (kind, offset) = (MapElemDataSpec.NONE, 0);

    /// <summary>Puts the element's kinds of state in step after the player's record changed.</summary>
    public virtual void Synchronize()
    {
    }
}
