namespace Tovari;

/// <summary>Calculates the total price for upgrading several elements together, and how much of it the player lacks.</summary>
public static class UpgradePrices
{
    /// <summary>
    /// Returns the first type of resource that is missing, and how much of it is missing for all elements together (0 for builders);
    /// <see cref="MapElement.NO_RESOURCE"/> if the player can pay for all upgrades.
    /// </summary>
    public static (ResourceType Type, int Amount) GetMissingResource(Player player, IEnumerable<MapElement> upgradable)
    {
        // A copy, because CanAffordUpgrade subtracts each price from the wallet.
        var wallet = player.Resources.Clone();
        return SumFirstResourceType(upgradable.Select(element => element.CanAffordUpgrade(wallet)));
    }

    /// <summary>Returns the total price in the resource that the first upgrade costs. Ignores upgrades that cost other resources.</summary>
    public static (ResourceType Type, int Amount) GetTotalPrice(IEnumerable<MapElement> elements)
        => SumFirstResourceType(elements.Where(static element => element.CanUpgrade())
            .Select(static element => MapElementExtensions.GetPrice(element.GetUpgradeMaster()!, element.Field)));

    private static (ResourceType Type, int Amount) SumFirstResourceType(IEnumerable<(ResourceType Type, int Amount)> amounts)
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
