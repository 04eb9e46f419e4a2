/*
 * Drives a running session through simulated taps, drags and time steps, and checks what is
 * selected, where elements stand and which picture is drawn over which. The constructor waits for
 * loading and the camera zoom, so that each test starts from a settled view. A typical test picks
 * an element from the field model, lets the helpers at the end project its cell position to a
 * pixel, sends the touch there and reads the selection, the model or a renderer. Time advances
 * through Step or World.Step, so changes that need time are checked after such a call. Tests
 * change common state such as the game mode, the network setting and the clock, which is why the
 * class belongs to a collection whose tests do not run in parallel with each other.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Velmora;

namespace Tovari;

/// <summary>Tests the view of the home base and its reactions to input.</summary>
[Collection("Shared state")]
public sealed class FieldViewTests : SessionTest
{
    /// <summary>
    /// Set by the constructor for each test. A test that destroys and reinitializes the field takes
    /// the new component from session.FieldComponent, because this reference still points to the
    /// earlier one.
    /// </summary>
    private readonly FieldComponent view;
    private readonly Camera camera;

    /// <summary>
    /// The test framework creates a new instance for each test and each row of inline data, so this
    /// wait runs before every one of them.
    /// </summary>
    public FieldViewTests()
    {
        // Loading has to end before the fixed wait starts; otherwise slow loading would use up the
        // time meant for the zoom.
        WaitUntil(() => !Loader.IsLoading);
        // Waits until the camera has zoomed in.
        Step(3);
        (view, camera) = (session.FieldComponent!, Camera.Main!);
    }

    /// <summary>
    /// Read through the view on each access, so it follows the field that the view holds at that
    /// moment.
    /// </summary>
    private Field Field => view.Field;

    [Fact]
    public void A_base_that_is_left_while_it_loads_stops_loading()
    {
        // A fresh view without objects is needed to catch loading half-way, so the old one goes
        // first and the coroutine that builds the objects is started by hand.
        session.DestroyField(false);
        session.ResetAndInitialize(Player.Instance!);
        var abandonedView = session.FieldComponent!;
        session.StartCoroutine(abandonedView.CreateAllObjectsCoRoutine());
        // Proves that loading is under way. Without this, the final check would also pass if
        // loading had not begun.
        Assert.True(Loader.IsLoading);
        session.DestroyField(true);
        // Gives a coroutine that wrongly survived the time to continue and raise the progress
        // above zero.
        Step(1);
        Assert.Equal((false, 0), (Loader.IsLoading, abandonedView.Progress));
    }

    [Fact]
    public void Units_do_not_appear_before_the_base_is_built()
    {
        // The unit is queued before the reset, so it is waiting while the new base has no objects
        // yet. Slots of the card list can be null, hence the search for the first filled one.
        session.EnqueueMultipleBuildModeUnits(1, Field.Castle!, Player.Instance!.SelectedTeam.CardList.First(static it => it != null)!);
        session.ResetAndInitialize(Player.Instance);
        // Counted after the reset, so units that already stand there do not matter and only an
        // addition makes the test fail.
        var outside = Field.Units[BattleSide.Defence].All.Count();
        // Calls the logic directly 250 times without starting the coroutine that builds the
        // objects, so the base stays unbuilt throughout.
        for (var frame = 0; frame < 250; frame++)
            session.LogicUpdate(Player.Instance);
        Assert.Equal(outside, Field.Units[BattleSide.Defence].All.Count());
    }

    [Fact]
    public void Views_of_a_base_that_was_left_are_garbage_collected()
    {
        // Holds weak references only. A strong reference to the old view or its elements in this
        // method could keep them alive and fail the test.
        var references = ShowAndLeaveTown();
        // A weak reference reports its target as alive until the target has been collected, so the
        // release has to come before the check.
        Assets.ReleaseUnused();
        Assert.DoesNotContain(references, static it => it.IsAlive);
    }

    [Theory]
    [InlineData(16)]
    [InlineData(42)]
    [InlineData(104)]
    public void Converting_a_field_position_to_a_pixel_and_back_returns_it(float zoom)
    {
        // The conversion depends on the camera size, so the round trip is repeated for a near, a
        // middle and a far zoom.
        camera.Size = zoom;
        foreach (var cell in new[] { new VectorInt2(0, 0), new VectorInt2(17, 62), new VectorInt2(83, 83) })
        {
            // Half a cell is added to aim at the middle of the cell: (17, 62) becomes (17.5,
            // 62.5), and the way back is expected to give about (17.6, 62.6).
            var point = new VectorFixedPoint2(FixedPoint.Create(cell.x) + FixedPoint.HALF, FixedPoint.Create(cell.y) + FixedPoint.HALF);
            var pixel = camera.WorldToScreen(view.GetWorldPositionFromFixedPointPosition(point));
            var found = TouchSystem.ScreenToFixedPoint(new Vector2(pixel.X, pixel.Y));
            // In x and y, the result is a tenth of a cell greater than the original point.
            Assert.Equal(point.x.ToFloat() + 0.1f, found.x.ToFloat(), 0.02f);
            // The last argument is a tolerance, so 62.58 to 62.62 is accepted for the cell with y
            // = 62.
            Assert.Equal(point.y.ToFloat() + 0.1f, found.y.ToFloat(), 0.02f);
        }
    }

    [Fact]
    public void Camera_ends_at_the_middle_of_the_field_after_the_initial_zoom()
    {
        // Position and zoom are both reset before time advances, so that the two movements run
        // together in the loop below, which covers 300 times 0.01, or 3, of world time.
        GameEnvironment.GetCameraSwipe()!.SetDefaultPosition();
        GameEnvironment.GetCameraPinch()!.SetDefault(null, 0.95f);
        for (var i = 0; i < 300; i++)
            World.Step(0.01f);
        // Asks for the field point at the centre of the screen, so the check covers the camera and
        // the conversion from screen to field together.
        var middle = TouchSystem.GetCurrentCenterPoint();
        Assert.Equal(Field.Map.Width / 2, middle.x.ToFloat(), 0.3f);
        Assert.Equal(Field.Map.Height / 2, middle.y.ToFloat(), 0.3f);
    }

    [Fact]
    public void Buildings_in_front_are_drawn_over_those_behind()
    {
        // The array fixes the set of buildings, since it is walked once for each building in the
        // nested loop.
        var buildings = Field.AliveMapElements.Where(element => element.CanMove()).ToArray();
        var pairs = 0;
        foreach (var far in buildings)
        {
            // The comparison in IsInFrontOf is strict, so a building is not paired with itself, a
            // pair is seen in one order only, and buildings at equal depth are left out.
            foreach (var near in buildings.Where(near => IsInFrontOf(near, far) && PicturesOverlap(near, far)))
            {
                Assert.True(IsDrawnBelow(GetBuildingRenderer(far), GetBuildingRenderer(near)), $"{near} is hidden by {far}");
                pairs++;
            }
        }
        // Without enough overlapping pairs the loop would pass without having compared anything.
        // At least 11 are required.
        Assert.True(pairs > 10, "Too few buildings overlap to test their order");
    }

    [Fact]
    public void Statue_is_drawn_over_the_building_behind_it()
    {
        // Looks for 10 by 10 free cells near the castle, so that both buildings fit diagonally
        // without touching others.
        var (x, y) = Field.Map.GetXY(Field.FindEmptySpace(10, 10, Field.Castle!.MapPosition, Field.CheckEmptySpace));
        var statue = Build(MapType.Decoration, 0, x, y, (int)DecorationType.StatueKeldrin);
        // The tower starts where the statue ends in both directions. A statue of 3 by 3 cells at
        // (10, 10) would put it at (13, 13), which is farther from the camera.
        var tower = Build(MapType.Cannon, 0, x + statue.Width, y + statue.Height);
        // The overlap is part of the check, because the drawing order says nothing about pictures
        // that do not meet.
        Assert.True(PicturesOverlap(statue, tower) && IsDrawnBelow(GetBuildingRenderer(tower), GetBuildingRenderer(statue)));
    }

    [Fact]
    public void Overlap_map_contains_no_replaced_building_after_an_upgrade()
    {
        var storage = Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        storage.StartUpgrade();
        // Lets the view react to the start of the upgrade before the upgrade is completed, so that
        // both changes are handled one after the other.
        Step(0.1f);
        storage.InstantlyComplete(checkCompletion: true);
        Step(0.1f);
        // Confirms that the upgrade put a different object on the same position. If the object
        // were kept, the next check could not find a stale entry.
        Assert.NotSame(storage, Field.GetMapElement(storage.MapPosition));
        // Cells without pictures hold null, and the comparison with true lets them pass. A picture
        // whose MapElement is null belongs to a building that is gone.
        Assert.DoesNotContain(view.PotentialOverlapMap, static pictures => pictures?.Exists(static picture => picture.MapElement == null) == true);
    }

    [Fact]
    public void Units_are_drawn_correctly_behind_and_in_front_of_a_building()
    {
        var castle = Field.Castle!;
        var (card, size) = (Player.Instance!.SelectedTeam.CardList[0], FixedPoint.Create(castle.Width));
        // The left top corner has the lowest coordinates and is the nearest to the camera. Adding
        // the castle's width in both directions leads to the far corner, subtracting one cell
        // leads just in front of it.
        var behind = Summon(castle.GetLeftTopPosition() + new VectorFixedPoint2(size, size));
        var inFront = Summon(castle.GetLeftTopPosition() - new VectorFixedPoint2(FixedPoint.ONE, FixedPoint.ONE));

        Assert.True(IsDrawnBelow(behind, GetBuildingRenderer(castle)), "The unit behind the castle is drawn over its roof");
        Assert.True(IsDrawnBelow(GetBuildingRenderer(castle), inFront), "The castle hides the unit in front of it");

        // Creates a unit at the position and returns the renderer of its picture. The builder's
        // result is not used; the unit is found by comparing the units before and after.
        Renderer Summon(VectorFixedPoint2 position)
        {
            // A copy is needed, because the list is compared with the units that exist after the
            // creation.
            var known = Field.Units[BattleSide.Defence].All.ToList();
            session.FieldObject!.GetComponent<UnitBuilder>()!.CreateBuildModeUnit(position, card, null, isHome: false);
            // The step is so short that the unit can hardly leave its position before its drawing
            // order is compared.
            World.Step(0.001f);
            // Fails unless exactly one unit has been added.
            var unit = Field.Units[BattleSide.Defence].All.Single(unit => !known.Contains(unit));
            return ((UnitComponent)unit.Component!).DepthObjectTransform.SceneObject.GetComponentInChildren<SpriteRenderer>()!;
        }
    }

    [Fact]
    public void Destroyed_building_shows_only_rubble()
    {
        var sprite = GetSprite(Field.Castle!);
        sprite.SetRubbleSprite();
        // A renderer counts as shown if it is enabled in the scene and has a sprite. Assert.Single
        // then demands exactly one, so a leftover roof or shadow fails the test as well.
        var shown = sprite.SceneObject.GetComponentsInChildren<SpriteRenderer>().Where(it => it is { IsEnabledInScene: true, Sprite: not null });
        Assert.StartsWith("Rubble", Assert.Single(shown).Sprite!.Name);
    }

    [Fact]
    public void Destroyed_building_site_shows_only_rubble()
    {
        var sprite = GetSprite(Field.GetBuildingsByBuildingType(VKBuildingType.Cannon).First());
        // The building becomes a construction site first, so that its additional pictures exist
        // and have to disappear when the rubble is set.
        sprite.UpdateBuildingStateSprites(BuildingState.UnderConstruction);
        sprite.SetRubbleSprite();
        // Sinking is a further change after the rubble is set, and it must not bring any other
        // picture back.
        sprite.Sink();
        World.Step(0.1f);
        var shown = sprite.SceneObject.GetComponentsInChildren<SpriteRenderer>().Where(it => it is { IsEnabledInScene: true, Sprite: not null });
        Assert.StartsWith("Rubble", Assert.Single(shown).Sprite!.Name);
    }

    [Fact]
    public void Rubble_of_a_selected_building_is_not_highlighted()
    {
        var sprite = GetSprite(Field.Castle!);
        sprite.OnSelected(true);
        Step(0.5f);
        // Confirms that the highlight has changed the colour. Otherwise, a neutral colour at the
        // end would prove nothing.
        Assert.NotEqual(Color.Neutral, sprite.BuildingSpriteRenderer!.Color);
        sprite.SetRubbleSprite();
        // A highlight that is still running would colour the rubble during this step.
        Step(0.1f);
        var shown = sprite.SceneObject.GetComponentsInChildren<SpriteRenderer>().Where(it => it is { IsEnabledInScene: true, Sprite: not null });
        Assert.Equal(Color.Neutral, Assert.Single(shown).Color);
    }

    [Fact]
    public void Building_that_is_selected_during_its_completion_is_highlighted_afterwards()
    {
        var sprite = GetSprite(Field.Castle!);
        sprite.PlayAnimationFinishBuilding();
        // The selection has to fall inside the animation of the completion, so only a short time
        // passes before it.
        Step(0.1f);
        sprite.OnSelected(true);
        // Long enough for the animation to go on after the selection, so a colour reset by it
        // would be noticed.
        Step(1);
        Assert.NotEqual(Color.Neutral, sprite.BuildingSpriteRenderer!.Color);
    }

    [Fact]
    public void Selected_building_keeps_its_arrows_and_range_when_it_is_bought_and_completed()
    {
        // Places an unpaid building and selects it, which is why it can be taken from the
        // selection below.
        Assert.True(view.TryBuildMapElement(MapElementMasterGetter.Get((int)VKBuildingType.Cannon, Field.MapElementMasterType)));
        Step(0.5f);
        var building = Assert.Single(view.SelectedMapElements).MapElement!;
        var sprite = GetSprite(building);
        // Takes all renderers below the building and removes those of the building itself, so the
        // marks of the selection remain. ToList keeps these very renderers for the check after the
        // payment.
        var marks = sprite.SceneObject.GetComponentsInChildren<SpriteRenderer>().Except(sprite.BuildingColorComponent.BuildingSprites).ToList();
        Assert.Equal(5, marks.Count);
        building.ConfirmPayment(Field, building, isPayment: false);
        Step(0.5f);
        // After the payment the finished picture is hidden, but the marks must be the same objects
        // as before and still be enabled.
        Assert.False(sprite.BuildingSpriteRenderer!.IsEnabledInScene);
        Assert.All(marks, static mark => Assert.True(mark.IsEnabledInScene));
        building.InstantlyComplete(checkCompletion: true);
        // Read again from the selection, because completing a building can put a new element with
        // a new sprite component in its place.
        sprite = GetSprite(Assert.Single(view.SelectedMapElements).MapElement!);
        Assert.Equal(5, sprite.SceneObject.GetComponentsInChildren<SpriteRenderer>().Except(sprite.BuildingColorComponent.BuildingSprites).Count());
    }

    [Fact]
    public void Bought_wall_is_complete_in_the_same_frame_and_stays_connected()
    {
        var wall = StartPlacingWall();
        var (x, y) = Field.Map.GetXY(wall.MapPosition);
        // Puts the neighbour directly beside the wall, on the side with the lower y. A wall 2
        // cells high at y = 40 gets its neighbour at y = 38.
        var next = Build(MapType.Wall, 0, x, y - wall.Height);
        next.ForceNormalState();
        Step(0.5f);
        wall.ConfirmPayment(Field, wall, isPayment: false);
        // Too short for a logic step.
        World.Step(0.0001f);
        // Takes the wall from the selection instead of the variable, since the completion can
        // replace the element.
        Assert.True(Assert.Single(view.SelectedMapElements).MapElement!.IsCompleted());
        // The name of the neighbour's picture tells whether it is drawn as connected, so the wall
        // must still count as its neighbour after the purchase.
        Assert.EndsWith("_1", ((SpriteRenderer)GetBuildingRenderer(next)).Sprite!.Name);
    }

    [Theory]
    [InlineData(VKBuildingType.Cannon, "Archer1")]
    [InlineData(VKBuildingType.Ballista, "Barrel")]
    public void Weapon_points_outwards_while_it_is_upgraded(VKBuildingType type, string barrel)
    {
        var master = MapElementMasterGetter.Get((int)type, Field.MapElementMasterType);
        // The search for a free place starts beside the castle, so the exact position is not known
        // in advance. The expected direction is therefore computed from the weapon's own angle.
        var weapon = (RotatingDefenceBuilding)MapElement.InstantiateFromMaster(Field, master.Id, Field.Castle!.MapPosition + 20, findEmpty: true)!;
        weapon.StartUpgrade();
        // The object is created after the upgrade has started, so its first picture must already
        // be the one for a weapon under upgrade.
        var picture = view.CreateObject(weapon)!.FindInChildren(barrel)!.GetComponent<SpriteRenderer>()!;
        Step(0.1f);
        // The number in a cannon's picture is half the direction number, that in a ballista's is
        // the direction number itself. Direction 6 gives "_03_" for the cannon and "_06_" for the
        // ballista.
        var direction = MapElement.GetDirectionNumber(weapon.GetAngleToCastle()) / (type == VKBuildingType.Cannon ? 2 : 1);
        Assert.Contains($"_{direction:00}_", picture.Sprite!.Name);
    }

    [Fact]
    public void Every_statue_has_a_field_image_and_a_thumbnail()
    {
        var statues = Enum.GetValues<DecorationType>().Where(static type => type != DecorationType.Undefined).ToList();
        // A type is reported if either of its two pictures is missing. The thumbnail path is built
        // from the class name and the number of the type.
        Assert.DoesNotContain(statues, type => DecorationSpriteComponent.GetSprite(type) == null || !Assets.Contains<Texture>(UIUtils.GetBuildingThumbnailPath(nameof(Decoration), (int)type)));
    }

    [Fact]
    public void Scaffolding_is_centred_on_buildings_of_every_size()
    {
        var buildings = Field.AliveMapElements.Where(static element => element.CanMove() && element.MapType != MapType.Wall).ToArray();
        // Requires at least three different widths, since an offset that suits one size can be
        // wrong for another.
        Assert.True(buildings.Select(static element => element.Width).Distinct().Count() > 2);
        foreach (var element in buildings)
        {
            var sprite = GetSprite(element);
            sprite.UpdateBuildingStateSprites(BuildingState.UnderConstruction);
            var floor = sprite.SceneObject.GetComponentInChildren<UnderConstructionSpriteComponent>()!.FloorSpriteRenderer;
            // Both points are projected to the screen and compared there, so a difference in depth
            // alone does not count. Less than 3 pixels of distance is accepted.
            var (shown, expected) = (camera.WorldToScreen(floor.Transform.Position), camera.WorldToScreen(view.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition())));
            Assert.True(Vector2.Distance(new(shown.X, shown.Y), new(expected.X, expected.Y)) < 3, $"{element}: scaffolding at {shown} instead of {expected}");
        }
    }

    [Fact]
    public void Buildings_that_block_placement_have_a_floor_of_their_size()
    {
        // Whether a kind blocks placement is known only by an element, so a temporary one is
        // created from each master just to ask it.
        var kinds = MapElementMasterGetter.GetList(MapElementMasterType.Normal).Where(static it => MapElement.CreateFromMaster(it).BlocksPlacement());
        foreach (var kind in kinds.ToList())
        {
            var element = MapElement.InstantiateFromMaster(Field, kind.Id, Field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
            var floor = GetSprite(element).SceneObject.FindInChildren("Floor")!.GetComponent<SpriteRenderer>()!;
            // The offset is taken from the centre of the occupied cells, wherever the free place
            // was found.
            var offset = floor.Transform.Position - view.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition());
            // The dot product keeps only the part of the offset along the camera's up direction,
            // so a sideways shift is not checked. The width is padded to two digits: an element 3
            // cells wide needs "Yard_03".
            Assert.True(floor.Sprite?.Name == $"Yard_{element.Width:00}" && MathF.Abs(Vector3.Dot(offset, camera.Transform.Up)) < 0.1f, element.ToString());
            // Frees the cells again, so that the next kind finds room near the castle.
            element.Destroy();
        }
    }

    [Fact]
    public void Rubble_depends_on_the_size_or_the_kind_of_the_building()
    {
        var kinds = MapElementMasterGetter.GetList(MapElementMasterType.Normal).Where(static it => MapElement.CreateFromMaster(it).BlocksPlacement());
        // Collapses equal names and sorts them, so the expected names must be listed in sorted
        // order. A missing sprite would add null and make the comparison fail.
        var pictures = new SortedSet<string?>();
        foreach (var kind in kinds.ToList())
        {
            var element = MapElement.InstantiateFromMaster(Field, kind.Id, Field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
            var sprite = GetSprite(element);
            sprite.SetRubbleSprite();
            // The rubble is shown by the renderer that carries the floor before the destruction,
            // so its sprite name is read after SetRubbleSprite.
            pictures.Add(sprite.SceneObject.FindInChildren("Floor")!.GetComponent<SpriteRenderer>()!.Sprite?.Name);
            element.Destroy();
        }
        Assert.Equal(
            ["Rubble_01_00", "Rubble_02_00", "Rubble_03_00", "Rubble_04_01", "Rubble_04_02", "Rubble_04_03", "Rubble_05_Barrack", "Rubble_05_Farm", "Rubble_05_Wheat"],
            pictures);
    }

    [Fact]
    public void Obstacles_stand_in_the_middle_of_their_cells()
    {
        foreach (var kind in MapElementMasterGetter.GetList(MapElementMasterType.Normal).Where(static it => it.BuildingType == (int)VKBuildingType.ObstacleType).ToList())
        {
            // These elements are not destroyed afterwards, so each search for a free place has to
            // pass the obstacles placed before.
            var element = MapElement.InstantiateFromMaster(Field, kind.Id, Field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
            var offset = GetSprite(element).BuildingSpriteRenderer!.Transform.Position - view.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition());
            // Tolerates less than a tenth of a unit along the camera's up direction. A sideways
            // shift has no influence on the result.
            Assert.True(MathF.Abs(Vector3.Dot(offset, camera.Transform.Up)) < 0.1f, element.ToString());
        }
    }

    [Fact]
    public void Cleared_obstacle_fades_out_without_flickering()
    {
        var tree = Field.MapElements.OfType<Obstacle>().First();
        var picture = GetSprite(tree).BuildingSpriteRenderer!;
        // Fades without destroying the element, so that its renderer can be read in the loop.
        tree.ExecuteFadeOut(isDestroy: false, useDelay: false);
        var opacities = new List<float>();
        // Ends when the picture is disabled, or after 100 frames if that does not happen. The
        // opacity is read before each step, so the first value is the one at the start.
        for (var frame = 0; frame < 100 && picture.IsEnabledInScene; frame++)
        {
            opacities.Add(picture.Color.A);
            World.Step(0.02f);
        }
        // The last value read while the picture was still enabled must be nearly zero, so it does
        // not vanish suddenly. An empty list would throw here.
        Assert.InRange(opacities[^1], 0, 0.05f);
        // The values must already be in descending order. Equal neighbours are accepted, but a
        // rise such as 0.6, 0.4, 0.5 fails.
        Assert.Equal(opacities.OrderDescending(), opacities);
    }

    [Fact]
    public void Gems_fly_up_where_an_obstacle_was_cleared()
    {
        // EffectCreaterManager.Instance is used two lines below, so the manager has to be created
        // and initialized first.
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();
        var tree = Field.MapElements.OfType<Obstacle>().First();
        // The effect is given the component of the tree, so it is created while the tree exists.
        // Its particles must still appear after the tree is destroyed.
        EffectCreaterManager.Instance!.BuildingEffectCreater.CreateCollectGemsFromObstacle(view.GetMapElementComponent(tree)!);
        tree.Destroy();
        Step(0.3f);
        Assert.Contains(view.SceneObject.FindInChildren("GEMS(Clone)")!.GetComponentsInChildren<ParticleEmitter>(), static it => it.ParticleCount > 0);
    }

    [Fact]
    public void Building_can_be_dragged_only_when_selected_and_its_position_is_saved()
    {
        var storage = Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        // Both positions are read before the drags. FindFreePlace clears the lowest bit of the
        // position it finds, so 3571 would become 3570, an even position as used for placing.
        var (from, to) = (storage.MapPosition, FindFreePlace(storage));

        // The building is not selected yet, so the same drag that moves it below must leave it in
        // place here.
        Drag(storage, to);
        Assert.Equal(from, storage.MapPosition);

        Tap(storage);
        Assert.Equal(storage, Assert.Single(view.SelectedMapElements).MapElement);
        Drag(storage, to);
        Assert.Equal(to, storage.MapPosition);
        // Saving is a delayed call. Loading the user before it has run would return the old
        // position.
        WaitUntil(() => !session.IsInvokePending(nameof(session.ForceSaveAll)));
        // Compares with the user as loaded from the saved data, not with the object in memory.
        Assert.Equal(to, session.LoadUser().Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!.MapPosition);
    }

    [Theory]
    [InlineData(MapType.TrapBomb)]
    [InlineData(MapType.TeslaTrap)]
    public void Hidden_traps_cannot_be_selected_in_a_replay(MapType type)
    {
        var hidden = MapElement.InstantiateFromMaster(Field, type, 0, 0, Field.Map.GetPosFromXY(42, 42), findEmpty: true)!;
        hidden.InitializeCommonContext();
        // The mode is changed after the trap has been placed, so both taps meet the same trap at
        // the same pixel.
        session.currentMode = GameMode.REPLAY;
        Tap(hidden);
        Assert.Empty(view.SelectedMapElements);
        session.currentMode = GameMode.BUILD;
        // The same tap succeeds in build mode, which shows that the empty selection before was
        // caused by the mode and not by a missed trap.
        Tap(hidden);
        Assert.Single(view.SelectedMapElements);
    }

    [Fact]
    public void Building_buttons_appear_above_the_speed_buttons_in_a_replay()
    {
        session.currentMode = GameMode.REPLAY;
        new ReplayMainUIAction().Perform();
        Tap(Field.Castle!);
        Step(0.5f);
        // Compares the lowest corner of the button with the highest corner of the speed buttons,
        // so even a partial overlap in height fails.
        Assert.True(Find("InfoButton").Min(static corner => corner.Y) > Find("Speeds").Max(static corner => corner.Y));

        static Vector3[] Find(string name) => Scene.Find(name)!.GetComponent<Widget>()!.WorldCorners;
    }

    [Fact]
    public void Tap_in_a_replay_selects_the_building_behind_rubble()
    {
        var (x, y) = Field.Map.GetXY(Field.FindEmptySpace(10, 10, Field.Castle!.MapPosition, Field.CheckEmptySpace));
        var tower = Build(MapType.AirDefenceTower, 5, x, y);
        // The wall touches the far corner of the tower, where the tower's picture covers it.
        var wall = Build(MapType.Wall, 0, x + tower.Width, y + tower.Height);
        session.currentMode = GameMode.REPLAY;
        // Aims at the ground of the wall, but the tower is drawn over this pixel and is expected
        // to receive the tap.
        Tap(wall);
        Assert.Equal(tower, Assert.Single(view.SelectedMapElements).MapElement);
        Tap(tower);
        // The rubble no longer covers the wall's pixel, so the same tap must now reach the wall.
        GetSprite(tower).SetRubbleSprite();
        Tap(wall);
        Assert.Equal(wall, Assert.Single(view.SelectedMapElements).MapElement);
    }

    [Fact]
    public void New_wall_is_placed_beside_a_tower_instead_of_behind_it()
    {
        var behind = ShowGroundBehindTower(out var tower);
        var wall = StartPlacingWall();
        // The wall must still be close to the ground that the camera shows, at most 5 cells away.
        // Otherwise, avoiding the tower could mean any distant place.
        Assert.InRange((wall.Position - behind).Magnitude.ToFloat(), 0, 5);
        var pixel = camera.WorldToScreen(GetBuildingRenderer(wall).Transform.Position);
        // Checks the pixel at which the wall's picture stands: the tower's picture must not cover
        // it.
        Assert.False(GetSprite(tower).VisiblePicture!.IsVisibleAt(new Vector2(pixel.X, pixel.Y)));
    }

    [Fact]
    public void Row_of_walls_can_continue_behind_a_tower()
    {
        var behind = ShowGroundBehindTower(out _);
        // With an explicit position, the wall must be placed exactly there, even though the tower
        // hides it.
        Assert.Equal(behind, StartPlacingWall(behind).GetLeftTopPosition());
    }

    [Fact]
    public void Wall_can_be_bought_when_buildings_hide_all_free_cells()
    {
        // Puts one shared list with the castle's picture into all cells, so that each of them
        // counts as hidden. The purchase must then accept a hidden cell instead of failing.
        Array.Fill(view.PotentialOverlapMap, [GetSprite(Field.Castle!)]);
        Assert.Equal(MapType.Wall, StartPlacingWall().MapType);
    }

    [Fact]
    public void Building_dropped_on_another_one_returns_to_its_old_position()
    {
        var storage = Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        var from = storage.MapPosition;
        Tap(storage);
        // The castle's cells are occupied, so the storage is shown there but the model does not
        // accept the move.
        Drag(storage, Field.Castle!.MapPosition);
        var draggedView = Assert.Single(view.SelectedMapElements);
        // MapPosition is the position in the model and stays unchanged. TemporaryOrRealPos follows
        // the picture until the movement ends.
        Assert.Equal((from, Field.Castle.MapPosition), (storage.MapPosition, draggedView.TemporaryOrRealPos));

        draggedView.EndMovement(true);
        Assert.Equal((from, 0), (draggedView.TemporaryOrRealPos, view.SelectedMapElements.Count));
        // The field must also still list the storage under its old position, not only the storage
        // itself.
        Assert.Equal(storage, Field.GetMapElement(from));
    }

    [Fact]
    public void Neighbouring_walls_can_be_selected_and_moved_together()
    {
        var (first, second) = SelectWallPair();
        // Searches for room of the castle's size, because two walls need more than the place of
        // one.
        var to = FindFreePlace(Field.Castle!);
        Drag(first, to);
        // The second wall is not dragged itself. It must keep its distance of 2 from the first
        // one.
        Assert.Equal((to, to + 2), (first.MapPosition, second.MapPosition));
    }

    /// <summary>Both walls are notified of the tap, in the order of their creation.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(-2)]
    public void Tap_on_the_part_of_a_neighbouring_wall_above_its_ground_adds_it_to_the_selection(int step)
    {
        // The neighbour must be a wall, and the ground below the pixel at its top must be empty. A
        // tap there can then find the wall only by its picture.
        var first = Field.MapElements.OfType<Wall>().First(
            wall => Field.GetMapElement(wall.MapPosition + step) is Wall next && GetElementAt(GetTop(next)) == null);
        var second = Field.GetMapElement(first.MapPosition + step)!;
        Tap(first);
        Step(0.6f);
        Input.Tap(GetTop(second));
        Assert.Equal([first, second], view.SelectedMapElements.Select(static selected => selected.MapElement));

        // Tries 0 to 59 pixels above the centre of the wall's ground and takes the highest one at
        // which the picture is visible. If there is none, Last throws.
        Vector2 GetTop(MapElement wall) => Enumerable.Range(0, 60).Select(height => GetScreenPosition(wall) + new Vector2(0, height))
            .Last(GetSprite(wall).VisiblePicture!.IsVisibleAt);

        // Looks up the element by the ground cell alone and ignores pictures that rise above their
        // own cells.
        MapElement? GetElementAt(Vector2 pixel)
            => Field.GetMapElement(Field.Map.GetEvenPosFromFixedPointPosition(TouchSystem.ScreenToFixedPoint(pixel)));
    }

    [Fact]
    public void Tap_on_a_wall_that_partly_covers_the_selected_one_selects_both()
    {
        // A neighbour at a position lower by 2 is closer to the camera, so its picture can cover
        // part of the wall that is selected first.
        var first = Field.MapElements.OfType<Wall>().First(wall => Field.GetMapElement(wall.MapPosition - 2) is Wall);
        var second = Field.GetMapElement(first.MapPosition - 2)!;
        Tap(first);
        Step(0.6f);
        // The top of the second wall, in front of the ground of the first one.
        var pixel = (GetScreenPosition(first) + GetScreenPosition(second)) / 2 + new Vector2(0, 8);
        // Makes sure that the pixel really lies on the picture of the second wall, since the 8
        // pixels above the middle suit only a certain zoom.
        Assert.True(GetSprite(second).VisiblePicture!.IsVisibleAt(pixel));
        Input.Tap(pixel);
        Assert.Equal([first, second], view.SelectedMapElements.Select(static selected => selected.MapElement));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sound_of_two_dropped_walls_depends_on_whether_the_place_is_free(bool dragsSecond)
    {
        // The sounds have to be loaded before the drop, as they are counted by their clips.
        SoundManager.Create();
        SoundManager.Load();
        var (first, second) = SelectWallPair();
        // The free place is meant for the first wall. If it is 100, the second wall is dragged to
        // 102, so that the first one ends at 100 in both cases.
        var (draggedView, to) = dragsSecond ? (second, FindFreePlace(Field.Castle!) + 2) : (first, FindFreePlace(Field.Castle!));
        Drag(draggedView, to);
        // Two walls are dropped, but the sound must play only once.
        Assert.Equal((1, 0), (CountPlayingInstances("drop"), CountPlayingInstances("back")));
        // Counting has filled the remaining slots of both sounds, so they are emptied before the
        // second drop is counted.
        SoundManager.SkipManager.ClearCounters();
        Drag(draggedView, Field.Castle!.MapPosition);
        Assert.Equal((0, 1), (CountPlayingInstances("drop"), CountPlayingInstances("back")));
    }

    [Fact]
    public void Tapping_the_old_position_of_a_misplaced_wall_moves_it_back()
    {
        var wall = Field.MapElements.OfType<Wall>().First();
        var from = wall.MapPosition;
        Tap(wall);
        Drag(wall, Field.Castle!.MapPosition);
        var draggedView = Assert.Single(view.SelectedMapElements);
        Assert.Equal(Field.Castle.MapPosition, draggedView.TemporaryOrRealPos);

        // The refused drop has not changed the wall's position in the model. Tap aims at that
        // position, which is now the empty old place.
        Tap(wall);
        Assert.Equal((from, 0), (draggedView.TemporaryOrRealPos, view.SelectedMapElements.Count));
    }

    [Fact]
    public void Tapping_the_old_position_of_a_misplaced_row_of_walls_moves_the_whole_row_back()
    {
        var row = SelectWallRow();
        Drag(row[0].MapElement!, Field.Castle!.MapPosition);
        // Every wall of the row must be misplaced. Otherwise, the valid placement at the end would
        // not show that the walls were moved back.
        Assert.DoesNotContain(row, static wall => wall.ValidPlacement());
        // Another wall than the dragged one is used, so the old place of any member must count for
        // the whole row.
        Tap(row[1].MapElement!);
        Assert.Equal((true, 0), (row.All(static wall => wall.ValidPlacement()), view.SelectedMapElements.Count));
    }

    [Fact]
    public void Arrows_are_centred_on_a_wall_row_selected_during_an_animation()
    {
        // A wall with a neighbour is needed, so that the selection can be extended to a row.
        var wall = Field.MapElements.OfType<Wall>().First(wall => Field.GetMapElement(wall.MapPosition + 2) is Wall);
        Tap(wall);
        var main = (MapElementComponent)wall.Component!;
        main.StartAnimation();
        Step(0.1f);
        // Confirms that the wall is scaled at this moment, since the arrows are attached to it and
        // could take over a wrong offset.
        Assert.NotEqual(1, main.Transform.LocalScale.X);
        main.ExtendSelection();
        Step(0.5f);

        var row = view.SelectedMapElements;
        // The mean of all positions is the middle of the row, also for an even number of walls,
        // where no wall stands there.
        var middle = row.Aggregate(Vector3.Zero, static (sum, it) => sum + it.Transform.Position) / row.Count;
        var arrows = main.SceneObject.GetComponentInChildren<ArrowsSpriteComponent>()!.Transform.Position;
        Assert.Equal(0, Vector3.Distance(middle + new Vector3(0, 3.5f, 0), arrows), 0.01f);
    }

    [Fact]
    public void Tapping_one_of_several_selected_walls_deselects_only_that_one()
    {
        SoundManager.Create();
        SoundManager.Load();
        var row = SelectWallRow();
        Tap(row[2].MapElement!);
        // The remaining walls must also keep their order in the selection. SelectWallRow
        // guarantees at least three walls, so index 2 exists.
        Assert.Equal(row.Where(wall => wall != row[2]), view.SelectedMapElements);
        // Taking a wall out of the selection is not a drop, so its sound must not play.
        Assert.Equal(0, CountPlayingInstances("drop"));
    }

    [Fact]
    public void Walls_dragged_past_the_edge_stop_there_in_formation()
    {
        var row = SelectWallRow();
        var before = GetCells();
        // The target lies 30 cells outside the field, so the walls have to be stopped on the way.
        Input.Drag(GetScreenPosition(row[0].MapElement!), ToPixel(view.GetWorldPositionFromXY(-30, 20)));
        var after = GetCells();
        Assert.Equal(0, after.Min(static cell => cell.x));
        // Compares the offsets of all walls from the first one, so the row as a whole may move but
        // no wall may shift against another.
        Assert.Equal(before.Select(cell => cell - before[0]), after.Select(cell => cell - after[0]));

        // Reads the displayed positions, because the place at the edge can be occupied and the
        // model would then keep the old ones.
        VectorInt2[] GetCells() => [.. row.Select(wall => Field.Map.GetXY(wall.TemporaryOrRealPos)).Select(static cell => new VectorInt2(cell.t1, cell.t2))];
    }

    [Theory]
    [InlineData(VKBuildingType.Wall)]
    [InlineData(VKBuildingType.GoldStorage)]
    [InlineData(VKBuildingType.WheatField)]
    public void Arrows_surround_selected_buildings_of_every_size(VKBuildingType type)
    {
        var element = Field.GetBuildingByBuildingType(type)!;
        // Removes the bubble of the wheat field. Otherwise, the tap would collect the wheat instead of selecting the field.
        (element as ResourceProduceBuilding)?.RetrieveResource();
        Tap(element);
        // A building is enlarged for a moment when it is selected.
        Step(0.2f);
        element.GetLeftTopPosition(out var left, out var top);
        var arrows = ((MapElementComponent)element.Component!).SceneObject.GetComponentInChildren<ArrowsSpriteComponent>()!;
        foreach (var arrow in arrows.SceneObject.GetComponentsInChildren<SpriteRenderer>())
        {
            var pixel = camera.WorldToScreen(arrow.Transform.Position);
            // Converts the pixel of the arrow back to the ground, so that its distance can be
            // measured in cells.
            var cell = TouchSystem.ScreenToFixedPoint(new Vector2(pixel.X, pixel.Y));
            var (x, y) = (cell.x.ToFloat() - left, cell.y.ToFloat() - top);
            // Measures how far the arrow is outside the building; a negative value means inside.
            // With 4 by 4 cells, an arrow at (5, 2) gives the maximum of -5, 1, -2 and -2, which
            // is 1 and lies in the accepted range.
            var away = MathF.Max(MathF.Max(-x, x - element.Width), MathF.Max(-y, y - element.Height));
            Assert.InRange(away, 0.5f, 3);
        }
    }

    [Fact]
    public void Tap_on_a_price_tag_or_between_two_buttons_hits_a_button()
    {
        Tap(Field.Castle!);
        Step(1);
        var (info, upgrade) = (Scene.Find("InfoButton")!, Scene.Find("UpgradeButton")!);
        var price = upgrade.FindInChildren("Tag")!.GetComponent<SpriteWidget>()!;
        // Takes a point nine tenths of the way from the centre of the tag to one of its edges, so
        // the tag has to belong to the button almost up to its border.
        Assert.Equal(upgrade, FindTouchedObject(Vector3.Lerp(price.WorldCenter, (price.WorldCorners[1] + price.WorldCorners[2]) / 2, 0.9f)));
        // Either button is accepted in the gap between them, but the tap must not fall through to
        // the field.
        Assert.NotNull(FindTouchedObject((info.Transform.Position + upgrade.Transform.Position) / 2));

        // The buttons belong to the interface, so their positions are projected by the interface
        // camera and not by the camera of the field.
        SceneObject? FindTouchedObject(Vector3 position)
            => GameEnvironment.GetNGUICamera()!.WorldToScreen(position) is var pixel ? World.Module<InterfaceTouchDispatcher>().Find(new Vector2(pixel.X, pixel.Y)) : null;
    }

    [Fact]
    public void Reinforcement_castle_shows_when_units_can_be_requested()
    {
        // Time is taken from this clock, so the waiting time for the next request can be skipped
        // by moving it.
        using var clock = new TestClock(DateTime.UtcNow);
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        var component = (ReinforcementCastleComponent)castle.Component!;
        Assert.Equal((true, false), (HasBubbleOnline(), HasGauge()));

        Tap(castle);
        Assert.False(component.GroupButtonView!.RootObject!.FindInChildren("RequestUnitsButton", includeInactive: true)!.ActiveInHierarchy);
        session.VokSettings.UseNetWork = true;
        // A request made just now starts the waiting time. The network is switched on only around
        // this change.
        castle.LastRequestDate = TimeService.ConvertFromUtc(TimeService.UtcNow);
        session.VokSettings.UseNetWork = false;
        Step(0.2f);
        Assert.Equal((false, true), (HasBubbleOnline(), HasGauge()));
        var price = component.GroupButtonView!.RootObject!.FindInChildren("FinishReloadCostLabel", includeInactive: true)!;
        Assert.True(price.ActiveInHierarchy);
        // Moves the clock by the whole waiting time. Finishing early no longer makes sense then,
        // so its price must disappear.
        clock.UtcNow += ReinforcementCastle.REQUEST_SPAN;
        Step(0.2f);
        Assert.False(price.ActiveInHierarchy);
        // Other players can fill the castle while its buttons are open.
        session.VokSettings.UseNetWork = true;
        castle.AddUnit(Player.Instance!.Cards[0], castle.MaxCapacity);
        session.VokSettings.UseNetWork = false;
        Step(0.2f);
        // The button may be inactive or missing altogether. The comparison with true accepts both.
        Assert.NotEqual(true, component.GroupButtonView!.RootObject!.FindInChildren("RequestUnitsButton", includeInactive: true)?.ActiveInHierarchy);
        // Empties the castle again, so that the checks below depend on the request time and not on
        // a full castle.
        castle.ClearUnits();

        component.EndMovement(true);
        // The last request lies exactly one waiting time back, so the next one is due.
        castle.LastRequestDate = TimeService.ConvertFromUtc(TimeService.UtcNow - ReinforcementCastle.REQUEST_SPAN);
        Step(0.2f);
        // Units can't be requested offline.
        Assert.Equal((true, false), (component.isHidden, HasGauge()));
        // This comes after the check of the hidden bubble, because HasBubbleOnline itself makes
        // the bubble appear.
        Assert.True(HasBubbleOnline());
        // The tutorial asks newcomers to tap the bubbles with resources. This one would open the buttons of the castle.
        GameEnvironment.CanTouchMapElement = false;
        Assert.False(HasBubbleOnline());

        // Asks whether the progress bar exists, even if it is inactive.
        bool HasGauge() => component.SceneObject.FindInChildren("TimeProgressBar", includeInactive: true) != null;

        // Not a mere query: it reports that units can be requested while the network is on, which
        // can show or hide the bubble, and then returns the outcome.
        bool HasBubbleOnline()
        {
            session.VokSettings.UseNetWork = true;
            component.OnReinforcementAvailable();
            session.VokSettings.UseNetWork = false;
            return !component.isHidden;
        }
    }

    [Fact]
    public void Bubble_offers_a_request_if_units_have_left_the_full_reinforcement_castle_during_the_wait()
    {
        using var clock = new TestClock(DateTime.UtcNow);
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        var component = (ReinforcementCastleComponent)castle.Component!;
        // The castle is filled before the waiting time starts, so the first bubble is the one for
        // a full castle.
        castle.AddUnit(Player.Instance!.LeaderCard!, castle.MaxCapacity);
        castle.LastRequestDate = TimeService.ConvertFromUtc(TimeService.UtcNow);
        Step(0.2f);
        Assert.Equal("icon_fukidasi_text5", GetPictureName());

        // The units leave during the waiting time, and the view has a step to notice it before the
        // clock is moved to the end of the wait.
        castle.ClearUnits();
        Step(0.2f);
        clock.UtcNow += ReinforcementCastle.REQUEST_SPAN;
        session.VokSettings.UseNetWork = true;
        component.OnReinforcementAvailable();
        session.VokSettings.UseNetWork = false;
        Assert.Equal("icon_fukidasi_text2", GetPictureName());

        // Gives null if there is no bubble label, so a missing bubble fails the comparison instead
        // of throwing.
        string? GetPictureName() => component.SceneObject.FindInChildren("LabelSprite")?.GetComponent<SpriteWidget>()!.SpriteName;
    }

    [Theory]
    [InlineData(MapType.ReinforcementCastle)]
    [InlineData(MapType.ResourceProduction)]
    public void Bubble_stays_hidden_while_its_building_is_selected(MapType type)
    {
        // Gives the building a bubble: the reinforcement castle shows that it is full, the other building that it has resources to collect.
        Field.GetAnyMapElement<ReinforcementCastle>()!.AddUnit(Player.Instance!.LeaderCard!, 100);
        Field.GetAnyMapElement<ReinforcementCastle>()!.LastRequestDate = TimeService.ConvertFromUtc(TimeService.UtcNow);
        var element = Field.AliveMapElements.First(element => element.MapType == type);
        // The reinforcement castle is no ResourceBuilding, so the stock is null for it and the
        // next line does nothing.
        var stock = (element as ResourceBuilding)?.StoredResources[0];
        stock?.Initialize(stock.MaxAmount, stock.MaxAmount / 2);
        Step(0.2f);
        // Hides the field of the same name: from here on, view is the component of the one
        // building.
        var view = (MapElementHoverButtonComponent)element.Component!;
        view.ShowHoverView();
        Assert.False(view.isHidden);

        view.BuildModeSelect();
        // Looks after each of 40 short steps, 2 in total, because a bubble that returns only
        // briefly would be missed by one check at the end. The frame number is reported on
        // failure.
        for (var frame = 0; frame < 40; frame++)
        {
            Step(0.05f);
            Assert.True(view.isHidden, frame.ToString());
        }
        // When units arrive or leave, a new bubble replaces the old one.
        (element as ReinforcementCastle)?.ExecuteChangeUnitObservers();
        Assert.True(view.isHidden);
        // The bubble is hidden after the player has collected the stock, and needed again when there is new stock.
        view.HideHoverView();
        // Asking for the bubble while the building is selected must not show it, yet the request
        // must be remembered for the end of the selection.
        view.ShowHoverView();
        Assert.True(view.isHidden);
        // Ends the selection, after which the bubble has to come back by itself.
        view.EndMovement(true);
        Step(0.1f);
        Assert.False(view.isHidden);
    }

    [Fact]
    public void Upgrading_the_reinforcement_castle_logs_no_errors()
    {
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        var next = castle.GetUpgradeMaster()!;
        // Raises the main castle to the level that the upgrade requires, so that the upgrade is
        // not refused.
        Field.OverwriteMapElement(Field.Castle!, next.RequiredCastleLevel, Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        // Provides exactly the price, the smallest amount with which the upgrade can be paid.
        Player.Instance!.Resources.GetResourceByType(next.CostType)!.Initialize(next.Price, next.Price);
        Step(0.1f);
        var complaints = new List<LogEntry>();
        // Listening starts after the preparation, so only messages from the upgrade itself are
        // collected.
        DebugLog.Received += AddLogEntry;
        Assert.Equal(ResourceType.None, MapElementComponent.ConfirmUpgrade([(MapElementComponent)castle.Component!]).Type);
        Step(0.2f);
        // Looked up again after each stage, because an upgrade can replace the element and the old
        // variable would then show an outdated state.
        castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        castle.Overwrite(castle.MapPosition, BuildingState.Upgrading, TimeService.UtcNow);
        Step(1);
        castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        Assert.Equal((1, true), (castle.Level, castle.IsCompleted()));
        DebugLog.Received -= AddLogEntry;
        Assert.Empty(complaints);

        void AddLogEntry(LogEntry entry)
        {
            // Keeps entries of any severity whose stack trace names the component. Messages from
            // other code do not fail the test.
            if (entry.StackTrace.Contains(nameof(ReinforcementCastleComponent)))
                complaints.Add(entry);
        }
    }

    [Fact]
    public void Hit_point_bar_of_a_damaged_building_stays_inside_its_frame()
    {
        // The gauge belongs to the castle's component, so no battle is needed to show it.
        var gauge = ((MapElementComponent)Field.Castle!.Component!).GetHpGauge();
        gauge.Ratio = 0.1f;
        Step(1);
        var (frame, bar) = (Find("Back"), Find("Bar"));
        var offset = bar.Position - frame.Position;
        // Splits the offset by the directions of the camera: the bar may not leave the frame's
        // height, and below it must lie to the left of the middle.
        Assert.Equal(0, Vector3.Dot(offset, camera.Transform.Up), 0.01f);
        Assert.InRange(Vector3.Dot(offset, camera.Transform.Right), -1.875f, -1);

        Transform Find(string name) => gauge.SceneObject.FindInChildren(name, includeInactive: true)!.Transform;
    }

    [Fact]
    public void Hit_point_bar_colour_depends_on_the_remaining_hit_points()
    {
        var gauge = ((MapElementComponent)Field.Castle!.Component!).GetHpGauge();
        // Select is evaluated lazily, one ratio after the other, so each name is read before the
        // next ratio is set. The step gives the gauge time to change.
        Assert.Equal(["gauge_green", "gauge_yellow", "gauge_red"], new[] { 0.8f, 0.5f, 0.2f }.Select(ratio =>
        {
            gauge.Ratio = ratio;
            Step(1);
            return gauge.SceneObject.FindInChildren("Bar", includeInactive: true)!.GetComponent<SpriteRenderer>()!.Sprite!.Name;
        }));
    }

    /// <summary>
    /// Shows a base that has buildings with effects, leaves it, and returns weak references to the transforms of its elements. Not inlined, so that
    /// no other reference stays on the stack.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference[] ShowAndLeaveTown()
    {
        session.DestroyField(false);
        // The effects manager has to exist before the view is built, so that the effects of the
        // buildings can be created.
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater");
        // Taken from the player, since the view that the Field property relies on has just been
        // destroyed.
        var field = Player.Instance!.Field;
        foreach (var type in (MapType[])[MapType.TrapBomb, MapType.FireArcherTower])
            field.CreateMapElement(field.Castle!.MapPosition, type, 0, 0, findEmpty: true);
        session.ResetAndInitialize(Player.Instance);
        session.StartCoroutine(session.FieldComponent!.CreateAllObjectsCoRoutine());
        WaitUntil(static () => !Loader.IsLoading);
        Step(1);
        // Keeps the transforms as weak references only. The array is filled at once, so no
        // unfinished query holds on to the elements.
        var buildings = field.MapElements.Select(static element => new WeakReference(((Component)element.Component!).Transform)).ToArray();
        Assert.DoesNotContain(buildings, static it => it.Target == null);
        // Confirms that an effect is really in use, because effects are one way in which an old
        // view could stay referenced.
        Assert.True(EffectCreaterManager.Instance!.BuildingEffectCreater.GetStackCount(field.MapElements.OfType<TrapBomb>().First(), FXPrefabPaths.TRAP_BOMB_READY) > 0);
        // Replaces the view by a new, still empty one.
        session.DestroyField(false);
        session.ResetAndInitialize(Player.Instance);
        // Lets work that was left over from the old view finish before its references are
        // returned.
        Step(1);
        return buildings;
    }

    /// <summary>
    /// Returns how many instances of a sound are playing, up to the limit of four. Fills the remaining slots, so call ClearCounters before counting
    /// the same sound again.
    /// </summary>
    private static int CountPlayingInstances(string name)
    {
        // Builds the description of the sound from a table with one header line and one row.
        var info = new SEInfo(new CSVReader("", $"SE,AudioSource\n{name},SYSTEM_SE", false).Lines[0], "SE", "Sounds/SE/", false);
        var clip = SoundManager.GetAudioClip(info.Name, false);
        // An attempt succeeds as long as a slot is free. With one instance playing, three of the
        // four attempts succeed, and 4 - 3 gives 1.
        return 4 - Enumerable.Range(0, 4).Count(_ => SoundManager.SkipManager.TryAdd(info, clip));
    }

    /// <summary>
    /// Selects two neighbours by two taps and returns them in the order of their selection, which
    /// is also the order of their positions.
    /// </summary>
    private (MapElement First, MapElement Second) SelectWallPair()
    {
        // Walls are two cells wide, so the next one is two cells away.
        var first = Field.MapElements.OfType<Wall>().First(wall => Field.GetMapElement(wall.MapPosition + 2) is Wall);
        var second = Field.GetMapElement(first.MapPosition + 2)!;
        Tap(first);
        Step(0.2f);
        Tap(second);
        Assert.Equal([first, second], view.SelectedMapElements.Select(static selected => selected.MapElement));
        return (first, second);
    }

    /// <summary>
    /// Selects one wall by a tap and then extends the selection to its row.
    /// </summary>
    private MapElementComponent[] SelectWallRow()
    {
        var wall = Field.MapElements.OfType<Wall>().First(wall => Field.GetMapElement(wall.MapPosition + 2) is Wall);
        Tap(wall);
        ((MapElementComponent)wall.Component!).ExtendSelection();
        Step(0.2f);
        // Callers use the first three walls, so a row of two is not enough.
        Assert.True(view.SelectedMapElements.Count > 2);
        // A copy, so the callers still have the whole row after the selection has changed.
        return [.. view.SelectedMapElements];
    }

    /// <summary>Builds a tower, moves the camera to the free ground behind it, and returns the position of this ground.</summary>
    private VectorFixedPoint2 ShowGroundBehindTower(out MapElement tower)
    {
        // The area has to hold the tower and free ground behind it, so it is larger than the tower
        // alone needs.
        var (x, y) = Field.Map.GetXY(Field.FindEmptySpace(14, 14, Field.Castle!.MapPosition, Field.CheckEmptySpace));
        tower = Build(MapType.AirDefenceTower, 5, x, y);
        var behind = tower.GetBottomRightPosition();
        // Half a cell is added to look at the middle of the cell behind the tower. The step that
        // follows lets the movement of the camera end.
        GameEnvironment.GetCameraSwipe()!.SwipeTo(behind + VectorFixedPoint2.HALF, null, 0.9f);
        Step(3);
        return behind;
    }

    /// <summary>
    /// Without a position, the game chooses the place itself. With one, the wall has to go exactly
    /// there.
    /// </summary>
    private MapElement StartPlacingWall(VectorFixedPoint2? position = null)
    {
        Assert.True(view.TryBuildMapElement(MapElementMasterGetter.Get((int)VKBuildingType.Wall, Field.MapElementMasterType), position));
        // Fails if anything but the new wall is still selected.
        return Assert.Single(view.SelectedMapElements).MapElement!;
    }

    /// <summary>
    /// Takes the cell of the corner with the lowest coordinates. Kind and level are both numbers
    /// and are passed on in the opposite order, so a mix-up would compile.
    /// </summary>
    private MapElement Build(MapType type, int level, int left, int top, int kind = 0)
        => MapElement.InstantiateFromMaster(Field, type, kind, level, Field.Map.GetPosFromXY(left, top), initializeContext: true)!;

    /// <summary>Returns whether the first building is closer to the camera. Cells with lower coordinates are closer.</summary>
    private static bool IsInFrontOf(MapElement near, MapElement far)
        => near.GetCenterPosition().x + near.GetCenterPosition().y < far.GetCenterPosition().x + far.GetCenterPosition().y;

    /// <summary>
    /// Needs an element whose component has a sprite component; the casts and null-forgiving
    /// operators do not protect against a missing one.
    /// </summary>
    private static BaseBuildingSpriteComponent GetSprite(MapElement element) => ((MapElementComponent)element.Component!).SpriteComponent!;

    private static Renderer GetBuildingRenderer(MapElement element) => GetSprite(element).BuildingSpriteRenderer!;

    /// <summary>Returns whether both pictures cover the same cell. A hitbox lists the covered cells relative to the building's position.</summary>
    private static bool PicturesOverlap(MapElement near, MapElement far)
        => GetSprite(near).HitboxData!.Data!.Select(step => near.MapPosition + step)
            .Intersect(GetSprite(far).HitboxData!.Data!.Select(step => far.MapPosition + step)).Any();

    private bool IsDrawnBelow(Renderer first, Renderer second)
    {
        // The key of the renderer decides first. Only equal keys are ordered by distance, and the
        // farther one is below: at distances 30 and 20, the first is drawn below the second.
        var order = first.Key.CompareTo(second.Key);
        return order < 0 || order == 0 && GetDistanceToCamera(first) > GetDistanceToCamera(second);
    }

    /// <summary>
    /// Uses the third coordinate of the projected point, which is its depth as seen from the
    /// camera.
    /// </summary>
    private float GetDistanceToCamera(Renderer renderer) => camera.WorldToScreen(renderer.Transform.Position).Z;

    /// <summary>Returns the position nearest to the middle of the field that has room for the element.</summary>
    private int FindFreePlace(MapElement element)
        => Field.FindEmptySpace(element.Width, element.Height, Field.Map.GetPosFromXY(42, 42), Field.CheckEmptySpace) & ~1;

    /// <summary>
    /// Aims at the centre of the ground, not at the picture, so another building drawn over this
    /// point can receive the tap.
    /// </summary>
    private void Tap(MapElement element) => Input.Tap(GetScreenPosition(element));

    /// <summary>
    /// Ends where the centre of the element would be at the new position, so the distance dragged
    /// matches the move in cells for any size.
    /// </summary>
    private void Drag(MapElement element, int to)
        => Input.Drag(GetScreenPosition(element), ToPixel(view.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition(to))));

    /// <summary>
    /// Based on the position in the model. For an element that was dropped on an occupied place,
    /// this is still its old place.
    /// </summary>
    private Vector2 GetScreenPosition(MapElement element) => ToPixel(view.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition()));

    /// <summary>
    /// The pattern always matches and only gives the projected point a name, so the default value
    /// is not reached.
    /// </summary>
    private Vector2 ToPixel(Vector3 position) => camera.WorldToScreen(position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;
}
