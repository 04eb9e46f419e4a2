/*
 * Runs the game against an in-process server and performs seeded random player actions, comparing
 * both copies of the player's record after each one. The constructor prepares the account on the
 * server, then starts the client and waits for the town. Each action picks a target from the
 * client's current state and goes through the user interface or a player command; where it finds
 * no candidate, it usually does nothing. FindDifference then steps the game until the serialized
 * records match and no request is open. Both sides depend on time, so their clocks must move
 * together.
 */
using Tovari.Server;
using Velmora;

namespace Tovari;

/// <summary>Tests that the game's copy of the player's record and the server's copy stay equal, although each side changes its own.</summary>
[Collection("Shared state")]
public sealed class RecordSyncTests : UITest, IDisposable
{
    private static readonly DateTime StartTime = new(2026, 10, 5, 1, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The offset makes the server's clock read StartTime when the test begins and run on from
    /// there, so the results don't depend on the day of the run.
    /// </summary>
    private readonly GameServer server = new(clockOffset: StartTime - DateTime.UtcNow);
    private readonly LocalServerConnector connector;
    private readonly Account account;
    private readonly GameLogicComponent session;
    /// <summary>
    /// Replaced by a seeded generator at the start of the test, so that a failing seed picks the
    /// same way again.
    /// </summary>
    private Random random = new();

    public RecordSyncTests()
    {
        UserCertification? certification = null;
        server.RunOnServer(() => certification = server.Accounts.Create("タロウ"));
        account = server.Accounts.Find(certification!.UserId)!;
        // The player is prepared before the client connects, so the client starts from the
        // finished record and needs no changes of its own.
        server.RunOnServer(() => server.ChangePlayer(account, PreparePlayer));
        // The connector, the network switch, the accepted terms and the saved certification must
        // all be in place before the GameLogic prefab is instantiated, because the session starts
        // with them.
        GameLogicComponent.ServerConnector = connector = new LocalServerConnector(server);
        GameEnvironment.GetVokSettings().UseNetWork = true;
        GameLogicComponent.AgreeTermsOfService();
        GameLogicComponent.SaveUserCertificationFile(certification);
        session = Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/GameLogic").GetComponent<GameLogicComponent>()!;
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/Swipe and Pinch");
        GameLogicComponent.IsSceneBuilt = true;
        WaitForTown();
    }

    private static Player Player => Player.Instance!;

    private static Field Town => Player.Field;

    private static FieldComponent View => GameEnvironment.GetFieldComponent()!;

    /// <summary>
    /// Null when nothing awaits purchase. PlaceBuilding relies on this to keep a second unpaid
    /// element from being placed.
    /// </summary>
    private static MapElement? UnpaidElement => Town.MapElements.Find(static element => element.IsAwaitingPurchase());

    /// <summary>
    /// The query runs anew at each use, so it reflects cards that earlier actions have added or
    /// removed.
    /// </summary>
    private static IEnumerable<Card> ConsumableCards => Player.Cards.Where(static card => !card.IsCanNotConsumption(Player));

    /// <summary>
    /// Implementing the interface again makes xUnit call this method instead of the inherited one.
    /// The plain Dispose() call inside reaches the inherited method, not this one, so there is no
    /// recursion. The network switch and the files outlive the test and would affect later ones if
    /// they stayed.
    /// </summary>
    void IDisposable.Dispose()
    {
        GameEnvironment.GetVokSettings().UseNetWork = false;
        FileUtils.DeleteFiles(GameLogicComponent.termsOfServiceConditionFilenames);
        FileUtils.DeleteFiles(GameLogicComponent.GetUserCertificationFilenames());
        Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Client_and_server_records_stay_equal_after_random_player_actions(int seed)
    {
        random = new Random(seed);
        // Reading this property creates the list of stamps, here only on the client. This must not count as a difference.
        Assert.False(Player.StampDatabase.IsEmpty);
        // Repeated entries raise an action's chance: PlaceBuilding has 2 of 27, Move 1 of 27.
        // Adding, removing or reordering entries changes what a seed does.
        Action[] actions =
        [
            PlaceBuilding, PlaceBuilding, BuyPlacedBuilding, BuyPlacedBuilding, CancelPlacement, Move, Upgrade, Upgrade, CancelConstruction, FinishConstruction, FinishConstruction, ClearObstacle, CollectResources, Boost, AdvanceClocks, AdvanceClocks, Combine, Sell,
            ChangeTeam, TrainGeneral, EquipGeneral, AssignBarrackCard, MakeSpells, Evolve, BuyResources, ClaimRewards, LogInAgain,
        ];
        for (var i = 0; i < 130; i++)
        {
            var action = PickRandom(actions)!;
            try
            {
                action();
            }
            catch (VokCommonException)
            {
                // The game has refused a command and shows the reason in a message box.
                GUIViewNGUI.GetFirstView<MessageBoxUIView>()?.Close();
            }
            // The comparison also follows refused commands, since a refusal must not leave a
            // change on one side only. Checking after each action ties a difference to the action
            // that caused it.
            var difference = FindDifference();
            Assert.True(difference == null, $"After action {i + 1} ({action.Method.Name}), the game isn't synchronized with the server: {difference}");
            // Server errors are checked separately, because a failed request can leave both
            // records equal.
            Assert.Empty(server.Errors);
        }
    }

    /// <summary>Completes the tutorial, and gives the player the resources, buildings and materials that the actions need.</summary>
    private static void PreparePlayer(Player player)
    {
        // The loop has no body, because Next itself advances the tutorial; it ends when Next
        // returns true.
        while (!player.TutorialData.Next(player))
        {
        }
        player.TutorialData.GiveReward(player);
        var (field, centre) = (player.Field, player.Field.Castle!.MapPosition);
        field.OverwriteMapElement(field.Castle!, 6, centre, BuildingState.Normal, DateTime.UnixEpoch);
        // BuildersHut is listed twice to get two huts. All elements start from the castle's
        // position, and findEmpty moves each to a free place.
        foreach (var type in (MapType[])[MapType.BuildersHut, MapType.BuildersHut, MapType.MagicLaboratory, MapType.EvolutionLaboratory, MapType.Barrack])
            field.CreateMapElement(centre, type, 0, 0, findEmpty: true)!.SetSequenceId(field);
        field.InitializeCommonContext(player, false, player.MapElementMasterType);
        // Must follow the creation of the huts, so that the limit takes them into account.
        field.UpdateBuilderLimit();
        foreach (var type in (ResourceType[])[ResourceType.Gems, ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.GeneralResource])
            new ItemSet.ResourceData(ResourcePlatformType.ANY, type, 0, 0).Give(player, 1000000, ResourceChangeReason.CHEAT);
        Master<EvolutionMaterialType>.GetList().ForEach(type =>
            player.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, type.Id, 50, ResourceChangeReason.CHEAT));
        // One decoration of each type in storage gives PlaceBuilding something to place besides
        // purchasable buildings.
        Array.ForEach(Enum.GetValues<DecorationType>(), type => player.StorageData.Add(type, 1, false));
    }

    private void WaitForTown()
    {
        // Used after the first start and after each restart, so the play time counter is switched
        // off both times.
        WaitUntil(() => session is { IsFinishedBuildMainUI: true, IsCreatedField: true } && !Loader.IsLoading);
        // Stops the client's count of the play time, because the server measures this time separately.
        session.SceneObject.GetComponent<PlayTimeCounter>()!.Deactivate();
    }

    /// <summary>Waits up to 100 frames until both records are equal and the game isn't waiting for a response.</summary>
    /// <returns>Null on success; otherwise a description of the problem.</returns>
    private string? FindDifference()
    {
        string? difference = null;
        for (var frame = 0; frame < 100; frame++)
        {
            // Stepping comes before comparing, so that the last action gets at least one frame to
            // reach the server. 100 steps of 0.05 make 5 seconds of game time at most.
            Step(0.05f);
            byte[]? record = null;
            server.RunOnServer(() => record = SerializeUtils.GetByteArray(account.Player));
            difference = RecordComparison.FindDifference(record!, SerializeUtils.GetByteArray(Player));
            // Equal records aren't enough while a request is open, as its answer could still
            // change one side.
            if (difference == null && !GameLogicComponent.IsWaitingFuture)
                return null;
        }
        return difference ?? "the records are equal, but the server hasn't answered all requests";
    }

    /// <summary>
    /// An empty sequence gives null and draws no random number. The sequence is copied to an array
    /// first, so a lazy query runs only once per pick.
    /// </summary>
    private T? PickRandom<T>(IEnumerable<T> all) where T : class => all.ToArray() is { Length: > 0 } list ? list[random.Next(list.Length)] : null;

    private T? PickFinished<T>() where T : MapElement => PickRandom(Town.MapElements.OfType<T>().Where(static element => element.IsCompleted()));

    private void Execute(PlayerCommand command) => session.ExecutePlayerCommand(command);

    private void PlaceBuilding()
    {
        // The upper 16 bits of a decoration's master id are its type.
        var storedDecorations = MapElementMasterGetter.GetList(MapElementMasterType.Normal).Where(static master =>
            MapElement.GetMapTypeFromId(master.Id) == MapType.Decoration && Player.StorageData.Get((DecorationType)(master.Id >> 16)) > 0);
        var buildings = MapElement.GetPurchasableBuildingItems(MapElementMasterType.Normal, TimeService.UtcNow).Where(static master => !Town.IsMaxPurchases(master));
        // One try in four takes a stored decoration, the others a building. While an unpaid
        // element exists, nothing is drawn or placed.
        if (UnpaidElement == null && PickRandom(random.Next(4) == 0 ? storedDecorations : buildings) is { } wanted)
            View.TryBuildMapElement(wanted);
    }

    private void BuyPlacedBuilding()
    {
        if (UnpaidElement is { } element)
            PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(View.GetMapElementComponent(element)!, null);
    }

    private void CancelPlacement() => UnpaidElement?.CancelBuild();

    private void Move()
    {
        var element = PickRandom(Town.MapElements.Where(static element => element.CanMove() && !element.IsAwaitingPurchase()))!;
        // A negative result means that no free space was found; the pattern then fails and no
        // command is sent.
        if (Town.FindEmptySpace(element.Width, element.Height, random.Next(Field.FIELD_AREA), Town.CheckEmptySpace) is >= 0 and var place)
            Execute(new MoveCommand { BuildingId = [element.GetId()], OldPosition = [element.MapPosition], NewPosition = [place] });
    }

    private void Upgrade()
    {
        if (PickRandom(Town.MapElements.Where(static element => element.IsCompleted() && element.CanUpgrade())) is { } element)
            MapElementComponent.ConfirmUpgrade([View.GetMapElementComponent(element)!]);
    }

    /// <summary>
    /// Covers both upgrades and new buildings, so cancelling and finishing are tested on either
    /// kind.
    /// </summary>
    private MapElement? PickConstruction() => PickRandom(Town.MapElements.Where(static element => element.IsUpgrading() || element.IsUnderConstructioning()));

    private void CancelConstruction() => PickConstruction()?.CancelBuild();

    private void FinishConstruction()
    {
        if (PickConstruction() is { } element)
            Execute(new FinishUpgradeCommand { Position = element.MapPosition });
    }

    private void ClearObstacle()
    {
        // Obstacles are cleared through the same purchase call as buildings.
        if (PickRandom(Town.MapElements.OfType<Obstacle>().Where(static obstacle => obstacle.IsNotPurchased())) is { } obstacle)
            PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(View.GetMapElementComponent(obstacle)!, null);
    }

    private void CollectResources()
    {
        if (PickFinished<ResourceProduceBuilding>() is { } producer)
            ((ResourceProductionComponent)View.GetMapElementComponent(producer)!).CollectResource();
    }

    private void Boost()
    {
        if (PickRandom(Town.MapElements.OfType<ResourceProduceBuilding>().Where(static producer => producer.IsBoostable)) is not { } producer)
            return;
        new BoostUIAction(producer, all: true).Perform();
        // The popup needs a step to appear before its button can be clicked.
        Step(0.1f);
        Click<GUISinglePopupView>("OkButton");
    }

    private void AdvanceClocks()
    {
        // The exponent runs from 0 to just below 3, so the span lies between 1 and 1000 minutes,
        // with short spans as likely as long ones: 0.5 drawn gives about 32 minutes.
        var span = TimeSpan.FromMinutes(Math.Pow(10, 3 * random.NextDouble()));
        server.MoveClock(span);
        connector.ClockOffset += span;
        // The server, the connector and the game must all move by the same span, or time-dependent
        // values would differ. The new clock wraps the previous one, so jumps add up: 10 and then
        // 30 minutes make 40.
        TimeService.Clock = new OffsetClock(TimeService.Clock!, span);
    }

    private void Combine()
    {
        var grown = Player.Cards[0];
        // The card to grow is excluded from its own material. Fewer than two consumable cards give
        // a shorter, possibly empty list, and the command is sent all the same.
        Execute(new CardCombineCommand { BaseCardId = grown.Id, TargetCardIds = [.. ConsumableCards.Where(card => card != grown).Take(2).Select(static card => card.Id)] });
    }

    /// <summary>
    /// Takes from the end of the list, whereas Combine takes from the front.
    /// </summary>
    private void Sell() => Execute(new SellCardsCommand([.. ConsumableCards.TakeLast(1).Select(static card => card.Id)]));

    private void ChangeTeam()
    {
        var team = random.Next(Player.Teams.Count);
        // Only cards outside the team qualify. If there are none, just the selected team changes.
        if (PickRandom(Player.Cards.Where(card => !Player.Teams[team].CardList.Contains(card))) is { } card)
            Execute(new ModifyTeamCommand(team, random.Next(3), card.Id));
        Execute(new UpdateSelectedTeamCommand(team));
    }

    private void TrainGeneral()
    {
        var general = PickRandom(Player.GetUnlockedGenerals())!;
        // Abilities come first; the general is upgraded only when there is none it can unlock.
        if (PickRandom(Master<GeneralAbilityType>.GetList().Where(type => general.CanUnlockAbility(type.Id))) is { } ability)
            GeneralTraining.UnlockAbility(general, ability.Id, static () => { });
        else
            GeneralTraining.Upgrade(general.TypeId, general.Level, static () => { });
    }

    private void EquipGeneral()
    {
        var general = PickRandom(Player.GetUnlockedGenerals())!;
        Execute(new SetGeneralCommand(general.TypeId, random.Next(Player.Teams.Count)));
        if (PickRandom(general.UnlockedAbilities.Values) is { } ability)
            Execute(new EquipGeneralAbilityCommand(general.TypeId, ability.TypeId, random.Next(3)));
    }

    private void AssignBarrackCard()
    {
        // If no card is available, the id −1 empties the barrack.
        if (PickFinished<Barrack>() is { } barrack)
            Execute(barrack.CreateChangeCardCommand(PickRandom(Player.Cards.Where(barrack.CanChangeCard))?.Id ?? -1));
    }

    private void MakeSpells()
    {
        if (PickFinished<MagicLaboratory>() is { } laboratory)
            Execute(new AddProduceSpellCommand { Building = laboratory, Type = PickRandom(laboratory.SpellList)!.SpellLogicType });
    }

    private void Evolve()
    {
        if (PickFinished<EvolutionLaboratory>() is not { } laboratory)
            return;
        // A running evolution is collected if it has ended and otherwise finished with gems. Only
        // an idle laboratory begins a new one, with a card that passes the evolution check.
        if (laboratory.IsExecuteEvolution)
            Execute(laboratory.IsEndEvolution ? new EndEvolutionCommand { Building = laboratory } : new FinishEvolutionByGemsCommand { Building = laboratory });
        else if (PickRandom(Player.Cards.Where(static card => card.CheckSelectEvolution(Player) == CanEvolveType.Ok)) is { } card)
            Execute(new BeginEvolutionCommand { Building = laboratory, BaseCardId = card.Id });
    }

    private void BuyResources()
    {
        var item = ResourceShopItemManager.Items[random.Next(ResourceShopItemManager.Items.Length)];
        if (item.CanPurchase(Player))
            Execute(new BuyResourceFromShopCommand { ShopItemId = item.ShopItemId });
    }

    private void ClaimRewards()
    {
        Execute(new MarkQuestAsReadCommand());
        // Must come before the quest is picked, because completion can depend on the play time
        // that the server reports.
        RequestPlayTime();
        if (PickRandom(Player.QuestData.Quests.Where(static quest => !quest.GotReward && quest.IsCompleted(Player.QuestData))) is not { } quest)
            return;
        // The client gives itself the reward only after the server has answered, since the server
        // books it in its own copy.
        session.WhenAnswered(session.ExecuteQuestService(new ClaimQuestRewardCommand(quest.Id)), _ =>
            quest.ClaimReward(Player).Give(Player, false, ResourceChangeReason.UNKNOWN));
    }

    /// <summary>Requests the play time from the server, because the client's own counter is switched off in this test.</summary>
    private void RequestPlayTime()
    {
        var conditions = Player.QuestData.Quests.SelectMany(static quest => quest.Conditions);
        session.OnPreCompleted(conditions.First(static condition => condition.ConditionType == QuestConditionType.PlayTime));
        // Waits for the answer, so that the caller reads the updated play time.
        WaitUntil(static () => !GameLogicComponent.IsWaitingFuture);
    }

    private void LogInAgain()
    {
        // After the restart, the comparison covers the record that the client has loaded anew.
        session.ReStartGame();
        WaitForTown();
    }

    private sealed class OffsetClock(TimeService.IClock clock, TimeSpan span) : TimeService.IClock
    {
        public DateTime UtcNow => clock.UtcNow + span;
    }
}
