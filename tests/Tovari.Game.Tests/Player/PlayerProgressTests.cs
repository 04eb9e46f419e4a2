/*
 * Plays through the game's progress rules by executing commands and changing a player's data
 * directly, then checking the amounts, quests and saved bytes. xUnit creates a new instance for
 * each test, so the constructor prepares a new player every time, and Dispose releases the home
 * afterwards. Commands usually run through Execute, and time passes through Wait; both replace the
 * player field with a reloaded copy. Objects fetched before such a call therefore belong to an
 * older copy and must be looked up again, usually with Find. Tests that compare references or hold
 * on to quests and cards change the player or the clock directly instead.
 */
using Google.FlatBuffers;
using Velmora;

namespace Tovari;

/// <summary>Tests a player's progress with the game's own masters, without simulating battles.</summary>
[Collection("Shared state")]
public sealed class PlayerProgressTests : IDisposable
{
    /// <summary>
    /// The card type that the quest for the first victory gives twice. Another test uses the same
    /// type to fill the card box.
    /// </summary>
    private const int SUPPLIES_CARD_ID = 6000101;

    /// <summary>
    /// Supplies the starting player and the clock that the tests move. Time passes only when a test
    /// changes this clock.
    /// </summary>
    private readonly SampleHome home = new();
    /// <summary>
    /// Points to a different object after each SaveAndLoad. Code that runs later must read this
    /// field again and not keep a local reference to the old player.
    /// </summary>
    private Player player;

    /// <summary>
    /// Ten cards of the same type give the tests enough cards for a team, a barrack and an
    /// evolution. The tutorial is set to its end and its reward is given, and the final reload lets
    /// each test start from a state that has already survived saving.
    /// </summary>
    public PlayerProgressTests()
    {
        player = home.Player;
        player.InitializeCards(player.Id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, 10)]);
        player.TutorialData.CurrentStep = TutorialStep.END;
        player.TutorialData.GiveReward(player);
        SaveAndLoad();
    }

    public void Dispose() => home.Dispose();

    /// <summary>
    /// One long story in which each section needs the state left by the previous ones: the gold,
    /// the gems, the castle level and the cards carry over. A new step in the middle can change the
    /// amounts that later steps expect.
    /// </summary>
    [Fact]
    public void Player_data_is_identical_after_each_save_and_load()
    {
        // After twelve hours, the player collects gold and upgrades his castle, which completes a quest.
        Wait(TimeSpan.FromHours(12));
        // Looked up after Wait, because Wait has replaced the player and with it all buildings.
        var mine = Find(MapType.ResourceProduction, (int)ResourceType.Gold);
        var gold = Gold;
        // Execute returns the command that it was given, so the amount that the command wrote into
        // OutAmount can be read here. The mine must yield at least 1 and at most what it can
        // store.
        Assert.InRange(Execute(new CollectCommand { Building = (ResourceProduceBuilding)mine }).OutAmount, 1, ((ResourceProduceBuilding)mine).StoreLimit);
        Assert.True(Gold > gold);
        gold = Gold;
        Upgrade(Find(MapType.Castle));
        // The upgrade costs 600 gold and takes the only builder, so none is free until it is
        // completed.
        Assert.Equal((gold - 600, 0), (Gold, FreeBuilders));
        // Completing is refused while the upgrade time is still running. One minute later the same
        // command succeeds.
        Assert.Throws<VokCommonException>(() => new CompleteUpgradeCommand { Building = Find(MapType.Castle) }.Execute(player));
        Wait(TimeSpan.FromMinutes(1));
        Execute(new CompleteUpgradeCommand { Building = Find(MapType.Castle) });
        Assert.Equal((1, 1), (player.Field.GetCastleLevel(), FreeBuilders));
        ClaimReward(101);
        // Quest 101 pays 1000 gold, so the balance is 400 higher than before the upgrade: -600 +
        // 1000.
        Assert.Equal(gold - 600 + 1000, Gold);
        gold = Gold;

        // Walls are upgraded immediately and together. The upgrade of a cannon keeps the only builder busy until it is cancelled.
        var walls = player.Field.MapElements.Where(element => element.MapType == MapType.Wall).Take(3).ToArray();
        Upgrade(walls);
        // No time passes between the command and this check, so the walls must already be finished
        // at level 1.
        Assert.Equal(3, player.Field.MapElements.Count(element => element is { MapType: MapType.Wall, Level: 1 } && element.IsCompleted()));
        Upgrade(Find(MapType.Cannon));
        // The exception leaves Execute before it reloads the player, so the story continues with
        // the same player and the cannon still under construction.
        Assert.Throws<VokCommonException>(() => Upgrade(Find(MapType.ReinforcementCastle)));
        Execute(new CancelConstructionCommand { Building = Find(MapType.Cannon) });
        // The 400 gold is the net cost of the three walls and the cancelled cannon. Cancelling
        // also returns the builder and leaves the cannon at level 0.
        Assert.Equal((gold - 400, 1, 0), (Gold, FreeBuilders, Find(MapType.Cannon).Level));

        // The player builds a barrack, assigns a card to it, and moves the barrack.
        Execute(new BuildCommand { MapType = MapType.Barrack, Position = FindSpace(MapType.Barrack), AlertId = 5 });
        player.Resources.Gems!.AddForFree(1000, ResourceChangeReason.CHEAT);
        SaveAndLoad();
        // Finishes the construction without moving the clock; the gems added just before are there
        // for this. CompleteUpgradeCommand is still needed afterwards, as after a normal wait.
        Assert.True(Execute(new FinishUpgradeCommand { Position = Find(MapType.Barrack).MapPosition }).Result);
        Execute(new CompleteUpgradeCommand { Building = Find(MapType.Barrack) });
        Execute(new BarrackChangePrototype { Building = (Barrack)Find(MapType.Barrack), NewCardId = player.Cards[3].Id });
        Execute(new BarrackChangeTimeCommand { Building = (Barrack)Find(MapType.Barrack), SpawnTime = 20 });
        // Fetched again, because the commands before it have replaced the player. The id and the
        // old position must come from the current field.
        var barrack = Find(MapType.Barrack);
        Execute(new MoveCommand { BuildingId = [barrack.GetId()], OldPosition = [barrack.MapPosition], NewPosition = [FindSpace(MapType.Barrack)] });
        // Compares references, not values: after loading, the barrack must point to the very card
        // in the player's list and not to a second copy of it.
        Assert.Same(player.Cards[3], ((Barrack)Find(MapType.Barrack)).Card);

        // Removing trees earns gems.
        var gems = player.Resources.Gems!.Amount;
        // Each round needs its own lookup, because the tree found before is gone and the player
        // has been replaced. For an obstacle, BuildCommand starts the removal, and
        // RemoveObstacleCommand ends it once the minute has passed.
        for (var i = 0; i < 3; i++)
        {
            var tree = Find(MapType.Obstacle, (int)ObstacleType.SmallTree);
            Execute(new BuildCommand { MapType = MapType.Obstacle, SubId = tree.GetSubId(), Position = tree.MapPosition });
            Wait(TimeSpan.FromMinutes(1));
            Execute(new RemoveObstacleCommand());
        }
        ClaimReward(102);
        Assert.True(player.Resources.Gems!.Amount > gems + 10);

        // The quest for the first victory gives two cards. One of them joins the team.
        var stage = SinglePlayerData.Instance.GetLatestStage(player)!;
        // Stores a result with three stars and a time of 90 in place of a real battle. The command
        // that follows lets the quests take notice of it, without which quest 103 could not be
        // claimed.
        player.StageResults.UpdateResult(stage.Id, new CampaignData.StageResults(3, 90), home.Clock.UtcNow);
        Execute(new UpdateSingleBattleResultCommand());
        ClaimReward(103);
        Assert.Equal(2, player.Cards.Count(card => card.Type.Id == SUPPLIES_CARD_ID));
        // Puts the newest card into slot 1 of team 0. The check after the reload reads the same
        // slot.
        Execute(new ModifyTeamCommand(0, 1, player.Cards[^1].Id));
        player.Cards[^1].AddExp(5000, ResourceChangeReason.CHEAT);
        player.Cards[^1].ExecuteLimitBreak();
        SaveAndLoad();
        // The team, too, must refer to the card in the player's list after loading, so that later
        // changes to the card also show in the team.
        Assert.Same(player.Cards[^1], player.SelectedTeam.CardList[1]);
        Assert.True(player.Cards[^1].Level > 1);

        // A card evolves.
        var soldier = player.Cards[0];
        // Gives exactly the experience for the level that evolution requires. The materials follow
        // from the card's own list, so the test keeps working when the masters change.
        soldier.SetExpForce(soldier.GetNeedExpByLevel(soldier.NeedLevelForEvolution));
        foreach (var (material, count) in soldier.GetEvolutionMaterialTypes())
            player.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, material.Id, count, ResourceChangeReason.CHEAT);
        SaveAndLoad();
        Execute(new BuyResourceCommand(soldier.GetEvolutionResource().t1, int.MaxValue));
        Execute(new BeginEvolutionCommand { Building = Laboratory, BaseCardId = soldier.Id });
        var startTime = home.Clock.UtcNow;
        // The price depends on the time left, so the clock is set to that many seconds before the
        // end: 188 gems for a day, 14 for an hour and 3 for ten minutes. At the exact end it is
        // still 1, and one second later it is 0.
        Assert.Equal([188, 14, 3, 1, 0], new[] { 86400, 3600, 600, 0, -1 }.Select(seconds =>
        {
            home.Clock.UtcNow = Laboratory.EvolutionEndDate.AddSeconds(-seconds);
            return Laboratory.FinishGems;
        }));
        // The loop has left the clock one second after the end, where finishing would be free.
        // Going back makes the command charge the full price.
        home.Clock.UtcNow = startTime;
        // Calculated before the command, because the price is tied to the running evolution.
        var expectedGems = player.Resources.Gems!.Amount - Laboratory.FinishGems;
        Execute(new FinishEvolutionByGemsCommand { Building = Laboratory });
        Assert.Equal(expectedGems, player.Resources.Gems!.Amount);
        // The variable still holds the card of an older copy of the player, so only its id is used
        // to find the evolved card. The evolved type has the next id after the initial one.
        Assert.Equal(Player.INITIAL_CARD_ID + 1, player.GetCardsBy(soldier.Id)!.Type.Id);

        // Another general is upgraded, learns an ability and becomes the general of the team.
        player.Resources.GeneralResource.Add(100000, ResourceChangeReason.CHEAT);
        // Ten upgrades bring the general to level 10, which is checked after he has joined the
        // team.
        for (var level = 0; level < 10; level++)
            player.UpgradeGeneral(102);
        var general = player.GetGeneral(102);
        var ability = Master<GeneralAbilityType>.GetList().First(type => general.IsUnlockableAbility(type));
        var releaseDate = ability.ReleaseDateTime;
        // The master data is shared, so the changed date would affect every other use of this
        // ability. It is put back right after the refusal, and only then can the unlocking
        // succeed.
        ability.ReleaseDateTime = home.Clock.UtcNow.AddDays(1);
        Assert.Throws<VokCommonException>(() => general.UnlockAbility(ability.Id, player));
        ability.ReleaseDateTime = releaseDate;
        general.UnlockAbility(ability.Id, player);
        Execute(new SetGeneralCommand(102, 0));
        Assert.Equal((102, 10), (player.CurrentTeamGeneral().TypeId, player.CurrentTeamGeneral().Level));
        Assert.True(player.CurrentTeamGeneral().IsUnlockedAbility(ability.Id));

        // The player buys and uses a ticket, enlarges his card box, and places a statue from the storage.
        var ticket = Master<BoostBattleTicketType>.GetList()[0].Id;
        Execute(new BuyItemCommand(ItemBox.CategoryType.BoostBattleTicket, ticket));
        Execute(new UseItemCommand(ItemBox.CategoryType.BoostBattleTicket, ticket));
        Assert.True(player.IsBoostBattleExp(home.Clock.UtcNow));
        Execute(new ExpendMaxCardCountCommand(player.MaxCardCount));
        player.StorageData.Add(DecorationType.StatuePello, 1, true);
        SaveAndLoad();
        // Searched after the reload, so that the free position belongs to the field on which the
        // statue is built.
        var position = FindSpace(MapType.Decoration, (int)DecorationType.StatuePello);
        Execute(new BuildCommand { MapType = MapType.Decoration, SubId = (int)DecorationType.StatuePello, Position = position });
        // Building takes the statue out of the storage, and removing it puts it back: 1, then 0,
        // then 1 again.
        Assert.Equal(0, player.StorageData.Get(DecorationType.StatuePello));
        Execute(new RemoveDecorationCommand { Position = position, SubId = (int)DecorationType.StatuePello });
        Assert.Equal(1, player.StorageData.Get(DecorationType.StatuePello));

        // After three weeks of absence, the player still has his cards and his castle, but no boost. The daily quests have started again.
        var owned = (player.Cards.Count, player.MaxCardCount, player.Field.GetCastleLevel());
        // The ticket's boost must have run out within these 21 days, while everything noted in the
        // tuple must stay the same.
        Wait(TimeSpan.FromDays(21));
        player.QuestData.RefreshQuests(false);
        SaveAndLoad();
        Assert.Equal(owned, (player.Cards.Count, player.MaxCardCount, player.Field.GetCastleLevel()));
        Assert.False(player.IsBoostBattleExp(home.Clock.UtcNow));
        Assert.Contains(player.QuestData.Quests, quest => quest.IsDailyQuest && !quest.IsExpired);
    }

    /// <summary>
    /// Each pair holds the returned value, which tells whether the message was accepted, and the
    /// number of units afterwards. The numbers passed as minutes are the times of the messages, and
    /// they decide which one is newer.
    /// </summary>
    [Fact]
    public void Reinforcements_are_counted_once_regardless_of_the_message_order()
    {
        var (card, time) = (player.Cards[0], home.Clock.UtcNow.AddHours(1));
        Assert.Equal((true, 2), ReceiveState(2, 0, isOpen: true));
        // The unit was added at the time of the last state, which therefore already includes it.
        Assert.Equal((false, 2), ReceiveUnit(0));
        Assert.Equal((true, 3), ReceiveUnit(2));
        // This state is from minute -1 and so older than what is already known. It is dropped;
        // otherwise its count of 0 would delete three units.
        Assert.Equal((false, 3), ReceiveState(0, -1, isOpen: true));
        // During a battle, new units are ignored. The next state from the server includes them.
        Assert.Equal((true, 3), ReceiveState(3, 3, isOpen: false));
        Assert.Equal((false, 3), ReceiveUnit(4));
        Assert.Equal((true, 4), ReceiveState(4, 5, isOpen: true));

        (bool, int) ReceiveState(int count, int minute, bool isOpen)
            => (player.ChangeReinforcementsState([card], [count], isOpen, time.AddMinutes(minute)), player.GetAvailableReinforcementUnitCount());

        (bool, int) ReceiveUnit(int minute) => (player.OnAddUnitToReinforcementCastle(card, 1, time.AddMinutes(minute)), player.GetAvailableReinforcementUnitCount());
    }

    [Fact]
    public void Save_from_an_older_version_is_updated_when_it_is_loaded()
    {
        var (rating, rank) = (player.GetRating(), player.RankType);
        // Placed directly on the field, so the stored rating doesn't include the cannon yet. The
        // update must notice it.
        MapElement.InstantiateFromMaster(player.Field, (int)VKBuildingType.Cannon, FindSpace(MapType.Cannon), findEmpty: true);
        player.RankType = RankType.None;
        var quest = player.QuestData.Quests.First(static quest => !quest.IsDailyQuest);
        var (parameters, masters) = (Master<MasterParams>.Get(0), Master<QuestMaster>.GetList().ToList());
        // Saved before the version is raised, which makes this record the older one when it is
        // loaded again.
        var record = SerializeUtils.GetByteArray(player);
        // With the same version, loading keeps the stored rating although the cannon is there.
        // This shows that the higher rating below comes from the update.
        Assert.Equal(rating, Deserialize(record).GetRating());
        try
        {
            parameters.Version++;
            // Registers all quests again except one, as if a newer version had dropped it. The
            // player still has that quest in his record and must lose it on loading.
            Master<QuestMaster>.ForceClearAll();
            foreach (var master in masters.Where(master => master.Id != quest.Id))
                Master<QuestMaster>.Add(master.Id, master);
            var updated = Deserialize(record);
            Assert.Equal((rank, rank), (updated.RankType, updated.PreviousRankType));
            Assert.True(updated.GetRating() > rating);
            Assert.Null(updated.QuestData.GetQuest(quest.Id));
            Assert.NotEmpty(updated.QuestData.Quests);
        }
        finally
        {
            // The version and the quest masters are shared with other tests, so they are restored
            // even if a check fails.
            parameters.Version--;
            Master<QuestMaster>.ForceClearAll();
            masters.ForEach(static master => Master<QuestMaster>.Add(master.Id, master));
        }
    }

    /// <summary>
    /// The clock first runs a year ahead, where the player claims a daily quest, changes his name
    /// and uses an ability. It then returns to the first day, which leaves all three times in the
    /// future.
    /// </summary>
    [Fact]
    public void Daily_quests_reset_the_next_day_although_the_clock_was_ahead()
    {
        var today = home.Clock.UtcNow;
        Wait(TimeSpan.FromDays(365));
        player.QuestData.RefreshQuests(false);
        var dailyQuest = player.QuestData.Quests.First(static quest => quest.IsDailyQuest);
        dailyQuest.Overwrite(isGotReward: true);
        player.ChangeName("ヨル");
        var ability = player.CurrentTeamGeneral().GetEquipmentReinforcementAbility();
        ability.SetUsed(home.Clock.UtcNow);

        home.Clock.UtcNow = today;
        // Without this call, the stored times would still lie a year ahead after the single day
        // that follows. The date of the name change is moved back to the time given here.
        player.ResetFutureStartTimes(today);
        Wait(TimeSpan.FromDays(1));
        player.QuestData.RefreshQuests(false);
        Assert.False(player.QuestData.GetQuest(dailyQuest.Id)!.GotReward);
        // The general's ability is available again, too, and the last change of the name isn't in the future.
        Assert.True(player.CurrentTeamGeneral().GetEquipmentReinforcementAbility().IsReloaded(home.Clock.UtcNow));
        Assert.Equal(today, player.LastChangeNameDate);
    }

    [Fact]
    public void Refused_commands_change_nothing()
    {
        // Empties the stores, so that commands that cost something fail for lack of resources.
        foreach (var type in (ResourceType[])[ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Gems])
            player.Resources.GetResourceByType(type)!.Subtract(player.Resources.GetResourceAmountByType(type), ResourceChangeReason.CHEAT);
        SaveAndLoad();
        var (castle, mine, tree) = (Find(MapType.Castle), Find(MapType.ResourceProduction, (int)ResourceType.Gold), Find(MapType.Obstacle, 1));
        var position = FindSpace(MapType.Cannon);
        // The commands hold buildings of the current player, so nothing may reload him between
        // here and the loop. They include positions that are occupied or invalid, such as the
        // castle's or -1, a card that is already in the team, and the unknown card id 12345.
        PlayerCommand[] commands =
        [
            new StartMultiUpgradeCommand { BuildingIds = [castle.GetId()], Positions = [castle.MapPosition], AlertIds = [0] },
            new CompleteUpgradeCommand { Building = castle },
            new CancelConstructionCommand { Building = castle },
            new BuildCommand { MapType = MapType.Cannon, Position = position },
            new BuildCommand { MapType = MapType.Cannon, Position = castle.MapPosition },
            new BuildCommand { MapType = MapType.Castle, Position = position },
            new BuildCommand { MapType = MapType.Decoration, SubId = (int)DecorationType.StatuePello, Position = position },
            new BuildCommand { MapType = MapType.Obstacle, SubId = tree.GetSubId(), Position = tree.MapPosition },
            new MoveCommand { BuildingId = [mine.GetId()], OldPosition = [mine.MapPosition], NewPosition = [castle.MapPosition] },
            new MoveCommand { BuildingId = [mine.GetId()], OldPosition = [mine.MapPosition], NewPosition = [-1] },
            new MoveCommand { BuildingId = [tree.GetId()], OldPosition = [tree.MapPosition], NewPosition = [position] },
            new RemoveDecorationCommand { Position = mine.MapPosition },
            new BuyResourceCommand(ResourceType.Gold, 100),
            new BuyItemCommand(ItemBox.CategoryType.BoostBattleTicket, Master<BoostBattleTicketType>.GetList()[0].Id),
            new UseItemCommand(ItemBox.CategoryType.BoostBattleTicket, Master<BoostBattleTicketType>.GetList()[0].Id),
            new BeginEvolutionCommand { Building = Laboratory, BaseCardId = player.Cards[0].Id },
            new EndEvolutionCommand { Building = Laboratory },
            new FinishEvolutionByGemsCommand { Building = Laboratory },
            new ExpendMaxCardCountCommand(player.MaxCardCount),
            new ModifyTeamCommand(0, 1, player.SelectedTeam.CardList[0].Id),
            new ModifyTeamCommand(0, 1, 12345),
            new SetGeneralCommand(102, 0),
            new EquipGeneralAbilityCommand(101, 10102, 0),
        ];
        var record = SerializeUtils.GetByteArray(player);
        Assert.All(commands, command =>
        {
            // Calls the command directly, because Execute would reload the player. The kind of
            // exception doesn't matter here, but the bytes must match the first record after each
            // command, so no partial change can hide.
            Assert.ThrowsAny<Exception>(() => command.Execute(player));
            Assert.Equal(record, SerializeUtils.GetByteArray(player));
        });
    }

    [Fact]
    public void Quest_reward_can_be_claimed_only_when_there_is_room()
    {
        player.QuestData.Update(QuestConditionType.SingleBattleClearCount, []);
        var quest = player.QuestData.GetQuest(103)!;
        // Stops when two more cards no longer fit, which leaves one free place. The reward has two
        // cards and is refused; after one card is removed, it fits and fills the box exactly to
        // its maximum.
        while (player.CanAddCard(2))
            player.AddCard(Card.CreateByLevel(player.Id, 0, Master<CardType>.Get(SUPPLIES_CARD_ID), 1, 0), ResourceChangeReason.CHEAT);
        Assert.Throws<VokCommonException>(() => quest.ClaimReward(player, needsRoom: true));
        player.RemoveCard(player.Cards[^1], ResourceChangeReason.CHEAT);
        quest.ClaimReward(player, needsRoom: true).Give(player, ResourceChangeReason.QUEST_REWARD);
        Assert.Equal((true, player.MaxCardCount), (quest.GotReward, player.Cards.Count));
    }

    /// <summary>
    /// Works on one player without reloading, so that the card, the castle and the laboratory stay
    /// valid through all three checks.
    /// </summary>
    [Fact]
    public void Advice_changes_from_collecting_materials_to_evolving_the_card()
    {
        var navigation = new NaviSystem();
        // The player is advised to collect materials only if his castle level allows free battles, which give them.
        var castle = player.Field.Castle!;
        // Replaces the castle by another one at the same position. The old object still supplies
        // the master id and the position after it is destroyed.
        castle.Destroy();
        MapElement.InstantiateFromMaster(player.Field, castle.MasterId + 4, castle.MapPosition);
        var card = player.Cards.First(static card => SideStoryData.HasSideStory(card.Type) && !card.IsFinalEvolution);
        card.SetExpForce(card.GetNeedExpByLevel(card.NeedLevelForEvolution));
        // The raised limit leaves room for the full price of the evolution, which is set as the
        // amount below.
        player.Resources.GetResourceByType(card.GetEvolutionResource().t1)!.SetMaxAmount(int.MaxValue);
        Assert.Equal((false, true), GetAdvice());
        foreach (var (material, count) in card.GetEvolutionMaterialTypes())
            player.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, material.Id, count, ResourceChangeReason.CHEAT);
        player.Resources.GetResourceByType(card.GetEvolutionResource().t1)!.SetAmount(card.GetEvolutionResource().t2);
        // The materials and exactly the needed amount of the resource are now there, so the advice
        // switches. Once the evolution has begun, neither advice is left.
        Assert.Equal((true, false), GetAdvice());
        Laboratory.BeginEvolution(card);
        Assert.Equal((false, false), GetAdvice());

        (bool AdvisesEvolution, bool AdvisesCollectingMaterials) GetAdvice() => (navigation.CheckVisible(NaviSystem.ConditionType.EVOLVE_CARD)!(player),
            navigation.CheckVisible(NaviSystem.ConditionType.COLLECT_EVOLUTION_MATERIALS)!(player));
    }

    /// <summary>
    /// The server reports the total play time, but a quest counts only from its own start. With
    /// 5000 already counted, a report of 5000 + n gives the quest n, so one less than the required
    /// count must not complete it yet.
    /// </summary>
    [Fact]
    public void Play_time_from_the_server_counts_for_quests_that_started_later()
    {
        var quests = player.QuestData;
        var playTimeCondition = quests.Quests.SelectMany(static quest => quest.Conditions).First(static condition => condition is { ConditionType: QuestConditionType.PlayTime, IsLocal: true });
        quests.SetGlobalCount(playTimeCondition.ConditionId, 5000);
        playTimeCondition.SyncTime(quests, 5000 + playTimeCondition.CompleteCount - 1);
        Assert.Equal((playTimeCondition.CompleteCount - 1, false), (playTimeCondition.GetCount(quests), playTimeCondition.IsComplete(quests)));
        playTimeCondition.SyncTime(quests, 5000 + playTimeCondition.CompleteCount);
        Assert.True(playTimeCondition.IsComplete(quests));
    }

    [Fact]
    public void Unknown_quest_conditions_from_the_server_are_ignored()
    {
        var quests = player.QuestData;
        var known = quests.Quests.SelectMany(static quest => quest.Conditions).First(static condition => condition.IsLocal);
        var completedCondition = new QuestCondition(known.Id);
        completedCondition.SynchronizeCount(known.CompleteCount);
        // The unknown condition comes first on purpose: it must not keep the known one behind it
        // from being updated.
        quests.SynchronizeConditions((QuestCondition[])[new QuestCondition(987654), completedCondition]);
        Assert.True(known.IsComplete(quests));
    }

    /// <summary>
    /// The quest is completed by raising its count, while the test stores no result of a stage. The
    /// repair must undo the claimed reward, the completion and quest 106, which appeared after the
    /// claim.
    /// </summary>
    [Fact]
    public void Repair_resets_quests_that_were_completed_wrongly()
    {
        var quests = player.QuestData;
        quests.Update(QuestConditionType.SingleBattleClearCount, []);
        Assert.NotEqual(0, quests.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.CompletedQuestCount)));
        quests.GetQuest(103)!.ClaimReward(player);
        quests.RefreshQuests(false);
        Assert.NotNull(quests.GetQuest(106));
        Assert.True(quests.FixBrokenData(player));
        Assert.Equal((false, false, null), (quests.GetQuest(103)!.GotReward, quests.GetQuest(103)!.IsCompleted(quests), quests.GetQuest(106)));
        // The return value tells whether something was repaired, so a second run must find nothing
        // left to do.
        Assert.False(quests.FixBrokenData(player));
    }

    /// <summary>Some quests count only free battles, some only tournaments, and others all battles except stages.</summary>
    [Theory]
    [InlineData(true, false, false, new[] { 1, 0, 3, 0, 1, 4, 3 })]
    [InlineData(false, false, false, new[] { 0, 1, 0, 0, 1, 4, 0 })]
    [InlineData(true, true, false, new[] { 0, 0, 0, 0, 0, 4, 3 })]
    [InlineData(true, true, true, new[] { 0, 0, 0, 3, 0, 4, 3 })]
    public void A_battle_counts_for_the_quests_of_its_kind(bool isWon, bool isSpecial, bool isTournament, int[] counts)
    {
        // The order must match the numbers in the test data. In the first row, a won free battle
        // gives one victory, no defeat, three stars, no tournament stars, one use of
        // reinforcements, four defeated units and a series of three.
        QuestConditionType[] types =
        [
            QuestConditionType.WinBattle, QuestConditionType.LoseBattle, QuestConditionType.FreeBattleStar, QuestConditionType.TournamentStarCount,
            QuestConditionType.UseReinforcements, QuestConditionType.DefeatedDefenceUnit, QuestConditionType.ConsecutiveWin,
        ];
        // Starts with a series of two, so that a victory (3), a defeat (0) and a battle that isn't
        // counted (2) can be told apart.
        player.QuestData.UpdateWithCount(QuestConditionType.ConsecutiveWin, 2, []);
        player.ProcessBattleResult(CreateResult(isWon), castleLevel: 3, isSpecial, isTournament);
        Assert.Equal(counts, types.Select(type => player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(type))));
    }

    [Fact]
    public void Victory_counts_for_quests_about_castle_level_team_size_and_general()
    {
        // Leaves only the first card in the team, so the battle is won with a team of one.
        player.Teams[0].CardList.RemoveRange(1, player.Teams[0].CardList.Count - 1);
        player.ProcessBattleResult(CreateResult(isWon: true), castleLevel: 3, isSpecialBattle: false, isTournament: false);
        // The key is the cannon's value plus 2, but the count is read with the value shifted right
        // by eight bits. The low bits are dropped, so variants of a building share one count.
        QuestConditionUtils.UpdateBreakBuildingCondition(new Dictionary<VKBuildingType, int> { [VKBuildingType.Cannon + 2] = 4 }, player);
        // The castle level is a minimum: a victory against level 3 counts for 0 and 3, but not for
        // 4. The team size is a maximum: one card counts for 1 and for the largest size, but not
        // for 0.
        Assert.Equal([1, 1, 0], new[] { 0, 3, 4 }.Select(level => Count(QuestConditionType.WonAgainstCastleLevel, level)));
        Assert.Equal([0, 1, 1], new[] { 0, 1, Team.MAX_MEMBER_COUNT }.Select(size => Count(QuestConditionType.WonWithTeamSize, size)));
        Assert.Equal((1, 4), (Count(QuestConditionType.WinWithGeneral, player.Teams[0].GetGeneral(player).TypeId),
            Count(QuestConditionType.DestroyedSpecificBuilding, (int)VKBuildingType.Cannon >> 8)));
        var soldier = Master<CardType>.Get(Player.INITIAL_CARD_ID);
        // The two buildings destroyed by the card count both for its character and for its branch.
        Assert.Equal((2, 2), (Count(QuestConditionType.CharaDestroyedBuilding, soldier.CharaId), Count(QuestConditionType.BranchDestroyedBuilding, (int)soldier.Branch)));
    }

    [Fact]
    public void Reward_of_a_completed_daily_quest_stays_available_after_its_day()
    {
        var quests = player.QuestData;
        var dailyQuest = quests.Quests.First(static quest => quest.IsDailyQuest);
        foreach (var condition in dailyQuest.Conditions)
            quests.SynchronizeCount(condition.Id, condition.ConditionId, condition.CompleteCount);
        Assert.True(dailyQuest.IsCompleted(quests));
        // Moves the clock directly, because Wait would reload the player and the comparison of
        // references below would fail.
        home.Clock.UtcNow += TimeSpan.FromDays(2);
        quests.RefreshQuests(false);
        Assert.Same(dailyQuest, quests.GetQuest(dailyQuest.Id));
        dailyQuest.ClaimReward(player);
        quests.RefreshQuests(false);
        // Once the reward is claimed, nothing keeps the old quest, and the refresh no longer
        // leaves it under its id.
        Assert.NotSame(dailyQuest, quests.GetQuest(dailyQuest.Id));
    }

    [Fact]
    public void Only_the_fastest_victory_with_all_stars_counts()
    {
        // The time matters only with three stars: (2, 50) and (1, 10) are faster but don't count,
        // 80 beats 90, and 95 comes too late.
        foreach (var (stars, time) in new[] { (2, 50), (3, 90), (3, 80), (3, 95), (1, 10) })
            player.StageResults.UpdateResult(101, new(stars, time), DateTime.MaxValue);
        Assert.Equal(new(3, 80), player.StageResults.GetResult(101));
    }

    [Fact]
    public void Private_player_data_is_saved_but_removed_for_opponents()
    {
        player.UpdateLastOpenedSingleStageId(103);
        player.ChangeName("ヨル");
        player.BoostBattleExp(TimeSpan.FromHours(1), FixedPoint.Create(2));
        player.StorageData.Add(DecorationType.StatuePello, 1, true);
        player.QuestData.Update(QuestConditionType.WinBattle, []);
        var loaded = Deserialize(SerializeUtils.GetByteArray(player));
        Assert.Equal((103, home.Clock.UtcNow, FixedPoint.Create(2), 1),
            (loaded.LastOpenedSingleStageId, loaded.LastChangeNameDate, loaded.BoostBattleExpRate, loaded.StorageData.NewCount));

        // Changes the player himself, not a copy, so the check of the complete save has to come
        // first.
        player.OptimizeBattleTarget();
        var opponentCopy = Deserialize(SerializeUtils.GetByteArray(player));
        Assert.Equal((true, 0, 0, 0), (opponentCopy.IsAnonymous, opponentCopy.Cards.Count, opponentCopy.LastOpenedSingleStageId, opponentCopy.QuestData.GlobalCount.Count));
    }

    [Fact]
    public void Side_stage_is_listed_as_new_only_once()
    {
        // Gives the player each card type that he doesn't have yet. ToArray completes the query
        // before the list that it reads is extended.
        player.GotCardTypeIdList.AddRange(Master<CardType>.GetList().Select(static type => type.Id).Except(player.GotCardTypeIdList).ToArray());
        player.UpdateNotPlaySideStageIdList();
        // The second call is the actual test: it must not add the same stages again.
        player.UpdateNotPlaySideStageIdList();
        Assert.NotEmpty(player.NotPlaySideStageIdList);
        Assert.Distinct(player.NotPlaySideStageIdList);
        // Marks all stages except the first as opened, so only that one may be reported as new.
        player.OpenedSideStageIdList = player.NotPlaySideStageIdList[1..];
        Assert.Equal(player.NotPlaySideStageIdList[..1], player.GetNewSideStoryStageIds());

        Assert.True(SideStoryData.HasNotClearSideStory(player));
        // One star without a time is enough for a stage to count as cleared.
        foreach (var stage in SideStoryData.Instance.CachedStages.Keys)
            player.StageResults.Overwrite(stage, new(1, null));
        Assert.False(SideStoryData.HasNotClearSideStory(player));
    }

    [Fact]
    public void First_unplayed_stage_stays_marked_and_the_furthest_one_is_remembered()
    {
        // Stage 103 is marked first and stays marked when 104 opens. The lower 102 at the end must
        // not reduce the furthest stage, 104.
        foreach (var stage in (int[])[103, 104, 102])
            player.UpdateLastOpenedSingleStageId(stage);
        Assert.Equal((103, 104), (player.NotPlaySingleStageId, player.LastOpenedSingleStageId));
    }

    /// <summary>
    /// The type and the parameter together form the id under which the count is stored, so each
    /// castle level or team size has its own count.
    /// </summary>
    private int Count(QuestConditionType type, int parameter) =>
        player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(type, parameter));

    /// <summary>
    /// Builds the report in its binary form and reads it back, as there is no simulated battle to
    /// supply one. A victory destroys both buildings and the castle, a defeat none, but four units
    /// die in either case.
    /// </summary>
    private static BattleResultData CreateResult(bool isWon)
    {
        var builder = new FlatBufferBuilder(64);
        // FlatBuffers doesn't allow a vector to be created inside an open table. Here the vectors
        // are arguments, so they are complete before the table begins. Both have one entry, and
        // entries at the same index belong together: the initial card destroyed two buildings.
        var result = BattleResultContents.CreateBattleResultContents(
            builder, buildingNum: 2, destroyedNum: isWon ? 2 : 0, destroyedCastle: isWon, deadBarrackUnits: 4, usedReinforcements: true,
            cardTypeIds: BattleResultContents.CreateCardTypeIdsVector(builder, [Player.INITIAL_CARD_ID]),
            deadBuildingsByCardType: BattleResultContents.CreateDeadBuildingsByCardTypeVector(builder, [2]));
        builder.Finish(BattleResultDataContents.CreateBattleResultDataContents(builder, battleResult: result).Value);
        var report = new BattleResultData();
        report.Deserialize(BattleResultDataContents.GetRootAsBattleResultDataContents(builder.DataBuffer));
        return report;
    }

    private int Gold => player.Resources.Gold.Amount;

    private int FreeBuilders => player.Resources.Builders.Amount;

    private EvolutionLaboratory Laboratory => (EvolutionLaboratory)Find(MapType.EvolutionLaboratory);

    /// <summary>
    /// Every loaded copy of the player comes from here, so the field is connected to its player in
    /// the same way each time and two copies can be compared fairly.
    /// </summary>
    private static Player Deserialize(byte[] record)
    {
        var player = SerializeUtils.GetObject<Player>(record)!;
        player.Field.InitializeCommonContext(player, false, MapElementMasterType.Normal);
        return player;
    }

    /// <summary>Executes a command, and its serialized copy on a copy of the player. Both players must be identical afterwards.</summary>
    private T Execute<T>(T command) where T : PlayerCommand
    {
        // Set before the command is serialized, so that the copy carries the same time and both
        // runs calculate with it.
        command.CommandTime = home.Clock.UtcNow;
        // Both copies are made before the command runs, because it changes the player and may
        // write results into itself.
        var playerCopy = Deserialize(SerializeUtils.GetByteArray(player));
        var commandCopy = SerializeUtils.GetObject<PlayerCommand>(SerializeUtils.GetByteArray(command))!;
        command.Execute(player);
        // The copy is read as the base type, so this also checks that the record preserves which
        // kind of command it was.
        Assert.IsType<T>(commandCopy).Execute(playerCopy);
        Assert.Equal(SerializeUtils.GetByteArray(player), SerializeUtils.GetByteArray(playerCopy));
        // Objects that the returned command refers to belong to the player before this reload. Its
        // plain results can still be read.
        SaveAndLoad();
        return command;
    }

    /// <summary>Saves the player and continues with the loaded copy.</summary>
    private void SaveAndLoad()
    {
        // Releases the builders of finished buildings before saving. Otherwise only loading would release them, and the two records would differ.
        player.Field.TryToFreeBuilders();
        var record = SerializeUtils.GetByteArray(player);
        player = Deserialize(record);
        // Saving the loaded player must give the same bytes again, which shows that nothing is
        // lost or changed on the way.
        Assert.Equal(record, SerializeUtils.GetByteArray(player));
    }

    /// <summary>
    /// The first reload makes no comparison, because loading at the later time may itself change
    /// the player, for example by finishing buildings. SaveAndLoad then checks the settled state.
    /// </summary>
    private void Wait(TimeSpan time)
    {
        home.Clock.UtcNow += time;
        player = Deserialize(SerializeUtils.GetByteArray(player));
        SaveAndLoad();
    }

    /// <summary>
    /// Sends all elements in one command, with ids, positions and alerts at matching indexes. The
    /// alert ids are all 0.
    /// </summary>
    private void Upgrade(params MapElement[] elements) => Execute(new StartMultiUpgradeCommand
    {
        BuildingIds = [.. elements.Select(element => element.GetId())],
        Positions = [.. elements.Select(element => element.MapPosition)],
        AlertIds = new int[elements.Length],
    });

    /// <summary>
    /// Fails if the quest isn't completed yet. Claiming only marks the quest and returns the
    /// reward, which has to be given to the player in a second step. The last check goes by the id,
    /// because the reload has replaced the quest.
    /// </summary>
    private void ClaimReward(int questId)
    {
        var quest = player.QuestData.GetQuest(questId)!;
        Assert.True(quest.IsCompleted(player.QuestData));
        quest.ClaimReward(player).Give(player, ResourceChangeReason.QUEST_REWARD);
        player.QuestData.RefreshQuests(false);
        SaveAndLoad();
        Assert.True(player.QuestData.IsQuestCompletedAndCollected(questId));
    }

    /// <summary>
    /// Returns the first match on the current field and throws if there is none. The sub id must
    /// match as well, so buildings with a sub id other than 0 need it stated.
    /// </summary>
    private MapElement Find(MapType type, int subId = 0) =>
        player.Field.MapElements.First(element => element.MapType == type && element.GetSubId() == subId);

    /// <summary>
    /// Creates an element that is never placed on the field, just to learn its width and height.
    /// The position isn't reserved, so it holds only until something is built there.
    /// </summary>
    private int FindSpace(MapType type, int subId = 0)
    {
        var element = MapElement.CreateFromMaster(MapElement.GetMaster(type, subId, 0, MapElementMasterType.Normal)!);
        return player.Field.FindEmptySpace(element.Width, element.Height, Find(MapType.Castle).MapPosition, player.Field.CheckEmptySpace);
    }
}
