namespace Tovari;

public partial class BoostResourceCostMaster
{
    /// <summary>The prices that apply to the producers of the resource at this time.</summary>
    public static BoostResourceCostMaster Find(ResourceType resourceType, DateTime time) =>
        Master<BoostResourceCostMaster>.GetList().Find(cost => cost.ResourceType == resourceType && cost.IsIn(time))
        ?? throw new InvalidOperationException($"BoostResourceCost is not found: {resourceType} time: {TimeService.ConvertFromUtc(time)}");

    public bool IsIn(DateTime time) => time >= DateTime.FromBinary(StartDateTime) && time < DateTime.FromBinary(EndDateTime);
}
