/*
 * Plays mouse and finger gestures on the battle screen and checks where headquarters and platoons
 * end up. Most tests prepare a stage, let it run for three seconds and tap a free place, which
 * places the headquarters. This comes first, because only later taps on the field place platoons.
 * Before the assault, DroppedPoses holds the position of each placed platoon by card id; during
 * the battle, CanSummon tells whether a card is still unused. Positions on the field are in cells
 * and must be converted to pixels again whenever the camera may have moved.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the placement of headquarters and platoons.</summary>
public sealed partial class BattleScreenTests
{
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
        // The button is still down here. With a wait of 0 seconds, the release follows without a
        // frame in between.
        World.Module<InputDevices>().PressKey(Key.Escape);
        Input.Wait(seconds);
        Input.Release();
        Step(2);
        // Escape may only cancel the press. If it also left the battle, the first value would be
        // false; if the release still counted, the second would be true.
        Assert.Equal((true, false), (session.IsPrebattleMode, Field.IsHQPurchased(true)));
    }

    /// <summary>The animation can start because another finger uses a skill.</summary>
    [Fact]
    public void Card_released_during_an_animation_is_not_placed_by_the_next_click()
    {
        StartBattle();
        var (card, position) = (Find<BattleCardComponent>(static _ => true), GetScreenPosition(FindFreePlace()));
        Input.Press(GetInterfaceScreenPosition(card));
        Input.Move(position, 0.2f);
        // The release happens between Begin and End, while the card is held over a free place. The
        // later tap at the same place must not complete this drag.
        BattlePause.Begin();
        Input.Release();
        Step(0.2f);
        BattlePause.End();
        Step(0.2f);
        Input.Tap(position);
        Step(0.2f);
        // The card is still unused, and the field can be scrolled again, so nothing of the
        // interrupted drag is left.
        Assert.Equal((true, true), (Battle.CanSummon(card.Card), TouchSystem.SwipeEnabled));
    }

    [Fact]
    public void Platoon_released_during_a_server_request_is_not_moved_by_the_next_tap()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var card = Battle.Team.CardList[0];
        // The offset keeps the platoon away from the headquarters, which already stand on the free
        // place.
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        var platoonPosition = UnitDragDropCardComponent.DroppedPoses[card.Id];
        Step(0.5f);
        Input.Press(GetScreenPosition(platoonPosition));
        Input.Move(GetScreenPosition(platoonPosition) + new Vector2(60, 0), 0.2f);
        // Simulates a request that is waiting for its answer. It begins during the drag and ends
        // after the release, so the game must end the drag without the usual release.
        Loader.AwaitedAnswerCount++;
        Input.Release();
        Step(0.1f);
        Loader.AwaitedAnswerCount--;
        Step(0.5f);
        Input.Tap(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-14, 8)));
        // The first platoon is where it was, and the tap has placed the platoon of the next card.
        // With a drag still active, the tap would have moved the first one, and the count would be
        // 1.
        Assert.Equal((platoonPosition, 2), (UnitDragDropCardComponent.DroppedPoses[card.Id], UnitDragDropCardComponent.DroppedPoses.Count));
    }

    [Fact]
    public void Tap_that_slips_off_the_headquarters_button_does_not_place_the_headquarters()
    {
        PrepareStage(101);
        Step(3);
        // The corners begin at the lower left and continue clockwise, so the first two give the
        // middle of the button's left edge.
        var corners = Find<HQDragDropCardComponent>(static _ => true).SceneObject.GetComponentInChildren<Widget>()!.WorldCorners;
        var edge = ToPixel(GameEnvironment.GetNGUICamera()!, (corners[0] + corners[1]) / 2);
        // Brings a free place under the edge. Otherwise the headquarters could be missing just
        // because the field can't be built on there.
        MoveFreePlaceTo(edge);
        // The press is 3 pixels inside the button and the release 3 pixels outside it, a slip of 6
        // pixels.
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
        // The drag has already begun when the request starts, so the release falls into the time
        // in which touches are ignored.
        Loader.AwaitedAnswerCount++;
        Input.Release();
        Input.Wait(0.05f);
        Loader.AwaitedAnswerCount--;
        Step(0.2f);
        // Scrolling must be possible again. It would stay off if the ignored release left the drag
        // unfinished.
        Assert.Equal((false, true), (Field.IsHQPurchased(true), TouchSystem.SwipeEnabled));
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
        // Single also fails if both labels are still there, or if the assault has closed the news
        // as well.
        Assert.Equal("news", GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cancelled_press_on_the_field_places_no_headquarters_and_casts_no_spell(bool pressesEscape)
    {
        // The spells must exist before the stage is prepared, because the second half of the test
        // selects one on the battle screen.
        CreateSpells();
        PrepareStage(101);
        Step(3);
        var position = GetScreenPosition(FindFreePlace());
        // Start and end are the same, so this is a press without movement that is cancelled
        // instead of released.
        CancelGesture(position, position, pressesEscape);
        Assert.False(Field.IsHQPurchased(true));

        // The same place accepts the headquarters now. So the cancelled press failed because of
        // the cancellation, not because of its position.
        Input.Tap(position);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        // The position is determined again, because the start of the assault may have moved the
        // camera, and the headquarters now occupy a place.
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
        // ToDictionary makes a copy. DroppedPoses itself changes with the platoons, and comparing
        // it with itself would prove nothing.
        var (headquarters, platoons) = (Field.HQ!.Position, UnitDragDropCardComponent.DroppedPoses.ToDictionary());
        // Starts beside the centre, because players rarely press exactly the centre of the headquarters or a platoon.
        var offset = new VectorFixedPoint2(-2, 2);
        // The platoons come first and the headquarters last. Each gets the same drag of 90 pixels,
        // which is cancelled while the button is down.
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
        // A copy of the valid position, to which the platoon must return.
        var platoons = UnitDragDropCardComponent.DroppedPoses.ToDictionary();
        Input.Press(GetScreenPosition(platoons.Values.Single()));
        Input.Move(card, 0.2f);
        // A negative x is outside the field, so the platoon can't be placed there. On its way it
        // has crossed its card, which is the point of this test.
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
        // Both platoons are dropped at the same pixel, so that they come to stand close together.
        var position = GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8));
        var (first, second) = (Battle.Team.CardList[0], Battle.Team.CardList[1]);
        foreach (var card in new[] { first, second })
            Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), position);
        var platoons = UnitDragDropCardComponent.DroppedPoses.ToDictionary();
        var (platoonPosition, neighbour) = (platoons[second.Id], platoons[first.Id]);
        // The press is a quarter of the way from the second platoon to the first. If they are 4
        // cells apart, it is 1 cell from the second and 3 from the first, so the second must
        // follow the pointer.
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
        // Without headquarters, a tap that reached the field would place them. After they are
        // placed, the second call checks the same for platoons.
        TapPlates();
        Assert.False(Field.IsHQPurchased(true));

        Input.Tap(GetScreenPosition(FindFreePlace()));
        Assert.True(Field.IsHQPurchased(true));
        TapPlates();
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);

        void TapPlates()
        {
            var plates = screen.GetComponentsInChildren<SpriteWidget>().Where(static it => it.SpriteName is "plate" or "title").ToList();
            // Makes sure that the explanation is really shown. Without it, the taps would miss
            // what this test is about.
            Assert.Contains(plates, static it => it.Name == "LessonPlate");
            plates.ForEach(it => Input.Tap(ToPixel(GameEnvironment.GetNGUICamera()!, it.WorldCenter)));
            var morale = new[] { "SkillPowerValue", "Gauge01", "Gauge02" }.Select(name => screen.FindInChildren(name)!.GetComponent<Widget>()!).ToList();
            // Taps the gaps between neighbouring parts of the gauge: the right edge of one part
            // and the left edge of the next are averaged. With edges at 100 and 110, the tap is at
            // 105. Three parts give two gaps.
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
        // The tap between the two pictures must not reach the field, where it would place a
        // platoon.
        Input.Tap(ToPixel(GameEnvironment.GetNGUICamera()!, (first.WorldCenter + second.WorldCenter) / 2));
        TapAtEdge(second, 0.95f);
        Assert.Equal((0, Battle.Team.CardList[1]), (UnitDragDropCardComponent.DroppedPoses.Count, BattleElementComponent.SelectedElement));

        // The finger slips off the card before it is lifted.
        Input.Press(GetPositionAtEdge(first, 0.95f));
        // Moves from just below the upper edge to just above it. The card must be selected by
        // where the press began.
        Input.Move(GetPositionAtEdge(first, 1.1f), 0.05f);
        Input.Release();
        Step(0.2f);
        Assert.Equal((0, Battle.Team.CardList[0]), (UnitDragDropCardComponent.DroppedPoses.Count, BattleElementComponent.SelectedElement));
        TapAtEdge(second, 0.95f);

        // After the platoon was placed, its card is lower, and a tap above it reaches the field.
        Input.Tap(GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        Step(0.5f);
        TapAtEdge(second, 1.1f);
        // The second card's platoon was the first one. The tap above its lowered card has placed
        // another, which shows that the raised area no longer catches taps.
        Assert.Equal(2, UnitDragDropCardComponent.DroppedPoses.Count);

        Widget FindCardPicture(int position)
            => Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[position]).body!.FindInChildren("Slot")!.GetComponent<Widget>()!;

        void TapAtEdge(Widget picture, float height) => Input.Tap(GetPositionAtEdge(picture, height));

        // A height of 0 is the centre and 1 the upper edge. Lerp doesn't limit its factor: if the
        // edge is 50 above the centre, 0.95 gives 47.5 and 1.1 gives 55, which is above the card.
        // The corners are read at each call, because cards move up and down.
        Vector2 GetPositionAtEdge(Widget picture, float height)
            => ToPixel(GameEnvironment.GetNGUICamera()!, Vector3.Lerp(picture.WorldCenter, (picture.WorldCorners[1] + picture.WorldCorners[2]) / 2, height));
    }

    [Fact]
    public void Dragging_the_field_slowly_places_no_headquarters_platoon_or_spell()
    {
        CreateSpells();
        PrepareStage(101);
        Step(3);
        // The same drag is tried three times, because a release on the field would place something
        // different each time: the headquarters, then a platoon, then the selected spell.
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
            // Covers 60 pixels in 0.6 seconds. It must count as scrolling despite its low speed.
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
        // Clicks 2 cells beside the centre in both directions. If a click moved the headquarters
        // to the pointer, their position would change visibly.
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
        // The same gesture is tried on the platoon and then on the headquarters. Functions are
        // used because the position must be read before and after the gesture.
        foreach (var getPosition in (Func<VectorFixedPoint2>[])[() => UnitDragDropCardComponent.DroppedPoses.Values.Single(), () => Field.HQ!.Position])
        {
            var (previousPosition, size, pixel) = (getPosition(), Camera.Main!.Size, GetScreenPosition(getPosition()));
            devices.PressFinger(0, pixel);
            // With 0 frames between the fingers, the loop doesn't run, and both fingers touch in
            // the same frame. With 3 frames and a distance of 60, the first finger moves to 20, 40
            // and 60 pixels.
            for (var frame = 1; frame <= framesBetween; frame++)
            {
                World.Step(0.07f);
                devices.MoveFinger(0, pixel - new Vector2(draggedDistance * frame / framesBetween, 0));
            }
            // The second finger stays 150 pixels to the right, while the first moves to the left.
            // So the fingers move apart, which zooms in.
            devices.PressFinger(1, pixel + new Vector2(150, 0));
            for (var frame = 1; frame <= 4; frame++)
            {
                World.Step(0.07f);
                // Continues from the distance already dragged. With 0 and 10, the finger is at 10,
                // 20, 30 and 40 pixels; with 0 and 50, it jumps to 50 in the first frame.
                devices.MoveFinger(0, pixel - new Vector2(draggedDistance + nextDistance + 10 * (frame - 1), 0));
            }
            devices.LiftFinger(0);
            devices.LiftFinger(1);
            Step(0.5f);
            // If the first finger hasn't dragged anything yet, the camera shows a smaller area and
            // the object stays. After a drag of 60 pixels, the object moves and the zoom doesn't
            // change.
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
        // The target is the card of another platoon, not the platoon's own.
        Input.Drag(GetScreenPosition(UnitDragDropCardComponent.DroppedPoses.Values.Single()), GetInterfaceScreenPosition(second));
        Assert.Empty(UnitDragDropCardComponent.DroppedPoses);

        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        Input.Press(GetInterfaceScreenPosition(first));
        // During the battle, the platoon is first moved over a valid place, so that it would be
        // summoned there if the return to the bar had no effect.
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
        // Moves the field so that the ground behind the clock is free. Then only the clock can be
        // the reason for the refusal.
        MoveFreePlaceTo(clock);
        Input.Drag(GetInterfaceScreenPosition(card), clock);
        Step(0.5f);
        Assert.True(Battle.CanSummon(card.Card));

        // A platoon dragged with a finger is shown above the finger. Here that position is beyond the edge of the screen.
        Input.Device = PointingDevice.Finger;
        Input.Press(GetInterfaceScreenPosition(card));
        Input.Move(clock, 0.2f);
        Step(0.1f);
        // Scrolls a free place to the position where the platoon of finger 0 is shown, while the
        // finger is down. So the ground there is valid, and only the edge of the screen can
        // prevent the placement.
        MoveFreePlaceTo(GetScreenPosition(DeploymentTouch.GetOffsetPosition(0)));
        Step(0.1f);
        Input.Release();
        Step(0.5f);
        Assert.True(Battle.CanSummon(card.Card));

        Input.Device = PointingDevice.Mouse;
        // The counter-check: with the mouse and 120 pixels away from the clock, the same card is
        // placed. The refusals above were therefore not caused by the card.
        Input.Drag(GetInterfaceScreenPosition(card), clock + new Vector2(0, -120));
        Step(0.5f);
        Assert.False(Battle.CanSummon(card.Card));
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
        // Moves the pointer by 25 pixels in no time, right before the release, as a hand does when
        // it clicks quickly.
        Input.Move(GetScreenPosition(position) + new Vector2(25, 0), 0);
        Input.Release();
        Step(0.2f);
        // The distance is measured from the pressed place. A squared distance of at most 1 leaves
        // no room for the place under the released pointer.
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
        // Searches the castle's row from x = 0 for the first cell that can't be used, which is the
        // left edge of the base.
        var edge = Enumerable.Range(0, Field.EXPECTED_WIDTH).First(x => !Field.IsPlaceable(x, row));
        // One cell inside the edge: if the edge is at 40, the tap is at 41.
        var position = new VectorFixedPoint2(edge + 1, row);
        Input.Tap(GetScreenPosition(position));
        var platoon = Assert.Single(UnitDragDropCardComponent.DroppedPoses).Value;
        // The platoon must be on the left side and less than 3 cells from the tap, since the
        // squared distance is below 9. A platoon pushed through the base would fail both
        // conditions.
        Assert.True(platoon.x.ToInt() <= edge && (platoon - position).SqrMagnitude < 9, $"The tap was at {position}, but the platoon was placed at {platoon}");
    }

    [Fact]
    public void New_platoon_is_invisible_until_it_is_at_its_place()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var isMisplacedAtFirst = new Dictionary<UnitComponent, bool>();
        // Runs in each drawn frame. TryAdd keeps the first value for each view, so only the frame
        // in which a view first appears counts.
        World.AddToStage(FrameStage.Draw, () =>
        {
            // A view at a wrong position is only a mistake if the player can see it. Below the
            // lower edge of the screen, where Y is negative, it doesn't count.
            foreach (var view in session.FieldObject!.GetComponentsInChildren<UnitComponent>())
                isMisplacedAtFirst.TryAdd(view, view.Transform.Position != view.GetUnitPosition() && Camera.Main!.WorldToScreen(view.Transform.Position).Y > 0);
        });
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)), GetScreenPosition(FindFreePlace() + new VectorFixedPoint2(-8, 8)));
        // Without any view, the next assertion would pass without having checked anything.
        Assert.NotEmpty(isMisplacedAtFirst);
        Assert.DoesNotContain(true, isMisplacedAtFirst.Values);
    }

    [Fact]
    public void New_platoon_is_lined_up_towards_its_target_when_it_is_first_drawn()
    {
        // The team must be complete before the stage is prepared, because the card is then
        // searched in the bar.
        AddHeavySoldierToTeam();
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        var placeholders = new List<DummyUnit>();
        session.FieldObject!.GetComponent<UnitBuilder>()!.PutDummyUnitObservers += placeholders.Add;
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(static it => it.Card.Type.Id == HeavySoldierCardId)));
        Input.Move(GetScreenPosition(FindPlaceBesideLastCannon(out _)), 0.01f);
        // Advances by single frames, so that the positions are read in the first frame that has
        // placeholders.
        while (placeholders.Count == 0)
            Input.Wait(Input.FrameInterval);
        var firstPositions = placeholders.ConvertAll(static unit => unit.Position);
        Input.Wait(Input.FrameInterval);
        // The pointer rests, so a change in this one frame would mean that the platoon was first
        // shown in another formation and then turned.
        Assert.Equal(firstPositions, placeholders.ConvertAll(static unit => unit.Position));
    }

    [Theory]
    [InlineData(102)]
    [InlineData(103)]
    public void Ability_area_of_new_headquarters_points_to_the_castle_when_it_is_first_drawn(int generalId)
    {
        Player.Instance!.CreateGeneral(generalId, 1);
        // The general must be in the selected team before the stage is prepared, since the
        // headquarters take their ability from the team's general.
        Player.Instance.SelectedTeam.SetGeneral(generalId, Player.Instance);
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();
        PrepareStage(101);
        Step(3);
        Input.Press(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        Input.Move(GetScreenPosition(FindFreePlace()), 0.01f);
        // Advances by single frames until the drag has created the headquarters, so that the area
        // is checked at its first appearance.
        while (Field.HQ == null)
            Input.Wait(Input.FrameInterval);
        var area = session.FieldObject!.GetComponentsInChildren<HQAbilityEffectComponent>().Single();
        var toCastle = ((MapElementComponent)Field.Castle!.Component!).Transform.Position - ((MapElementComponent)Field.HQ.Component!).Transform.Position;
        // The area points along its local z axis. The product of two directions of length 1 is 1
        // only if they are the same; the tolerance of 0.001 allows about 2.6 degrees.
        Assert.Equal(1, Vector3.Dot(Vector3.Normalize(toCastle), Vector3.Transform(Vector3.UnitZ, area.Transform.Rotation)), 0.001f);
    }

    [Fact]
    public void Platoon_dragged_into_the_base_is_placed_only_where_it_is_not_red()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (card, isRed, redCount) = (Battle.Team.CardList[0], false, 0);
        var bar = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        // The event reports changes, so isRed keeps the last reported state of the platoon that is
        // being dragged.
        session.FieldObject!.GetComponent<UnitBuilder>()!.PutDummyUnitObservers += dummy => dummy.OnChangePlaceable += isPlaceable => isRed = !isPlaceable;
        var (castleX, castleY) = Field.Map.GetXY(Field.Castle!.MapPosition);
        // Crosses the base in steps of 2 cells, from 20 cells left of the castle to 20 cells right
        // of it. These are 21 positions.
        for (var offset = -20; offset <= 20; offset += 2)
        {
            // Each round begins with a new platoon that hasn't reported anything. The state of the
            // previous round must not remain.
            isRed = false;
            Input.Press(bar);
            Input.Move(GetScreenPosition(new VectorFixedPoint2(castleX + offset, castleY + 5)), 0.1f);
            Input.Wait(0.1f);
            // Saved before the release, because placing the platoon can change the state again.
            var wasRed = isRed;
            Input.Release();
            Step(0.1f);
            // Exactly one of the two must be true: either the platoon was red, or it was placed.
            Assert.True(wasRed != UnitDragDropCardComponent.DroppedPoses.ContainsKey(card.Id), $"Red: {wasRed}, {offset} cells from the castle");
            // A placed platoon is dragged back to the bar, so that the next round can use the card
            // again. A red one is still there.
            if (wasRed)
                redCount++;
            else
                Input.Drag(GetScreenPosition(UnitDragDropCardComponent.DroppedPoses[card.Id]), bar);
        }
        // Of the 21 positions, at least one must be red and at least one free. Otherwise the
        // comparison above would have covered only one of the cases.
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
        // Waits until the next tap can't be taken for a part of the double click.
        Step(0.5f);
        // Now a tap in the middle of the headquarters, which selects them and must not place a
        // platoon. The tap 2 cells beside them does.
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
        // No Step comes between the tap and this drag. With a pause, the test wouldn't show that
        // the headquarters react at once.
        Input.Drag(position, GetScreenPosition(headquarters + new VectorFixedPoint2(-8, 8)));
        Assert.NotEqual(headquarters, Field.HQ.Position);
    }

    [Fact]
    public void Card_clicked_just_before_the_camp_is_placed_can_be_dragged_immediately()
    {
        PrepareStage(101);
        Step(3);
        var card = GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true));
        // Both taps and the drag follow each other without a Step, so the second press on the card
        // comes shortly after the first.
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
        // Compares the card's id and the position together, so the platoon was neither moved nor
        // replaced.
        Assert.Equal(platoon, Assert.Single(UnitDragDropCardComponent.DroppedPoses));
    }

    [Fact]
    public void Headquarters_dragged_from_beside_them_stay_at_the_displayed_position()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (headquarters, originalCell) = (session.FieldObject!.GetComponentsInChildren<HQMapElementComponent>(includeInactive: true)[0], Field.HQ!.MapPosition);
        // Pressing beside the centre creates a distance between pointer and headquarters. The
        // displayed and the final position must treat it alike.
        var beside = GetScreenPosition(Field.HQ.Position + new VectorFixedPoint2(-2, 2));
        Input.Press(beside);
        Input.Move(beside + new Vector2(-30, 0), 0.1f);
        Input.Wait(0.1f);
        // Read before the release, because this is the cell shown during the drag.
        var shown = headquarters.TemporaryPos;
        Input.Release();
        Step(0.2f);
        // Makes sure that the drag has moved the headquarters at all. If they had stayed, the next
        // comparison would prove little.
        Assert.NotEqual(originalCell, shown);
        Assert.Equal(shown, Field.HQ.MapPosition);
    }

    [Fact]
    public void Arrows_around_dragged_headquarters_are_red_only_where_the_headquarters_cannot_be_placed()
    {
        PrepareStage(101);
        Step(3);
        Input.Press(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        // Begins and ends on the castle, so the arrows must change in both directions: from taken
        // to free, and back.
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
        // A valid temporary cell shows that the drag is really in progress. Only then does the
        // missing button view mean something.
        Assert.True(headquarters.TemporaryPos >= 0);
        Assert.Null(headquarters.GroupButtonView);
    }

    [Fact]
    public void Platoon_returned_to_the_bar_or_held_at_assault_start_stays_available()
    {
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        // Pixel positions of the first two cards, determined once and used both for taking
        // platoons and for returning them.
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
        // The placed platoon itself is now dragged to the invalid place. It must return to its old
        // position and still count as one.
        Input.Drag(GetScreenPosition(platoonPosition), castle);
        Assert.Equal((platoonPosition, 1), (UnitDragDropCardComponent.DroppedPoses[first.Id], Battle.TotalSummonedCount));
        // Now the next card is selected. Otherwise a tap would move the placed platoon.
        Assert.Same(Battle.Team.CardList[1], BattleElementComponent.SelectedElement);
        Input.Drag(GetScreenPosition(platoonPosition), bar[0]);
        // Back on its card, the platoon must disappear from both counts, or the card would be used
        // up in the battle.
        Assert.Equal((0, 0), (UnitDragDropCardComponent.DroppedPoses.Count, Battle.TotalSummonedCount));

        Input.Press(bar[1]);
        // The second platoon is over a valid place when the assault starts, and the button is
        // released only afterwards.
        Input.Move(GetScreenPosition(position), 0.3f);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        Step(0.2f);
        Input.Release();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        // Neither the returned platoon nor the held one may have been summoned by the start of the
        // assault.
        Assert.Equal(0, Battle.TotalSummonedCount);
        Input.Drag(bar[1], GetScreenPosition(position));
        Step(0.5f);
        // The held card is still usable: dragged again during the battle, it brings living units
        // onto the field.
        Assert.True(Battle.GetSkill(Battle.Team.CardList[1])!.AnyAlive());
    }

    /// <summary>The card is shown lower while its platoon is being dragged.</summary>
    [Fact]
    public void Platoon_dropped_on_the_upper_edge_of_its_card_is_not_placed()
    {
        StartBattle();
        var card = Find<BattleCardComponent>(static _ => true);
        var top = card.SceneObject.GetComponent<Widget>()!.Max.Y - 5;
        // Lies 5 units below the upper edge of the card, converted to pixels before the drag. The
        // card sinks during the drag, but the test releases at this original position.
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

        // Sends the whole drag before the first step, so the game sees press, movement and release
        // in one frame. Afterwards the mouse returns to its start: code that used the current
        // position instead of the released one would place nothing, or place it wrongly.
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
    public void Second_finger_can_place_a_platoon_while_the_first_drags_the_field()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Find<BattleCardComponent>(it => it.Card == card).Selected = true;
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, position);
        // Moves the first finger by 0, 15, 30, 45 and 60 pixels in five frames, so that it scrolls
        // the field and doesn't count as a tap.
        for (var distance = 0; distance <= 60; distance += 15)
        {
            devices.MoveFinger(0, position + new Vector2(distance, 0));
            World.Step(0.05f);
        }
        // The free place is searched again, because the first finger has scrolled the field. This
        // finger touches for only one frame, while the first stays down.
        devices.PressFinger(1, GetScreenPosition(FindFreePlace()));
        World.Step(0.05f);
        devices.LiftFinger(1);
        Step(0.2f);
        Assert.False(Battle.CanSummon(card));
    }

    [Fact]
    public void Quickly_dragged_platoon_targets_the_nearest_building_and_moves_no_other_platoon()
    {
        AddHeavySoldierToTeam();
        PrepareStage(101);
        Step(3);
        Input.Tap(GetScreenPosition(FindFreePlace()));
        var (first, heavy) = (Battle.Team.CardList[0], Battle.Team.CardList[^1]);
        var placeholders = new List<DummyUnit>();
        session.FieldComponent!.SceneObject.GetComponent<UnitBuilder>()!.PutDummyUnitObservers += placeholders.Add;

        var bar = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == heavy));
        var offset = new Vector2(0, 120);
        // Drops the first platoon 120 pixels from the heavy soldier's card, because it can't be
        // dropped on the bar. The loop below then scrolls the field until this platoon is behind
        // the card.
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == first)), bar + offset);
        var placed = UnitDragDropCardComponent.DroppedPoses[first.Id];
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        // Each drag moves the field by the distance that is still missing. The camera may not
        // follow exactly, so it is repeated up to five times until at most 20 pixels are left.
        for (var tries = 0; tries < 5 && Vector2.Distance(bar, GetScreenPosition(placed)) > 20; tries++)
        {
            Input.Drag(middle, middle + bar - GetScreenPosition(placed));
            Step(0.5f);
        }
        Assert.InRange(Vector2.Distance(bar, GetScreenPosition(placed)), 0, 20);

        Input.Flick(bar, GetScreenPosition(FindPlaceBesideLastCannon(out var last)));
        // The flick began at a pixel where this platoon stands behind the card. It must have taken
        // the card, not the platoon.
        Assert.Equal(placed, UnitDragDropCardComponent.DroppedPoses[first.Id]);
        // The target must belong to the place of the release, even though the pointer has crossed
        // the field very quickly.
        Assert.Equal(last.Position, placeholders.Find(it => it.Card == heavy)!.TargetPos);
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

        // The headquarters can still be placed after the assault has begun, with the same tap as
        // before it.
        Input.Tap(GetScreenPosition(FindFreePlace()));
        Step(2);
        Assert.NotNull(Field.HQ);
        // The hint is only hidden. Its object still exists, so its state can be read.
        Assert.False(hint.SceneObject.ActiveInHierarchy);
    }

    /// <summary>Returns a free position beside the cannon that is farthest from the origin of the field.</summary>
    private VectorFixedPoint2 FindPlaceBesideLastCannon(out MapElement cannon)
    {
        // Comparing squared distances gives the same order as the distances themselves. The field
        // must have at least one cannon.
        cannon = Field.GetBuildingsByBuildingType(VKBuildingType.Cannon).MaxBy(static it => it.Position.SqrMagnitude)!;
        // Searches for 3 by 3 free cells, beginning at the cannon. Each cell is first checked to
        // be on the map, so IsPlaceable is only asked about existing cells.
        return Field.Map.GetFixedPointPositionFromMapPosition(
            Field.FindEmptySpace(3, 3, cannon.MapPosition, (_, _, x, y) => Field.Map.IsOnMap(x, y) && Field.IsPlaceable(x, y)));
    }
}
