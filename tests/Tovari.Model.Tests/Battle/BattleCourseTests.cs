/*
 * Plays short battles on a SampleBattle and checks how they run and end, and what the result says
 * about stars, score, loot and experience. Inputs arrive as recorded events, as scheduler tasks or
 * as direct damage, and Run advances the battle by a number of frames. xUnit creates a new
 * instance of the class for each test, so the battle field is fresh every time. Master tables are
 * static and outlive a test, so tests that need special master data clear or refill them, and the
 * shared collection keeps such classes from running in parallel.
 */
namespace Tovari;

[Collection("Masters")]
public class BattleCourseTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(101, units: 5);
    private static readonly CardType rider = SampleBattle.CreateCard(201, CardBranch.Cavalry);

    private readonly SampleBattle battle = new(soldier, rider);

    private BattleStatus Status => battle.BattlePlayer.BattleStatus;

    private BattleResult Result => battle.BattlePlayer.BattleResult;

    [Fact]
    public void An_undecided_battle_ends_when_its_time_is_up()
    {
        var ticks = 0;
        Status.TimeChangeObservers += () => ticks++;
        // This runs frames 0 to 8999, after which the battle is still open. The one extra frame
        // below is number 9000 and ends it.
        battle.Run(9000);
        Assert.False(Status.IsBattleOver);
        battle.Run(1);
        // The 181 notifications fit one per 50 frames with both ends included: 9000 / 50 + 1.
        Assert.Equal((BattleResult.BattleEndCauseType.TIME_UP, 9000, 181), (Result.EndCause, Result.BattleEndTime, ticks));
        // Ending a finished battle again must leave the first cause in place.
        Status.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        Assert.Equal(BattleResult.BattleEndCauseType.TIME_UP, Result.EndCause);
    }

    [Fact]
    public void A_used_general_ability_reloads_from_the_end_of_the_battle()
    {
        const int ABILITY_ID = 5;
        var end = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        Master<GeneralAbilityType>.ForceClearAll();
        // The reload time of 600 seconds is the ten minutes that the assertion adds to the end
        // time.
        Master<GeneralAbilityType>.Add(
            ABILITY_ID, new() { Id = ABILITY_ID, UnlockableGeneralTypeId = SampleBattle.GENERAL_ID, UnlockGeneralLevel = 1, ReloadSeconds = 600 });
        var battle = new SampleBattle(SampleBattle.CreateCard(101));
        var ability = battle.Attacker.GetGeneral(SampleBattle.GENERAL_ID).GetUnlockedAbility(ABILITY_ID);
        battle.BattlePlayer.UsedGeneralAbilityIds.Add(ABILITY_ID);
        // EndBattle runs under a fixed command time, so the reload can be compared with an exact
        // moment instead of the clock. The ability counts as used only because its id was put into
        // UsedGeneralAbilityIds before.
        TimeService.RunWithCommandTime(end, () => battle.BattlePlayer.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON));
        Master<GeneralAbilityType>.ForceClearAll();
        Assert.Equal(end.AddMinutes(10), ability.ReloadedTime);
    }

    [Fact]
    public void Battle_end_handlers_see_the_loot_of_the_last_frame()
    {
        Status.GetStolenResourceByType(ResourceType.Wheat).Initialize(100, 0);
        // The task falls into frame 9000, the same frame in which time runs out. The end handler
        // must therefore be called after the tasks of that frame, or it would report 0 instead of
        // 10.
        battle.BattlePlayer.Scheduler.AddTask(0, () => Status.AddStolenResources(battle.Field.Castle!, ResourceType.Wheat, 10), 9000);
        var reported = 0;
        Status.PriorityBattleEndObservers += _ => reported = Status.GetResourceAmountByType(ResourceType.Wheat);
        battle.Run(9001);
        Assert.Equal((10, 10), (reported, Status.GetResourceAmountByType(ResourceType.Wheat)));
    }

    [Fact]
    public void A_battle_ends_when_no_units_and_no_cards_are_left()
    {
        // The last argument of an event is its frame, where -1 stands before the first one. Card 1
        // is requested twice in frame 0, but the second request has no effect, so each card is
        // announced once and the field holds 5 + 1 = 6 units after frames 0 and 1.
        var recorder = battle.BattlePlayer.EventRecorder;
        recorder.Add(new AssaultEvent(-1));
        recorder.Add(new SummonEvent(1, new(10, 10), new(40, 40), false, 0));
        recorder.Add(new SummonEvent(1, new(10, 10), new(40, 40), false, 0));
        recorder.Add(new SummonEvent(2, new(10, 20), new(40, 40), false, 1));
        var summoned = new List<long>();
        battle.BattlePlayer.SummonUnitsObservers += card => summoned.Add(card.Id);
        battle.Run(2);
        Assert.True(battle.Field.IsAssaulted);
        Assert.Equal([1, 2], summoned);
        Assert.Equal(6, battle.Field.Units[BattleSide.Attacker].Count);

        // The units are copied to a list first, so that the loop does not depend on a collection
        // that destroying them can change. With both cards spent and no unit left, the next frame
        // ends the battle.
        foreach (var unit in battle.Field.Units[BattleSide.Attacker].All.ToList())
            unit.Destroy();
        battle.Run(1);
        Assert.Equal((BattleResult.BattleEndCauseType.CAN_NOT_CONTINUE_BATTLE, 3), (Result.EndCause, Result.BattleEndTime));
    }

    [Fact]
    public void The_headquarters_replaces_traps_and_its_destruction_ends_the_battle()
    {
        var field = battle.Field;
        // The trap joins a field that is already in battle, so it is created with
        // initializeContext. Elements put on a bare field before its SampleBattle exists do
        // without it.
        var trap = field.CreateMapElement(field.Map.GetPosFromXY(10, 10), MapType.TrapBall, 0, 0, initializeContext: true)!;
        MapElement? announced = null;
        field.InitializeHQObservers += element => announced = element;
        // The headquarters is requested at (11, 11) but its MapPosition becomes (10, 10), one cell
        // less on both axes. That is the cell of the trap, which is no longer alive afterwards.
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(field.Map.GetPosFromXY(11, 11), -1));
        battle.Run(1);
        var hq = field.HQ!;
        Assert.Equal((field.Map.GetPosFromXY(10, 10), false, true), (hq.MapPosition, trap.IsAlive, hq == announced));

        hq.TryAcceptDamage(10, null);
        Assert.Equal(10, battle.BattlePlayer.TotalDamage);
        // The deadly hit goes through the scheduler, so it lands inside the frame that then ends
        // the battle. TotalDamageScore is 0 in the result, although TotalDamage had counted the
        // first hit of 10.
        battle.BattlePlayer.Scheduler.AddTask(0, () => hq.TryAcceptDamage(99999, null));
        battle.Run(1);
        Assert.Equal((BattleResult.BattleEndCauseType.ATTACKER_BASE_BROKEN, 0), (Result.EndCause, Result.TotalDamageScore));
    }

    [Fact]
    public void A_hidden_tower_below_the_headquarters_does_not_count_for_destruction()
    {
        var field = new Field();
        field.CreateMapElement(field.Map.GetPosFromXY(10, 10), MapType.TeslaTrap, 0, 0)!.ForceNormalState();
        field.CreateMapElement(field.Map.GetPosFromXY(40, 40), MapType.Cannon, 0, 0)!.ForceNormalState();
        var siege = new SampleBattle(field, null, soldier);
        // The headquarters is placed on the cell of the hidden tower, which takes the tower out of
        // the count. The cannon and the castle remain, so losing the castle is one of two
        // buildings, or 50 percent. With the tower still counted it would be one of three, or 33.
        siege.BattlePlayer.EventRecorder.Add(new HQCreationEvent(field.Map.GetPosFromXY(10, 10), -1));
        siege.Run(1);
        field.Castle!.TryAcceptDamage(99999, null);
        Assert.Equal(50, siege.BattlePlayer.BattleResult.CurrentValue);
    }

    [Fact]
    public void Dummy_units_use_up_the_card_that_they_stand_for()
    {
        var battlePlayer = battle.BattlePlayer;
        var card = battle.Attacker.Cards[0];
        // Five dummies count as one summoned card, because the counters work per card and not per
        // unit. The card is then used up, which is why a second call returns null.
        var dummies = battlePlayer.SummonDummyUnits(new(10, 40), card, null)!;
        Assert.Equal(
            (5, 1, false, 1),
            (dummies.Count, battlePlayer.TotalSummonedCount, battlePlayer.CanSummon(card), battlePlayer.SummonCounters[card.Id]));
        Assert.Same(battle.Field.Castle, dummies[0].GetTarget());
        Assert.Equal(1, dummies[0].GetDirection());
        Assert.Null(battlePlayer.SummonDummyUnits(new(10, 40), card, null));

        battlePlayer.EventRecorder.Add(new AssaultEvent(-1));
        // The summon event takes over position and target of a dummy. Afterwards the field holds
        // five attackers and not ten, so the dummies do not add to the summoned units, and the
        // counter of the card falls from 1 back to 0.
        battlePlayer.EventRecorder.Add(new SummonEvent(card.Id, dummies[0].Position, dummies[0].TargetPos, true, -1));
        battle.Run(1);
        Assert.Equal((5, 0), (battle.Field.Units[BattleSide.Attacker].Count, battlePlayer.SummonCounters[card.Id]));
    }

    [Fact]
    public void Destroying_all_buildings_gives_three_stars_and_ends_the_battle()
    {
        var unit = battle.PlaceUnit(rider, 58, 60);
        var castle = battle.Field.Castle!;
        // The castle is the only building here, so one hit by the unit takes destruction from 0 to
        // 100 percent. Because the unit deals the damage itself, the building is credited to its
        // card in DeadBuildingsByCardId.
        battle.BattlePlayer.Scheduler.AddTask(0, () => unit.DealDamageInternal(castle));
        battle.Run(1);
        Assert.Equal((100, 3, BattleResult.BattleEndCauseType.FULL_BROKEN), (Result.CurrentValue, Result.CurrentStars, Result.EndCause));
        Assert.Equal([0, 100L], Result.TeamScores);
        Assert.Equal(1, Result.DeadBuildingsByCardId[rider.Id]);
    }

    /// <summary>
    /// The damage is a percentage of the castle's hit points per update. At 1 percent the 40 passes
    /// take at most 40 percent, so the castle survives and the outlook stays undecided. At 0
    /// percent the outlook has turned to TooWeak by the last pass.
    /// </summary>
    [Theory]
    [InlineData(0, BattleOutlook.Prospect.TooWeak)]
    [InlineData(1, BattleOutlook.Prospect.Undecided)]
    public void Battle_outlook_warns_when_the_attack_is_too_slow_for_a_star(int damage, BattleOutlook.Prospect expected)
    {
        var outlook = new BattleOutlook(battle.BattlePlayer);
        Assert.Equal(BattleOutlook.Prospect.Undecided, outlook.Update());
        var unit = battle.PlaceUnit(rider, 10, 10);
        var castle = battle.Field.Castle!;
        var prospect = BattleOutlook.Prospect.Undecided;
        for (var second = 0; second < 40; second++)
        {
            // The variable still holds the outcome of the previous pass here, so this covers the
            // results of passes 0 to 24. From then on a warning is allowed, but its exact moment
            // is left open.
            Assert.True(second > 25 || prospect == BattleOutlook.Prospect.Undecided);
            // Without ignoreInvalidDamage a hit of 0 would be raised to 1 and the case without
            // damage would not exist.
            castle.TryAcceptDamage(damage * castle.MaxHp / 100, unit, ignoreInvalidDamage: true);
            prospect = outlook.Update();
        }
        Assert.Equal(expected, prospect);

        // Losing the units overrides the earlier verdict, whether that was TooWeak or Undecided.
        unit.Destroy();
        Assert.Equal(BattleOutlook.Prospect.NoUnits, outlook.Update());
    }

    [Fact]
    public void Skill_power_is_capped_and_spent_on_skills()
    {
        var changes = new List<int>();
        var battlePlayer = battle.BattlePlayer;
        battlePlayer.ChangeSkillPowerObservers += changes.Add;
        // Power is capped at 200, so the second gain of 150 adds only 50, and observers get the
        // real change rather than the requested one. The negative amount is ignored without a
        // notification. The skill then takes 100, which leaves 100.
        battlePlayer.AddSkillPower(150, AbilityEnemyCategory.None);
        battlePlayer.AddSkillPower(150, AbilityEnemyCategory.None);
        battlePlayer.AddSkillPower(-5, AbilityEnemyCategory.None);
        battlePlayer.UseSkill(1);
        Assert.Equal([150, 50, -100], changes);
        // The second use is refused although 100 power is left, and the refusal must not cost
        // anything.
        Assert.Throws<InvalidOperationException>(() => battlePlayer.UseSkill(1));
        Assert.Equal(100, battlePlayer.SkillPower);
    }

    [Theory]
    [InlineData(BuildingState.Normal, 7)]
    [InlineData(BuildingState.Upgrading, 0)]
    public void A_passive_general_ability_gives_skill_power_for_destroyed_defenders_of_completed_barracks(BuildingState state, int power)
    {
        var trait = new GeneralAbilityType
        {
            Id = 1, UnlockableGeneralTypeId = SampleBattle.GENERAL_ID, UnlockGeneralLevel = 1, Usage = GeneralAbilityUsage.Passive,
            LogicType = GeneralAbilityLogicType.SkillPowerDestoryBonus, Timing = GeneralAbilityTiming.ALWAYS,
            Paramaters = GeneralPassiveParamaters.Create(GeneralAbilityLogicType.SkillPowerDestoryBonus, CardBranch.None, AbilityEnemyCategory.Unit, 7),
        };
        // The ability has to be in the master table before the SampleBattle with the general is
        // created below.
        Master<GeneralAbilityType>.Add(trait.Id, trait);
        try
        {
            var field = new Field();
            var barrack = (Barrack)field.CreateMapElement(field.Map.GetPosFromXY(30, 30), MapType.Barrack, 0, 0)!;
            barrack.StartUpgrade();
            // The state is forced after StartUpgrade, so that both cases take the same path and
            // differ only in the final state.
            barrack.ForceChangeState(state);
            barrack.Card = new Card(8, rider, 0, 0, [], 50);
            var siege = new SampleBattle(field, null, soldier);
            siege.BattlePlayer.EventRecorder.Add(new HQCreationEvent(field.Map.GetPosFromXY(4, 4), -1));
            siege.Run(2);
            // The barracks send out their single defender at once. The power is read after that
            // and no frame runs before the kill, so the difference comes from the kill alone: 7
            // for completed barracks, 0 for those being upgraded.
            barrack.AttackStartByForceExecute();
            var before = siege.BattlePlayer.SkillPower;
            Assert.Single(field.Units[BattleSide.Defence].All).TryAcceptDamage(99999, null);
            Assert.Equal(before + power, siege.BattlePlayer.SkillPower);
        }
        finally
        {
            // The table is static, so the passive ability would otherwise stay active in later
            // tests, even after a failed assertion.
            Master<GeneralAbilityType>.ForceClearAll();
        }
    }

    [Fact]
    public void A_combined_skill_spends_all_power_if_one_of_its_parts_does()
    {
        const int PART_ID = 3;
        var part = SampleSkill.Create(PART_ID, SkillLogicType.AttackUp, "500", "10");
        part.IsSpendAll = true;
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(PART_ID, part);
        // The text parameter "3" refers to PART_ID. The combined skill does not set IsSpendAll
        // itself, so the rule must be found by looking at its part. If only 100 were charged, as
        // for the skill in the skill power test, 50 of the 150 would be left.
        Master<SkillType>.Add(SampleBattle.SKILL_ID, SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.MultipleLogic, "3"));
        battle.BattlePlayer.AddSkillPower(150, AbilityEnemyCategory.None);
        new Skill(battle.Attacker.Cards[0], battle.BattlePlayer).Execute();
        Assert.Equal(0, battle.BattlePlayer.SkillPower);
    }

    [Fact]
    public void A_revival_skill_used_twice_restores_only_missing_units()
    {
        var platoon = SampleBattle.CreateCard(102, units: 10);
        var revived = new SampleBattle(platoon);
        // The revival skill names its card by id in a text parameter, so the card type has to be
        // in the master table.
        Master<CardType>.Add(platoon.Id, platoon);
        // A skill that restores all missing units of the card, with half of their hit points.
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(SampleBattle.SKILL_ID, SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.Revival, "1", platoon.Id.ToString(), "50", "1"));
        for (var i = 0; i < 4; i++)
            revived.PlaceUnit(platoon, 30 + i, 30);
        // Four of ten units stand on the field, so the first use brings back six. The second use
        // finds nobody missing and must keep the count at ten instead of adding more.
        foreach (var expected in (ReadOnlySpan<int>)[10, 10])
        {
            revived.BattlePlayer.AddSkillPower(100, AbilityEnemyCategory.None);
            new Skill(revived.Attacker.Cards[0], revived.BattlePlayer).Execute();
            revived.Run(100);
            Assert.Equal(expected, revived.Field.Units[BattleSide.Attacker].All.Count());
        }
    }

    /// <summary>
    /// Without stars the experience equals the destruction, so 49 percent gives 49. Full
    /// destruction with three stars gives 500. A raw rate of 384 works as a factor of 1.5 and turns
    /// 500 into 750, while a rate of 0 means that no campaign is passed at all.
    /// </summary>
    [Theory]
    [InlineData(0, 100, 500)]
    [InlineData(0, 49, 49)]
    [InlineData(384, 100, 750)]
    public void Experience_grows_with_destruction_stars_and_campaigns(int rate, int destruction, int experience)
    {
        var campaign = rate == 0 ? null : new BonusCampaignInfo(1, BonusCampaignType.FreeBattleExp, FixedPoint.CreateFromRaw(rate), default, default);
        Assert.Equal(experience, BattleResult.CalculateBattleBonus(0, destruction == 100 ? 3 : 0, destruction, campaign));
    }

    [Fact]
    public void Boosted_experience_is_rounded_up()
    {
        var battle = new SampleBattle(CreateTown(3), null, SampleBattle.CreateCard(301, levels: 20));
        battle.Field.GetBuildingByBuildingType(VKBuildingType.Cannon)!.TryAcceptDamage(99999, null);
        // The factor is built as 3 / 2 in fixed point. The boost is granted before
        // ProcessBattleEnd, which is called directly here, without running any frame.
        battle.Attacker.BoostBattleExp(TimeSpan.FromHours(1), FixedPoint.Create(3) / 2);
        var result = battle.BattlePlayer.BattleResult;
        result.ProcessBattleEnd(BattleResult.BattleEndCauseType.STOP_BUTTON, 100, BattleMode.Multi, TimeService.CommandTime);
        // Destroying one of three buildings gives 33 experience. 33 * 1.5 = 49.5.
        Assert.Equal(50, result.GetCardExp(battle.Attacker.Cards[0]));
    }

    [Fact]
    public void Destroying_half_of_the_buildings_gives_a_star()
    {
        // There are 59 cannons and the castle. After 29 losses destruction is about 48 percent,
        // and the 30th cannon makes it exactly half, so the first star appears at index 29. The
        // castle is left standing, so it has no part in this star.
        var siege = new SampleBattle(CreateTown(60), null, soldier);
        var stars = new List<int>();
        foreach (var cannon in siege.Field.MapElements.Where(static element => element.MapType == MapType.Cannon).Take(30).ToList())
        {
            cannon.TryAcceptDamage(99999, null);
            stars.Add(siege.BattlePlayer.BattleResult.CurrentStars);
        }
        Assert.Equal((29, 1), (stars.IndexOf(1), stars[^1]));
    }

    [Fact]
    public void Battle_report_comparison_accepts_copies_and_detects_excess_loot()
    {
        battle.PlaceUnit(rider, 58, 60).DealDamageInternal(battle.Field.Castle!);
        Result.DeadBuildingsByCardId[30201] = 2;
        Result.BattleEndTime = 9000;
        var loot = new Dictionary<ResourceType, int> { [ResourceType.Gold] = 100, [ResourceType.Milk] = 5 };
        var report = Report(loot);
        var read = SerializeUtils.GetObject<BattleResultData>(SerializeUtils.GetByteArray(report))!;
        // A report that was read back counts as different until GetStolenProducerDict has been
        // called on it with the field. The order of these calls matters to code that compares a
        // received report.
        Assert.True(report.IsDifferent(read));
        read.GetStolenProducerDict(battle.Field);
        Assert.False(report.IsDifferent(read));

        // The comparison is one-sided: an argument with 10 gold less than the receiver passes, one
        // with 10 more is reported as different.
        Assert.False(report.IsDifferent(Report(new() { [ResourceType.Gold] = 90, [ResourceType.Milk] = 5 })));
        Assert.True(report.IsDifferent(Report(new() { [ResourceType.Gold] = 110, [ResourceType.Milk] = 5 })));

        // Reports are built from the same battle, so two of them can differ only in the loot
        // passed in.
        BattleResultData Report(Dictionary<ResourceType, int> stolen) =>
            new(battle.Field, stolen, [], battle.BattlePlayer.SummonCounters, 0, 70, [4, 2]);
    }

    [Fact]
    public void Replaying_recorded_inputs_gives_the_same_battle()
    {
        var field = SampleBuildings.CreatePlayer().Field;
        // The field is serialized before any battle touches it, and each battle gets its own copy,
        // so damage from the first run cannot leak into the second.
        var record = SerializeUtils.GetByteArray(field);
        var first = new SampleBattle(SerializeUtils.GetObject<Field>(record)!, null, soldier, rider);
        var recorder = first.BattlePlayer.EventRecorder;
        recorder.Add(new AssaultEvent(-1));
        recorder.Add(new SummonEvent(1, new(4, 30), new(40, 40), false, 0));
        recorder.Add(new SummonEvent(2, new(4, 50), new(40, 40), false, 90));
        // The inputs are saved before the first run, so the second battle starts from the recorder
        // as it was filled and not as the run left it.
        var inputs = SerializeUtils.GetByteArray(recorder);
        // The list forces all 1500 frames to run now. The check below makes sure that something
        // still changes after frame 200, since two battles in which nothing happens would also be
        // equal.
        var course = Enumerable.Range(0, 1500).Select(_ => RunFrameAndDescribe(first)).ToList();
        Assert.NotEqual(course[200], course[^1]);

        var second = new SampleBattle(SerializeUtils.GetObject<Field>(record)!, SerializeUtils.GetObject<EventRecorder>(inputs), soldier, rider);
        Assert.Equal(course, Enumerable.Range(0, 1500).Select(_ => RunFrameAndDescribe(second)));
    }

    private static string RunFrameAndDescribe(SampleBattle battle)
    {
        // Attackers are described by id, hit points and position, buildings by hit points. One
        // text per frame means that a failed comparison points to the first frame that went apart.
        battle.Run(1);
        return string.Join(';', battle.Field.Units[BattleSide.Attacker].All.Select(unit => $"{unit.ObjectId} {unit.Hp} {unit.Position}"))
            + string.Join(',', battle.Field.MapElements.Select(element => element.Hp));
    }

    /// <summary>Returns a field with rows of cannons. With the castle that <c>SampleBattle</c> adds, it has the given number of buildings.</summary>
    private static Field CreateTown(int buildingCount)
    {
        var field = new Field();
        // One building less is placed because the castle completes the number. Rows hold 15
        // cannons at a spacing of 4 cells: i = 16 gives column 1 of row 1, which is cell (9, 9).
        for (var i = 0; i < buildingCount - 1; i++)
            field.CreateMapElement(field.Map.GetPosFromXY(5 + i % 15 * 4, 5 + i / 15 * 4), MapType.Cannon, 0, 0)!.ForceNormalState();
        return field;
    }
}
