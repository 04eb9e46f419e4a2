/*
 * Plays battles through simulated touch, mouse and key input, and checks how the battle screen,
 * the camera and the battle state react. Many tests call StartBattle, which opens a stage, places
 * the headquarters with a tap and waits until battle time runs. Tests about the phase before the
 * assault call PrepareStage and do the later steps themselves. SendPlatoon drags a card onto the
 * field, and Find picks components out of the current interface. Controls and field positions need
 * separate conversions to pixels, because different cameras draw them. Time passes through Step,
 * WaitUntil and the gestures, so their order matters.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the battle screen, the battle result, and the player's input before and during a battle.</summary>
[Collection("Shared state")]
public sealed partial class BattleScreenTests : SessionTest
{
    private const int EventId = 12;
    private const int HeavySoldierCardId = 4001601;

    /// <summary>
    /// Reads the session again at each access, so a test gets the field of the stage that is open
    /// now. The null-forgiving operator checks nothing: without a field, the first use of a member
    /// throws.
    /// </summary>
    private Field Field => session.Field!;

    private BattlePlayer Battle => Field.BattlePlayer!;

    /// <summary>
    /// Compares the sum of the placement values before, during and after the life of the trap. A
    /// cell that is released twice would leave the sum below its first value, and a forgotten cell
    /// would leave it above.
    /// </summary>
    [Fact]
    public void A_tesla_trap_that_goes_off_unblocks_each_cell_around_it_once()
    {
        StartBattle();
        // Searches for 4 by 4 free cells, starting at the castle.
        var position = Field.FindEmptySpace(4, 4, Field.Castle!.MapPosition, Field.CheckEmptySpace);
        var before = SumPlacementValues();
        var trap = Field.CreateBuildingOnBattle(position, MapType.TeslaTrap, 0, BuildingState.Normal);
        Step(0.1f);
        // The standing trap has to raise the sum by 64. Without this check, a trap that blocks
        // nothing would pass the last comparison too.
        Assert.Equal(before + 8 * 8, SumPlacementValues());
        trap.Destroy();
        Assert.Equal(before, SumPlacementValues());

        // Turns a running index into a column and a row. On a map 40 cells wide, index 85 would be
        // column 5, row 2.
        int SumPlacementValues() => Enumerable.Range(0, Tovari.Field.FIELD_AREA).Sum(cell => Field.GetPlacementValue(cell % Field.Map.Width, cell / Field.Map.Width));
    }

    /// <summary>
    /// Tries the three things that can be dragged from the bar: a spell, a card whose platoon is
    /// still waiting, and the same card once its platoon is on the field and its skill is ready.
    /// </summary>
    [Theory]
    [InlineData(false, PointingDevice.Mouse)]
    [InlineData(true, PointingDevice.Mouse)]
    [InlineData(true, PointingDevice.Finger)]
    public void Cancelled_drag_from_the_bar_uses_no_spell_platoon_or_skill(bool pressesEscape, PointingDevice device)
    {
        CreateSpells();
        StartBattle();
        var card = Battle.Team.CardList[0];
        // Both pixels are computed once and used for all later drags, so the camera has to stay
        // where it is in between.
        var (cardPixel, position) = (GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace()));
        CancelDrag(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)), position);
        CancelDrag(cardPixel, position);
        // Covers both cancelled drags at once: no spell is counted as used, and no unit of the
        // card is alive.
        Assert.Equal((0, false), (Battle.GetUsedSpells().Count, Battle.GetSkill(card)!.AnyAlive()));

        // The same drag without a cancellation has to send the platoon. This also shows that the
        // pixels were right, so the cancelled drags didn't fail just because they missed the card
        // or the field.
        Input.Drag(cardPixel, position);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        // With living units and full skill power, dragging the card would now use its skill
        // instead of sending a platoon.
        CancelDrag(cardPixel, cardPixel + new Vector2(0, 100));
        Assert.False(Battle.GetSkill(card)!.IsUsed);
        // The Escape key that cancels a drag must not open the view for stopping the battle as
        // well.
        Assert.Null(GUIViewNGUI.GetFirstView<StopBattleButtonUIView>());

        // Switches back to the mouse afterwards, so that the uncancelled drag in the middle of the
        // test uses the same device in all three cases.
        void CancelDrag(Vector2 from, Vector2 to)
        {
            Input.Device = device;
            CancelGesture(from, to, pressesEscape);
            Input.Device = PointingDevice.Mouse;
        }
    }

    /// <summary>At the end of the cut-in, the field must not jump to the finger.</summary>
    [Fact]
    public void Field_follows_a_drag_and_the_mouse_wheel_during_the_cut_in_of_a_skill()
    {
        StartBattle();
        var (card, _) = SendPlatoon(0);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        var (camera, place) = (Camera.Main!, FindFreePlace());
        var pixel = GetScreenPosition(place);
        // The drag starts before the cut-in and goes on during it. The first 60 pixels make sure
        // that the field is already being dragged when the skill pauses the battle.
        Input.Press(pixel);
        Input.Move(pixel + new Vector2(60, 0), 0.2f);
        Battle.GetSkill(card)!.Execute();
        WaitUntil(() => BattlePause.IsActive);
        Input.Move(pixel + new Vector2(160, 0), 0.4f);
        Assert.True(BattlePause.IsActive);
        // The place that was under the finger at the start has to be under it again, 160 pixels
        // further, with a tolerance of 3 pixels. The check runs during the pause, so a field that
        // catches up only afterwards fails.
        Assert.Equal(0, Vector2.Distance(pixel + new Vector2(160, 0), GetScreenPosition(place)), 3f);
        Input.Release();
        var size = camera.Size;
        // The wheel must not zoom while the pointer is over a control. The same scroll over the
        // field, below, does zoom, which shows up as a smaller camera size.
        Input.Scroll(GetInterfaceScreenPosition(Find<Widget>(static it => it.SceneObject.Name == "StopBattleButton")), 1);
        Assert.Equal(size, camera.Size);
        Input.Scroll(pixel, 1);
        Assert.Equal((true, true), (BattlePause.IsActive, camera.Size < size));
    }

    /// <summary>Cards can't claim touches during a cut-in.</summary>
    [Fact]
    public void Two_fingers_on_cards_do_not_zoom_the_field_during_a_cut_in()
    {
        StartBattle();
        var size = Camera.Main!.Size;
        // Starts the pause directly, without a skill, so no platoon has to be sent first.
        BattlePause.Begin();
        Input.Pinch(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)), 40, 120);
        Assert.Equal(size, Camera.Main.Size);
    }

    /// <summary>
    /// Both the text and the animation at the start of the assault block swiping. Closing the text
    /// first must not lift the block that the animation still needs.
    /// </summary>
    [Fact]
    public void Field_can_be_dragged_after_a_text_closed_during_an_animation()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var navigation = new NavigationUIAction(default(NavigationTextInfo), null);
        navigation.Perform();
        Step(0.1f);
        // Called directly, because StartBattle would return only after the animation, when it is
        // too late to close the text.
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(static () => BattlePause.IsActive);
        navigation.Close();
        // Gives the closing text time to take effect. Checking at once could miss a block that is
        // lifted a moment later.
        Step(0.5f);
        Assert.False(TouchSystem.SwipeEnabled);
        WaitUntil(static () => !BattlePause.IsActive);
        Assert.True(TouchSystem.SwipeEnabled);
    }

    /// <summary>
    /// Here the held card is the second reason for the lock: the text closes first, and swiping has
    /// to come back only when the card is released.
    /// </summary>
    [Fact]
    public void Camera_stays_locked_while_a_card_is_held_although_a_text_closes()
    {
        StartBattle();
        var navigation = new NavigationUIAction(default(NavigationTextInfo), null);
        navigation.Perform();
        Step(0.1f);
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)));
        Step(0.1f);
        navigation.Close();
        Step(0.5f);
        Assert.False(TouchSystem.SwipeEnabled);
        Input.Release();
        Step(0.1f);
        Assert.True(TouchSystem.SwipeEnabled);
    }

    /// <summary>
    /// Uses up a platoon in two stages. After the first, just the revived units are left and the
    /// card must still count as alive; after the second, nobody is left.
    /// </summary>
    [Fact]
    public void Card_is_marked_as_fallen_only_when_its_revived_units_have_fallen_too()
    {
        StartBattle();
        var card = SendPlatoon(0).Card;
        var (gauge, mask) = FindHpDisplay(card);
        // Copies the list, because it has to keep naming the first units while the field's own
        // collection loses the fallen and gains the revived ones.
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        // Leaves one unit alive, so that the card hasn't fallen before its skill runs.
        Destroy(platoon.Skip(1));
        // Replaces each fallen unit with a new one that has half of its hit points.
        SampleSkill.Create(1, SkillLogicType.Revival, "1", card.Type.Id.ToString(), "50", "1").CreateSkillLogic(card, Battle).Execute();
        // The revived units arrive by schedule. Destroying the last old unit earlier would test a
        // card that has no living unit.
        WaitUntil(() => Battle.BattleContinueStatus.SummonScheduleCount == 0);

        Destroy(platoon.Take(1));
        Assert.Equal((true, false), (gauge.Value > 0, mask.ActiveSelf));
        // Takes a new list from the field, because the revived units aren't in the earlier one.
        Destroy(Field.Units[BattleSide.Attacker].All.ToList());
        Assert.Equal((0, true), (gauge.Value, mask.ActiveSelf));
    }

    /// <summary>
    /// A unit that changed sides still lives, but must no longer count for the card that sent it.
    /// </summary>
    [Fact]
    public void Card_is_marked_as_fallen_when_its_last_units_fight_for_the_defender()
    {
        StartBattle();
        var card = SendPlatoon(0).Card;
        var (gauge, mask) = FindHpDisplay(card);
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        platoon[0].ChangeBattleSide(BattleSide.Defence);
        platoon[1].TryAcceptDamage(1, null, ignoreDefenceValue: true);
        // The unit that changed sides is missing from the expected share: with ten units, the
        // gauge would show 0.9. The one point of damage to another unit disappears in the
        // tolerance.
        Assert.Equal((platoon.Count - 1f) / platoon.Count, gauge.Value, 0.01f);

        // The first unit stays alive on the defender's side, and the card has to be marked all the
        // same.
        Destroy(platoon.Skip(1));
        Assert.Equal((0, true), (gauge.Value, mask.ActiveSelf));
    }

    /// <summary>
    /// Calls Destroy on the units themselves, not the helper of this class, which works through
    /// damage. The gauge and the mask must be right at once, as no time passes before the check.
    /// </summary>
    [Fact]
    public void Card_is_marked_as_fallen_when_a_trap_has_thrown_out_its_last_units()
    {
        StartBattle();
        var (gauge, mask) = FindHpDisplay(SendPlatoon(0).Card);
        // The trap destroys units without damaging them.
        Field.Units[BattleSide.Attacker].All.ToList().ForEach(static unit => unit.Destroy());
        Assert.Equal((0, true), (gauge.Value, mask.ActiveSelf));
    }

    [Fact]
    public void Card_shows_a_visible_part_of_the_gauge_when_one_hit_point_is_left()
    {
        StartBattle();
        var (gauge, mask) = FindHpDisplay(SendPlatoon(0).Card);
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        Destroy(platoon.Skip(1));
        // Ignoring the defence value makes the damage exact, so that the unit keeps one hit point.
        // The bar must still fill more than a twentieth of its length, though its share of the hit
        // points would be far smaller.
        platoon[0].TryAcceptDamage(platoon[0].Hp - 1, null, ignoreDefenceValue: true);
        Assert.Equal((true, false), (gauge.Bar!.FillAmount > 0.05f, mask.ActiveSelf));
    }

    /// <summary>
    /// Checks two dialogs, one before the assault and one during the battle. In the second case the
    /// effects start while the dialog is already open, so being created later must not bring them
    /// to the front.
    /// </summary>
    [Fact]
    public void Battle_effects_are_drawn_behind_an_open_dialog()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var view = GUIView.CreatedViews.OfType<BattleScreenUIView>().Single();
        BeginLessons(view.RootObject!);
        Click("StartAssaultButton");
        // Skips the part of the waiting time that comes before the countdown. With 25 seconds left
        // and a countdown from 10, that would be 15 seconds.
        view.SkipPreBattleTimer(view.RemainingSeconds - BattleScreenUIView.COUNTDOWN_START_TIME);
        AssertBehindQuestion("Tutorial_Arrow_mini", "battle_count_down");

        view.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        var card = Battle.Team.CardList[0];
        // Sends the platoon as a replay step instead of a drag, so the summoning doesn't depend on
        // pixels.
        session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Battle.SkillPower = Battle.MaxSkillPower;
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        // Opens the question before the skill and the damage to the castle, which then trigger the
        // cut-in and the star behind it.
        Click(BattleScreenUIAction.STOP_BUTTON);
        session.SendAddReplayStep(new SkillEvent(card.Id, Battle.Scheduler.GameTime));
        Field.Castle!.TryAcceptDamage(1000000, null);
        AssertBehindQuestion("skill_cutin_normal", "skill_cutin_skillname", "battle_star_get_castle");

        // Clicks the component directly, so it works without regard to what covers the button.
        void Click(string button) => view.RootObject!.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.Click();

        // Passes if the named effects exist and the other panels sort before the lowest panel of
        // the dialog. Without the check of the names, the comparison would also pass when no
        // effect is shown at all. Single fails if no dialog or more than one is open.
        void AssertBehindQuestion(params string[] names)
        {
            Step(0.5f);
            var question = GUIView.CreatedViews.OfType<GUISinglePopupView>().Single().RootObject!.GetComponentsInChildren<Panel>();
            var others = GameEnvironment.GetUITarget()!.GetComponentsInChildren<Panel>().Except(question).ToList();
            Assert.All(names, name => Assert.Contains(others, it => it.Name.StartsWith(name, StringComparison.Ordinal)));
            Assert.All(others, it => Assert.True(it.GetKey(0).CompareTo(question.Min(static part => part.GetKey(0))) < 0, $"{it.Name} isn't behind the dialog"));
        }
    }

    /// <summary>
    /// The card is pressed and moved but not released before the check, since the mark belongs to a
    /// platoon that is still being dragged.
    /// </summary>
    [Fact]
    public void Target_mark_of_a_dragged_platoon_is_drawn_in_front_of_the_building()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)));
        Input.Move(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)), 0.2f);
        Input.Wait(0.1f);
        Assert.Equal<int>(VKSortingLayers.EFFECT, Assert.Single(FindTargetMarks()).GetComponentInChildren<SpriteRenderer>()!.SortingLayer);
    }

    /// <summary>
    /// The same mark gets a different layer for each kind of target: EFFECT on the castle,
    /// BEHIND_EFFECT on a unit.
    /// </summary>
    [Fact]
    public void Mark_of_a_first_target_is_drawn_in_front_of_a_building_but_behind_a_unit()
    {
        // Creates the effect manager that is read through Instance further down.
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();
        StartBattle();
        SendPlatoon(0);
        var (castle, unit, effects) = (Field.Castle!, Field.Units[BattleSide.Attacker].All.First(), EffectCreaterManager.Instance!);
        castle.Target();
        unit.Target();
        Assert.Equal<int>(VKSortingLayers.EFFECT, GetEffectSortingLayer(effects.BuildingEffectCreater, castle));
        Assert.Equal<int>(VKSortingLayers.BEHIND_EFFECT, GetEffectSortingLayer(effects.UnitEffectCreater, unit));

        static int GetEffectSortingLayer(EffectCreater creater, FieldElement target)
            => creater.GetFirstInEffectStack(target, FXPrefabPaths.TARGET)!.GetComponentInChildren<SpriteRenderer>()!.SortingLayer;
    }

    /// <summary>
    /// Selects a unit, gives it an arrow and ends the selection. After that the unit's movement
    /// must leave the arrow alone.
    /// </summary>
    [Fact]
    public void Moving_units_do_not_rotate_the_arrows_of_an_earlier_selection()
    {
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();
        StartBattle();
        SendPlatoon(0);
        var (unit, arrow) = (Field.Units[BattleSide.Attacker].All.First(), new SceneObject("arrow").Transform);
        Step(0.1f);
        unit.SelectEffectObservers.Execute(true);
        ((UnitComponent)unit.Component!).SetArrowEffect(arrow);
        unit.SelectEffectObservers.Execute(false);
        var (start, rotation) = (unit.MapPosition, arrow.Rotation);
        // Waits for a real movement, because the rotation of a unit that stands still would prove
        // nothing.
        WaitUntil(() => unit.MapPosition != start);
        Assert.Equal(rotation, arrow.Rotation);
    }

    /// <summary>
    /// The general is chosen before the battle starts, because the team takes its ability into the
    /// battle from there.
    /// </summary>
    [Fact]
    public void Straight_ability_area_reaches_from_the_headquarters_to_the_castle()
    {
        const int GeneralWithStripAbility = 103;
        var player = Player.Instance!;
        player.CreateGeneral(GeneralWithStripAbility, 1);
        player.SelectedTeam.SetGeneral(GeneralWithStripAbility, player);
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();
        StartBattle();
        var area = session.FieldObject!.GetComponentsInChildren<HQAbilityRectangleEffectComponent>().Single();
        Vector3 GetWorldPosition(MapElement element) => session.FieldComponent!.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition());
        // Compares the centre of the area with the point halfway between the two buildings. If
        // they stood at 10 and 50 on one axis, the centre would have to be near 30, at most 5
        // away.
        Assert.InRange(Vector3.Distance((GetWorldPosition(Field.HQ!) + GetWorldPosition(Field.Castle!)) / 2, area.Transform.Position), 0, 5);
    }

    /// <summary>
    /// The defender's gauge counts down: 500 minus 300 stolen leaves 200, and 200 / 500 is 0.4. The
    /// player's gauge counts up: 1000 plus 300 is 1300, and 1300 / 2000 is 0.65.
    /// </summary>
    [Theory]
    [InlineData(BattleLootComponent.Mode.StolenResource, 500, 200, 0.4f)]
    [InlineData(BattleLootComponent.Mode.BattleResource, 1000, 1300, 0.65f)]
    public void Loot_gauges_show_the_defenders_loss_and_the_players_gain(BattleLootComponent.Mode mode, int before, int after, float rate)
    {
        StartBattle();
        var gauge = new SceneObject("Gauge");
        // Keeps the object inactive until its fields and both resources are set, so that the
        // component starts with complete data.
        gauge.SetActive(false);
        var (label, slider) = (gauge.AddComponent<Label>(), gauge.AddComponent<ProgressBar>());
        var loot = gauge.AddComponent<BattleLootComponent>();
        (loot.type, loot.gaugeMode, loot.label, loot.slider) = (ResourceType.Gold, mode, label, slider);
        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Initialize(500, 0);
        Player.Instance!.Resources.Gold!.Initialize(2000, 1000);
        gauge.SetActive(true);
        Assert.Equal(UIUtils.ToAmount(before), label.Text);

        // Adds the loot in two parts, so that a gauge that shows just the latest change fails.
        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Add(100, ResourceChangeReason.UNKNOWN);
        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Add(200, ResourceChangeReason.UNKNOWN);
        Step(2);
        Assert.Equal(UIUtils.ToAmount(after), label.Text);
        Assert.Equal(rate, slider.Value, 0.01f);
    }

    /// <summary>
    /// A short hold counts as one summon, and a longer one repeats it. The cases with 0.35 and 0.7
    /// seconds lie on either side of the first repetition.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 1)]
    [InlineData(0.35f, 1)]
    [InlineData(0.7f, 3)]
    public void Holding_a_finger_on_the_field_summons_units_repeatedly(float seconds, int summons)
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Battle.AddDummySummonCount(card, 4);
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        // The four extra summons aren't in the counter yet, so they are added here. If it stood at
        // 1, the expected start would be 5, and 2 would remain after three summons.
        var before = Battle.SummonCounters[card.Id] + 4;

        Input.Hold(GetScreenPosition(FindFreePlace()), seconds);
        Step(0.2f);

        Assert.Equal((before - summons, summons > 1), (Battle.SummonCounters[card.Id], TouchUnitBuilder.DidHoldSummon));
    }

    /// <param name="button">0 for the left mouse button, 1 for the right one.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Units_are_summoned_along_the_path_of_a_held_mouse_button(int button)
    {
        // Works with the raw input devices, because the button has to stay down while the mouse
        // moves in small steps.
        StartBattle();
        var (card, devices, position) = (Battle.Team.CardList[0], World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        Battle.AddDummySummonCount(card, 8);
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        var positions = new List<VectorFixedPoint2>();
        Field.PlacedUnitObservers += unit => positions.Add(unit.Position);
        devices.MoveMouse(position);
        devices.PressButton(button);
        // Holds still first, so that repeated summoning has begun before the mouse moves.
        // Otherwise the movement could be taken for a drag of the field.
        Step(0.5f);
        // Moves 100 pixels to the left in steps of 10, with 0.05 seconds after each, so that
        // summons fall on the way.
        for (var distance = 0; distance <= 100; distance += 10)
        {
            devices.MoveMouse(position - new Vector2(distance, 0));
            World.Step(0.05f);
        }
        devices.ReleaseButton(button);
        Step(0.2f);
        // One unit more than 50 pixels to the left is enough, since the exact moments of the
        // summons don't matter here.
        Assert.Contains(positions, it => GetScreenPosition(it).X < position.X - 50);
    }

    /// <summary>
    /// The release happens while the message is open, so the field may not see it. Summoning must
    /// still have ended once the message is gone.
    /// </summary>
    [Fact]
    public void Summoning_stops_when_the_finger_is_lifted_under_a_message()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Battle.AddDummySummonCount(card, 8);
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        Input.Press(GetScreenPosition(FindFreePlace()));
        // Long enough for repeated summoning to begin, as the test of holding a finger shows.
        Step(0.6f);
        var message = new MessageBoxUIAction("", "?");
        message.Perform();
        Step(0.1f);
        Input.Release();
        Step(0.5f);
        message.Close();
        Step(0.5f);
        Assert.False(GameEnvironment.IsSummoning());
    }

    [Fact]
    public void Player_is_warned_when_no_more_stars_can_be_reached()
    {
        StartBattle();
        // With little time left, newly sent platoons can't reach much, which is what makes the
        // hint appear.
        RunUntilSecondsLeft(25);
        var hint = Find<Label>(static label => label.SceneObject.Name == "OutlookLabel");
        // Sends the cards one after another and notes the hint after each, so the first text
        // belongs to the first card and the last text to an empty bar.
        var texts = Battle.Team.CardList.ConvertAll(card =>
        {
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
            Step(1.5f);
            return hint.Text!;
        });
        // The first text says that no star will be reached at this rate, the last that none can be
        // reached any more.
        Assert.StartsWith("このままでは星に届きません", texts[0]);
        Assert.StartsWith("もう星には届きません", texts[^1]);
    }

    [Fact]
    public void Large_picture_of_the_general_is_loaded_before_the_assault()
    {
        PrepareStage(101);
        // Fetches the type before the measurement, so that this work doesn't count towards the
        // allocated bytes.
        var type = Battle.Team.GetGeneral(Player.Instance!).Type;
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.NotNull(GeneralTextureManager.Instance.GetTextureDataSetCache(type).MainTextureData.Texture);
        // Loading the picture now would allocate much more.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10000);
    }

    [Fact]
    public void The_clock_turns_red_for_the_last_half_minute()
    {
        StartBattle();
        var clock = Find<BattleTimerUIViewComponent>(static _ => true).SceneObject.GetComponentInChildren<Label>(includeInactive: true)!;
        var normalColor = clock.Color;
        // Checks at 31 and 28 seconds, on both sides of the limit of 30.
        RunUntilSecondsLeft(31);
        Assert.Equal(normalColor, clock.Color);
        RunUntilSecondsLeft(28);
        Assert.NotEqual(normalColor, clock.Color);
    }

    [Fact]
    public void Button_that_shows_the_town_does_not_cover_the_message_in_a_narrow_window()
    {
        // Sets the narrow window before the stage opens, so that the screen is laid out for it
        // from the start.
        World.Module<Drawing>().Device = new NullDevice(1080, 720);
        PrepareStage(101);
        Step(4);
        Camera.Main!.Transform.Position += Camera.Main.Transform.Right * 60;
        Step(0.5f);
        var screen = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.RootObject!;
        var (message, button) = (screen.GetComponentInNamedChild<Widget>("HQPlaceMessageSprite")!, screen.GetComponentInNamedChild<Widget>("WayBackButton")!);
        // The right edge of the message has to be left of the left edge of the button.
        Assert.True(message.WorldCorners[2].X < button.WorldCorners[0].X);
    }

    /// <summary>
    /// Also searches inactive objects and returns the first match. If nothing matches, the result
    /// is null despite its type, and the caller fails when it uses it.
    /// </summary>
    private static T Find<T>(Predicate<T> match) where T : Component
        => GameEnvironment.GetUITarget()!.GetComponentsInChildren<T>(includeInactive: true).Find(match)!;

    /// <summary>Returns the gauge with the hit points of a card's units, and the picture that covers a fallen card.</summary>
    private static (ProgressBar Gauge, SceneObject Mask) FindHpDisplay(Card card)
    {
        var element = Find<BattleCardComponent>(it => it.Card == card).SceneObject;
        // The mask is inactive while the card has living units, so it can be found only by
        // including inactive objects.
        return (element.FindInChildren("HpGauge")!.GetComponent<ProgressBar>()!, element.FindInChildren("Fallen", includeInactive: true)!);
    }

    /// <summary>
    /// Kills through damage of the full hit points, whatever the units have left. The copy is
    /// needed because deaths can change the collection being read.
    /// </summary>
    private static void Destroy(IEnumerable<Unit> units)
        => units.ToList().ForEach(static unit => unit.TryAcceptDamage(unit.MaxHp, null, ignoreDefenceValue: true));

    private static IEnumerable<SceneObject> FindTargetMarks() => GameEnvironment.GetFieldComponent()!.Transform.Children
        .Select(static child => child.SceneObject).Where(static it => it.ActiveInHierarchy && it.Name.Contains("UNIT_TARGET_LOOP"));

    private static Vector2 GetInterfaceScreenPosition(Component element)
        => ToPixel(GameEnvironment.GetNGUICamera()!, element.Transform.Position);

    private Vector2 GetScreenPosition(VectorFixedPoint2 position)
        => ToPixel(Camera.Main!, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(position));

    /// <summary>
    /// The pattern matches any value and just names the result, so that its depth can be dropped.
    /// </summary>
    private static Vector2 ToPixel(Camera camera, Vector3 position) => camera.WorldToScreen(position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    /// <summary>Enables the explanations for new players, which <see cref="SessionTest"/> disables, and shows the first one.</summary>
    private void BeginLessons(SceneObject screen)
    {
        // Both settings have to be in place before Initialize, which shows the first explanation.
        FileUtils.DeleteFiles(GameLogicComponent.battleLessonFilenames);
        GameEnvironment.GetVokSettings().IsSkipTutorial = false;
        screen.GetComponentInChildren<BattleLessonComponent>(includeInactive: true)!.Initialize(session.FieldComponent!, screen);
    }

    private static void AddHeavySoldierToTeam()
    {
        new ItemSet.CardData(HeavySoldierCardId, 0, 0, null).Give(Player.Instance!, 1, ResourceChangeReason.CHEAT);
        // Relies on Give adding the new card at the end of the player's cards.
        Player.Instance!.SelectedTeam.CardList.Add(Player.Instance.Cards[^1]);
    }

    /// <summary>Opens a stage, places the headquarters, starts the assault and waits until the battle is running.</summary>
    private void StartBattle(int stageId = 101)
    {
        PrepareStage(stageId);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        // Stops here if the tap didn't place the headquarters, instead of failing later for a less
        // clear reason.
        Assert.True(Field.IsHQPurchased(true));
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
    }

    /// <returns>The card and its position in the bar, in pixels.</returns>
    private (Card Card, Vector2 Position) SendPlatoon(int index)
    {
        var card = Battle.Team.CardList[index];
        var position = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        Input.Drag(position, GetScreenPosition(FindFreePlace()));
        // Returns only when units are alive, so callers can use them at once.
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        return (card, position);
    }

    /// <summary>Returns a free position. The search begins at the centre of the screen, because controls cover its edges.</summary>
    private VectorFixedPoint2 FindFreePlace()
    {
        var centre = TouchSystem.GetCurrentCenterPoint();
        // The search asks for 3 by 3 cells, but uses its own test, which ignores the first two
        // arguments and asks whether a cell is placeable.
        var cell = Field.FindEmptySpace(3, 3, Field.Map.GetPosFromXY(centre.x.ToInt(), centre.y.ToInt()), (_, _, x, y) => Field.IsPlaceable(x, y));
        // Moves one unit along both axes, away from the corner of the free area and into it.
        return Field.Map.GetFixedPointPositionFromMapPosition(cell) + VectorFixedPoint2.ONE;
    }

    /// <summary>Moves the camera so that a free position on the field is shown at this pixel.</summary>
    private void MoveFreePlaceTo(Vector2 pixel)
        => Camera.Main!.Transform.Position += Camera.Main.ScreenToWorld(new Vector3(GetScreenPosition(FindFreePlace()), 0)) - Camera.Main.ScreenToWorld(new Vector3(pixel, 0));

    private void RunUntilSecondsLeft(int secondsLeft)
    {
        // Runs just the battle logic, without the steps of the whole program. If less time is left
        // already, nothing happens.
        while (Battle.BattleStatus.FramesLeft > secondsLeft * Scheduler.FIXED_FPS)
            Battle.LogicUpdate();
    }

    /// <summary>Begins a gesture and cancels it, either with Escape or as if the player switched to another program.</summary>
    private void CancelGesture(Vector2 from, Vector2 to, bool pressesEscape)
    {
        Input.Press(from);
        Input.Move(to, 0.2f);
        Input.Wait(0.05f);
        if (pressesEscape)
        {
            World.Module<InputDevices>().PressKey(Key.Escape);
            World.Step(0.05f);
            World.Module<InputDevices>().ReleaseKey(Key.Escape);
        }
        else
            World.Module<InputDevices>().CancelButton(0);
        // Lets time pass between the cancellation and the release, so that the late release also
        // has to leave the cancelled gesture without effect.
        Step(0.5f);
        Input.Release();
        Input.Wait(0.05f);
    }
}
