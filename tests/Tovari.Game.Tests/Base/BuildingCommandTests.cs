/*
 * Checks the rules for moving, building, upgrading, cancelling and completing buildings by
 * executing commands on a sample home and reading its field and wallet afterwards. xUnit creates
 * an instance of the class for each test case, so a case starts with its own home, which Dispose
 * releases. Tests arrange the state directly, for example by overwriting the castle with another
 * level or setting resource amounts, and then run the step under test. Upgrades can put a new
 * object in the place of the old one, so tests continue with the returned element or look it up by
 * position. Time comes from the home's clock, which tests move instead of waiting.
 */
using Velmora;

namespace Tovari;

/// <summary>
/// xUnit runs the classes of one collection one after another. The name has to match that of the
/// other classes that share the state.
/// </summary>
[Collection("Shared state")]
public sealed class BuildingCommandTests : IDisposable
{
    private readonly SampleHome home = new();

    private Field Field => home.Player.Field;

    private UserResources Wallet => home.Player.Resources;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Two_buildings_that_move_together_can_change_places()
    {
        MapElement[] mines = [home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine), home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine)];
        // ToList fixes the positions before the move. A lazy query would read them again
        // afterwards, when the mines have already changed places.
        var places = mines.Select(static mine => mine.MapPosition).ToList();
        // The three lists are parallel: entry i names a building, where it stands and where it
        // goes. Each target is still occupied by the other mine, so checking the moves one by one
        // against the current field would refuse both.
        home.Execute(new MoveCommand { BuildingId = [.. mines.Select(static mine => mine.GetId())], OldPosition = places, NewPosition = [places[1], places[0]] });
        Assert.Equal((mines[1], mines[0]), (Field.GetMapElement(places[0]), Field.GetMapElement(places[1])));
    }

    /// <summary>
    /// Each case leaves one requirement unmet and satisfies the others. In the castle case, the
    /// castle simply keeps its initial level, which is too low for a mine of level 4.
    /// </summary>
    [Theory]
    [InlineData(ResourceType.Wheat)]
    [InlineData(ResourceType.Builders)]
    [InlineData(ResourceType.CastleLevel)]
    public void Upgrade_with_a_missing_requirement_leaves_the_building_unchanged(ResourceType missing)
    {
        var mine = home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine, 4);
        var next = mine.GetUpgradeMaster()!;
        if (missing != ResourceType.CastleLevel)
            Field.OverwriteMapElement(Field.Castle!, next.RequiredCastleLevel, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        // The second argument is the amount owned. The wheat case gets one unit less than the
        // price, the other cases exactly the price, so this also covers the boundary of what is
        // affordable.
        Wallet.GetResourceByType(next.CostType)!.Initialize(next.Price, missing == next.CostType ? next.Price - 1 : next.Price);
        if (missing == ResourceType.Builders)
            Wallet.Builders.SetAmount(0);
        // Makes sure that the intended requirement is the one reported, so that the exception
        // below has this cause.
        Assert.Equal(missing, mine.CanAffordUpgrade(null).Type);

        var error = Assert.Throws<VokCommonException>(() => StartMultiUpgradeCommand.Upgrade(home.Player, mine));
        Assert.Equal("施設のアップグレードに失敗しました。", error.Message);
        // Comparing the object itself, not just its level, shows that nothing has replaced the
        // mine.
        Assert.Equal((mine, BuildingState.Normal), (Field.GetMapElement(mine.MapPosition), mine.GetBuildingState()));
    }

    [Fact]
    public void Statue_stays_in_the_storage_when_no_builder_is_free()
    {
        home.Player.StorageData.Add(DecorationType.StatueTomrel, 1, isNew: false);
        Wallet.Builders.SetAmount(0);
        // Searches from the castle for 8 by 8 free cells, so that a lack of room isn't what makes
        // the command fail.
        var place = Field.FindEmptySpace(8, 8, Field.Castle!.MapPosition, Field.CheckEmptySpace);
        Assert.Throws<VokCommonException>(() => home.Execute(new BuildCommand { MapType = MapType.Decoration, SubId = (int)DecorationType.StatueTomrel, Position = place }));
        // The statue must still be counted once: taking it out before checking the builders would
        // lose it.
        Assert.Equal((null, 1), (Field.GetMapElement(place), home.Player.StorageData.Get(DecorationType.StatueTomrel)));
    }

    [Fact]
    public void Cancelling_an_upgrade_refunds_half_of_its_price()
    {
        var barrack = home.AddBuilding<Barrack>(VKBuildingType.Barrack);
        // After the upgrade and its cancellation, the assertion expects 90 here, not the 95 that
        // is set.
        barrack.AttackStartTime = 95;
        // Read before the upgrade starts, because it has to be the price that the upgrade charges.
        var (type, price) = MapElementExtensions.GetPrice(barrack.GetUpgradeMaster()!, Field);
        barrack = home.Upgrade(barrack);
        // With an empty wallet, the amount found after the cancellation is the refund alone.
        Assert.Equal(0, Wallet.GetResourceAmountByType(type));
        barrack = (Barrack)home.Execute(new CancelConstructionCommand { Building = barrack }).OutMapElement!;
        // Integer division drops the remainder, so a price of 151 would give back 75.
        Assert.Equal((price / 2, 0, 90, true), (Wallet.GetResourceAmountByType(type), barrack.Level, barrack.AttackStartTime, barrack.IsCompleted()));
    }

    /// <summary>
    /// The mode has to be carried over twice: when the upgrade starts and when it is completed.
    /// Each step returns an element, and both are checked.
    /// </summary>
    [Fact]
    public void A_ballista_with_fire_bolts_keeps_them_through_an_upgrade()
    {
        var ballista = home.AddBuilding<Ballista>(VKBuildingType.Ballista);
        home.Execute(new SwitchModeBallistaCommand { Building = ballista });
        ballista = home.Upgrade(ballista);
        Assert.Equal(BallistaMode.Fire, ballista.Mode);
        Assert.Equal(BallistaMode.Fire, ((Ballista)ballista.CompleteUpgrade(home.Player)).Mode);
    }

    [Fact]
    public void Cancelling_a_barrack_under_construction_releases_its_guard()
    {
        home.Player.InitializeCards(home.Player.Id, [Player.INITIAL_CARD_ID]);
        var barrack = home.AddBuilding<Barrack>(VKBuildingType.Barrack);
        // Sets the state directly, without a purchase, so that the command below cancels a
        // construction and not an upgrade.
        barrack.ForceChangeState(BuildingState.UnderConstruction);
        var guard = home.Player.Cards[0];
        Assert.False(Field.IsCardDeployed(guard));
        home.Execute(new BarrackChangePrototype { Building = barrack, NewCardId = guard.Id });
        Assert.True(Field.IsCardDeployed(guard));
        home.Execute(new CancelConstructionCommand { Building = barrack });
        // If the guard stayed deployed, the card would remain tied to a building that was
        // cancelled.
        Assert.False(Field.IsCardDeployed(guard));
    }

    [Theory]
    [InlineData(VKBuildingType.Barrack)]
    [InlineData(VKBuildingType.TrapAmbush)]
    public void Building_is_notified_of_changes_to_its_guard_after_an_upgrade(VKBuildingType type)
    {
        home.Player.InitializeCards(home.Player.Id, [Player.INITIAL_CARD_ID]);
        var building = home.AddBuilding<MapElement>(type);
        var guard = home.Player.Cards[0];
        // The building creates the command that suits its own type, so the test can treat both
        // types alike through IBarrack.
        home.Execute(((IBarrack)building).CreateChangeCardCommand(guard.Id));
        var upgraded = (IBarrack)home.Upgrade(building).CompleteUpgrade(home.Player);
        var notifications = 0;
        // Subscribes to the element that is left after the upgrade. If the upgrade lost its
        // connection to the card, the count would stay 0; a connection made twice would raise it
        // above the expected 2.
        upgraded.ChangeUnitObservers += () => notifications++;
        guard.Evolve();
        Assert.Equal((guard, 2), (upgraded.Card, notifications));
    }

    [Fact]
    public void Cancelling_a_laboratory_refunds_half_of_its_price_unless_paid_in_gems()
    {
        var laboratory = home.AddBuilding<EvolutionLaboratory>(VKBuildingType.EvolutionLaboratory);
        Field.OverwriteMapElement(Field.Castle!, 8, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        // The laboratory was added just to find a suitable position. Destroying it frees the place
        // for a real purchase.
        laboratory.Destroy();
        Wallet.Gold.Initialize(1000000, 1000000);
        // The price depends on the field: the first laboratory costs gold, while a further one is
        // paid in gems below.
        var price = MapElement.GetEvolutionLaboratoryPrice(Field);
        Assert.Equal(ResourceType.Gold, price.Type);
        var place = laboratory.MapPosition;
        home.Execute(new BuildCommand { MapType = MapType.EvolutionLaboratory, Position = place });
        Assert.Equal(1000000 - price.Amount, Wallet.Gold.Amount);
        home.Execute(new CancelConstructionCommand { Building = Field.GetMapElement(place)! });
        // For a price of 1001, the wallet would fall to 998999 and return to 999499, since half of
        // the price is rounded down to 500.
        Assert.Equal(1000000 - price.Amount + price.Amount / 2, Wallet.Gold.Amount);

        // Gems aren't refunded. Later constructions don't change the refund for the first laboratory.
        Wallet.Gems!.SetAmount(2000);
        // Two builders are needed, because the first laboratory stays under construction while
        // another one is built.
        Wallet.Builders.Initialize(2, 2);
        home.Execute(new BuildCommand { MapType = MapType.EvolutionLaboratory, Position = place });
        // Gives the later constructions another start time than the first.
        home.Clock.UtcNow += TimeSpan.FromSeconds(1);
        // Both values are read after the first laboratory was paid for, so the gold changes again
        // only through a refund, and the price is that of a second laboratory.
        var (gold, gemPrice) = (Wallet.Gold.Amount, MapElement.GetEvolutionLaboratoryPrice(Field).Amount);
        home.Execute(new CancelConstructionCommand { Building = BuildAnother() });
        BuildAnother();
        // Two laboratories were bought for gems and one of them was cancelled. The full price of
        // both is missing, and the gold is unchanged.
        Assert.Equal((gold, 2000 - 2 * gemPrice), (Wallet.Gold.Amount, Wallet.Gems.Amount));
        // The second gem purchase is still under construction here, yet the first laboratory has
        // to be refunded in the gold that paid for it.
        home.Execute(new CancelConstructionCommand { Building = Field.GetMapElement(place)! });
        Assert.Equal(gold + price.Amount / 2, Wallet.Gold.Amount);

        // Places an unpurchased laboratory at a free position near the first and then buys it
        // there. The command takes over the placed object, so the returned one can be cancelled.
        MapElement BuildAnother()
        {
            var another = Field.CreateMapElement(place, MapType.EvolutionLaboratory, 0, 0, findEmpty: true, initializeContext: true)!;
            home.Execute(new BuildCommand { MapType = MapType.EvolutionLaboratory, Position = another.MapPosition });
            return another;
        }
    }

    [Fact]
    public void Castle_upgrade_raises_the_card_limit_of_every_team()
    {
        // Lowers the limits first, so that the test can't pass with values that the teams had
        // before.
        home.Player.Teams.ForEach(static team => team.MaxCards = 1);
        CompleteUpgrade(Field.Castle!);
        // Reads the castle again, because completing the upgrade may have replaced the object.
        Assert.All(home.Player.Teams, team => Assert.Equal(Field.Castle!.MaxCardNum, team.MaxCards));
    }

    [Fact]
    public void Weapon_upgrade_counts_for_defence_quests_and_quests_of_its_type()
    {
        CompleteUpgrade(home.AddBuilding<Cannon>(VKBuildingType.Cannon));
        // The mine is the counterexample: if it counted as a defence building, the first number
        // below would be 2.
        CompleteUpgrade(Field.GetBuildingByBuildingType(VKBuildingType.GoldMine)!);
        Assert.Equal((1, 1), (Count(QuestConditionType.DefenceBuildingLevel, 1), Count(QuestConditionType.MapTypeLevel, (int)MapType.Cannon, 1)));

        // The id is calculated from the type and the parameters in the given order, so the map
        // type has to come before the number that follows it.
        int Count(QuestConditionType type, params int[] parameters) =>
            home.Player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(type, parameters));
    }

    /// <summary>
    /// The price is 1 gem even with no time left, rises to 2 between 278 and 279 seconds, and
    /// reaches 14 for an hour.
    /// </summary>
    [Fact]
    public void Price_of_instant_completion_grows_with_the_remaining_time()
    {
        var mine = Field.GetBuildingByBuildingType(VKBuildingType.GoldMine)!;
        Assert.Equal([1, 1, 2, 14], new[] { 0, 278, 279, 3600 }.Select(seconds =>
        {
            // Moves the end of the upgrade and leaves the clock alone. The query handles the
            // values one after another, so each price belongs to the time set just before.
            mine.Overwrite(mine.MapPosition, BuildingState.Upgrading, home.Clock.UtcNow.AddSeconds(seconds));
            return mine.GetInstantCompletionCost();
        }));
    }

    [Fact]
    public void Total_upgrade_price_excludes_buildings_that_need_a_larger_castle()
    {
        var (mine, large) = (home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine), home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine, 4));
        // Without this precondition, the total below could be right although the castle level was
        // ignored.
        Assert.Equal((true, false), (mine.CanUpgrade(), large.CanUpgrade()));
        Assert.Equal(mine.GetUpgradeMaster()!.Price, UpgradePrices.GetTotalPrice([mine, large]).Amount);
    }

    /// <summary>The required level counts from 1. A building under construction counts as level 0.</summary>
    [Theory]
    [InlineData(BuildingState.UnderConstruction, false)]
    [InlineData(BuildingState.Normal, true)]
    [InlineData(BuildingState.Upgrading, true)]
    public void Stage_opens_once_its_required_building_is_constructed(BuildingState state, bool isOpen)
    {
        var tower = home.AddBuilding<MapElement>(VKBuildingType.FireArcherTower);
        // The end lies an hour ahead, so the building's work isn't over when the condition is
        // checked. A tower of level 0 satisfies the required level 1, also during its next
        // upgrade.
        tower.Overwrite(tower.MapPosition, state, home.Clock.UtcNow.AddHours(1));
        Assert.Equal(isOpen, new CampaignReleaseCondition(VKBuildingType.FireArcherTower, 1, 1).CheckCondition(home.Player));
    }

    [Fact]
    public void Castle_upgrade_requires_a_cleared_story_stage()
    {
        var stage = Master<CampaignChapter>.GetList().SelectMany(static chapter => chapter.Campaigns).First(static stage => stage.OpenCastleLevel > 0);
        // OpenCastleLevel counts from 1, the castle's level from 0. The castle is one level below the one that the stage unlocks.
        Field.OverwriteMapElement(Field.Castle!, stage.OpenCastleLevel - 2, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        // With enough gold, the uncleared stage is the requirement that remains.
        Wallet.Gold.Initialize(1000000, 1000000);
        // For a missing stage, the second part of the result is the id of the stage instead of an
        // amount.
        Assert.Equal(((ResourceType.Story, stage.Id), stage.Id, false), (Field.Castle.CanAffordUpgrade(null), Field.Castle.GetUnlockStoryId(), Field.Castle.IsUnlockByStory()));
        home.Player.StageResults.UpdateResult(stage.Id, new(1, null), home.Clock.UtcNow);
        Assert.Equal((MapElement.NO_RESOURCE, true), (Field.Castle.CanAffordUpgrade(null), Field.Castle.IsUnlockByStory()));
    }

    [Fact]
    public void Buildings_block_walking_after_construction_and_after_upgrades()
    {
        // Free ground must have a value other than 0, or the zeros expected for blocked cells
        // would prove nothing.
        Assert.NotEqual(0, Field.ReachableMap[Field.FindEmptySpace(6, 6, Field.Castle!.MapPosition, Field.CheckEmptySpace)]);
        var mine = home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine);
        CheckBlockedCells(mine);
        mine = home.Upgrade(mine);
        CheckBlockedCells(mine);
        // Moves the clock exactly to the end of the upgrade, the earliest moment at which it is
        // due.
        home.Clock.UtcNow = mine.BuildCompleteTime;
        CheckBlockedCells(home.Execute(new CompleteUpgradeCommand { Building = mine }).OutMapElement!);

        void CheckBlockedCells(MapElement building)
        {
            // Walkable cells inside the footprint are left out. Since Assert.All accepts an empty
            // list, the next check requires at least one blocked cell.
            var blockedCells = building.GetFootPrintPositions().Where(cell => !Field.IsWalkable(cell)).ToList();
            Assert.NotEmpty(blockedCells);
            Assert.All(blockedCells, cell => Assert.Equal(0, Field.ReachableMap[cell]));
        }
    }

    [Fact]
    public void Ground_of_a_cancelled_vineyard_is_connected_with_the_rest_of_the_base()
    {
        var outside = Field.Map.GetPosFromXY(0, 0);
        Assert.NotEqual(0, Field.ReachableMap[outside]);
        var vineyard = Field.CreateMapElement(Field.Castle!.MapPosition, MapType.ResourceProduction, (int)ResourceType.Milk, 0, findEmpty: true, initializeContext: true)!;
        vineyard.ConfirmPayment(Field, vineyard, isPayment: false);
        // Read before the cancellation, which takes the vineyard off the field.
        var middle = vineyard.GetCenterPositionInt();
        Assert.False(Field.ReachableMap.IsReachable(middle, outside));
        home.Execute(new CancelConstructionCommand { Building = vineyard });
        // It isn't enough that the cell becomes walkable. It must also be joined to the region
        // that contains the corner of the map.
        Assert.True(Field.ReachableMap.IsReachable(middle, outside));
    }

    [Fact]
    public void Builders_hut_adds_a_builder_and_raises_the_price_of_the_next()
    {
        Field.OverwriteMapElement(Field.Castle!, 4, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        Wallet.Gems!.AddForFree(10000, ResourceChangeReason.CHEAT);
        // Keeps the one builder busy, so that the hut's effect shows in both numbers: from 0 of 1
        // free to 1 of 2.
        home.Upgrade(home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine));
        Assert.Equal((0, 1), (Wallet.Builders.Amount, Wallet.Builders.MaxAmount));
        var (gems, price) = (Wallet.Gems.Amount, MapElement.GetBuildersHutPrice(Field));
        var hut = Field.CreateMapElement(Field.Castle.MapPosition, MapType.BuildersHut, 0, 0, findEmpty: true, initializeContext: true)!;
        home.Execute(new BuildCommand { MapType = MapType.BuildersHut, Position = hut.MapPosition });
        Assert.Equal((1, 2, gems - price.Amount), (Wallet.Builders.Amount, Wallet.Builders.MaxAmount, Wallet.Gems.Amount));
        Assert.True(MapElement.GetBuildersHutPrice(Field).Amount > price.Amount);
        // An unfinished hut doesn't raise the price of the next one.
        hut.Overwrite(hut.MapPosition, BuildingState.UnderConstruction, home.Clock.UtcNow.AddMinutes(1));
        Assert.Equal(price, MapElement.GetBuildersHutPrice(Field));
    }

    [Fact]
    public void New_building_cannot_start_at_a_higher_level()
    {
        Field.OverwriteMapElement(Field.Castle!, 8, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        // A high castle level and plenty of gold leave the requested level as the reason for the
        // refusal.
        Wallet.Gold.Initialize(1000000, 1000000);
        var cannon = home.AddBuilding<Cannon>(VKBuildingType.Cannon);
        // Leaves a position that is known to fit a cannon and is empty again.
        cannon.Destroy();
        var command = new BuildCommand { MapType = MapType.Cannon, Position = cannon.MapPosition, Level = 3 };
        Assert.Throws<VokCommonException>(() => home.Execute(command));
        Assert.Equal((null, 1000000), (Field.GetMapElement(cannon.MapPosition), Wallet.Gold.Amount));
    }

    [Fact]
    public void Building_on_an_occupied_position_is_refused()
    {
        var cannon = home.AddBuilding<Cannon>(VKBuildingType.Cannon);
        Field.OverwriteMapElement(Field.Castle!, 8, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        Wallet.Gold.Initialize(1000000, 1000000);
        // The neighbouring cell is free, but a cannon placed there would overlap the existing one.
        var (x, y) = Field.Map.GetXY(cannon.MapPosition);
        // Tries the diagonal neighbours in the order (-1, -1), (-1, 1), (1, -1), (1, 1) and takes
        // the first without an element.
        var neighbour = new[] { -1, 1 }.SelectMany(dx => new[] { -1, 1 }.Select(dy => Field.Map.GetPosFromXY(x + dx, y + dy))).First(cell => Field.GetMapElement(cell) == null);
        var error = Assert.Throws<VokCommonException>(() => home.Execute(new BuildCommand { MapType = MapType.Cannon, Position = neighbour }));
        // The message tells this refusal apart from others that throw the same exception type.
        Assert.Equal("そこには、もう施設があります。", error.Message);
        Assert.Equal(1000000, Wallet.Gold.Amount);
    }

    /// <summary>
    /// The two cases lie directly on either side of the limit, which is itself allowed.
    /// </summary>
    [Theory]
    [InlineData(Player.CHANGE_NAME_LEVEL - 1, false)]
    [InlineData(Player.CHANGE_NAME_LEVEL, true)]
    public void Name_change_requires_a_minimum_castle_level(int level, bool isAllowed)
    {
        Field.OverwriteMapElement(Field.Castle!, level, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        Assert.Equal(isAllowed, home.Player.IsPermitChangeNameLevel());
    }

    [Fact]
    public void Buildings_get_an_object_id_only_when_they_are_purchased()
    {
        Wallet.Gold.Initialize(1000000, 1000000);
        Field.OverwriteMapElement(Field.Castle!, 8, Field.Castle!.MapPosition, BuildingState.Normal, home.Clock.UtcNow);
        var last = home.AddBuilding<Cannon>(VKBuildingType.Cannon);
        // A cannon that is placed and cancelled must not use up an id.
        home.Execute(new CancelConstructionCommand { Building = PlaceCannon() });
        var bought = PlaceCannon();
        var between = home.AddBuilding<Cannon>(VKBuildingType.Cannon);
        home.Execute(new BuildCommand { MapType = MapType.Cannon, Position = bought.MapPosition });
        // Ids follow the order of purchase, not of placement. If the last id was 10, the cannon in
        // between gets 11 and the one placed earlier but bought later gets 12.
        Assert.Equal((last.ObjectId + 1, last.ObjectId + 2), (between.ObjectId, bought.ObjectId));
        // The purchase also puts the cannon at the end of the list, behind the one that was added
        // after its placement.
        Assert.Same(bought, Field.MapElements[^1]);
        Assert.Contains(bought, Field.AliveMapElements);

        MapElement PlaceCannon() => Field.CreateMapElement(last.MapPosition, MapType.Cannon, 0, 0, findEmpty: true, initializeContext: true)!;
    }

    [Fact]
    public void Freeing_builders_completes_upgrades_whose_time_is_over()
    {
        var mine = home.Upgrade(home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine));
        // In the game, the building's view executes this command.
        mine.FinishUpgradeObservers += () => home.Execute(new CompleteUpgradeCommand { Building = mine });
        Assert.Equal(0, Wallet.Builders.Amount);
        home.Clock.UtcNow += TimeSpan.FromDays(30);
        // Raises the observers of the finished upgrade, and the handler above then completes it.
        // The builder is therefore free again when this call returns.
        Field.TryToFreeBuilders();
        Assert.Equal((1, 1), (Wallet.Builders.Amount, Field.GetMapElement(mine.MapPosition)!.Level));
    }

    /// <summary>
    /// Completes an upgrade without price, builder or waiting time. The state is forced first,
    /// because the element isn't being upgraded yet. The result is dropped, so callers have to look
    /// up the element again.
    /// </summary>
    private void CompleteUpgrade(MapElement element)
    {
        element.ForceChangeState(BuildingState.Upgrading);
        element.CompleteUpgrade(home.Player);
    }

    /// <summary>Exactly one hour costs two tickets, because a second is added to the remaining time.</summary>
    [Theory]
    [InlineData(3599, 5, 1, true)]
    [InlineData(3600, 5, 2, true)]
    [InlineData(9000, 3, 3, true)]
    [InlineData(9000, 1, 1, false)]
    [InlineData(9000, 0, 0, false)]
    public void Time_tickets_are_consumed_per_started_hour_of_construction(int seconds, int owned, int used, bool isFinished)
    {
        var mine = home.Upgrade(Field.GetBuildingByBuildingType(VKBuildingType.GoldMine)!);
        mine.Overwrite(mine.MapPosition, BuildingState.Upgrading, home.Clock.UtcNow.AddSeconds(seconds));
        // The entry supplies the ticket type even when the player owns none.
        var tickets = home.Player.ItemBox.GetConstructionTimeTicket();
        if (owned > 0)
            home.Player.ItemBox.AddItem(new ConstructionTimeTicket(tickets.TypeId, owned), ResourceChangeReason.CHEAT);

        // The result tells whether tickets were used, not whether the building is finished: one
        // ticket for 9000 seconds still returns true.
        Assert.Equal(owned > 0, home.Execute(new UseTimeTicketCommand(mine.MapPosition)).Result);
        Assert.Equal((owned - used, isFinished), (home.Player.ItemBox.GetConstructionTimeTicket().Number, mine.CheckCompletion()));
        // 9000 seconds are two and a half hours, so three tickets finish the work. A single ticket
        // leaves 9000 - 3600 = 5400 seconds.
        Assert.Equal(isFinished ? 0 : seconds - used * 3600, mine.GetRemainingBuildTime().TotalSeconds);
    }
}
