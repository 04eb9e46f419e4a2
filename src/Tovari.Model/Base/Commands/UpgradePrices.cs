namespace Tovari;

/// <summary>What upgrades of several elements cost together. <see cref="StartMultiUpgradeCommand"/> starts them.</summary>
public static class UpgradePrices
{
    /// <summary>The first resource that is missing, for all of the elements; <see cref="MapElement.NO_RESOURCE"/> when they can begin.</summary>
    public static (ResourceType Type, int Amount) GetMissing(Player player, IEnumerable<MapElement> upgradable)
    {
        // A wallet to try it with: each element pays before the next.
        var wallet = player.Resources.Clone();
        return Sum(upgradable.Select(element => element.CanAffordUpgrade(wallet)));
    }

    /// <summary>In the resource of the first one that can be upgraded.</summary>
    public static (ResourceType Type, int Amount) GetTotal(IEnumerable<MapElement> elements)
        => Sum(elements.Where(static element => element.CanUpgrade())
            .Select(static element => MapElementExtensions.GetPrice(element.GetUpgradeMaster()!, element.Field)));

    private static (ResourceType Type, int Amount) Sum(IEnumerable<(ResourceType Type, int Amount)> amounts)
    {
        var total = MapElement.NO_RESOURCE;
        foreach (var (type, amount) in amounts)
        {
            if (total.Type == ResourceType.None)
                total.Type = type;
            if (total.Type == type)
                total.Amount += amount;
        }
        return total;
    }
}
