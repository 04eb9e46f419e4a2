/*
 * Drives battles to their end and checks what the player then sees: the destruction of the
 * headquarters, the advice that BattleAdvice.Get picks, and the pages of the result view. The
 * tests reach a state directly, with huge damage, summon events or a set morale, and then let
 * simulated time pass with Step, World.Step or WaitUntil before they inspect the scene. Advice is
 * read from the current battle state on request, so it can be checked right after a change. Battle
 * and Field are used after StartBattle or PrepareStage has run.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Tests the battle result and its advice.</summary>
public sealed partial class BattleScreenTests
{
    [Fact]
    public void Destroyed_headquarters_show_their_effects_and_lead_to_the_battle_result()
    {
        StartBattle();
        // The component is looked up before the damage, because its scene object is inspected
        // again after the headquarters have fallen.
        var headquarters = session.FieldObject!.GetComponentsInChildren<HQMapElementComponent>().Single();
        Field.HQ!.TryAcceptDamage(1000000, null);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is HQDestroyMessageUIView));
        // Disabled renderers and those without a sprite draw nothing, so they are filtered out.
        // Exactly one visible sprite must remain, which proves that the intact building is gone
        // and not just overlaid by rubble.
        var remains = headquarters.SceneObject.GetComponentsInChildren<SpriteRenderer>().Where(it => it is { IsEnabledInScene: true, Sprite: not null });
        Assert.StartsWith("Rubble", Assert.Single(remains).Sprite!.Name);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is HQDestroyEffectUIView));
        Assert.Equal(headquarters.Transform.Position, GUIView.CreatedViews.OfType<HQDestroyEffectUIView>().Single().RootObject!.Transform.Position);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
    }

    [Fact]
    public void Defeat_advice_mentions_unplaced_platoons_missing_morale_and_unused_skills()
    {
        StartBattle();
        var cards = Battle.Team.CardList;
        foreach (var card in cards.SkipLast(1))
        {
            // The summon event goes straight to the session, without any drag. It carries the
            // current game time, so it is built anew for each card, and the following step lets
            // the battle process it.
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
            Step(0.5f);
            // Once the third card from the end is placed, two cards are left, which matches the 2
            // in the expected text. After the loop only the last card is missing, and the advice
            // names it instead of giving a number.
            if (card == cards[^3])
                Assert.StartsWith("2人の将兵が出陣していません", BattleAdvice.Get(Battle));
        }
        Assert.StartsWith(cards[^1].Type.Name + "が出陣していません", BattleAdvice.Get(Battle));

        session.SendAddReplayStep(new SummonEvent(cards[^1].Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Step(0.5f);
        // All platoons are placed now, so the advice moves on to skills. Morale of zero gives the
        // hint about missing morale, and full morale gives the hint about unused skills.
        Battle.SkillPower = 0;
        Assert.StartsWith("士気が足りず", BattleAdvice.Get(Battle));
        Battle.SkillPower = Battle.MaxSkillPower;
        Assert.StartsWith("技を使っていません", BattleAdvice.Get(Battle));
    }

    [Theory]
    [InlineData(true, "街の半分を落とすと")]
    [InlineData(false, "城を落とすと")]
    public void Victory_advice_explains_how_to_earn_the_next_star(bool isByCastle, string advice)
    {
        StartBattle();
        // The list is a snapshot, so destroying buildings can't disturb the iteration. The castle
        // is kept apart because destroying it and destroying the other buildings earn stars
        // separately.
        var (castle, others) = (Field.Castle!, Field.MapElements.OfType<Building>().Where(building => building != Field.Castle).ToList());
        Destroy(isByCastle ? [castle] : others, stars: 1);
        Assert.StartsWith(advice, BattleAdvice.Get(Battle));
        // The second star comes from the group that wasn't used for the first one. With two stars,
        // both cases must lead to the same advice about destroying everything.
        Destroy(isByCastle ? others : [castle], stars: 2);
        Assert.StartsWith("街をすべて落とすと", BattleAdvice.Get(Battle));

        void Destroy(List<Building> buildings, int stars)
        {
            // TakeWhile checks the stars again before each building, so the destruction stops as
            // soon as the wanted number is reached. Destroying the whole list at once could earn a
            // further star and change the advice.
            foreach (var building in buildings.TakeWhile(_ => Battle.BattleResult.CurrentStars < stars))
                building.TryAcceptDamage(1000000, null);
        }
    }

    [Fact]
    public void Limit_break_is_recommended_only_while_a_suitable_card_is_available()
    {
        StartBattle();
        foreach (var building in Field.MapElements.OfType<Building>().ToList())
            building.TryAcceptDamage(1000000, null);
        Assert.Equal(BattleResult.MAX_STARS, Battle.BattleResult.CurrentStars);
        Assert.Null(BattleAdvice.Get(Battle));

        var grown = Battle.Team.CardList[0];
        // The card gets the experience needed for its current maximum level, which makes it a
        // candidate for a limit break.
        grown.SetExpForce(grown.GetNeedExpByLevel(grown.CurrentMaxLevel));
        // Cards that could serve as material are removed, except the grown card itself. Without
        // this, the advice could appear before the spare card is added.
        Player.Instance!.Cards.RemoveAll(card => card.Id != grown.Id && grown.IsLimitBreakMaterial(card));
        Assert.Null(BattleAdvice.Get(Battle));
        var spare = new Card(Player.Instance.Id, grown.Type, 0, 0, null, 9999);
        Player.Instance.Cards.Add(spare);
        Assert.Contains("上限突破", BattleAdvice.Get(Battle));
        // A locked card doesn't count as material, so the advice disappears although the spare
        // card is still owned.
        spare.ChangeLock();
        Assert.Null(BattleAdvice.Get(Battle));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Early_tap_on_the_battle_result_shows_the_final_values(bool isWon)
    {
        StartBattle();
        if (isWon)
            Field.Castle!.TryAcceptDamage(1000000, null);
        else
            Field.GetBuildingByBuildingType(VKBuildingType.Cannon)!.TryAcceptDamage(1000000, null);
        // Both cases end with the same cause, so they differ just in what was destroyed: the
        // castle or a single cannon.
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        Step(0.2f);
        // The tap comes 0.2 seconds after the view appears, while its values may still be counting
        // up. The labels and the position of the person must be final 0.2 seconds later.
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2);
        Step(0.2f);
        var result = Find<BattleResultComponent>(static _ => true).SceneObject;
        Assert.Equal((Battle.BattleResult.CurrentValue + "%", UIUtils.ToBattleTimeFrameString(Battle.BattleResult.BattleEndTime)),
            (result.GetComponentInNamedChild<Label>("Percent")!.Text, result.GetComponentInNamedChild<Label>("ClearTime")!.Text));
        Assert.Equal(-420, result.FindInChildren("Person")!.Transform.LocalPosition.X);
    }

    [Fact]
    public void Battle_result_is_not_drawn_in_a_very_wide_window_before_it_falls_from_above()
    {
        // This window is about 3.6 times as wide as it is high (1920 / 540).
        World.Module<Drawing>().Device = new NullDevice(1920, 540);
        StartBattle();
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        var isVisible = new List<bool>();
        // The check runs in the draw stage, so it samples what each drawn frame would show. Frames
        // before the sheet exists add nothing to the list.
        World.AddToStage(FrameStage.Draw, () =>
        {
            if (GUIViewNGUI.GetFirstView<BattleResultUIView>()?.RootObject?.GetComponentInNamedChild<Widget>("Sheet") is not { } sheet)
                return;
            // The sheet comes from above, so its lower edge enters the screen first. If the lower
            // left corner is beyond the right or upper border, no part of the sheet is visible.
            var lowerLeft = GameEnvironment.GetNGUICamera()!.WorldToScreen(sheet.Transform.LocalToWorldPoint(new Vector3(sheet.Min, 0)));
            isVisible.Add(lowerLeft.X < Screen.Width && lowerLeft.Y < Screen.Height);
        });
        // Waiting for four samples ensures that the next assertion can't pass on an empty list.
        WaitUntil(() => isVisible.Count > 3);
        Assert.DoesNotContain(true, isVisible);
    }

    [Theory]
    [InlineData(0.1f, 3)]
    [InlineData(0.25f, 2)]
    public void Quick_clicks_on_the_battle_result_do_not_skip_an_unseen_page(float pause, int count)
    {
        StartBattle();
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        Step(0.2f);
        var team = Find<BattleResultComponent>(static _ => true).SceneObject.FindInChildren("TeamPage")!;
        // Three clicks 0.1 seconds apart, or two clicks 0.25 seconds apart, may at most lead to
        // the team page. A separate tap half a second later must then close it.
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2, count, pause);
        Step(0.5f);
        Assert.True(team.ActiveInHierarchy);
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2);
        Step(0.5f);
        Assert.False(team.ActiveInHierarchy);
    }

    [Fact]
    public void Experience_boost_on_the_battle_result_is_covered_by_neither_the_cards_nor_the_time()
    {
        StartBattle();
        // Shifting the fixed-point number 3 right by one bit halves it, which gives the factor 1.5
        // expected in the label.
        Player.Instance!.BoostBattleExp(TimeSpan.FromHours(1), FixedPoint.Create(3) >> 1);
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        Step(3);
        var result = Find<BattleResultComponent>(static _ => true).SceneObject;
        var (boost, time) = (result.GetComponentInNamedChild<Label>("ExpUp")!, result.GetComponentInNamedChild<Label>("ClearTime")!);
        // The battle was stopped at once, so its real time is short. A time just below the match
        // length is put in to measure the label with a late finish.
        time.Text = UIUtils.ToBattleTimeString(BattleStatus.MATCH_TIME_SECONDS - 1);
        Assert.Equal("経験値1.5倍!", boost.Text);
        var (low, high) = (boost.WorldCorners[0], boost.WorldCorners[2]);
        foreach (var other in result.GetComponentsInChildren<SpriteWidget>().Where(static it => it.SceneObject.Name == "Frame").Append<Widget>(time))
        {
            var (otherLow, otherHigh) = (other.WorldCorners[0], other.WorldCorners[2]);
            // Two rectangles are apart if one lies entirely beside, above or below the other.
            // Touching edges are allowed: a boost label ending at X = 10 may stand next to a frame
            // starting at X = 10.
            Assert.True(low.X >= otherHigh.X || high.X <= otherLow.X || low.Y >= otherHigh.Y || high.Y <= otherLow.Y, other.SceneObject.Name);
        }
    }

    [Fact]
    public void Experience_gauges_finish_in_time_at_low_frame_rates()
    {
        PrepareStage(101);
        DestroyAllBuildings(DeployAllCards());
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        // A hundred frames of 0.1 seconds simulate ten seconds at ten frames per second.
        for (var frame = 0; frame < 100; frame++)
            World.Step(0.1f);
        var gauges = Find<BattleResultComponent>(static _ => true).SceneObject.GetComponentsInChildren<ExperienceGaugeUIViewComponent>();
        // Assert.All accepts an empty collection, so the gauges must be shown to exist first.
        Assert.NotEmpty(gauges);
        Assert.All(gauges, static gauge => Assert.True(gauge.IsFinished));
    }

    [Fact]
    public void Tapping_through_the_battle_result_also_shows_a_new_card()
    {
        StartBattle(stageId: 102);
        Field.Castle!.TryAcceptDamage(1000000, null);
        // Cancels the dialog the first time, and confirms it the second time.
        foreach (var answer in (string[])["CancelButton", "OkButton"])
        {
            // On the second pass, this also proves that cancelling the dialog left the battle
            // running.
            Assert.False(Battle.BattleStatus.IsBattleOver);
            Click<BattleScreenUIView>("StopBattleButton");
            Step(0.5f);
            Click<StopBattleButtonUIView>(answer);
            Step(0.5f);
        }
        Assert.Equal(BattleResult.BattleEndCauseType.STOP_BUTTON, Battle.BattleResult.EndCause);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        var newCard = Find<NewCardStateUIViewComponent>(static _ => true);
        var wasShown = false;
        // The condition has side effects: each check taps once and then notes whether the new card
        // is visible. The card is looked up beforehand and can be destroyed along with the view,
        // hence the test for its existence.
        WaitUntil(() =>
        {
            Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2);
            wasShown |= newCard.Exists() && newCard.IsActive();
            return !GUIView.CreatedViews.Any(view => view is BattleResultUIView);
        });
        Assert.True(wasShown, "The new card wasn't shown. Does the stage still have a card as its reward?");
    }

    [Fact]
    public void Event_score_counts_up_within_a_second_and_includes_building_bonuses()
    {
        StartBattle();
        var chapter = new ScoreEventStoryChapter();
        for (var grade = ScoreEventGrade.D; grade <= ScoreEventGrade.SS; grade++)
            chapter.GradeSetting.AddStageInfo(ScoreEventCourseRank.C, 1, grade, 400 * (int)grade, 0);
        var building = Field.GetBuildingByBuildingType(VKBuildingType.Cannon)!;
        chapter.ScoreBonusSetting.AddBuildingTypeBonus(ScoreEventCourseRank.C, VKBuildingType.Cannon,
            new ScoreEventBonusBuildingInfo { count = 1, constantSeconds = 10, limitSeconds = 30, percaentage = 15 });
        // The chapter must be complete and registered before the field's score context is created,
        // because the context receives just its id.
        Master<ScoreEventStoryChapter>.Add(EventId, chapter);
        Field.InitializeScoreEventContext(EventId, 0);
        var gauge = Find<DamageScoreGaugeComponent>(static _ => true);
        gauge.SceneObject.SetActive(true);
        gauge.Initialize(Field);

        Battle.AddDamageScore(null, building, 1000);
        World.Step(0.05f);
        // Counting evenly to 1,000 within a second would give about 50 after 0.05 seconds. The
        // range leaves room for other curves but rules out a jump to the final value.
        Assert.InRange(int.Parse(gauge.scoreLabel.Text!), 10, 200);
        Step(1.1f);
        // The grade limits are multiples of 400, so 1,000 lies halfway between 800 and 1,200 and
        // the slider stands at 0.5.
        Assert.Equal(("1,000", "score_1_b", 0.5f), (gauge.scoreLabel.Text, gauge.gradeIconSprite.SpriteName, gauge.foregroundSlider.Value));

        gauge.OnReachedBonusBall(building, 500);
        Step(1.1f);
        // After the bonus ball arrives, the label has risen by 148.
        Assert.Equal("1,148", gauge.scoreLabel.Text);
        Master<ScoreEventStoryChapter>.ForceClearAll();
    }
}
