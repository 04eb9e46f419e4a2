namespace Tovari.Month;

public partial class SimulatedMonth
{
    /// <summary>Why the player can neither build nor fight at the moment, for the report.</summary>
    private string idleReason = "";

    private bool CanUpgradeCastle => Field.Castle!.GetUpgradeMaster() is { } next && MapElementExtensions.CanBeBuilt(next, Field) && Field.Castle.IsCompleted();

    private int CastleUpgradePrice => Field.Castle!.GetUpgradeMaster()?.Price ?? 0;

    private bool Build()
    {
        idleReason = "";
        if (BuyHut())
            return true;
        if (Wallet.Builders.Amount < 1)
        {
            idleReason = "no free builder";
            return false;
        }
        if (BuildWalls())
            return true;
        var savedGold = CanUpgradeCastle && CastleUpgradePrice > Wallet.Gold.Amount ? CastleUpgradePrice : 0;
        // At the end of a session, expensive constructions of similar priority come first, to keep the builders busy until the next session.
        var isLate = sessionEnd - clock.UtcNow < TimeSpan.FromMinutes(5);
        var constructions = GetPossibleConstructions().OrderBy(work => isLate ? Math.Min(work.Priority, 4) : work.Priority).ThenBy(work => isLate ? -work.Price : work.Price).ToList();
        foreach (var work in constructions)
        {
            var have = Wallet.GetResourceAmountByType(work.Cost);
            if (work.Cost == ResourceType.Wheat)
                have -= 2 * player.GetBattleCost();
            if (work.Price > have || work.Cost == ResourceType.Gold && work.Priority > 2 && work.Price * 4 > savedGold && savedGold > 0)
                continue;
            if (work.Price * 10L > Wallet.GetResourceByType(work.Cost)!.MaxAmount * 9L)
                Report.AddCount(MonthReport.HIGH_PRICE_PREFIX + work.Name);
            TrackResources(work.Name, () => StartConstruction(work));
            Report.AddCount("works");
            SpendTime(START_CONSTRUCTION_SECONDS, "building");
            return true;
        }
        idleReason = constructions.Count == 0 ? "everything built" : savedGold > 0 ? "saving for the castle" : "everything is too expensive";
        return false;
    }

    private void FinishConstructions()
    {
        Field.TryToFreeBuilders();
        var hasFinishedConstruction = Field.MapElements.Any(static element => element.IsEndUpgrade && element.MapType != MapType.Obstacle);
        Field.CheckUpgradeBuildings(player);
        if (hasFinishedConstruction)
            Field.SyncUserResources();
    }

    private bool BuyHut()
    {
        var master = MapElement.GetFromMaster(MapType.BuildersHut, 0, MapElementMasterType.Normal)!;
        if (Field.IsMaxPurchases(master) || MapElementExtensions.GetPrice(master, Field).Amount > Wallet.Gems!.Amount)
            return false;
        TrackResources("builders' hut", () => Place(master));
        FinishConstructions();
        Field.UpdateBuilderLimit();
        Report.AddNewThing($"builder {Wallet.Builders.MaxAmount}");
        SpendTime(START_CONSTRUCTION_SECONDS, "building");
        return true;
    }

    /// <summary>Spends surplus wheat on walls, which take no time to build.</summary>
    private bool BuildWalls()
    {
        if (Wallet.Wheat.Amount < Wallet.Wheat.MaxAmount * 6 / 10)
            return false;
        var built = 0;
        var first = MapElement.GetFromMaster(MapType.Wall, 0, MapElementMasterType.Normal)!;
        TrackResources("walls", () =>
        {
            for (; built < 10 && Wallet.Wheat.Amount > Wallet.Wheat.MaxAmount * 5 / 10; built++)
            {
                if (!Field.IsMaxPurchases(first))
                {
                    Place(first);
                    continue;
                }
                var wall = Field.MapElements.Where(static element => element.MapType == MapType.Wall && element.CanUpgrade()).MinBy(static element => element.Level);
                if (wall == null || wall.GetUpgradeMaster()!.Price > Wallet.Wheat.Amount - 2 * player.GetBattleCost())
                    break;
                StartMultiUpgradeCommand.Upgrade(player, wall);
            }
        });
        if (built > 0)
            SpendTime(START_CONSTRUCTION_SECONDS, "building");
        return built > 0;
    }

    private IEnumerable<Construction> GetPossibleConstructions()
    {
        // The building with the lowest level, of the kind that the next stage requires.
        var neededBuilding = GetNeededBuildingType() is { } kind ? Field.GetBuildingsByBuildingType(kind).MinBy(static element => element.Level) : null;
        foreach (var element in Field.MapElements)
        {
            if (element.MapType is MapType.Obstacle or MapType.Decoration or MapType.Wall or MapType.HQ || !element.IsCompleted())
                continue;
            if (element.GetUpgradeMaster() is { } next && MapElementExtensions.CanBeBuilt(next, Field))
            {
                var rank = element == neededBuilding ? 1 : GetPriority(next, false);
                yield return new(element, next, next.CostType, next.Price, rank, $"{BuildingName(next)} {next.Level + 1}");
            }
        }
        foreach (var master in MapElement.GetPurchasableBuildingItems(MapElementMasterType.Normal, TimeService.UtcNow))
        {
            var building = (VKBuildingType)master.BuildingType;
            if (building is VKBuildingType.Wall or VKBuildingType.BuildersHut || Field.IsMaxPurchases(master) || !MapElementExtensions.CanBeBuilt(master, Field))
                continue;
            var (type, price) = MapElementExtensions.GetPrice(master, Field);
            var rank = neededBuilding == null && building == GetNeededBuildingType() ? 1 : GetPriority(master, true);
            yield return new(null, master, type, price, rank, $"{BuildingName(master)} 1");
        }
    }

    /// <summary>Highest price in milk among the next evolutions of the player's cards.</summary>
    private int NeededMilk => Fighters.Where(static card => !card.IsFinalEvolution).Select(static card => card.GetEvolutionResource().t2).DefaultIfEmpty(0).Max();

    /// <summary>Returns the priority of a construction. Constructions with lower values are started first.</summary>
    private int GetPriority(MapElementMaster master, bool isNew)
    {
        if (master.SpecializationType == MapElementSpecialization.CastleMaster)
            return 0;
        // Each level unlocks another spell.
        if ((VKBuildingType)master.BuildingType == VKBuildingType.MagicLaboratory)
            return 2;
        // Players want to see what a new kind of building does.
        if (isNew && Field.GetBuildingsByBuildingType((VKBuildingType)master.BuildingType).Count() == 0 && !MapElementExtensions.IsTrap(master))
            return 2;
        if (master.GetSpecialization(new ResourceStoreBuildingMaster()) is { } store)
        {
            var room = Wallet.GetResourceByType(store.ResourceType)!.MaxAmount;
            var wanted = store.ResourceType == ResourceType.Milk ? NeededMilk : Math.Max(CastleUpgradePrice * 3 / 2, 4 * GetGoldOfRichestStage());
            return room < wanted ? 2 : isNew ? 3 : 5;
        }
        if ((VKBuildingType)master.BuildingType == VKBuildingType.EvolutionLaboratory)
            return 3;
        if (master.SpecializationType == MapElementSpecialization.ResourceProduceBuildingMaster)
            return isNew ? 3 : 4;
        return isNew ? 4 : MapElementExtensions.IsTrap(master) ? 7 : 6;
    }

    /// <summary>Returns the kind of building that the player still needs for the next stage; null for none.</summary>
    private VKBuildingType? GetNeededBuildingType() =>
        SinglePlayerData.Instance.GetLatestStage(player)?.ReleaseCondition is { } condition && !condition.CheckCondition(player) ? condition.BuildingType : null;

    private void StartConstruction(Construction work)
    {
        if (work.Element == null)
            Place(work.Master);
        else
            StartMultiUpgradeCommand.Upgrade(player, work.Element);
    }

    /// <summary>Buys a new building. If there is no free position for it, first removes obstacles at no cost.</summary>
    private void Place(MapElementMaster master)
    {
        var plan = MapElement.CreateFromMaster(master);
        var spot = FindSpot(plan);
        while (spot < 0 && Field.GetBuildingByType(MapType.Obstacle) is { } obstacle)
        {
            obstacle.Destroy();
            spot = FindSpot(plan);
        }
        if (spot < 0)
            throw new InvalidOperationException("No room for " + BuildingName(master));
        new BuildCommand { Position = spot, MapType = plan.MapType, SubId = plan.GetSubId(), Level = 0, CommandTime = clock.UtcNow }.Execute(player);
        // Buildings without a construction time, such as walls and huts, are finished immediately.
        if (plan.BuildDurationSpan == TimeSpan.Zero)
            FinishConstructions();
    }

    /// <summary>
    /// Returns a free position; negative for none. The search starts in one corner for walls and in the opposite one for other buildings, so that
    /// there is room for both.
    /// </summary>
    private int FindSpot(MapElement plan)
    {
        var corner = plan.MapType == MapType.Wall ? 6 : 76;
        return Field.FindEmptySpace(plan.Width, plan.Height, Field.Map.GetPosFromXY(corner, corner), Field.CheckEmptySpace);
    }

    /// <summary>Starts to remove an obstacle, which can yield gems. Removals that take long only start at the end of a session.</summary>
    private bool RemoveObstacle()
    {
        if (Wallet.Builders.Amount < 1)
            return false;
        var obstacle = Field.MapElements.OfType<Obstacle>()
            .Where(o => o.IsNotPurchased() && o.Master.Price <= Wallet.Gold.Amount / 4)
            .Where(o => o.BuildDurationSpan < TimeSpan.FromMinutes(5) || sessionEnd - clock.UtcNow < TimeSpan.FromMinutes(5))
            .MinBy(static o => o.Master.Price);
        if (obstacle == null || Report.CurrentSession.Counts.GetValueOrDefault("cleared") >= 2)
            return false;
        TrackResources("clearing", () => obstacle.ConfirmPayment(Field, obstacle, true));
        Report.AddCount("cleared");
        SpendTime(8, "building");
        return true;
    }

    /// <summary>
    /// Pays gems to finish the builders' work that would end first, if the price is low. A price above one gem is only paid if enough gems remain for
    /// the next builders' hut.
    /// </summary>
    private bool CompleteInstantly()
    {
        var hut = MapElement.GetFromMaster(MapType.BuildersHut, 0, MapElementMasterType.Normal)!;
        var gemsSavedForHut = Field.IsMaxPurchases(hut) ? 0 : MapElementExtensions.GetPrice(hut, Field).Amount;
        var work = Field.MapElements.Where(static element => element.AllocatedBuilders > 0).MinBy(static element => element.GetRemainingBuildTime());
        var price = work?.GetInstantCompletionCost() ?? int.MaxValue;
        if (work == null || price > Math.Max(12, (Wallet.Gems!.Amount - gemsSavedForHut) / 10) || price > Wallet.Gems!.Amount || price > 1 && price > Wallet.Gems.Amount - gemsSavedForHut)
            return false;
        TrackResources("instant completion", () =>
        {
            Wallet.Gems!.Subtract(price, ResourceChangeReason.UNKNOWN);
            work.InstantlyComplete(true);
        });
        Report.AddCount("instant completion");
        SpendTime(CLAIM_SECONDS, "building");
        return true;
    }

    /// <summary>Pays gems to speed up a gold mine, the best one first. Only if the player has all builders' huts that his castle allows.</summary>
    private bool BoostMine()
    {
        if (!Field.IsMaxPurchases(MapElement.GetFromMaster(MapType.BuildersHut, 0, MapElementMasterType.Normal)!))
            return false;
        var mine = Field.MapElements.OfType<ResourceProduceBuilding>().Where(static building => building.ResType == ResourceType.Gold && building.IsBoostable)
            .MaxBy(static building => building.Level);
        if (mine == null || mine.GetBoostRequiredGems(clock.UtcNow) is var price && price > Wallet.Gems!.Amount)
            return false;
        TrackResources("faster mines", () => Field.BoostResourceFromServer([mine.MapPosition], price, clock.UtcNow));
        SpendTime(CLAIM_SECONDS, "building");
        return true;
    }

    private record Construction(MapElement? Element, MapElementMaster Master, ResourceType Cost, int Price, int Priority, string Name);
}
