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

    /// <summary>Reads the values that all elements have. Doesn't load the master record.</summary>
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

    /// <summary>Reads the values that only this kind of element has.</summary>
    public virtual void DeserializeSpecialization(Player? player, MapElementData data)
    {
    }

    /// <summary>Writes the values that only this kind of element has, if any.</summary>
    protected virtual void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset) =>
        (kind, offset) = (MapElemDataSpec.NONE, 0);

    /// <summary>Updates the element to the current time. Only spell laboratories override this method.</summary>
    public virtual void Synchronize()
    {
    }
}
