/*
 * Exercises free battles through the session and the player that SessionTest provides: choosing
 * towns, paying for a search, fighting, collecting loot and replaying. Tests that fight open the
 * opponent list with OpenOpponentList, click its first entry, wait for the battle screen and only
 * then deploy the cards. Results are checked against the player in memory and, for rewards,
 * against the user loaded from the save. The tests work on static state such as Player.Instance
 * and GUIView.CreatedViews, so the class belongs to the "Shared state" collection, whose tests
 * xUnit doesn't run in parallel with each other.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests free battles without a server.</summary>
[Collection("Shared state")]
public sealed class FreeBattleTests : SessionTest
{
    private const EvolutionMaterialKind MATERIAL_KIND = EvolutionMaterialKind.Chalice;

    /// <summary>
    /// The order must match the expected array of gold, wheat and milk in the victory test, because
    /// the amounts are compared by position.
    /// </summary>
    private static readonly ResourceType[] LootTypes = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    [Fact]
    public void Free_battle_search_finds_bases_with_loot_at_every_castle_level()
    {
        var found = new HashSet<FreeBattleTown>();
        for (var level = 1; level <= 10; level++)
        {
            var towns = FreeBattleTown.SelectTowns(level);
            Assert.Equal(6, towns.Distinct().Count());
            // Castle levels 1 and 2 are clamped to 3, so a player at level 1 gets three towns of
            // level 3, just like a player at level 3.
            Assert.Equal(3, towns.Count(town => town.Level == Math.Clamp(level, 3, 10)));
            // Another search costs gold, so it must be able to find other bases.
            Assert.Contains(Enumerable.Range(0, 30), _ => !FreeBattleTown.SelectTowns(level).SequenceEqual(towns));
            found.UnionWith(towns);
        }
        // Levels 3 to 10 with three matching towns each already give 8 × 3 = 24 towns. The exact
        // count therefore also shows that the other three towns of each selection come from the
        // same 24.
        Assert.Equal(24, found.Count);
        Assert.All(found, town =>
        {
            // Looks the town up again by its ID, so that FromId is tested for each town as well.
            var owner = session.LoadFreeBattleTown(FreeBattleTown.FromId(town.Id));
            // GetCastleLevel counts from 0 and town levels count from 1, so a town of level 3 has
            // a castle for which GetCastleLevel returns 2.
            Assert.Equal(town.Level, owner.Field.GetCastleLevel() + 1);
            Assert.True(owner.Resources.Gold.Amount > 0 && owner.Resources.GeneralResource.Amount > 0);
        });
    }

    [Fact]
    public void Stronger_armies_find_stronger_towns()
    {
        var player = Player.Instance!;
        // The first entry is the level without the added cards. Each later entry is measured after
        // one more card has joined, so levels[^1] belongs to the full army.
        var levels = new List<int> { FreeBattleTown.GetSuitableLevel(player) };
        foreach (var type in (ReadOnlySpan<int>)[4000604, 4001604, 5000104, 4002404])
        {
            player.Cards.Add(Card.CreateByLevel(player.Id, type, Master<CardType>.Get(type), 40, 0));
            levels.Add(FreeBattleTown.GetSuitableLevel(player));
        }
        Assert.Equal(3, levels[0]);
        // Equal neighbours pass this check: a new card may leave the level unchanged, but must not
        // lower it.
        Assert.Equal(levels.Order(), levels);
        Assert.True(levels[^1] > 6, string.Join(' ', levels));
        // Duplicate cards don't make an army stronger, because only one of them can fight.
        player.Cards.AddRange(player.Cards.ToList());
        Assert.Equal(levels[^1], FreeBattleTown.GetSuitableLevel(player));
    }

    [Fact]
    public void Material_kinds_are_unlocked_from_castle_level_3_to_10()
    {
        var levels = FreeBattleRewards.GetMaterialKinds().Results.ConvertAll(static kind => kind.ReleaseCastleLevel + 1);
        // Together with the order check below, the first and last values confine all 13 kinds to
        // levels 3 to 10.
        Assert.Equal((13, 3, 10), (levels.Count, levels[0], levels[^1]));
        Assert.Equal(levels.Order(), levels);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void Free_battle_victory_pays_the_displayed_loot_and_materials(bool isBoosted, int materials)
    {
        var player = Player.Instance!;
        // The boost has to be active before the opponent list opens, because the rewards shown
        // there already include the factor 2.
        if (isBoosted)
            player.BoostBattleEvolutionMaterial(TimeSpan.FromDays(10000), FixedPoint.Create(2));
        player.Resources.Wheat.SetAmount(player.GetBattleCost());
        var reinforcementCount = player.Field.GetAnyMapElement<ReinforcementCastle>()!.TotalUnitCount;
        var town = OpenOpponentList()[0];
        Assert.All(town.MedalRewards!, medal => Assert.Equal(materials, Assert.Single(medal.Rewards).Value));

        Click<SelectBattlePlayerUIView>("PlayerItem0");
        WaitForBattleScreen();
        var battle = DeployAllCards();
        // Measured after the deployment, so that the wheat spent on the battle doesn't distort the
        // difference that is compared with the loot.
        var before = LootTypes.Select(player.Resources.GetResourceAmountByType).ToArray();
        DestroyAllBuildings(battle);

        Assert.Equal(BattleResult.MAX_STARS, battle.BattleResult.CurrentStars);
        var saved = session.LoadUser();
        Assert.Equal([town.Gold, town.Wheat, town.Milk], LootTypes.Zip(before, (type, amount) => saved.Resources.GetResourceAmountByType(type) - amount));
        // The sum covers all material types of the kind, whichever of them were drawn. It equals
        // the rewards of two medals: 2 × 1 = 2 normally and 2 × 2 = 4 with the boost.
        Assert.Equal(2 * materials, Master<EvolutionMaterialType>.GetList().Where(static type => type.MaterialKind == MATERIAL_KIND)
            .Sum(type => saved.ItemBox.SafeGetItem(ItemBox.CategoryType.EvolutionMaterial, type.Id).Number));
        Assert.Equal((30, 0), (saved.Resources.GeneralResource.Amount, saved.Trophy - player.Trophy));
        Assert.All(battle.Team.CardList, card => Assert.True(battle.BattleResult.GetCardExp(card) > 0));
        // Battles don't use up reinforcements.
        Assert.Equal(reinforcementCount, saved.Field.GetAnyMapElement<ReinforcementCastle>()!.TotalUnitCount);
        Assert.Equal(town.Gold, saved.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.StealResource, (int)ResourceType.Gold)));
    }

    [Fact]
    public void Replay_of_a_free_battle_ends_in_the_same_state()
    {
        var opponent = OpenOpponentList()[0];
        Click<SelectBattlePlayerUIView>("PlayerItem0");
        WaitForBattleScreen();
        var battle = DeployAllCards();
        // Advances the logic directly instead of waiting for the session's clock. The checksum is
        // taken before the session leaves the battle.
        while (!battle.BattleStatus.IsBattleOver)
            battle.LogicUpdate();
        var originalChecksum = Battles.StateChecksum.Compute(battle);
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        session.TryEndBattleInternal(null, isCreateField: true);
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);

        Assert.Equal(opponent.LeaderCard!.Type.Id, session.AttackHistories[0].LeaderCardTypeId);
        session.PlayReplay(session.AttackHistories[0].ReplayId, BattleMode.Multi, null);
        WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        var replayed = session.Field!.BattlePlayer!;
        // Stops one frame early, so that the session itself reaches the end of the replay and
        // returns home, which the next wait depends on.
        while (replayed.Scheduler.GameTime < replayed.EventRecorder.FinalGameTime - 1)
            replayed.LogicUpdate();
        WaitUntil(() => session is { IsBuildMode: true, IsCreatedField: true } && !Loader.IsLoading);
        Assert.Equal(originalChecksum, Battles.StateChecksum.Compute(replayed));
    }

    [Fact]
    public void Scouted_base_is_unavailable_until_the_next_search()
    {
        var player = Player.Instance!;
        OpenOpponentList();
        // Read after the list has opened, so the price of the first search isn't part of the later
        // comparisons.
        var gold = player.Resources.Gold.Amount;
        Click<SelectBattlePlayerUIView>("PlayerItem0");
        WaitForBattleScreen();
        Click<BattleScreenUIView>("StopBattleButton");
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is SelectBattlePlayerUIView { BattleTargetInfos: not null }) && !Loader.IsLoading);
        var view = GUIView.CreatedViews.OfType<SelectBattlePlayerUIView>().Last();
        // Coming back keeps the list and its material kind and costs no gold, but the entered town
        // is now blocked.
        Assert.Equal((MATERIAL_KIND, false, gold), (view.SelectedMaterialType, view.BattleTargetInfos![0].Available, player.Resources.Gold.Amount));
        Click<SelectBattlePlayerUIView>("PlayerItem0");
        Assert.Equal("一度入った街へは入れません!", GUIViewNGUI.GetFirstView<NotificationLabelUIView>()?.RootObject!.GetComponentInChildren<Label>()!.Text);
        // On a server, names are chosen by other players, so their markup is ignored.
        Assert.False(view.RootObject!.GetComponentInNamedChild<Label>("NameLabel", includeInactive: true)!.Markup);

        // Two quick clicks pay for only one search.
        Click<SelectBattlePlayerUIView>("ButtonSingle");
        Click<SelectBattlePlayerUIView>("ButtonSingle");
        Assert.All(view.BattleTargetInfos!, info => Assert.True(info.Available));
        Assert.All(view.BattleTargetInfos!.SelectMany(static info => info.MedalRewards!).SelectMany(static medal => medal.Rewards),
            reward => Assert.Equal(MATERIAL_KIND, Master<EvolutionMaterialType>.Get(reward.TypeId).MaterialKind));
        // Both clicks happened after the gold was read, yet only one price may be missing.
        Assert.Equal(gold - player.CalculateSearchBattleTargetsResource().Amount, player.Resources.Gold.Amount);
    }

    [Fact]
    public void Opponents_already_paid_for_are_shown_again_free_of_charge()
    {
        var player = Player.Instance!;
        player.Resources.Wheat.SetAmount(player.GetBattleCost());
        player.Field.OverwriteMapElement(player.Field.Castle!, 9, player.Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        var price = player.CalculateSearchBattleTargetsResource().Amount;
        // The expected prices add up to three searches, so one price is left at the end. A result
        // of 0 therefore can't come from a lack of gold.
        player.Resources.Gold.SetAmount(4 * price);
        new SelectEvolutionMaterialTypeUIAction().Perform();
        var kinds = GUIView.CreatedViews.OfType<SelectEvolutionMaterialTypeUIView>().Single();

        // Only the latest list stays paid for. Repeating the first kind is free twice, but
        // switching to Dish costs the price, and so does switching back.
        Assert.Equal([price, 0, 0, price, price], new[] { MATERIAL_KIND, MATERIAL_KIND, MATERIAL_KIND, EvolutionMaterialKind.Dish, MATERIAL_KIND }.Select(kind =>
        {
            var gold = player.Resources.Gold.Amount;
            kinds.TrySearch(kind);
            GUIView.CreatedViews.OfType<SelectBattlePlayerUIView>().Single().Back();
            return gold - player.Resources.Gold.Amount;
        }));
        // The last search has just been paid for, so repeating it would be free.
        Assert.Equal("0", kinds.RootObject!.GetComponentInNamedChild<Label>("PriceLabel", includeInactive: true)!.Text);
    }

    /// <summary>
    /// Searches for MATERIAL_KIND and returns the list held by the view. Single throws unless
    /// exactly one opponent view exists, so a test can't call this while an earlier one is still
    /// open.
    /// </summary>
    private static List<BattleTargetInfo> OpenOpponentList()
    {
        new SelectBattlePlayerUIAction(MATERIAL_KIND, null).Perform();
        return GUIView.CreatedViews.OfType<SelectBattlePlayerUIView>().Single().BattleTargetInfos!;
    }
}
