namespace Tovari;

/// <summary>The result of a change of a resource.</summary>
public interface IResourceChangeDetail
{
    ResourceType Type { get; }

    ResourceChangeReason Reason { get; }

    /// <summary>The part of a gain that there was no room for.</summary>
    int OverAmount { get; }

    int DiffAmount { get; }
}

public readonly record struct ResourceChangeDetail(ResourceType Type, ResourceChangeReason Reason, int OverAmount, int DiffAmount) : IResourceChangeDetail;

/// <summary>An amount of one resource, with its maximum. The displayed amount follows the real one gradually.</summary>
public class BaseResource : IFlatSerializable<BaseResourceData>, IBaseFlatSerializable
{
    /// <summary>How far the displayed amount moves towards the real one in each step, in 1/256 of the difference.</summary>
    private const int DISPLAY_APPROACH_RATE = 20;

    private const int ONE = 1 << FixedPoint.FP;
    private const int HALF = ONE / 2;

    /// <summary>The last calculated amount. In subclasses that grow with time, the getter of <see cref="Amount"/> updates it.</summary>
    protected int amount;

    private ActionWrapper<BaseResource> changeObservers = new();
    private ActionWrapper<BaseResource> changeEffectObservers = new();

    /// <summary>The exact displayed amount minus <see cref="EffectAmount"/>, which is rounded; in 1/256.</summary>
    private int effectAmountFraction;

    public BaseResource()
    {
    }

    public BaseResource(ResourceType type) => Type = type;

    /// <summary>
    /// Should be raised when the displayed amount reaches the real one, but because of rounding it hardly ever is. Not used at present.
    /// </summary>
    public ActionWrapper EndEffectObservers { get; set; } = new();

    public ResourceType Type { get; protected set; }

    /// <summary>The owner that <see cref="ToString"/> shows, such as the player or a storage.</summary>
    public string Label { get; set; } = "";

    /// <summary>The setter ignores the maximum and calls no observers.</summary>
    public virtual int Amount
    {
        get => amount;
        protected set => amount = Math.Max(0, value);
    }

    public int MaxAmount { get; protected set; }

    /// <summary>The displayed amount.</summary>
    public int EffectAmount { get; private set; }

    /// <summary>Creates a resource of the class that the data belongs to.</summary>
    public static BaseResource CreateFromData(BaseResourceData data)
    {
        var resource = data.SpecializationType switch
        {
            ResourceUnion.NONE => new BaseResource(),
            ResourceUnion.TimedResourceData => new TimedResource(),
            ResourceUnion.GemResourceData or ResourceUnion.PrioritizedResourcesData => new PrioritizedResources(),
            _ => throw new InvalidDataException("Unsupported BaseResource type " + data.SpecializationType),
        };
        resource.Deserialize(data);
        return resource;
    }

    public void Initialize(int maxAmount, int amount)
    {
        MaxAmount = maxAmount;
        Amount = amount;
        EffectAmount = this.amount;
        ExecuteChangeObservers();
        ExecuteChangeEffectObservers();
    }

    public void SetAmount(int newAmount) => Amount = newAmount;

    public void UpdateAmount(int newAmount, ResourceChangeReason reason, string comm = "", string targetName = "")
    {
        if (newAmount < 0 || newAmount > MaxAmount)
            throw new ArgumentException($"Please use for amounts between 0 and {MaxAmount} argument = {newAmount}");
        Amount = newAmount;
        ExecuteChangeObservers();
    }

    /// <summary>Copies the amount of another resource.</summary>
    public virtual void SyncResource(BaseResource srcRes) => UpdateAmount(srcRes.amount, ResourceChangeReason.UNKNOWN);

    /// <summary>Sets the maximum. An excess is lost.</summary>
    public void SetMaxAmount(int x)
    {
        MaxAmount = x;
        if (Amount > x)
            Amount = x;
        ExecuteChangeObservers();
        ExecuteChangeEffectObservers();
    }

    public void ForceMax()
    {
        Amount = MaxAmount;
        ExecuteChangeObservers();
    }

    public void Clear()
    {
        Amount = 0;
        ExecuteChangeObservers();
    }

    public bool CanAfford(int x) => Amount >= x;

    public bool IsMax() => Amount >= MaxAmount;

    /// <summary>Returns the part of a gain that there is no room for.</summary>
    public int GetExcess(int gain) => (int)Math.Clamp((long)Amount + gain - MaxAmount, 0, int.MaxValue);

    /// <summary>Returns the missing amount. Only valid if <see cref="CanAfford"/> returns false, because the result is never negative.</summary>
    public int GetLackAmount(int needAmount) => Math.Abs(Amount - needAmount);

    /// <summary>Adds an amount, up to the maximum. Throws for gems. The parameters after <paramref name="reason"/> have no effect.</summary>
    public virtual IResourceChangeDetail Add(
        int x, ResourceChangeReason reason, string comm = "", bool logIfMax = true, long presentId = -1, string targetName = "")
    {
        if (Type == ResourceType.Gems)
            throw new InvalidOperationException("Do not change gem amount by BaseResource.");
        return AddUpToMax(x, reason);
    }

    /// <summary>Moves as much of the other resource into this one as there is room for.</summary>
    public void Add(BaseResource res)
    {
        var detail = Add(res.Amount, ResourceChangeReason.UNKNOWN);
        res.Clear();
        res.Add(detail.OverAmount, ResourceChangeReason.UNKNOWN);
    }

    public virtual IResourceChangeDetail Subtract(int x, ResourceChangeReason reason, string comm = "", string targetName = "")
    {
        if (!CanAfford(x))
            throw new InvalidOperationException($"Tried to remove more of resource than was available! {Amount} < {x} {Type} {reason}");
        amount -= x;
        if (x > 0)
            ExecuteChangeObservers();
        return new ResourceChangeDetail(Type, reason, 0, -x);
    }

    /// <summary>Adds a handler, and immediately calls it and all others.</summary>
    public void AddValueChangeObserver(Action<BaseResource> handler)
    {
        changeObservers += handler;
        ExecuteChangeObservers();
    }

    public void RemoveValueChangeObserver(Action<BaseResource> handler) => changeObservers -= handler;

    /// <inheritdoc cref="AddValueChangeObserver"/>
    public void AddEffectObserver(Action<BaseResource> handler)
    {
        changeEffectObservers += handler;
        ExecuteChangeEffectObservers();
    }

    public void RemoveEffectObserver(Action<BaseResource> handler) => changeEffectObservers -= handler;

    public void ExecuteChangeObservers() => changeObservers.Execute(this);

    public void ExecuteChangeEffectObservers() => changeEffectObservers.Execute(this);

    public virtual void ClearObservers() => (changeObservers, changeEffectObservers, EndEffectObservers) = (new(), new(), new());

    /// <summary>
    /// Moves the displayed amount one step towards the real one. To avoid overflows, the difference is split into a multiple of 256 and a remainder.
    /// </summary>
    public void LogicUpdate()
    {
        if (EffectAmount == Amount)
            return;
        var low = (amount - EffectAmount) % ONE;
        var high = amount - EffectAmount - low;
        var step = low * ONE - effectAmountFraction;
        if (high == 0 && Math.Abs(step) <= HALF)
        {
            (EffectAmount, effectAmountFraction) = (amount, 0);
            EndEffectObservers.Execute();
            ExecuteChangeEffectObservers();
            return;
        }

        var moved = effectAmountFraction + step - (step * (ONE - DISPLAY_APPROACH_RATE) >> FixedPoint.FP);
        var whole = moved >> FixedPoint.FP;
        if (whole < 0)
            whole++;
        effectAmountFraction = moved - whole * ONE;
        if (Math.Abs(effectAmountFraction) > HALF)
        {
            var carry = Math.Sign(effectAmountFraction);
            effectAmountFraction -= carry * ONE;
            whole += carry;
        }
        EffectAmount += DISPLAY_APPROACH_RATE * (high / ONE) + whole;
        ExecuteChangeEffectObservers();
    }

    /// <summary>Returns how much of the maximum the displayed amount lacks, from 0 to 1.</summary>
    public float GetEffectStolenRate() => MaxAmount == 0 || EffectAmount > MaxAmount
        ? 0
        : (MaxAmount - EffectAmount - (float)effectAmountFraction / ONE) / MaxAmount;

    public float GetEffectCurrentRate() => MaxAmount == 0 ? 1 : 1 - GetEffectStolenRate();

    /// <summary>Returns a copy without observers.</summary>
    public virtual BaseResource Clone()
    {
        var clone = (BaseResource)MemberwiseClone();
        clone.ClearObservers();
        return clone;
    }

    public Offset<BaseResourceData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        SerializeSpecialization(fbb, out var type, out var offset);
        var resource = BaseResourceData.CreateBaseResourceData(fbb, amount, MaxAmount, Type, type, offset);
        if (finalize)
            BaseResourceData.FinishBaseResourceDataBuffer(fbb, resource);
        return resource;
    }

    /// <summary>Reads the common fields. Subclasses also read their own.</summary>
    public virtual void Deserialize(BaseResourceData data) =>
        (amount, MaxAmount, Type) = (Math.Max(0, data.Amount), data.MaxAmount, data.ResourceType);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"[{Type}*{Label}::{amount}/{MaxAmount}]";

    /// <summary>Writes the additional data of a subclass. This class has none.</summary>
    protected virtual void SerializeSpecialization(FlatBufferBuilder fbb, out ResourceUnion type, out int offset) =>
        (type, offset) = (ResourceUnion.NONE, 0);

    /// <summary>Adds an amount, up to the maximum.</summary>
    protected ResourceChangeDetail AddUpToMax(int x, ResourceChangeReason reason)
    {
        if (x < 0)
            throw new ArgumentException("Please don't use add for amounts < 0!");
        var uncappedAmount = MathUtils.SafeAdd(Amount, x);
        var previous = amount;
        amount = Math.Min(uncappedAmount, MaxAmount);
        var detail = new ResourceChangeDetail(Type, reason, uncappedAmount - amount, amount - previous);
        if (x > 0)
            ExecuteChangeObservers();
        return detail;
    }
}
