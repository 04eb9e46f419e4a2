using System.Numerics;

namespace Tovari;

/// <summary>Tests the battle screen, the battle result, and the player's input before and during a battle.</summary>
[Collection("Shared state")]
public sealed class BattleScreenTests : SessionTest
{
    private const int EventId = 12;
    private const int HeavySoldierCardId = 4001601;

    private Field Field => session.Field!;

    private BattlePlayer Battle => Field.BattlePlayer!;

    [Fact]
    public void Selected_spell_is_cast_once_by_tapping_the_field()
    {
        CreateSpells();
        StartBattle();
        var spell = Player.Instance!.Spells[0];
        var element = Find<BattleSpellComponent>(it => it.Element == spell);

        Input.Tap(GetInterfaceScreenPosition(element));
        Assert.Same(spell, BattleElementComponent.SelectedElement);
        var position = FindFreePlace();
        Input.Tap(GetScreenPosition(position));
        WaitUntil(() => Battle.GetUsedSpells().Count > 0);

        Assert.Equal((SpellLogicType.Heal, 0), (Assert.Single(Battle.GetUsedSpells()), spell.Num));
        Input.Tap(GetScreenPosition(position));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    /// <param name="rest">Time between the press and the movement, in seconds.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    public void Dragging_the_field_slowly_casts_no_spell(float rest)
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (before, pixel) = (Camera.Main!.Transform.Position, GetScreenPosition(FindFreePlace()));
        Input.Press(pixel);
        Input.Wait(rest);
        Input.Move(pixel + new Vector2(100, 0), 1);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
        Assert.True(Vector3.Distance(before, Camera.Main!.Transform.Position) > 1);
    }

    [Fact]
    public void Spell_dragged_from_the_bar_is_cast_where_it_is_dropped()
    {
        CreateSpells();
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater");
        StartBattle();
        var element = Find<BattleSpellComponent>(static _ => true);
        // Dropping the spell on the bar cancels it.
        Input.Drag(GetInterfaceScreenPosition(element), GetInterfaceScreenPosition(element) + new Vector2(-60, 0));
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());

        var position = FindFreePlace();
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(position));
        WaitUntil(() => Battle.GetUsedSpells().Count > 0);
        var cast = Battle.EventRecorder.Events<SpellEvent>().Single();
        Assert.Equal((0, 0), ((cast.Pos - position).x.ToInt(), (cast.Pos - position).y.ToInt()));

        // Until the spell ends, a circle surrounds the cell where it was cast. At scale 1, the circle has a radius of ten cells.
        var cell = new VectorFixedPoint2(cast.Pos.x.ToInt(), cast.Pos.y.ToInt());
        var circle = session.FieldObject!.GetComponentsInChildren<MagicAnimatorComponent>().Single().SceneObject;
        Assert.Equal(session.FieldComponent!.GetWorldPositionFromFixedPointPosition(cell), circle.Transform.Position);
        Assert.Equal(new Vector3(Master<SpellType>.Get(101).Area / 10f), circle.Transform.LocalScale);
        WaitUntil(() => !circle.Exists() || !circle.ActiveInHierarchy);
        Assert.True(Battle.Scheduler.GameTime > Master<SpellType>.Get(101).ProcessTimeSpan * Master<SpellType>.Get(101).ProcessCount);
    }

    [Fact]
    public void A_tesla_trap_that_goes_off_unblocks_each_cell_around_it_once()
    {
        StartBattle();
        var position = Field.FindEmptySpace(4, 4, Field.Castle!.MapPosition, Field.CheckEmptySpace);
        var before = SumPlacementValues();
        var trap = Field.CreateBuildingOnBattle(position, MapType.TeslaTrap, 0, BuildingState.Normal);
        Step(0.1f);
        Assert.Equal(before + 8 * 8, SumPlacementValues());
        trap.Destroy();
        Assert.Equal(before, SumPlacementValues());

        int SumPlacementValues() => Enumerable.Range(0, Tovari.Field.FIELD_AREA).Sum(cell => Field.GetPlacementValue(cell % Field.Map.Width, cell / Field.Map.Width));
    }

    [Fact]
    public void Selected_spell_stays_selected_when_the_last_platoon_is_placed()
    {
        CreateSpells();
        StartBattle();
        var last = Battle.Team.CardList[^1];
        foreach (var card in Battle.Team.CardList.SkipLast(1))
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Step(0.5f);
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == last)), GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        Assert.Equal((false, Player.Instance!.Spells[0]), (Battle.CanSummon(last), BattleElementComponent.SelectedElement));
    }

    [Fact]
    public void Tapping_a_card_as_an_animation_ends_casts_no_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        BattlePause.Begin();
        Step(0.2f);
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)));
        Input.Wait(0.05f);
        BattlePause.End();
        Input.Wait(0.05f);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    /// <summary>The finger on the spell can be the first or the second one, and can stay on the bar or leave it.</summary>
    [Theory]
    [InlineData(0, 150)]
    [InlineData(1, 20)]
    [InlineData(1, 150)]
    public void Pinch_with_one_finger_on_the_spell_zooms_without_casting_it(int onSpell, int distance)
    {
        CreateSpells();
        StartBattle();
        var (devices, size) = (World.Module<InputDevices>(), Camera.Main!.Size);
        var (spell, position) = (GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, onSpell == 0 ? spell : position);
        World.Step(0.05f);
        devices.PressFinger(1, onSpell == 1 ? spell : position);
        World.Step(0.05f);
        for (var step = 1; step <= 4; step++)
        {
            devices.MoveFinger(onSpell, spell + new Vector2(0, distance * step / 4f));
            devices.MoveFinger(1 - onSpell, position + new Vector2(0, -10 * step));
            World.Step(0.05f);
        }
        devices.LiftFinger(1 - onSpell);
        World.Step(0.05f);
        devices.LiftFinger(onSpell);
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
        Assert.NotEqual(size, Camera.Main.Size);
    }

    [Fact]
    public void Slight_pinch_on_the_field_casts_no_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Input.Pinch(GetScreenPosition(FindFreePlace()), 60, 61);
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    /// <summary>Two fingers that drag from the bar must not zoom.</summary>
    [Fact]
    public void Spell_and_platoon_can_be_dragged_at_the_same_time()
    {
        CreateSpells();
        StartBattle();
        var (devices, card, position) = (World.Module<InputDevices>(), Battle.Team.CardList[0], GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)));
        devices.PressFinger(1, GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Step(0.1f);
        // A platoon is shown above the finger that drags it.
        devices.MoveFinger(0, position - new Vector2(0, 60));
        devices.MoveFinger(1, position);
        Step(0.1f);
        foreach (var finger in (int[])[0, 1])
        {
            devices.LiftFinger(finger);
            Step(0.2f);
        }
        Assert.Equal((false, 1), (Battle.CanSummon(card), Battle.GetUsedSpells().Count));
    }

    /// <summary>If the general has no usable ability, no ability button replaces the button for placing the headquarters.</summary>
    [Fact]
    public void Spell_can_be_cast_where_the_headquarters_button_was()
    {
        CreateSpells();
        Player.Instance!.SelectedTeam.GetGeneral(Player.Instance).EquipmentAbilityIds.Clear();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Input.Tap(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    /// <summary>On a slow machine, the tap can begin one frame after the fingers that zoomed were lifted.</summary>
    [Fact]
    public void Tap_right_after_a_zoom_casts_the_selected_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, position);
        devices.PressFinger(1, position + new Vector2(100, 0));
        World.Step(0.2f);
        devices.LiftFinger(0);
        devices.LiftFinger(1);
        World.Step(0.2f);
        devices.PressFinger(0, position);
        World.Step(0.2f);
        devices.LiftFinger(0);
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    [Fact]
    public void Dragging_finger_casts_no_spell_when_a_second_finger_taps()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        Input.Device = PointingDevice.Finger;
        Input.Press(position);
        Input.Move(position + new Vector2(30, 0), 0.3f);
        devices.PressFinger(1, position + new Vector2(-100, 100));
        Input.Wait(0.04f);
        devices.LiftFinger(1);
        Step(0.1f);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Skill_arrow_grows_with_the_drag_and_dragging_back_cancels_the_skill(bool isInterrupted)
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        var start = GetInterfaceScreenPosition(element);
        Input.Drag(start, GetScreenPosition(FindFreePlace()));
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var arrow = element.SceneObject.FindInChildren("Flick", includeInactive: true)!;

        Input.Press(start);
        Input.Wait(0.05f);
        Assert.Equal((true, Vector3.One), (arrow.ActiveInHierarchy, arrow.Transform.LocalScale));
        MoveTo(start + new Vector2(0, 100));
        Assert.InRange(arrow.Transform.LocalScale.X, 1.2f, 1.6f);
        // The description has appeared by now.
        var description = Find<BattleElementDescriptionComponent>(static it => it.SceneObject.ActiveInHierarchy).SceneObject.GetComponent<Widget>()!;
        Assert.Equal((1, false), (description.Alpha, DeploymentTouch.IsOver(description, GetInterfaceScreenPosition(arrow.GetComponent<Widget>()!))));
        if (isInterrupted)
            BattlePause.Begin();
        Step(0.2f);
        BattlePause.End();
        MoveTo(start);
        Assert.Equal(Vector3.One, arrow.Transform.LocalScale);
        Input.Release();
        Step(0.2f);
        Assert.False(Battle.GetSkill(card)!.IsUsed);

        Input.Drag(start, start + new Vector2(0, 100));
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed);

        void MoveTo(Vector2 pixel)
        {
            Input.Move(pixel, 0.1f);
            Step(0.2f);
        }
    }

    [Theory]
    [InlineData(false, PointingDevice.Mouse)]
    [InlineData(true, PointingDevice.Mouse)]
    [InlineData(true, PointingDevice.Finger)]
    public void Cancelled_drag_from_the_bar_uses_no_spell_platoon_or_skill(bool pressesEscape, PointingDevice device)
    {
        CreateSpells();
        StartBattle();
        var card = Battle.Team.CardList[0];
        var (cardPixel, position) = (GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace()));
        CancelDrag(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)), position);
        CancelDrag(cardPixel, position);
        Assert.Equal((0, false), (Battle.GetUsedSpells().Count, Battle.GetSkill(card)!.AnyAlive()));

        Input.Drag(cardPixel, position);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        CancelDrag(cardPixel, cardPixel + new Vector2(0, 100));
        Assert.False(Battle.GetSkill(card)!.IsUsed);
        Assert.Null(GUIViewNGUI.GetFirstView<StopBattleButtonUIView>());

        void CancelDrag(Vector2 from, Vector2 to)
        {
            Input.Device = device;
            CancelGesture(from, to, pressesEscape);
            Input.Device = PointingDevice.Mouse;
        }
    }

    /// <summary>
    /// On a slow machine, Escape and the release of the button can arrive in the same frame. Right after a zoom with the wheel, Escape can arrive
    /// before the press has been handled.
    /// </summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0.1f)]
    public void Escape_during_a_press_neither_leaves_the_battle_nor_places_the_headquarters(bool hasZoomed, float seconds)
    {
        PrepareStage(101);
        Step(3);
        var position = GetScreenPosition(FindFreePlace());
        if (hasZoomed)
            Input.Scroll(position, 1);
        Input.Press(position);
        Input.Wait(0.03f);
        World.Module<InputDevices>().PressKey(Key.Escape);
        Input.Wait(seconds);
        Input.Release();
        Step(2);
        Assert.Equal((true, false), (session.IsPrebattleMode, Field.IsHQPurchased(true)));
    }

    /// <summary>A dialog disables the colliders behind it. When it closes, it restores their earlier state, which may be out of date.</summary>
    [Fact]
    public void Platoon_placed_while_a_dialog_opens_can_use_its_skill()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var start = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        Input.Press(start);
        Input.Move(GetScreenPosition(FindFreePlace()), 0.2f);
        new StopBattleButtonUIAction(GUIViewNGUI.GetFirstView<BattleScreenUIView>()!).Perform(null);
        Input.Release();
        Step(0.5f);
        Click<StopBattleButtonUIView>("CancelButton");
        Step(0.5f);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        Input.Drag(start, start + new Vector2(0, 100));
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed);
    }

    /// <summary>The animation can start because another finger uses a skill.</summary>
    [Fact]
    public void Card_released_during_an_animation_is_not_placed_by_the_next_click()
    {
        StartBattle();
        var (card, position) = (Find<BattleCardComponent>(static _ => true), GetScreenPosition(FindFreePlace()));
        Input.Press(GetInterfaceScreenPosition(card));
        Input.Move(position, 0.2f);
        BattlePause.Begin();
        Input.Release();
        Step(0.2f);
        BattlePause.End();
        Step(0.2f);
        Input.Tap(position);
        Step(0.2f);
        Assert.Equal((true, true), (Battle.CanSummon(card.Card), TouchSystem.SwipeEnabled));
    }

    [Fact]
    public void Platoon_released_during_a_server_request_is_not_moved_by_the_next_tap()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var card = Battle.Team.CardList[0];
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        var platoonPosition = UnitDragDropCardComponent.DroppedPoses[card.Id];
        Step(0.5f);
        Input.Press(GetScreenPosition(platoonPosition));
        Input.Move(GetScreenPosition(platoonPosition) + new Vector2(60, 0), 0.2f);
        Loader.AwaitedAnswerCount++;
        Input.Release();
        Step(0.1f);
        Loader.AwaitedAnswerCount--;
        Step(0.5f);
        Input.Tap(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-14, 8)));
        Assert.Equal((platoonPosition, 2), (UnitDragDropCardComponent.DroppedPoses[card.Id], UnitDragDropCardComponent.DroppedPoses.Count));
    }

    [Fact]
    public void Tap_that_slips_off_the_headquarters_button_does_not_place_the_headquarters()
    {
        PrepareStage(101);
        Step(3);
        var corners = Find<HQDragDropCardComponent>(static _ => true).SceneObject.GetComponentInChildren<Widget>()!.WorldCorners;
        var edge = ToPixel(GameEnvironment.GetNGUICamera()!, (corners[0] + corners[1]) / 2);
        MoveFreePlaceTo(edge);
        Input.Press(edge + new Vector2(3, 0));
        Input.Move(edge - new Vector2(3, 0), 0.05f);
        Input.Release();
        Step(0.2f);
        Assert.Null(Field.HQ);
    }

    /// <summary>The game ignores touches on the field while the player must wait for an answer from the server.</summary>
    [Fact]
    public void Headquarters_released_during_a_server_request_are_not_placed()
    {
        PrepareStage(101);
        Step(3);
        Input.Press(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        Input.Move(GetScreenPosition(FindFreePlace()), 0.2f);
        Loader.AwaitedAnswerCount++;
        Input.Release();
        Input.Wait(0.05f);
        Loader.AwaitedAnswerCount--;
        Step(0.2f);
        Assert.Equal((false, true), (Field.IsHQPurchased(true), TouchSystem.SwipeEnabled));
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
        Input.Press(pixel);
        Input.Move(pixel + new Vector2(60, 0), 0.2f);
        Battle.GetSkill(card)!.Execute();
        WaitUntil(() => BattlePause.IsActive);
        Input.Move(pixel + new Vector2(160, 0), 0.4f);
        Assert.True(BattlePause.IsActive);
        Assert.Equal(0, Vector2.Distance(pixel + new Vector2(160, 0), GetScreenPosition(place)), 3f);
        Input.Release();
        var size = camera.Size;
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
        BattlePause.Begin();
        Input.Pinch(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)), 40, 120);
        Assert.Equal(size, Camera.Main.Size);
    }

    [Fact]
    public void Field_can_be_dragged_after_a_text_closed_during_an_animation()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var navigation = new NavigationUIAction(default(NavigationTextInfo), null);
        navigation.Perform();
        Step(0.1f);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(static () => BattlePause.IsActive);
        navigation.Close();
        Step(0.5f);
        Assert.False(TouchSystem.SwipeEnabled);
        WaitUntil(static () => !BattlePause.IsActive);
        Assert.True(TouchSystem.SwipeEnabled);
    }

    [Fact]
    public void Warning_about_a_placement_closes_when_the_assault_starts()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        new NotificationLabelUIAction("warning", UIUtils.WARNING_COLOR).Perform();
        new NotificationLabelUIAction("news", Color.White).Perform();
        Step(0.1f);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        Step(0.1f);
        Assert.Equal("news", GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Text);
    }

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

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cancelled_press_on_the_field_places_no_headquarters_and_casts_no_spell(bool pressesEscape)
    {
        CreateSpells();
        PrepareStage(101);
        Step(3);
        var position = GetScreenPosition(FindFreePlace());
        CancelGesture(position, position, pressesEscape);
        Assert.False(Field.IsHQPurchased(true));

        Input.Tap(position);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        position = GetScreenPosition(FindFreePlace());
        CancelGesture(position, position, pressesEscape);
        Assert.Empty(Battle.GetUsedSpells());
        // The spell is still selected.
        Input.Tap(position);
        WaitUntil(() => Battle.GetUsedSpells().Count > 0);
    }

    [Fact]
    public void Cancelled_drag_leaves_headquarters_and_platoons_at_their_positions()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var position = GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8));
        foreach (var card in Battle.Team.CardList)
            Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), position);
        var (headquarters, platoons) = (Field.HQ!.Position, UnitDragDropCardComponent.DroppedPoses.ToDictionary());
        // Starts beside the centre, because players rarely press exactly the centre of the headquarters or a platoon.
        var offset = new VectorFixedPoint2(-2, 2);
        foreach (var platoonPosition in platoons.Values.Append(headquarters))
        {
            Input.Press(GetScreenPosition(platoonPosition + offset));
            Input.Move(GetScreenPosition(platoonPosition + offset) + new Vector2(90, 0), 0.2f);
            World.Module<InputDevices>().CancelButton(0);
            Step(0.2f);
        }
        Assert.Equal(headquarters, Field.HQ.Position);
        Assert.Equal(platoons, UnitDragDropCardComponent.DroppedPoses);
    }

    /// <summary>A platoon dragged onto its card no longer counts as placed. When it returns to its old position, it must count again.</summary>
    [Fact]
    public void Platoon_dropped_at_an_invalid_position_returns_even_after_crossing_its_card()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var card = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[0]));
        Input.Drag(card, GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        var platoons = UnitDragDropCardComponent.DroppedPoses.ToDictionary();
        Input.Press(GetScreenPosition(platoons.Values.Single()));
        Input.Move(card, 0.2f);
        Input.Move(GetScreenPosition(new VectorFixedPoint2(-20, 40)), 0.2f);
        Input.Release();
        Step(0.2f);
        Assert.Equal(platoons, UnitDragDropCardComponent.DroppedPoses);
    }

    [Fact]
    public void Dragging_moves_the_platoon_under_the_pointer_and_not_its_neighbour()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var position = GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8));
        var (first, second) = (Battle.Team.CardList[0], Battle.Team.CardList[1]);
        foreach (var card in new[] { first, second })
            Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), position);
        var platoons = UnitDragDropCardComponent.DroppedPoses.ToDictionary();
        var (platoonPosition, neighbour) = (platoons[second.Id], platoons[first.Id]);
        Input.Drag(GetScreenPosition(platoonPosition + ((neighbour - platoonPosition) >> 2)), GetScreenPosition(FindFreePlace()));
        Assert.Equal(neighbour, UnitDragDropCardComponent.DroppedPoses[first.Id]);
        Assert.NotEqual(platoonPosition, UnitDragDropCardComponent.DroppedPoses[second.Id]);
    }

    [Fact]
    public void Tapping_an_explanation_or_the_morale_gauge_places_nothing_behind_it()
    {
        PrepareStage(101);
        Step(3);
        var screen = GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().RootObject!;
        BeginLessons(screen);
        Step(0.1f);
        TapPlates();
        Assert.False(Field.IsHQPurchased(true));

        Input.Tap(GetScreenPosition(FindFreePlace()));
        Assert.True(Field.IsHQPurchased(true));
        TapPlates();
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);

        void TapPlates()
        {
            var plates = screen.GetComponentsInChildren<SpriteWidget>().Where(static it => it.SpriteName is "plate" or "title").ToList();
            Assert.Contains(plates, static it => it.Name == "LessonPlate");
            plates.ForEach(it => Input.Tap(ToPixel(GameEnvironment.GetNGUICamera()!, it.WorldCenter)));
            var morale = new[] { "SkillPowerValue", "Gauge01", "Gauge02" }.Select(name => screen.FindInChildren(name)!.GetComponent<Widget>()!).ToList();
            foreach (var (part, next) in morale.Zip(morale.Skip(1)))
                Input.Tap(ToPixel(GameEnvironment.GetNGUICamera()!, (part.WorldCorners[2] + part.WorldCorners[3] + next.WorldCorners[0] + next.WorldCorners[1]) / 4));
        }
    }

    [Fact]
    public void Tap_on_the_edge_of_a_raised_card_selects_it_and_a_tap_between_cards_places_no_platoon()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var (first, second) = (FindCardPicture(0), FindCardPicture(1));
        Input.Tap(ToPixel(GameEnvironment.GetNGUICamera()!, (first.WorldCenter + second.WorldCenter) / 2));
        TapAtEdge(second, 0.95f);
        Assert.Equal((0, Battle.Team.CardList[1]), (UnitDragDropCardComponent.DroppedPoses.Count, BattleElementComponent.SelectedElement));

        // The finger slips off the card before it is lifted.
        Input.Press(GetPositionAtEdge(first, 0.95f));
        Input.Move(GetPositionAtEdge(first, 1.1f), 0.05f);
        Input.Release();
        Step(0.2f);
        Assert.Equal((0, Battle.Team.CardList[0]), (UnitDragDropCardComponent.DroppedPoses.Count, BattleElementComponent.SelectedElement));
        TapAtEdge(second, 0.95f);

        // After the platoon was placed, its card is lower, and a tap above it reaches the field.
        Input.Tap(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        Step(0.5f);
        TapAtEdge(second, 1.1f);
        Assert.Equal(2, UnitDragDropCardComponent.DroppedPoses.Count);

        Widget FindCardPicture(int position)
            => Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[position]).body!.FindInChildren("Slot")!.GetComponent<Widget>()!;

        void TapAtEdge(Widget picture, float height) => Input.Tap(GetPositionAtEdge(picture, height));

        Vector2 GetPositionAtEdge(Widget picture, float height)
            => ToPixel(GameEnvironment.GetNGUICamera()!, Vector3.Lerp(picture.WorldCenter, (picture.WorldCorners[1] + picture.WorldCorners[2]) / 2, height));
    }

    [Fact]
    public void Dragging_the_field_slowly_places_no_headquarters_platoon_or_spell()
    {
        CreateSpells();
        PrepareStage(101);
        Step(3);
        DragSlowly();
        Assert.False(Field.IsHQPurchased(true));

        Input.Tap(GetScreenPosition(FindFreePlace()));
        DragSlowly();
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);

        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        DragSlowly();
        Assert.Empty(Battle.GetUsedSpells());

        void DragSlowly()
        {
            var position = GetScreenPosition(FindFreePlace());
            Input.Drag(position, position + new Vector2(60, 0), 0.6f);
            Step(0.5f);
        }
    }

    [Fact]
    public void Clicking_the_headquarters_does_not_move_them()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var headquarters = Field.HQ!.Position;
        Input.Tap(GetScreenPosition(headquarters + new VectorFixedPoint2(-2, 2)));
        Step(0.2f);
        Assert.Equal(headquarters, Field.HQ.Position);
    }

    /// <summary>On a slow machine, both fingers can touch the screen in the same frame, and a finger can move far between two frames.</summary>
    [Theory]
    [InlineData(0, 0, 10)]
    [InlineData(1, 0, 10)]
    [InlineData(1, 0, 50)]
    [InlineData(1, 60, 10)]
    [InlineData(3, 60, 10)]
    public void Pinch_before_the_assault_zooms_unless_the_first_finger_already_drags_something(int framesBetween, int draggedDistance, int nextDistance)
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-14, 2)));
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)), GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        Step(0.5f);
        var devices = World.Module<InputDevices>();
        foreach (var getPosition in (Func<VectorFixedPoint2>[])[() => UnitDragDropCardComponent.DroppedPoses.Values.Single(), () => Field.HQ!.Position])
        {
            var (previousPosition, size, pixel) = (getPosition(), Camera.Main!.Size, GetScreenPosition(getPosition()));
            devices.PressFinger(0, pixel);
            for (var frame = 1; frame <= framesBetween; frame++)
            {
                World.Step(0.07f);
                devices.MoveFinger(0, pixel - new Vector2(draggedDistance * frame / framesBetween, 0));
            }
            devices.PressFinger(1, pixel + new Vector2(150, 0));
            for (var frame = 1; frame <= 4; frame++)
            {
                World.Step(0.07f);
                devices.MoveFinger(0, pixel - new Vector2(draggedDistance + nextDistance + 10 * (frame - 1), 0));
            }
            devices.LiftFinger(0);
            devices.LiftFinger(1);
            Step(0.5f);
            Assert.Equal((draggedDistance == 0, draggedDistance > 0), (Camera.Main.Size < size, getPosition() != previousPosition));
        }
    }

    [Fact]
    public void Platoon_dropped_on_any_card_returns_to_the_bar()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (first, second) = (Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[0]), Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[1]));
        Input.Drag(GetInterfaceScreenPosition(first), GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        Input.Drag(GetScreenPosition(UnitDragDropCardComponent.DroppedPoses.Values.Single()), GetInterfaceScreenPosition(second));
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);

        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Input.Press(GetInterfaceScreenPosition(first));
        Input.Move(GetScreenPosition(FindFreePlace()), 0.2f);
        Input.Move(GetInterfaceScreenPosition(second), 0.2f);
        Input.Release();
        Step(0.5f);
        Assert.True(Battle.CanSummon(first.Card));
    }

    [Fact]
    public void Platoon_cannot_be_placed_behind_the_clock_or_off_screen()
    {
        StartBattle();
        var card = Find<BattleCardComponent>(static _ => true);
        var clock = ToPixel(GameEnvironment.GetNGUICamera()!, Scene.Find("Header_OnBattle")!.Transform.Position);
        MoveFreePlaceTo(clock);
        Input.Drag(GetInterfaceScreenPosition(card), clock);
        Step(0.5f);
        Assert.True(Battle.CanSummon(card.Card));

        // A platoon dragged with a finger is shown above the finger. Here that position is beyond the edge of the screen.
        Input.Device = PointingDevice.Finger;
        Input.Press(GetInterfaceScreenPosition(card));
        Input.Move(clock, 0.2f);
        Step(0.1f);
        MoveFreePlaceTo(GetScreenPosition(DeploymentTouch.GetOffsetPosition(0)));
        Step(0.1f);
        Input.Release();
        Step(0.5f);
        Assert.True(Battle.CanSummon(card.Card));

        Input.Device = PointingDevice.Mouse;
        Input.Drag(GetInterfaceScreenPosition(card), clock + new Vector2(0, -120));
        Step(0.5f);
        Assert.False(Battle.CanSummon(card.Card));
    }

    /// <summary>The second click can be at a slightly different position.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void A_double_click_casts_one_spell(float offset)
    {
        CreateSpells(amount: 2);
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var position = GetScreenPosition(FindFreePlace());
        Input.Tap(position);
        Input.Wait(0.1f);
        Input.Tap(position + new Vector2(offset, 0));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
        Input.Tap(position);
        Step(0.5f);
        Assert.Equal(2, Battle.GetUsedSpells().Count);
    }

    [Fact]
    public void Click_places_the_platoon_where_the_mouse_button_was_pressed()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var position = FindFreePlace() + new VectorFixedPoint2(-8, 8);
        Input.Press(GetScreenPosition(position));
        Input.Wait(0.05f);
        Input.Move(GetScreenPosition(position) + new Vector2(25, 0), 0);
        Input.Release();
        Step(0.2f);
        Assert.InRange((Assert.Single(UnitDragDropCardComponent.DroppedPoses).Value - position).SqrMagnitude.ToInt(), 0, 1);
    }

    /// <summary>The platoon must be moved back out of the base, not through it to the other side.</summary>
    [Fact]
    public void Platoon_tapped_onto_the_edge_of_the_base_is_placed_just_outside_it()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var row = Field.Map.GetXY(Field.Castle!.MapPosition).t2;
        var edge = Enumerable.Range(0, Field.EXPECTED_WIDTH).First(x => !Field.IsPlaceable(x, row));
        var position = new VectorFixedPoint2(edge + 1, row);
        Input.Tap(GetScreenPosition(position));
        var platoon = Assert.Single(UnitDragDropCardComponent.DroppedPoses).Value;
        Assert.True(platoon.x.ToInt() <= edge && (platoon - position).SqrMagnitude < 9, $"The tap was at {position}, but the platoon was placed at {platoon}");
    }

    [Fact]
    public void Platoon_dragged_into_the_base_is_placed_only_where_it_is_not_red()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (card, isRed, redCount) = (Battle.Team.CardList[0], false, 0);
        var bar = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        session.FieldObject!.GetComponent<UnitBuilder>()!.PutDummyUnitObservers += dummy => dummy.OnChangePlaceable += isPlaceable => isRed = !isPlaceable;
        var (castleX, castleY) = Field.Map.GetXY(Field.Castle!.MapPosition);
        for (var offset = -20; offset <= 20; offset += 2)
        {
            isRed = false;
            Input.Press(bar);
            Input.Move(GetScreenPosition(new VectorFixedPoint2(castleX + offset, castleY + 5)), 0.1f);
            Input.Wait(0.1f);
            var wasRed = isRed;
            Input.Release();
            Step(0.1f);
            Assert.True(wasRed != UnitDragDropCardComponent.DroppedPoses.ContainsKey(card.Id), $"Red: {wasRed}, {offset} cells from the castle");
            if (wasRed)
                redCount++;
            else
                Input.Drag(GetScreenPosition(UnitDragDropCardComponent.DroppedPoses[card.Id]), bar);
        }
        Assert.InRange(redCount, 1, 20);
    }

    [Fact]
    public void Platoon_is_placed_by_clicking_beside_the_headquarters_but_not_on_them()
    {
        PrepareStage(101);
        Step(3);
        var position = GetScreenPosition(FindFreePlace());
        Input.Tap(position);
        var beside = GetScreenPosition(Field.HQ!.Position + new VectorFixedPoint2(-2, 2));
        // A double click that places the headquarters must not place a platoon as well, even if the pointer has moved a little.
        Input.Tap(beside);
        Step(0.5f);
        Input.Tap(position);
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);
        Input.Tap(beside);
        Assert.Single(UnitDragDropCardComponent.DroppedPoses);
    }

    [Fact]
    public void Headquarters_can_be_dragged_immediately_after_they_are_placed()
    {
        PrepareStage(101);
        Step(3);
        var position = GetScreenPosition(FindFreePlace());
        Input.Tap(position);
        var headquarters = Field.HQ!.Position;
        Input.Drag(position, GetScreenPosition(headquarters + new VectorFixedPoint2(-8, 8)));
        Assert.NotEqual(headquarters, Field.HQ.Position);
    }

    [Fact]
    public void Card_clicked_just_before_the_camp_is_placed_can_be_dragged_immediately()
    {
        PrepareStage(101);
        Step(3);
        var card = GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true));
        Input.Tap(card);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Input.Drag(card, GetScreenPosition(Field.HQ!.Position + new VectorFixedPoint2(-8, 8)));
        Assert.Single(UnitDragDropCardComponent.DroppedPoses);
    }

    [Fact]
    public void Dragging_the_headquarters_does_not_move_the_platoon_beside_them()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var headquarters = Field.HQ!.Position;
        Input.Tap(GetScreenPosition(headquarters + new VectorFixedPoint2(-2, 2)));
        var platoon = Assert.Single(UnitDragDropCardComponent.DroppedPoses);
        Step(0.5f);
        Input.Drag(GetScreenPosition(headquarters), GetScreenPosition(headquarters + new VectorFixedPoint2(-8, 8)));
        Assert.NotEqual(headquarters, Field.HQ.Position);
        Assert.Equal(platoon, Assert.Single(UnitDragDropCardComponent.DroppedPoses));
    }

    [Fact]
    public void Headquarters_dragged_from_beside_them_stay_at_the_displayed_position()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (headquarters, originalCell) = (session.FieldObject!.GetComponentsInChildren<HQMapElementComponent>(includeInactive: true)[0], Field.HQ!.MapPosition);
        var beside = GetScreenPosition(Field.HQ.Position + new VectorFixedPoint2(-2, 2));
        Input.Press(beside);
        Input.Move(beside + new Vector2(-30, 0), 0.1f);
        Input.Wait(0.1f);
        var shown = headquarters.TemporaryPos;
        Input.Release();
        Step(0.2f);
        Assert.NotEqual(originalCell, shown);
        Assert.Equal(shown, Field.HQ.MapPosition);
    }

    [Fact]
    public void Arrows_around_dragged_headquarters_are_red_only_where_the_headquarters_cannot_be_placed()
    {
        PrepareStage(101);
        Step(3);
        Input.Press(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        foreach (var (position, picture) in new[] { (Field.Castle!.Position, "arrow_up_taken"), (FindFreePlace(), "arrow_up_free"), (Field.Castle.Position, "arrow_up_taken") })
        {
            Input.Move(GetScreenPosition(position), 0.2f);
            Input.Wait(0.1f);
            var arrows = session.FieldObject!.GetComponentsInChildren<ArrowsSpriteComponent>().Single();
            Assert.Equal(picture, arrows.SceneObject.FindInChildren("Up")!.GetComponent<SpriteRenderer>()!.Sprite!.Name);
        }
    }

    [Fact]
    public void Dragging_the_headquarters_opens_no_buttons()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        Input.Press(GetScreenPosition(Field.HQ!.Position));
        Input.Move(GetScreenPosition(Field.HQ.Position + new VectorFixedPoint2(-8, 8)), 0.2f);
        Input.Wait(0.1f);
        var headquarters = session.FieldObject!.GetComponentsInChildren<HQMapElementComponent>().Single();
        Assert.True(headquarters.TemporaryPos >= 0);
        Assert.Null(headquarters.GroupButtonView);
    }

    [Fact]
    public void Card_lights_up_as_soon_as_morale_suffices_for_its_skill()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var lights = new List<bool>();
        element.SceneObject.GetComponentInChildren<SkillGaugeComponent>(includeInactive: true)!.IsEnoughPowerChangedObservers += lights.Add;
        Battle.AddSkillPower(card.Type.SkillType()!.Cost - Battle.SkillPower - 1, AbilityEnemyCategory.None);
        Assert.Empty(lights);
        Battle.AddSkillPower(1, AbilityEnemyCategory.None);
        Assert.Equal([true], lights);
    }

    [Fact]
    public void Card_flashes_when_its_passive_skill_is_used()
    {
        var type = Player.Instance!.SelectedTeam.CardList[0].Type.SkillType()!;
        var originalKind = type.SkillKind;
        type.SkillKind = SkillKind.NormalPlan;
        try
        {
            StartBattle();
            var card = SendPlatoon(0).Card;
            var flash = Find<BattleCardComponent>(it => it.Card == card).SceneObject.FindInChildren("PassiveFlash")!.GetComponent<SpriteWidget>()!;
            Step(0.1f);
            Assert.Equal(0, flash.Color.A);
            Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
            Step(0.1f);
            Assert.True(flash.Color.A > 0.5f);
            Step(0.6f);
            Assert.Equal(0, flash.Color.A);
        }
        finally
        {
            type.SkillKind = originalKind;
        }
    }

    [Fact]
    public void Card_is_marked_as_fallen_only_when_its_revived_units_have_fallen_too()
    {
        StartBattle();
        var card = SendPlatoon(0).Card;
        var (gauge, mask) = FindHpDisplay(card);
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        Destroy(platoon.Skip(1));
        // Replaces each fallen unit with a new one that has half of its hit points.
        SampleSkill.Create(1, SkillLogicType.Revival, "1", card.Type.Id.ToString(), "50", "1").CreateSkillLogic(card, Battle).Execute();
        WaitUntil(() => Battle.BattleContinueStatus.SummonScheduleCount == 0);

        Destroy(platoon.Take(1));
        Assert.Equal((true, false), (gauge.Value > 0, mask.ActiveSelf));
        Destroy(Field.Units[BattleSide.Attacker].All.ToList());
        Assert.Equal((0, true), (gauge.Value, mask.ActiveSelf));
    }

    [Fact]
    public void Card_is_marked_as_fallen_when_its_last_units_fight_for_the_defender()
    {
        StartBattle();
        var card = SendPlatoon(0).Card;
        var (gauge, mask) = FindHpDisplay(card);
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        platoon[0].ChangeBattleSide(BattleSide.Defence);
        platoon[1].TryAcceptDamage(1, null, ignoreDefenceValue: true);
        Assert.Equal((platoon.Count - 1f) / platoon.Count, gauge.Value, 0.01f);

        Destroy(platoon.Skip(1));
        Assert.Equal((0, true), (gauge.Value, mask.ActiveSelf));
    }

    [Fact]
    public void Card_shows_a_visible_part_of_the_gauge_when_one_hit_point_is_left()
    {
        StartBattle();
        var (gauge, mask) = FindHpDisplay(SendPlatoon(0).Card);
        var platoon = Field.Units[BattleSide.Attacker].All.ToList();
        Destroy(platoon.Skip(1));
        platoon[0].TryAcceptDamage(platoon[0].Hp - 1, null, ignoreDefenceValue: true);
        Assert.Equal((true, false), (gauge.Bar!.FillAmount > 0.05f, mask.ActiveSelf));
    }

    [Fact]
    public void Skill_arrow_is_hidden_while_the_tutorial_disables_skills()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        var arrow = element.SceneObject.FindInChildren("ReadyArrow", includeInactive: true)!;
        foreach (var isAllowed in (bool[])[false, true, false])
        {
            SkillGaugeComponent.IsDisabledForTutorial = !isAllowed;
            Step(0.1f);
            Assert.Equal(isAllowed, arrow.ActiveInHierarchy);
        }
    }

    [Fact]
    public void Tutorial_pointer_is_hidden_while_the_player_holds_a_card_for_its_skill()
    {
        StartBattle();
        var (card, position) = SendPlatoon(0);
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, Find<BattleCardComponent>(it => it.Card == card).SceneObject);
        var pointer = Scene.Find("Tutorial_UNIT_FLICK(Clone)")!;
        Input.Press(position);
        Step(0.1f);
        Assert.False(pointer.ActiveSelf);
        Input.Release();
        Step(0.1f);
        Assert.True(pointer.ActiveSelf);
    }

    [Fact]
    public void Card_stops_glowing_when_its_platoon_dies_during_the_skill_effect()
    {
        StartBattle();
        var index = Battle.Team.CardList.FindIndex(card => Battle.GetSkill(card)!.Logic is { EffectFrame: > 500, IsPermanentEffect: false });
        var (card, position) = SendPlatoon(index);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        Input.Flick(position, position + new Vector2(0, 100));
        var element = Find<BattleCardComponent>(it => it.Card == card);
        var glow = element.SceneObject.FindInChildren("Light", includeInactive: true)!.GetComponent<AlphaTweenSyncComponent>()!;
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed && !BattlePause.IsActive);
        Step(0.5f);
        Assert.True(glow.IsEnabledInScene);
        WaitUntil(() =>
        {
            foreach (var unit in Field.Units[BattleSide.Attacker].All.Where(unit => unit.Card == card).ToArray())
                unit.TryAcceptDamage(1000000, null);
            return element.SceneObject.FindInChildren("Fallen", includeInactive: true)!.ActiveSelf;
        });
        Step(0.5f);
        Assert.False(glow.IsEnabledInScene);
    }

    [Fact]
    public void Card_does_not_light_up_after_a_skill_without_duration()
    {
        // This card heals its platoon immediately.
        new ItemSet.CardData(HeavySoldierCardId, 0, 0, null).Give(Player.Instance!, 1, ResourceChangeReason.CHEAT);
        Player.Instance!.SelectedTeam.CardList.Add(Player.Instance.Cards[^1]);
        StartBattle();
        var (card, position) = SendPlatoon(Battle.Team.CardList.Count - 1);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        Input.Flick(position, position + new Vector2(0, 100));
        var light = Find<BattleCardComponent>(it => it.Card == card).SceneObject.FindInChildren("Bright", includeInactive: true)!.GetComponent<ProgressBar>()!;
        float? lightAfterCutin = null;
        Battle.EndCutinObservers += () => lightAfterCutin = light.Value;
        WaitUntil(() => lightAfterCutin != null);
        Assert.Equal(0, lightAfterCutin);
    }

    [Fact]
    public void Battle_effects_are_drawn_behind_an_open_dialog()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var view = GUIView.CreatedViews.OfType<BattleScreenUIView>().Single();
        BeginLessons(view.RootObject!);
        Click("StartAssaultButton");
        view.SkipPreBattleTimer(view.RemainingSeconds - BattleScreenUIView.COUNTDOWN_START_TIME);
        AssertBehindQuestion("Tutorial_Arrow_mini", "battle_count_down");

        view.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        var card = Battle.Team.CardList[0];
        session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Battle.SkillPower = Battle.MaxSkillPower;
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        Click(BattleScreenUIAction.STOP_BUTTON);
        session.SendAddReplayStep(new SkillEvent(card.Id, Battle.Scheduler.GameTime));
        Field.Castle!.TryAcceptDamage(1000000, null);
        AssertBehindQuestion("skill_cutin_normal", "skill_cutin_skillname", "battle_star_get_castle");

        void Click(string button) => view.RootObject!.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.Click();

        void AssertBehindQuestion(params string[] names)
        {
            Step(0.5f);
            var question = GUIView.CreatedViews.OfType<GUISinglePopupView>().Single().RootObject!.GetComponentsInChildren<Panel>();
            var others = GameEnvironment.GetUITarget()!.GetComponentsInChildren<Panel>().Except(question).ToList();
            Assert.All(names, name => Assert.Contains(others, it => it.Name.StartsWith(name, StringComparison.Ordinal)));
            Assert.All(others, it => Assert.True(it.GetKey(0).CompareTo(question.Min(static part => part.GetKey(0))) < 0, $"{it.Name} isn't behind the dialog"));
        }
    }

    [Fact]
    public void Skill_target_marks_disappear_with_their_card_while_the_field_is_hidden()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var marks = new SceneObject("held").AddComponent<SkillTargetMarksComponent>();
        marks.Skill = Battle.GetSkill(card);
        Step(0.1f);
        var field = GameEnvironment.GetFieldComponent()!;
        Assert.NotEmpty(FindTargetMarks());
        field.SetVisible(false);
        Scene.DestroyNow(marks);
        field.SetVisible(true);
        Assert.Empty(FindTargetMarks());
    }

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

    [Fact]
    public void Mark_of_a_first_target_is_drawn_in_front_of_a_building_but_behind_a_unit()
    {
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
        WaitUntil(() => unit.MapPosition != start);
        Assert.Equal(rotation, arrow.Rotation);
    }

    /// <summary>
    /// On a slow machine, a quick flick can begin and end between two frames. Moving the pointer back to the card cancels the skill.
    /// </summary>
    [Theory]
    [InlineData(0.2f, false, false)]
    [InlineData(0, false, false)]
    [InlineData(0.2f, true, false)]
    [InlineData(0.2f, false, true)]
    public void Skill_flicked_during_an_animation_is_used_after_it(float seconds, bool movesBack, bool isBehindDialog)
    {
        StartBattle();
        var (card, start) = SendPlatoon(0);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        if (isBehindDialog)
            new StopBattleButtonUIAction(GUIViewNGUI.GetFirstView<BattleScreenUIView>()!).Perform(null);
        BattlePause.Begin();
        Step(0.2f);
        Input.Press(start);
        Input.Move(start + new Vector2(0, 100), seconds);
        if (movesBack)
            Input.Move(start, seconds);
        Input.Release();
        Step(0.2f);
        // Another tap must not cancel the skill.
        Input.Tap(start);
        Assert.False(Battle.GetSkill(card)!.IsUsed);
        BattlePause.End();
        Step(0.5f);
        Assert.Equal(!movesBack && !isBehindDialog, Battle.GetSkill(card)!.IsUsed);
    }

    /// <summary>Players can't know exactly when an animation ends.</summary>
    [Theory]
    [InlineData(20, 100)]
    [InlineData(100, 0)]
    public void Flick_that_outlasts_an_animation_is_judged_by_its_end_position(int distanceDuringAnimation, int finalDistance)
    {
        StartBattle();
        var (card, start) = SendPlatoon(0);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        BattlePause.Begin();
        Step(0.2f);
        Input.Press(start);
        Input.Move(start + new Vector2(0, distanceDuringAnimation), 0.1f);
        BattlePause.End();
        Step(0.1f);
        Input.Move(start + new Vector2(0, finalDistance), 0.1f);
        Input.Release();
        Step(0.5f);
        Assert.Equal(finalDistance > 0, Battle.GetSkill(card)!.IsUsed);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(1, true)]
    [InlineData(2, true)]
    public void Two_skills_flicked_together_are_used_only_if_morale_suffices(int affordableSkills, bool usesBothHands)
    {
        StartBattle();
        var platoons = new[] { SendPlatoon(0), SendPlatoon(1) };
        Battle.SkillPower = affordableSkills * BattlePlayer.SKILL_POWER_VALUE;
        if (usesBothHands)
        {
            InputSimulator[] inputs = [Input, new InputSimulator(World, static _ => { }) { Device = PointingDevice.Finger }];
            foreach (var (input, (_, position)) in inputs.Zip(platoons))
                input.Press(position);
            foreach (var (input, (_, position)) in inputs.Zip(platoons))
                input.Move(position + new Vector2(0, 100), 0.1f);
            foreach (var input in inputs)
                input.Release();
        }
        else
        {
            BattlePause.Begin();
            Step(0.2f);
            foreach (var (_, position) in platoons)
                Input.Flick(position, position + new Vector2(0, 100));
            BattlePause.End();
        }
        WaitUntil(() => !BattlePause.IsActive && Battle.SkillPower == 0);
        Step(0.5f);
        Assert.Equal(affordableSkills, Battle.EventRecorder.Events<SkillEvent>().Count());
    }

    /// <summary>The animation can start before the drag, or during it if another finger uses a skill.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dragging_a_card_to_the_field_during_an_animation_uses_no_skill(bool isPlaying)
    {
        StartBattle();
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        var card = Battle.Team.CardList[0];
        if (isPlaying)
            BattlePause.Begin();
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)));
        Input.Move(GetScreenPosition(FindFreePlace()), 0.3f);
        if (!isPlaying)
            BattlePause.Begin();
        Step(0.2f);
        BattlePause.End();
        Step(0.2f);
        Input.Release();
        Step(0.5f);
        Assert.Equal((false, Battle.MaxSkillPower), (Battle.GetSkill(card)!.IsUsed, Battle.SkillPower));
    }

    [Fact]
    public void Platoon_returned_to_the_bar_or_held_at_assault_start_stays_available()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var bar = Battle.Team.CardList.Take(2).Select(card => GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card))).ToArray();
        var (first, position, castle) = (Battle.Team.CardList[0], FindFreePlace(), GetScreenPosition(Field.Castle!.Position));
        // No platoon can be placed on the castle, so the same card stays selected.
        Input.Drag(bar[0], castle);
        Assert.Same(first, BattleElementComponent.SelectedElement);
        Input.Drag(bar[0], GetScreenPosition(position));
        var platoonPosition = UnitDragDropCardComponent.DroppedPoses[first.Id];
        // The platoon of this card is already placed, so dragging the card must have no effect. It must not even scroll the field.
        Input.Drag(bar[0], castle);
        Assert.Equal(castle, GetScreenPosition(Field.Castle!.Position));
        Input.Drag(GetScreenPosition(platoonPosition), castle);
        Assert.Equal((platoonPosition, 1), (UnitDragDropCardComponent.DroppedPoses[first.Id], Battle.TotalSummonedCount));
        // Now the next card is selected. Otherwise a tap would move the placed platoon.
        Assert.Same(Battle.Team.CardList[1], BattleElementComponent.SelectedElement);
        Input.Drag(GetScreenPosition(platoonPosition), bar[0]);
        Assert.Equal((0, 0), (UnitDragDropCardComponent.DroppedPoses.Count, Battle.TotalSummonedCount));

        Input.Press(bar[1]);
        Input.Move(GetScreenPosition(position), 0.3f);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        Step(0.2f);
        Input.Release();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Assert.Equal(0, Battle.TotalSummonedCount);
        Input.Drag(bar[1], GetScreenPosition(position));
        Step(0.5f);
        Assert.True(Battle.GetSkill(Battle.Team.CardList[1])!.AnyAlive());
    }

    /// <summary>The card is shown lower while its platoon is being dragged.</summary>
    [Fact]
    public void Platoon_dropped_on_the_upper_edge_of_its_card_is_not_placed()
    {
        StartBattle();
        var card = Find<BattleCardComponent>(static _ => true);
        var top = card.SceneObject.GetComponent<Widget>()!.Max.Y - 5;
        var edge = ToPixel(GameEnvironment.GetNGUICamera()!, card.Transform.LocalToWorldPoint(new Vector3(0, top, 0)));
        Input.Press(edge);
        Input.Move(GetScreenPosition(FindFreePlace()), 0.2f);
        Step(0.3f);
        Input.Move(edge, 0.2f);
        Input.Wait(0.1f);
        Input.Release();
        Step(0.5f);
        Assert.True(Battle.CanSummon(card.Card));
    }

    [Fact]
    public void Headquarters_and_platoon_dragged_within_one_frame_are_placed_where_released()
    {
        PrepareStage(101);
        Step(3);
        DragWithinOneFrame(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)), GetScreenPosition(FindFreePlace()));
        Assert.True(Field.IsHQPurchased(true));
        var (card, position) = (Battle.Team.CardList[0], FindFreePlace());
        DragWithinOneFrame(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(position));
        Assert.InRange((UnitDragDropCardComponent.DroppedPoses[card.Id] - position).SqrMagnitude.ToInt(), 0, 1);

        void DragWithinOneFrame(Vector2 from, Vector2 to)
        {
            var devices = World.Module<InputDevices>();
            devices.MoveMouse(from);
            devices.PressButton(0);
            devices.MoveMouse(to);
            devices.ReleaseButton(0);
            devices.MoveMouse(from);
            for (var frame = 0; frame < 3; frame++)
                World.Step(0.2f);
        }
    }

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
        Assert.InRange(Vector3.Distance((GetWorldPosition(Field.HQ!) + GetWorldPosition(Field.Castle!)) / 2, area.Transform.Position), 0, 5);
    }

    [Theory]
    [InlineData(BattleLootComponent.Mode.StolenResource, 500, 200, 0.4f)]
    [InlineData(BattleLootComponent.Mode.BattleResource, 1000, 1300, 0.65f)]
    public void Loot_gauges_show_the_defenders_loss_and_the_players_gain(BattleLootComponent.Mode mode, int before, int after, float rate)
    {
        StartBattle();
        var gauge = new SceneObject("Gauge");
        var (label, slider) = (gauge.AddComponent<Label>(), gauge.AddComponent<ProgressBar>());
        var loot = gauge.AddComponent<BattleLootComponent>();
        (loot.type, loot.gaugeMode, loot.label, loot.slider) = (ResourceType.Gold, mode, label, slider);
        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Initialize(500, 0);
        Player.Instance!.Resources.Gold!.Initialize(2000, 1000);
        Step(0.1f);
        Assert.Equal(UIUtils.ToAmount(before), label.Text);

        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Add(100, ResourceChangeReason.UNKNOWN);
        Battle.BattleStatus.GetStolenResourceByType(ResourceType.Gold).Add(200, ResourceChangeReason.UNKNOWN);
        Step(2);
        Assert.Equal(UIUtils.ToAmount(after), label.Text);
        Assert.Equal(rate, slider.Value, 0.01f);
    }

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
        StartBattle();
        var (card, devices, position) = (Battle.Team.CardList[0], World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        Battle.AddDummySummonCount(card, 8);
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        var positions = new List<VectorFixedPoint2>();
        Field.PlacedUnitObservers += unit => positions.Add(unit.Position);
        devices.MoveMouse(position);
        devices.PressButton(button);
        Step(0.5f);
        for (var distance = 0; distance <= 100; distance += 10)
        {
            devices.MoveMouse(position - new Vector2(distance, 0));
            World.Step(0.05f);
        }
        devices.ReleaseButton(button);
        Step(0.2f);
        Assert.Contains(positions, it => GetScreenPosition(it).X < position.X - 50);
    }

    [Fact]
    public void Summoning_stops_when_the_finger_is_lifted_under_a_message()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Battle.AddDummySummonCount(card, 8);
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        Input.Press(GetScreenPosition(FindFreePlace()));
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
    public void Second_finger_can_place_a_platoon_while_the_first_drags_the_field()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, position);
        for (var distance = 0; distance <= 60; distance += 15)
        {
            devices.MoveFinger(0, position + new Vector2(distance, 0));
            World.Step(0.05f);
        }
        devices.PressFinger(1, GetScreenPosition(FindFreePlace()));
        World.Step(0.05f);
        devices.LiftFinger(1);
        Step(0.2f);
        Assert.False(Battle.CanSummon(card));
    }

    [Fact]
    public void Quickly_dragged_platoon_targets_the_nearest_building_and_moves_no_other_platoon()
    {
        new ItemSet.CardData(HeavySoldierCardId, 0, 0, null).Give(Player.Instance!, 1, ResourceChangeReason.CHEAT);
        Player.Instance!.SelectedTeam.CardList.Add(Player.Instance.Cards[^1]);
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (first, heavy) = (Battle.Team.CardList[0], Battle.Team.CardList[^1]);
        var placeholders = new List<DummyUnit>();
        session.FieldComponent!.SceneObject.GetComponent<UnitBuilder>()!.PutDummyUnitObservers += placeholders.Add;

        var bar = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == heavy));
        var offset = new Vector2(0, 120);
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == first)), bar + offset);
        var placed = UnitDragDropCardComponent.DroppedPoses[first.Id];
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        for (var tries = 0; tries < 5 && Vector2.Distance(bar, GetScreenPosition(placed)) > 20; tries++)
        {
            Input.Drag(middle, middle + bar - GetScreenPosition(placed));
            Step(0.5f);
        }
        Assert.InRange(Vector2.Distance(bar, GetScreenPosition(placed)), 0, 20);

        var last = Field.GetBuildingsByBuildingType(VKBuildingType.Cannon).MaxBy(static cannon => cannon.Position.SqrMagnitude)!;
        var beside = Field.FindEmptySpace(3, 3, last.MapPosition, (_, _, x, y) => Field.Map.IsOnMap(x, y) && Field.IsPlaceable(x, y));
        Input.Flick(bar, GetScreenPosition(Field.Map.GetFixedPointPositionFromMapPosition(beside)));
        Assert.Equal(placed, UnitDragDropCardComponent.DroppedPoses[first.Id]);
        Assert.Equal(last.Position, placeholders.Find(it => it.Card == heavy)!.TargetPos);
    }

    [Fact]
    public void Destroyed_headquarters_show_their_effects_and_lead_to_the_battle_result()
    {
        StartBattle();
        var headquarters = session.FieldObject!.GetComponentsInChildren<HQMapElementComponent>().Single();
        Field.HQ!.TryAcceptDamage(1000000, null);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is HQDestroyMessageUIView));
        var remains = headquarters.SceneObject.GetComponentsInChildren<SpriteRenderer>().Where(it => it is { IsEnabledInScene: true, Sprite: not null });
        Assert.StartsWith("Rubble", Assert.Single(remains).Sprite!.Name);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is HQDestroyEffectUIView));
        Assert.Equal(headquarters.Transform.Position, GUIView.CreatedViews.OfType<HQDestroyEffectUIView>().Single().RootObject!.Transform.Position);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
    }

    [Fact]
    public void Assault_without_headquarters_shows_a_hint_until_they_are_placed()
    {
        PrepareStage(101);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        Step(2);
        var hint = Find<Label>(static label => label.SceneObject.Name == "OutlookLabel");
        Assert.StartsWith("自陣がまだありません", hint.Text);
        Assert.StartsWith("自陣がなかった", BattleAdvice.Get(Battle));

        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(2);
        Assert.NotNull(Field.HQ);
        Assert.False(hint.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void Player_is_warned_when_no_more_stars_can_be_reached()
    {
        StartBattle();
        RunUntilSecondsLeft(25);
        var hint = Find<Label>(static label => label.SceneObject.Name == "OutlookLabel");
        var texts = Battle.Team.CardList.ConvertAll(card =>
        {
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
            Step(1.5f);
            return hint.Text!;
        });
        Assert.StartsWith("このままでは星に届きません", texts[0]);
        Assert.StartsWith("もう星には届きません", texts[^1]);
    }

    [Fact]
    public void Defeat_advice_mentions_unplaced_platoons_missing_morale_and_unused_skills()
    {
        StartBattle();
        var cards = Battle.Team.CardList;
        foreach (var card in cards.SkipLast(1))
        {
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
            Step(0.5f);
            if (card == cards[^3])
                Assert.StartsWith("2人の将兵が出陣していません", BattleAdvice.Get(Battle));
        }
        Assert.StartsWith(cards[^1].Type.Name + "が出陣していません", BattleAdvice.Get(Battle));

        session.SendAddReplayStep(new SummonEvent(cards[^1].Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Step(0.5f);
        Battle.SkillPower = 0;
        Assert.StartsWith("士気が足りず", BattleAdvice.Get(Battle));
        Battle.SkillPower = Battle.MaxSkillPower;
        Assert.StartsWith("技を使っていません", BattleAdvice.Get(Battle));
    }

    [Fact]
    public void Tapping_a_card_shows_its_skill_description_for_two_seconds()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var start = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        Input.Drag(start, GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var text = Find<BattleElementDescriptionComponent>(static _ => true).SceneObject;
        var plate = text.GetComponent<Widget>()!;
        // The description isn't shown immediately when the card is pressed: during a flick, it would only flash.
        Input.Press(start);
        Input.Wait(0.1f);
        Assert.False(plate.IsVisible);
        Input.Release();
        Input.Wait(0.05f);
        Assert.True(plate.IsVisible);
        Step(1.7f);
        Assert.True(text.ActiveInHierarchy);
        Step(0.4f);
        Assert.False(text.ActiveInHierarchy);
    }

    [Fact]
    public void Large_picture_of_the_general_is_loaded_before_the_assault()
    {
        PrepareStage(101);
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
        RunUntilSecondsLeft(31);
        Assert.Equal(normalColor, clock.Color);
        RunUntilSecondsLeft(28);
        Assert.NotEqual(normalColor, clock.Color);
    }

    [Theory]
    [InlineData(true, "街の半分を落とすと")]
    [InlineData(false, "城を落とすと")]
    public void Victory_advice_explains_how_to_earn_the_next_star(bool isByCastle, string advice)
    {
        StartBattle();
        var (castle, others) = (Field.Castle!, Field.MapElements.OfType<Building>().Where(building => building != Field.Castle).ToList());
        Destroy(isByCastle ? [castle] : others, stars: 1);
        Assert.StartsWith(advice, BattleAdvice.Get(Battle));
        Destroy(isByCastle ? others : [castle], stars: 2);
        Assert.StartsWith("街をすべて落とすと", BattleAdvice.Get(Battle));

        void Destroy(List<Building> buildings, int stars)
        {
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
        grown.SetExpForce(grown.GetNeedExpByLevel(grown.CurrentMaxLevel));
        Player.Instance!.Cards.RemoveAll(card => card.Id != grown.Id && grown.IsLimitBreakMaterial(card));
        Assert.Null(BattleAdvice.Get(Battle));
        var spare = new Card(Player.Instance.Id, grown.Type, 0, 0, null, 9999);
        Player.Instance.Cards.Add(spare);
        Assert.Contains("上限突破", BattleAdvice.Get(Battle));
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
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        Step(0.2f);
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2);
        Step(0.2f);
        var result = Find<BattleResultComponent>(static _ => true).SceneObject;
        Assert.Equal((Battle.BattleResult.CurrentValue + "%", UIUtils.ToBattleTimeFrameString(Battle.BattleResult.BattleEndTime)),
            (result.GetComponentInNamedChild<Label>("Percent")!.Text, result.GetComponentInNamedChild<Label>("ClearTime")!.Text));
        Assert.Equal(-420, result.FindInChildren("Person")!.Transform.LocalPosition.X);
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
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2, count, pause);
        Step(0.5f);
        Assert.True(team.ActiveInHierarchy);
        Input.Tap(new Vector2(Screen.Width, Screen.Height) / 2);
        Step(0.5f);
        Assert.False(team.ActiveInHierarchy);
    }

    [Fact]
    public void Button_that_shows_the_town_does_not_cover_the_message_in_a_narrow_window()
    {
        World.Module<Drawing>().Device = new NullDevice(1080, 720);
        PrepareStage(101);
        Step(4);
        Camera.Main!.Transform.Position += Camera.Main.Transform.Right * 60;
        Step(0.5f);
        var screen = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.RootObject!;
        var (message, button) = (screen.GetComponentInNamedChild<Widget>("HQPlaceMessageSprite")!, screen.GetComponentInNamedChild<Widget>("WayBackButton")!);
        Assert.True(message.WorldCorners[2].X < button.WorldCorners[0].X);
    }

    [Fact]
    public void Experience_boost_on_the_battle_result_is_covered_by_neither_the_cards_nor_the_time()
    {
        StartBattle();
        Player.Instance!.BoostBattleExp(TimeSpan.FromHours(1), FixedPoint.Create(3) >> 1);
        Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        Step(3);
        var result = Find<BattleResultComponent>(static _ => true).SceneObject;
        var (boost, time) = (result.GetComponentInNamedChild<Label>("ExpUp")!, result.GetComponentInNamedChild<Label>("ClearTime")!);
        time.Text = UIUtils.ToBattleTimeString(BattleStatus.MATCH_TIME_SECONDS - 1);
        Assert.Equal("経験値1.5倍!", boost.Text);
        var (low, high) = (boost.WorldCorners[0], boost.WorldCorners[2]);
        foreach (var other in result.GetComponentsInChildren<SpriteWidget>().Where(static it => it.SceneObject.Name == "Frame").Append<Widget>(time))
        {
            var (otherLow, otherHigh) = (other.WorldCorners[0], other.WorldCorners[2]);
            Assert.True(low.X >= otherHigh.X || high.X <= otherLow.X || low.Y >= otherHigh.Y || high.Y <= otherLow.Y, other.SceneObject.Name);
        }
    }

    [Fact]
    public void Experience_gauges_finish_in_time_at_low_frame_rates()
    {
        PrepareStage(101);
        DestroyAllBuildings(DeployAllCards());
        WaitUntil(() => GUIView.CreatedViews.Any(view => view is BattleResultUIView));
        for (var frame = 0; frame < 100; frame++)
            World.Step(0.1f);
        var gauges = Find<BattleResultComponent>(static _ => true).SceneObject.GetComponentsInChildren<ExperienceGaugeUIViewComponent>();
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
        Master<ScoreEventStoryChapter>.Add(EventId, chapter);
        Field.InitializeScoreEventContext(EventId, 0);
        var gauge = Find<DamageScoreGaugeComponent>(static _ => true);
        gauge.SceneObject.SetActive(true);
        gauge.Initialize(Field);

        Battle.AddDamageScore(null, building, 1000);
        World.Step(0.05f);
        Assert.InRange(int.Parse(gauge.scoreLabel.Text!), 10, 200);
        Step(1.1f);
        Assert.Equal(("1,000", "score_1_b", 0.5f), (gauge.scoreLabel.Text, gauge.gradeIconSprite.SpriteName, gauge.foregroundSlider.Value));

        gauge.OnReachedBonusBall(building, 500);
        Step(1.1f);
        Assert.Equal("1,148", gauge.scoreLabel.Text);
        Master<ScoreEventStoryChapter>.ForceClearAll();
    }

    private static T Find<T>(Predicate<T> match) where T : Component
        => GameEnvironment.GetUITarget()!.GetComponentsInChildren<T>(includeInactive: true).Find(match)!;

    /// <summary>Returns the gauge with the hit points of a card's units, and the picture that covers a fallen card.</summary>
    private static (ProgressBar Gauge, SceneObject Mask) FindHpDisplay(Card card)
    {
        var element = Find<BattleCardComponent>(it => it.Card == card).SceneObject;
        return (element.FindInChildren("HpGauge")!.GetComponent<ProgressBar>()!, element.FindInChildren("Fallen", includeInactive: true)!);
    }

    private static void Destroy(IEnumerable<Unit> units)
        => units.ToList().ForEach(static unit => unit.TryAcceptDamage(unit.MaxHp, null, ignoreDefenceValue: true));

    private static IEnumerable<SceneObject> FindTargetMarks() => GameEnvironment.GetFieldComponent()!.Transform.Children
        .Select(static child => child.SceneObject).Where(static it => it.ActiveInHierarchy && it.Name.Contains("UNIT_TARGET_LOOP"));

    private static Vector2 GetInterfaceScreenPosition(Component element)
        => ToPixel(GameEnvironment.GetNGUICamera()!, element.Transform.Position);

    private Vector2 GetScreenPosition(VectorFixedPoint2 position)
        => ToPixel(Camera.Main!, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(position));

    private static Vector2 ToPixel(Camera camera, Vector3 position) => camera.WorldToScreen(position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    /// <summary>Enables the explanations for new players, which <see cref="SessionTest"/> disables, and shows the first one.</summary>
    private void BeginLessons(SceneObject screen)
    {
        FileUtils.DeleteFiles(GameLogicComponent.battleLessonFilenames);
        GameEnvironment.GetVokSettings().IsSkipTutorial = false;
        screen.GetComponentInChildren<BattleLessonComponent>(includeInactive: true)!.Initialize(session.FieldComponent!, screen);
    }

    /// <summary>Opens a stage, places the headquarters, starts the assault and waits until the battle is running.</summary>
    private void StartBattle(int stageId = 101)
    {
        PrepareStage(stageId);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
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
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        return (card, position);
    }

    /// <summary>Returns a free position. The search begins at the centre of the screen, because controls cover its edges.</summary>
    private VectorFixedPoint2 FindFreePlace()
    {
        var centre = TouchSystem.GetCurrentCenterPoint();
        var cell = Field.FindEmptySpace(3, 3, Field.Map.GetPosFromXY(centre.x.ToInt(), centre.y.ToInt()), (_, _, x, y) => Field.IsPlaceable(x, y));
        return Field.Map.GetFixedPointPositionFromMapPosition(cell) + VectorFixedPoint2.ONE;
    }

    /// <summary>Moves the camera so that a free position on the field is shown at this pixel.</summary>
    private void MoveFreePlaceTo(Vector2 pixel)
        => Camera.Main!.Transform.Position += Camera.Main.ScreenToWorld(new Vector3(GetScreenPosition(FindFreePlace()), 0)) - Camera.Main.ScreenToWorld(new Vector3(pixel, 0));

    private static void CreateSpells(int amount = 1)
    {
        // A laboratory of level 0 can store one spell, and each further level one more.
        var laboratory = (MagicLaboratory)Player.Instance!.Field.CreateMapElement(0, MapType.MagicLaboratory, 0, amount - 1, findEmpty: true)!;
        laboratory.RegisterSpell(Master<SpellType>.Get(101));
        for (var i = 0; i < amount; i++)
            laboratory.OnCompleteProduce(SpellLogicType.Heal);
    }

    private void RunUntilSecondsLeft(int secondsLeft)
    {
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
        Step(0.5f);
        Input.Release();
        Input.Wait(0.05f);
    }
}
