namespace Tovari;

/// <summary>Makes producers work faster for a while, for gems. If the player can't pay for all of them, none is boosted.</summary>
public partial class Field
{
    /// <summary>Returns the producers at the given positions that can be boosted now, without duplicates.</summary>
    public List<ResourceProduceBuilding> GetBoostResourceTargets(int[] positions)
    {
        var targets = new List<ResourceProduceBuilding>();
        foreach (var position in positions)
        {
            if (position < 0 || position >= width * height || GetMapElement(position) is not ResourceProduceBuilding building)
                LogService.LogWarning($"intPos[{position}] is nothing ResourceProduceBuilding !!");
            else if (!building.IsBoostable)
                LogService.LogWarning($"building[{building}] is not boostable !!");
            else if (!targets.Contains(building))
                targets.Add(building);
        }
        return targets;
    }

    public bool BoostResource(List<ResourceProduceBuilding> buildings, DateTime time)
    {
        var costs = buildings.ConvertAll(building => (Building: building, Gems: building.GetBoostRequiredGems(time)));
        var sum = costs.Sum(cost => cost.Gems);
        var gems = User!.Resources.GetResourceByType(ResourceType.Gems)!;
        if (!gems.CanAfford(sum))
        {
            LogService.LogWarning($"CanNotAfford Gem !!{sum}/{gems.Amount}");
            return false;
        }
        foreach (var (building, price) in costs)
        {
            var spent = gems.Subtract(price, ResourceChangeReason.BOOST_BUILDING, "::生産のブーストに使用", building.ToString());
            PlayStatistics.Instance.ReportUsedGems(spent, StatisticsNames.GetAppsFlyerName(building));
        }
        // Starts at the given time, not now: a client repeats the server's boost a little later, when the response arrives.
        TimeService.RunWithCommandTime(time, () => buildings.ForEach(static building => building.Boost()));
        return true;
    }

    /// <summary>Repeats a boost that the server has already made in its own record.</summary>
    public bool BoostResourceFromClient(int[] positions, DateTime serverTime)
    {
        var targets = GetBoostResourceTargets(positions);
        if (targets.Count > 0)
            return BoostResource(targets, serverTime);
        LogService.LogWarning("target buildings.count == 0 !!");
        return false;
    }

    /// <summary>Boosts producers, unless the price differs from the one that the player saw, or he can't pay it.</summary>
    public BoostResourceCommand.BoostResult BoostResourceFromServer(int[] positions, int requireGemsFromClient, DateTime serverTime)
    {
        var result = new BoostResourceCommand.BoostResult { ServerTime = serverTime };
        var targets = GetBoostResourceTargets(positions);
        if (targets.Count == 0)
        {
            LogService.LogWarning("ResoourceBoost targets is not found.");
            result.BoostResultType = BoostResourceCommand.BoostResultType.TARGETS_IS_NOT_FOUND;
            return result;
        }
        result.ConsumedGems = targets.Sum(building => building.GetBoostRequiredGems(serverTime));
        if (result.ConsumedGems != requireGemsFromClient)
            result.BoostResultType = BoostResourceCommand.BoostResultType.CHANGED_REQUIRE_GEMS;
        else if (!BoostResource(targets, serverTime))
            result.BoostResultType = BoostResourceCommand.BoostResultType.NOT_ENOUGH_RESOURCE;
        return result;
    }
}
