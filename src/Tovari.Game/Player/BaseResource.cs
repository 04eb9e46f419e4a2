namespace Tovari;

/// <summary>An amount of one resource with its cap.</summary>
public partial class BaseResource : IFlatSerializable<BaseResourceData>, IBaseFlatSerializable
{
    public ResourceType Type { get; protected set; }

    public int Amount { get; protected set; }

    public int MaxAmount { get; protected set; }

    public bool CanAfford(int x) => Amount >= x;

    /// <summary>Makes the resource of the record's kind.</summary>
    public static BaseResource CreateFromData(BaseResourceData data)
    {
        var resource = data.SpecializationType switch
        {
            ResourceUnion.NONE => new BaseResource(),
            ResourceUnion.GemResourceData or ResourceUnion.TimedResourceData or ResourceUnion.PrioritizedResourcesData =>
                throw new NotImplementedException(),
            _ => throw new InvalidDataException("Unsupported BaseResource type " + data.SpecializationType),
        };
        resource.Deserialize(data);
        return resource;
    }

    public Offset<BaseResourceData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        SerializeSpecialization(fbb, out var type, out var offset);
        var resource = BaseResourceData.CreateBaseResourceData(fbb, Amount, MaxAmount, Type, type, offset);
        if (finalize)
            BaseResourceData.FinishBaseResourceDataBuffer(fbb, resource);
        return resource;
    }

    /// <summary>Reads what all resources have. Subclasses then read the table of their kind.</summary>
    public virtual void Deserialize(BaseResourceData data) => (Amount, MaxAmount, Type) = (data.Amount, data.MaxAmount, data.ResourceType);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>Writes the table of the resource's kind; a plain amount has none.</summary>
    protected virtual void SerializeSpecialization(FlatBufferBuilder fbb, out ResourceUnion type, out int offset) =>
        (type, offset) = (ResourceUnion.NONE, 0);
}
