namespace Tovari;

/// <summary>
/// Prices of buildings, and payments. Methods that check or make a payment return what is missing and how much of it: <see cref="NO_RESOURCE"/> for
/// nothing, <see cref="ResourceType.CastleLevel"/> with the level needed, <see cref="ResourceType.Story"/> with the stage to clear first,
/// <see cref="ResourceType.Builders"/> if all builders are busy.
/// </summary>
public abstract partial class MapElement
{
    public static readonly (ResourceType Type, int Amount) NO_RESOURCE = (ResourceType.None, 0);

    private int allocatedBuilders;

    /// <summary>Raised when <see cref="ConfirmPayment"/> starts the construction or clearing.</summary>
    public event Action? OnPurchaseObservers;

    /// <summary>Number of builders that work on this element.</summary>
    public int AllocatedBuilders => allocatedBuilders;

    public int BuilderCost => MapElementExtensions.GetBuilderCost(Master);

    /// <summary>
    /// Returns what is missing for a construction, upgrade or clearing. If nothing is missing and <paramref name="subtract"/> is set, pays for it.
    /// </summary>
    /// <param name="elem">Element on which the builders start to work after the payment; null for none.</param>
    /// <param name="tempResources">
    /// Temporary wallet for checking several purchases together; null for the owner's. Each successful check pays from it, even
    /// without <paramref name="subtract"/>. If a resource isn't sufficient, the check takes all of it.
    /// </param>
    public static (ResourceType Type, int Amount) TryToPay(
        MapElement? elem, Field field, MapElementMaster master, bool subtract, UserResources? tempResources)
    {
        if (field.GetCastleLevel() < master.RequiredCastleLevel)
            return (ResourceType.CastleLevel, master.RequiredCastleLevel);
        if (MapElementExtensions.GetUnclearedRequiredStageId(master, field) is var stage and >= 0)
            return (ResourceType.Story, stage);

        var wallet = tempResources ?? field.User!.Resources;
        var (type, price) = MapElementExtensions.GetPrice(master, field);
        var resource = wallet.GetResourceByType(type)!;
        if (!resource.CanAfford(price))
        {
            var available = resource.Amount;
            if (tempResources != null)
                resource.Subtract(available, ResourceChangeReason.UNKNOWN);
            return (type, price - available);
        }

        var builders = MapElementExtensions.GetBuilderCost(master);
        if (!wallet.Builders.CanAfford(builders))
        {
            field.TryToFreeBuilders();
            if (!wallet.Builders.CanAfford(builders))
                return (ResourceType.Builders, 0);
        }
        if (tempResources != null || subtract)
            Pay(resource, price, master);
        if (subtract && elem != null)
        {
            elem.AssignBuilders(wallet, builders);
            elem.SetBuildStartTimeToNow();
        }
        return NO_RESOURCE;
    }

    public static (ResourceType Type, int Amount) CanAfford(Field field, MapElementMaster elem, UserResources? tempResources) =>
        TryToPay(null, field, elem, false, tempResources);

    /// <summary>Returns the price of the next hut, which depends on the number of finished huts.</summary>
    public static (ResourceType Type, int Amount) GetBuildersHutPrice(Field field)
    {
        var finished = field.MapElements.Count(static element => element.MapType == MapType.BuildersHut && !element.IsNotPurchased()
            && element.buildStartTime + element.BuildDurationSpan <= TimeService.CommandTime);
        return GetPriceOfLevel(field, MapType.BuildersHut, finished - 1, "MasterDataに該当レベルの大工小屋がなかった:");
    }

    /// <summary>Returns the price of the next laboratory, which depends on the number of laboratories, finished or not.</summary>
    public static (ResourceType Type, int Amount) GetEvolutionLaboratoryPrice(Field field)
    {
        var bought = field.MapElements.Count(static element => element.MapType == MapType.EvolutionLaboratory && !element.IsNotPurchased());
        return GetLaboratoryPrice(field, bought);
    }

    public (ResourceType Type, int Amount) GetPrice(Field targetField) => MapElementExtensions.GetPrice(Master, targetField);

    /// <summary>Returns the price that was paid for the current construction or upgrade.</summary>
    public (ResourceType Type, int Amount) GetPaidPrice()
    {
        if (MapType != MapType.EvolutionLaboratory)
            return (IsUpgrading() ? GetUpgradeMaster() : Master) is { } master ? MapElementExtensions.GetPrice(master, Field) : NO_RESOURCE;
        // The price of a laboratory depends on the number of older ones.
        var older = Field.MapElements.Count(element => element.MapType == MapType && element != this
            && (element.IsCompleted() || !element.IsNotPurchased() && element.buildStartTime < buildStartTime));
        return GetLaboratoryPrice(Field, older);
    }

    public (ResourceType Type, int Amount) TryToPayUpgrade() =>
        GetUpgradeMaster() is { } next ? TryToPay(this, Field, next, true, null) : NO_RESOURCE;

    public (ResourceType Type, int Amount) CanAffordUpgrade(UserResources? tempResources) =>
        GetUpgradeMaster() is { } next ? CanAfford(Field, next, tempResources) : NO_RESOURCE;

    /// <summary>Buys this element after it was placed from the shop, or pays for clearing this obstacle.</summary>
    /// <param name="elem">This element again.</param>
    public (ResourceType Type, int Amount) ConfirmPayment(Field field, MapElement elem, bool isPayment)
    {
        if (!elem.IsNotPurchased())
            return NO_RESOURCE;
        var missing = elem.MapType != MapType.HQ && isPayment ? TryToPay(this, field, elem.Master, true, null) : NO_RESOURCE;
        if (missing.Type != ResourceType.None)
            return missing;
        buildingState = BuildingState.UnderConstruction;
        SetBuildStartTimeToNow();
        OnPurchaseObservers?.Invoke();
        return missing;
    }

    /// <summary>Takes builders from the wallet or returns them, so that the given number works on this element.</summary>
    public void AssignBuilders(UserResources res, int amount)
    {
        var additionalBuilders = amount - allocatedBuilders;
        if (additionalBuilders == 0)
            return;
        var name = ToString();
        if (additionalBuilders < 0)
            res.Builders.Add(-additionalBuilders, ResourceChangeReason.UNKNOWN, $"::{name}から回収", true, -1, name);
        else
            res.Builders.Subtract(additionalBuilders, ResourceChangeReason.UNKNOWN, $"::{name}にアサイン", name);
        allocatedBuilders = amount;
    }

    private static void Pay(BaseResource resource, int price, MapElementMaster master)
    {
        var isObstacle = master.BuildingType == (int)VKBuildingType.ObstacleType;
        resource.Subtract(price, isObstacle ? ResourceChangeReason.START_REMOVE_OBSTACLE : ResourceChangeReason.START_BUILD,
            $"::建物の建築・アップグレードに使用({nameof(MapElementMaster)})", isObstacle ? "" : NameUtils.GetDisplayName((VKBuildingType)master.BuildingType));
    }

    /// <summary>Returns the price of a laboratory. The master record of level n contains the price for a base with n laboratories.</summary>
    private static (ResourceType Type, int Amount) GetLaboratoryPrice(Field field, int boughtCount) =>
        GetPriceOfLevel(field, MapType.EvolutionLaboratory, boughtCount, "MasterDataに該当レベルの練兵所がなかった:");

    /// <summary>Returns the price from the master record of a level. If the level doesn't exist, uses the nearest one.</summary>
    private static (ResourceType Type, int Amount) GetPriceOfLevel(Field field, MapType type, int level, string errorText)
    {
        var levels = GetCountByType((VKBuildingType)GetId(type, 0, 0), field.MapElementMasterType);
        level = Math.Clamp(level, 0, Math.Max(levels - 1, 0));
        var master = GetFromMaster(type, level, field.MapElementMasterType) ?? throw new InvalidDataException(errorText + level);
        return (master.CostType, master.Price);
    }

    private void ReturnBuilders()
    {
        if (field?.User?.Resources is { } wallet)
            AssignBuilders(wallet, 0);
    }
}
