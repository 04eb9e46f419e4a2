namespace Tovari;

/// <summary>The grid world of one base.</summary>
public partial class Field : IFlatSerializable<FieldData>, IBaseFlatSerializable
{
    /// <summary>Fired after a destroyed element has left the grids.</summary>
    public event Action<MapElement>? MapElementDestroyObservers;

    /// <summary>The kind of each element at its upper left cell.</summary>
    public virtual Map Map => throw new NotImplementedException();

    public virtual Map WalkCostMap => throw new NotImplementedException();

    /// <summary>The walk costs of those who jump walls.</summary>
    public virtual Map JumpableWalkCostMap => throw new NotImplementedException();

    public virtual ReachableMap ReachableMap => throw new NotImplementedException();

    public virtual bool IsWalkable(int pos) => throw new NotImplementedException();

    public virtual bool IsWall(int pos) => throw new NotImplementedException();

    /// <summary>The standing elements of a class and of those that derive from it, in a fixed order.</summary>
    public virtual IReadOnlyCollection<MapElement> GetAlivedMapElementsByType(Type type) => throw new NotImplementedException();

    public virtual MapElement? GetNearestMapElement(VectorFixedPoint2 position, Type type) => throw new NotImplementedException();

    protected void ExecuteMapElementDestroyObservers(MapElement mapElement) => MapElementDestroyObservers?.Invoke(mapElement);

    public Offset<FieldData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(FieldData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
