namespace Tovari;

/// <summary>An amount of one resource with its cap.</summary>
public partial class BaseResource : IFlatSerializable<BaseResourceData>, IBaseFlatSerializable
{
    public BaseResource()
    {
    }

    public BaseResource(ResourceType type) => Type = type;

    public ResourceType Type { get; protected set; }

    public int Amount { get; protected set; }

    public int MaxAmount { get; protected set; }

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

    public void Initialize(int maxAmount, int amount) => (MaxAmount, Amount) = (maxAmount, amount);

    public void SetAmount(int n) => Amount = n;

    /// <summary>What doesn't fit any more is lost.</summary>
    public void SetMaxAmount(int x) => Initialize(x, Math.Min(Amount, x));

    /// <summary>Moves the number that is shown.</summary>
    public virtual void LogicUpdate()
    {
    }

    public void ForceMax() => Amount = MaxAmount;

    public bool CanAfford(int x) => Amount >= x;

    /// <summary>Stops at the cap.</summary>
    public virtual void Add(int x, ResourceChangeReason reason, string comment, bool logIfMax, long presentId, string targetName)
    {
        if (x < 0)
            throw new ArgumentException("Please don't use add for amounts < 0!");
        Amount = (int)Math.Min((long)Amount + x, MaxAmount);
    }

    public virtual void Subtract(int x, ResourceChangeReason reason, string comment, string targetName)
    {
        if (!CanAfford(x))
            throw new InvalidOperationException($"There are only {Amount} of {x} {Type}");
        Amount -= x;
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
