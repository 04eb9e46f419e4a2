/*
 * Checks that the views of the field agree with the simulated battle: positions, drawing order,
 * pictures, sounds and effects. Most tests prepare a stage, start the assault with BeginAssault,
 * put units straight onto the field and step until something happens; others trigger observers
 * directly to show one effect. EnableEffects is called before the stage is set up, and BuildWeapon
 * after it but before the assault. The tests then compare an element with the component that shows
 * it. Two tests build a defender's town themselves and start the battle through the session.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Velmora;

namespace Tovari;

/// <summary>Tests what the field shows before and during battles.</summary>
[Collection("Shared state")]
public sealed class BattleViewTests : SessionTest
{
    /// <summary>
    /// The tests with this stage need at least one TrapBall on its field.
    /// </summary>
    private const int StageIdWithBoulders = 304;

    [Fact]
    public void Boulder_trap_is_visible_at_its_position_once_it_rolls()
    {
        PrepareStage(StageIdWithBoulders);
        var (field, battle) = (session.Field!, BeginAssault());

        var ball = field.MapElements.OfType<TrapBall>().First();
        var view = (MapElementComponent)ball.Component!;
        // Traps are hidden until an attacker comes near.
        Assert.All(field.MapElements.OfType<Trap>(), static trap => Assert.False(IsShown(trap)));
        // Puts the victim four units beside the boulder, near enough to set it rolling.
        var victim = ball.GetCenterPosition() + new VectorFixedPoint2(4, 0);
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, victim, true, false), true);
        WaitUntil(() => ball.IsMoving);
        Assert.True(IsShown(ball));
        // The view has to cover more than 5 units in half a second, so a picture that stays at the
        // trap's place fails even if it is visible.
        var from = view.Transform.Position;
        Step(0.5f);
        Assert.True(Vector3.Distance(from, view.Transform.Position) > 5);
        // The view isn't exactly at the simulated position but moved by TrapOffset, which has to
        // be added before comparing.
        var shown = session.FieldComponent!.GetWorldPositionFromFixedPointPosition(ball.Position3d);
        Assert.Equal(0, Vector3.Distance(shown + PositionComponent.TrapOffset, view.Transform.Position), 0.01f);

        // Looks at the object of the picture itself, because the component exists for hidden traps
        // too.
        static bool IsShown(Trap trap) => ((MapElementComponent)trap.Component!).SpriteComponent!.BuildingSpriteRenderer!.SceneObject.ActiveSelf;
    }

    /// <summary>
    /// Lets boulders roll for ten seconds and compares them again and again with the buildings
    /// nearby, since the drawing order has to change along the way.
    /// </summary>
    [Fact]
    public void Rolling_boulder_is_drawn_over_the_buildings_behind_it_and_under_those_in_front()
    {
        PrepareStage(StageIdWithBoulders);
        var (field, battle) = (session.Field!, BeginAssault());
        var balls = field.MapElements.OfType<TrapBall>().ToList();
        // Gives each boulder its own victim, so that more than one can roll and more buildings are
        // passed.
        foreach (var ball in balls)
        {
            var victim = ball.GetCenterPosition() + new VectorFixedPoint2(4, 0);
            field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, victim, true, false), true);
        }
        WaitUntil(() => balls.Exists(static ball => ball.IsMoving));
        var checks = 0;
        for (var i = 0; i < 100; i++)
        {
            Step(0.1f);
            foreach (var ball in balls.Where(static ball => ball.IsAlive && ball.IsMoving))
                Check(ball);
        }
        // Without this check the test would pass if no boulder ever came near a building.
        Assert.NotEqual(0, checks);

        void Check(TrapBall ball)
        {
            var picture = ((MapElementComponent)ball.Component!).SpriteComponent!;
            // The map holds a list of pictures per cell, or null for a cell without one. A picture
            // can be in several cells, hence the Distinct below.
            var cells = session.FieldComponent!.PotentialOverlapMap.Where(list => list?.Contains(picture) == true);
            foreach (var other in cells.SelectMany(static list => list!).Distinct())
            {
                if (other.MapElement is not Building { IsAlive: true } building)
                    continue;
                // The sum of both coordinates tells the depth on the screen, and the smaller sum
                // is in front. An offset of (-3, 1) gives -2, so the boulder is in front; (2, 1)
                // gives 3, so the building is.
                var offset = ball.Position3d.ToVector2dRemoveY() - building.GetCenterPosition();
                var distance = (offset.x + offset.y).ToFloat();
                // Skips small distances, because movements within a cell don't update the drawing order.
                if (MathF.Abs(distance) < 1.5f)
                    continue;
                checks++;
                var (front, back) = distance < 0 ? (picture, other) : (other, picture);
                // Rules out just the wrong extremes: the front picture must not be in the early
                // layer, nor the back one in the late layer. Two pictures that share another layer
                // pass.
                Assert.NotEqual(VKSortingLayers.EARLY_BUILDINGS, front.BuildingSpriteRenderer!.SortingLayer);
                Assert.NotEqual(VKSortingLayers.LATE_BUILDINGS, back.BuildingSpriteRenderer!.SortingLayer);
            }
        }
    }

    /// <summary>
    /// Follows one unit through a change of sides and its removal. The change creates a new view,
    /// so the ring has to be looked up again each time.
    /// </summary>
    [Fact]
    public void Unit_that_changes_sides_gets_the_ring_of_its_new_side()
    {
        EnableEffects();
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        var unit = new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(unit, true);
        Step(0.2f);
        var before = unit.Component;
        Assert.Equal("ring_friend", GetRingSpriteName());

        // The change is only queued here, so the test waits until the unit really belongs to the
        // defender.
        unit.EnqueueChangeBattleSide(BattleSide.Defence, 0, false);
        WaitUntil(() => unit.BattleSide == BattleSide.Defence);
        Step(0.2f);
        // A new component shows that the view was replaced. Assert.Single in the helpers makes
        // sure that the old one isn't left beside it.
        Assert.NotSame(before, unit.Component);
        Assert.Equal("ring_foe", GetRingSpriteName());

        // The unit is thrown into the air: its view has to be high above the ground soon
        // afterwards and has to vanish in the end.
        unit.Blow();
        Step(0.2f);
        var view = Assert.Single(FindViews());
        Assert.True(view.Transform.Position.Y > 5);
        WaitUntil(() => !FindViews().Any());

        // Searches by unit instead of using unit.Component, so that leftover views are found as
        // well.
        IEnumerable<UnitComponent> FindViews() => session.FieldObject!.GetComponentsInChildren<UnitComponent>().Where(it => it.FieldElement == unit);

        string? GetRingSpriteName() => Assert.Single(FindViews()).SceneObject.FindInChildren("Shadow")!.GetComponent<SpriteRenderer>()!.Sprite?.Name;
    }

    [Fact]
    public void Replay_of_a_defence_marks_the_attackers_as_enemies()
    {
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        // In a replay of a defence, the defender is a copy of the player with the same id.
        field.User!.Id = Player.Instance!.Id;
        var unit = new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(unit, true);
        Step(0.2f);
        // In the test above, an attacker starts with the friendly ring. Here the equal ids of the
        // player and the defender turn the same kind of unit into an enemy.
        Assert.Equal("ring_foe", ((UnitComponent)unit.Component!).SceneObject.FindInChildren("Shadow")!.GetComponent<SpriteRenderer>()!.Sprite?.Name);
    }

    [Fact]
    public void Berserk_animation_is_shown_even_for_a_unit_being_healed()
    {
        EnableEffects();
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        var unit = new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(unit, true);
        Step(0.2f);
        // The healing comes immediately before the berserk signal, with no time between them, so
        // that its display can't have finished yet.
        unit.HealedObservers!.Execute(1, false);
        unit.BerserkEffectObservers.Execute(true);
        Assert.True(((UnitComponent)unit.Component!).SceneObject.GetComponent<Animator>()!.GetBool("Berserk"));
    }

    [Fact]
    public void Units_die_audibly_even_after_the_first_star()
    {
        // The sounds are created and loaded first, because the test later asks for a real audio
        // source.
        SoundManager.Create();
        SoundManager.Load();
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        // Destroys the castle, which wins the first star, and the next line confirms it. The
        // battle goes on, so the unit can still be put on the field.
        field.Castle!.TryAcceptDamage(field.Castle.Hp, null);
        Assert.True(battle.BattleResult.Won);
        var unit = new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(unit, true);
        Step(0.2f);
        var source = SoundManager.GetMainAudioSource(AudioSourceType.SYSTEM_SE, AudioSourceMultiType.PRIMARY)!;
        // Waits for silence, so that a sound after Destroy can come only from the death of the
        // unit.
        WaitUntil(() => !source.IsPlaying);
        unit.Destroy();
        Assert.True(source.IsPlaying);
    }

    /// <summary>
    /// Counts hits by their sound signal and strikes by the picture on the screen, and compares the
    /// two.
    /// </summary>
    [Fact]
    public void Slow_unit_strikes_visibly_only_once_per_hit()
    {
        var player = Player.Instance!;
        // The card has to be among the player's cards and in the selected team before the stage is
        // prepared, so that it is deployed with the others.
        var mage = new Card(player.Id, Master<CardType>.GetList().Find(static type => type.Branch == CardBranch.Mage)!, 0, 0, null, 1000);
        player.Cards.Add(mage);
        player.SelectedTeam.CardList.Add(mage);
        PrepareStage(101);
        var battle = DeployAllCards();
        WaitUntil(() => FindMages().Any());
        var (unit, hits, strikes, isStriking) = (FindMages().First(), 0, 0, false);
        unit.PlayAttackSEObservers += () => hits++;
        // Samples the picture every 0.02 seconds. The loop ends as soon as the third hit is
        // reported.
        for (; hits < 3; Step(0.02f))
        {
            // The second frame of an attack is the strike.
            var picture = ((UnitComponent)unit.Component!).DepthObjectTransform.SceneObject.GetComponent<SpriteRenderer>()!.Sprite;
            var wasStriking = isStriking;
            // The name of the picture tells the frame. A missing picture counts as not striking.
            isStriking = picture != null && Regex.IsMatch(picture.Name, "_1_._1$");
            // Counts just the change from not striking to striking, so a strike that stays visible
            // for several samples counts once.
            strikes += isStriking && !wasStriking ? 1 : 0;
        }
        // The third hit ends the loop before its picture is looked at, so two strikes belong to
        // three hits.
        Assert.Equal(2, strikes);

        IEnumerable<Unit> FindMages() => battle.Field.Units[BattleSide.Attacker].All.Where(unit => unit.Card == mage);
    }

    /// <summary>
    /// The stone belongs to the field and not to the view of the catapult, so its impact has to
    /// appear even when that view is gone.
    /// </summary>
    [Fact]
    public void Catapult_stone_shows_its_impact_after_the_catapult_is_destroyed()
    {
        EnableEffects();
        PrepareStage(101);
        var (field, _) = (session.Field!, BeginAssault());
        var catapult = new Unit(field, new Card(Player.Instance!.Id, CreateCardType(CardBranch.Catapult), 0, 0, null, 1000), BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(catapult, true);
        Step(0.2f);
        var stone = new Shell(field, catapult.Position3d, catapult.Position, default, FixedPoint.ONE, default, default, default, catapult, field.Castle, muteSE: true);
        // Announces the stone by hand, so the test needn't wait until the catapult fires.
        catapult.ProjectilePositionObservers.Execute(stone, true);
        // Removes just the view, and at once. The simulated unit still exists when the stone hits.
        Scene.DestroyNow(((UnitComponent)catapult.Component!).SceneObject);
        stone.HitObservers.Execute(stone);
        Assert.Contains(session.FieldObject!.GetComponentsInChildren<Transform>(), static it => it.SceneObject.Name.StartsWith("CATAPULT_HIT"));
    }

    /// <summary>
    /// Unlike the test above, this one destroys the simulated catapult while its stone is in the
    /// air.
    /// </summary>
    [Fact]
    public void Catapult_stone_is_visible_until_it_lands_even_if_the_catapult_is_destroyed()
    {
        EnableEffects();
        PrepareStage(101);
        var (field, _) = (session.Field!, BeginAssault());
        var catapult = new Unit(field, new Card(Player.Instance!.Id, CreateCardType(CardBranch.Catapult), 0, 0, null, 1000), BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(catapult, true);
        Step(0.2f);
        var stone = new Shell(field, catapult.Position3d, catapult.Position, default, FixedPoint.ONE, default, default, default, catapult, field.Castle, muteSE: true);
        catapult.ProjectilePositionObservers.Execute(stone, true);
        catapult.Destroy();
        Step(0.2f);
        Assert.Single(FindStones());
        // Cancelling the stone has to remove its view immediately, as no time passes before the
        // check.
        stone.Cancel();
        Assert.Empty(FindStones());

        // The prefix also fits names that begin with CATAPULT_HIT, so an impact with such a
        // component would be counted too.
        IEnumerable<PositionComponent> FindStones()
            => session.FieldObject!.GetComponentsInChildren<PositionComponent>().Where(static it => it.SceneObject.Name.StartsWith("CATAPULT"));
    }

    /// <summary>
    /// Counts how often the camera swings to the right of its resting position while the units
    /// march in.
    /// </summary>
    [Fact]
    public void Screen_keeps_shaking_fast_while_reinforcements_march_in()
    {
        PrepareStage(101);
        BeginAssault();
        var cameraParent = GameEnvironment.GetMainCameraTransform()!.Parent!;
        // The resting position has to be read before the shaking starts.
        var (restPosition, side, swings) = (cameraParent.LocalPosition.X, 0, 0);
        session.Field!.ShakeObservers.Execute(new ShakeOwnerFromSummonUnitSkill("SummonUnitSkill", 3 * Scheduler.FIXED_FPS, []));
        for (var i = 0; i < 300; i++)
        {
            Step(0.01f);
            var now = Math.Sign(cameraParent.LocalPosition.X - restPosition);
            // A swing begins when the camera gets to the positive side from the middle or from the
            // other side, so each full movement counts once.
            swings += now > 0 && side <= 0 ? 1 : 0;
            side = now;
        }
        // The 300 steps of 0.01 seconds make 3 seconds, as long as the shaking lasts. This allows
        // about 7 to 10 swings a second.
        Assert.InRange(swings, 20, 30);
    }

    /// <summary>
    /// The drawn shot starts away from the simulated one and has to close the gap steadily, without
    /// moving away in between.
    /// </summary>
    [Fact]
    public void Cannon_shot_approaches_its_simulated_path_during_the_flight()
    {
        EnableEffects();
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        var target = field.MapElements.OfType<Cannon>().First().GetCenterPosition() + new VectorFixedPoint2(8, 0);
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, target, true, false), true);
        WaitUntil(() => FindShots().Any());
        var shot = FindShots().First();
        var (projectile, distances) = (shot.Shell!, new List<float>());
        // Stops when the component no longer shows this projectile, so that a later shot doesn't
        // mix into the measurements.
        for (; shot.Shell == projectile; Step(0.02f))
            distances.Add(Vector3.Distance(shot.Position, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(projectile.Position3d)));
        // Too few values would make the comparison of their order meaningless.
        Assert.InRange(distances.Count, 3, 100);
        // A list that equals its own descending order never rises: 5, 3, 3, 1 passes, and 5, 3, 4
        // fails.
        Assert.Equal(distances.OrderDescending(), distances);

        IEnumerable<ShellComponent> FindShots() => session.FieldObject!.GetComponentsInChildren<ShellComponent>().Where(static it => !it.IsDestroyed);
    }

    [Fact]
    public void Stone_of_a_large_mortar_starts_at_the_mortar()
    {
        EnableEffects();
        PrepareStage(101);
        // The mortar is added to a stage that is already prepared, so it and its view get their
        // battle data separately.
        var mortar = BuildWeapon<TovariMortar>(MapType.TovariMortar, 0);
        mortar.InitializeBattleContext();
        var (field, battle) = (session.Field!, BeginAssault());
        var target = mortar.GetCenterPosition() + new VectorFixedPoint2(10, 10);
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, target, true, false), true);
        Vector3? start = null;
        // Notes the position at the moment of firing, before the stone moves. The view of the
        // stone has to exist already when this observer is called.
        mortar.FireObservers += shell => start = session.FieldObject!.GetComponentsInChildren<ShellComponent>().Single(it => it.Shell == shell).Position;
        WaitUntil(() => start != null);
        Assert.Equal(0, Vector3.Distance(start!.Value, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(mortar.CenterPosition3d)), 0.01f);
    }

    /// <summary>
    /// Fires a bullet along a known path, so the result doesn't depend on where a target happens to
    /// be.
    /// </summary>
    [Fact]
    public void Lightning_points_in_the_direction_of_its_flight()
    {
        EnableEffects();
        PrepareStage(101);
        var tower = BuildWeapon<TeslaTower>(MapType.TeslaTower, 0);
        var (field, battle) = (session.Field!, BeginAssault());
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false), true);
        // BeginAssault can return before battle time runs, so the test waits for it here.
        WaitUntil(() => battle.Scheduler.GameTime > 0);
        var from = tower.CenterPosition3d;
        var bullet = new Bullet(field, new Trajectory(null, tower, from, from + new VectorFixedPoint3(-20, 0, 5)), FixedPoint.HALF);
        // The signal comes before the launch, so that the view can accompany the bullet from its
        // start.
        tower.FireObservers.Execute(bullet);
        bullet.Launch();
        Step(0.1f);
        var lightning = session.FieldObject!.GetComponentsInChildren<ShellComponent>().Single(it => it.Shell == bullet);
        var before = lightning.Position;
        Step(0.1f);
        // The scalar product of two directions is 1 when they agree. The tolerance of 0.01 allows
        // a deviation of about 8 degrees.
        Assert.Equal(1, Vector3.Dot(Vector3.Normalize(lightning.Position - before), lightning.Transform.Forward), 0.01f);
    }

    [Fact]
    public void Railgun_beam_gives_off_sparks_until_it_ends()
    {
        EnableEffects();
        PrepareStage(101);
        var railgun = BuildWeapon<Railgun>(MapType.Railgun, 0);
        BeginAssault();
        // Starts a beam of 8 units without a target. Nothing ends it, so after three seconds the
        // sparks must still be flying.
        railgun.LaserObservers.Execute(new BasicRotatingEffect(railgun.Position3d, railgun.Position3d + new VectorFixedPoint3(8, 0, 0)));
        Step(3);
        var beam = session.FieldObject!.GetComponentsInChildren<RailgunEffectComponent>().Single();
        Assert.True(beam.SceneObject.GetComponentInChildren<ParticleEmitter>()!.IsPlaying);
    }

    [Fact]
    public void Archer_on_a_tower_aims_with_a_new_arrow_after_each_shot()
    {
        PrepareStage(101);
        var (field, battle) = (session.Field!, BeginAssault());
        var cannon = field.MapElements.OfType<Cannon>().First();
        var target = cannon.GetCenterPosition() + new VectorFixedPoint2(8, 0);
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, target, true, false), true);
        var archer = FindArcher(cannon);
        // The animation of a shot consists of the pictures 0 to 2. The last one is shown for 0.26 seconds.
        WaitUntil(() => archer.Sprite!.Name.EndsWith("_2"));
        // Waits longer than the 0.26 seconds of the last picture, so that the archer must have
        // moved on to the next one.
        Step(0.4f);
        // Without a target in range the archer would have no reason to aim, and the check of the
        // picture would mean nothing.
        Assert.True(cannon.IsExistTargetInRange());
        Assert.Matches("^Cannon1_.._0$", archer.Sprite!.Name);
    }

    [Fact]
    public void Arrow_starts_at_the_archer_who_shoots_even_after_a_cancelled_shot()
    {
        PrepareStage(101);
        var cannon = session.Field!.MapElements.OfType<Cannon>().First();
        var picture = (TovariCannonSpriteComponent)((MapElementComponent)cannon.Component!).SpriteComponent!;
        // The first archer aims but doesn't shoot. Then the second one aims.
        cannon.StartMotionObservers.Execute();
        cannon.StartMotionObservers.Execute();
        // The second start has to choose the second archer even though the first one hasn't shot,
        // so the arrow must start where Archer2 stands.
        Assert.Equal(FindArcher(cannon, 2).Transform.Position, picture.CalculateCurrentBarrelPosition());
    }

    /// <summary>
    /// Builds the town on a copy of the player and fights against it, because the tower has to be
    /// in the middle of an upgrade when the battle begins.
    /// </summary>
    [Fact]
    public void Archers_of_a_tower_being_upgraded_look_outwards_and_move()
    {
        var defender = session.ClonePlayer(Player.Instance!);
        var town = defender.Field;
        // Prepares the copied town before the tower is added to it.
        town.InitializeCommonContext(defender, false, defender.MapElementMasterType);
        MapElement.InstantiateFromMaster(town, MapElement.GetId(MapType.Cannon, 0, 0), town.Castle!.MapPosition, findEmpty: true)!.StartUpgrade();
        session.SetBattleData(defender, 5, DateTime.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitForBattleScreen();
        BeginAssault();
        var cannon = session.Field!.MapElements.OfType<Cannon>().First(static cannon => cannon.IsUpgrading());
        var archer = FindArcher(cannon);
        // There are half as many picture directions as direction numbers. Number 6 gives the
        // pictures Cannon1Rest_03_0 and Cannon1Rest_03_1.
        var direction = MapElement.GetDirectionNumber(cannon.GetAngleToCastle()) / 2;
        // Waiting for both pictures shows that the archer faces the right way and that the
        // animation runs.
        WaitUntil(() => archer.Sprite!.Name == $"Cannon1Rest_{direction:00}_0");
        WaitUntil(() => archer.Sprite!.Name == $"Cannon1Rest_{direction:00}_1");
    }

    [Fact]
    public void Wind_effect_starts_at_the_tower_roof_and_ends_with_the_battle()
    {
        EnableEffects();
        PrepareStage(101);
        var field = session.Field!;
        var tower = BuildWeapon<AirDefenceTower>(MapType.AirDefenceTower, 3);
        var middle = tower.GetCenterPosition();
        var groundPosition = session.FieldComponent!.GetWorldPositionFromFixedPointPosition(middle);
        // Tries several directions, because the wind has to start at the roof whichever way it
        // blows.
        foreach (var offset in new VectorFixedPoint2[] { new(8, 0), new(1, 8), new(1, -8), new(-6, -5) })
        {
            var gust = Blow(offset);
            var wind = Assert.Single(FindWinds()).Transform;
            // Measures the height along the upward direction of the camera, which is how far above
            // the foot of the tower the wind appears on the screen.
            Assert.InRange(Vector3.Dot(wind.Position - groundPosition, Camera.Main!.Transform.Up), 5, 12);
            // The picture is stretched to the range of the tower: its scale is a tenth of the
            // range in world units.
            Assert.Equal(tower.MaxRange * FieldComponent.TILE_W / 10, wind.LocalScale.X, 0.01f);
            // Ends the gust before the next one, as Assert.Single would otherwise find two winds.
            gust.Destroy();
        }

        var battle = BeginAssault();
        Blow(new(8, 0));
        Step(0.2f);
        Assert.Single(FindWinds());
        // Here the gust itself isn't destroyed, so the wind has to disappear because the battle
        // ends.
        battle.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        Step(0.2f);
        Assert.Empty(FindWinds());

        ConeAreaOfEffect Blow(VectorFixedPoint2 offset)
        {
            var gust = new ConeAreaOfEffect(field, middle.ToVector3dAppendY(FixedPoint.Create(15)), middle + offset, 4, 30, FixedPoint.ONE, tower.MaxRange, false, 15);
            tower.FireObservers.Execute(gust);
            return gust;
        }

        IEnumerable<PositionComponent> FindWinds()
            => session.FieldObject!.GetComponentsInChildren<PositionComponent>().Where(static it => it.SceneObject.Name.StartsWith("AirDefenceTower_a"));
    }

    [Fact]
    public void Units_keep_moving_while_all_hit_point_bars_disappear()
    {
        PrepareStage(101);
        var army = DeployAllCards().Field.Units[BattleSide.Attacker];
        Step(5);
        var units = army.All.ToList();
        // A fifth of the full hit points makes the bars appear without killing a healthy unit.
        units.ForEach(static unit => unit.TryAcceptDamage(unit.MaxHp / 5, null, ignoreDefenceValue: true));
        // Watches the units for four seconds, while the bars go away again.
        for (var frame = 0; frame < 80; frame++)
        {
            Step(0.05f);
            foreach (var unit in units.Where(static unit => unit.IsAlive))
            {
                var view = (UnitComponent)unit.Component!;
                // A unit that is hit is shown slightly beside its position.
                Assert.InRange(Vector3.Distance(view.GetUnitPosition() with { Y = 0 }, view.Transform.Position with { Y = 0 }), 0, 0.5f);
            }
        }
        // Makes sure that the loop had living units to check up to its end.
        Assert.Contains(units, static unit => unit.IsAlive);
    }

    /// <summary>The units include branches that no card of the game has.</summary>
    [Fact]
    public void Battle_with_all_unit_types_and_weapons_causes_no_exceptions()
    {
        // Records from the start, so that exceptions during the preparation count too.
        var errors = LoggedExceptions.Record();
        Velmora.SoundManager.Create();
        EnableEffects();
        var (attacker, defender) = (Player.Instance!, session.ClonePlayer(Player.Instance!));
        // Leaves out the first value of the enumeration. The ids start at 1000 plus the branch, so
        // they differ from one another.
        foreach (var branch in Enum.GetValues<CardBranch>().Skip(1))
        {
            var card = new Card(attacker.Id, CreateCardType(branch), 0, 0, null, 1000 + (long)branch);
            attacker.Cards.Add(card);
            attacker.SelectedTeam.CardList.Add(card);
        }
        var town = defender.Field;
        town.InitializeCommonContext(defender, false, defender.MapElementMasterType);
        // Takes one entry per building type. The element made in the condition just shows its
        // class, and the one for the town is created separately.
        foreach (var master in Master<MapElementMaster>.GetList().DistinctBy(static master => master.BuildingType))
        {
            if (MapElement.CreateFromMaster(master) is Trap or DefenceBuilding or Fountain)
                MapElement.InstantiateFromMaster(town, master.Id, town.Castle!.MapPosition, findEmpty: true);
        }
        // Brings the ballista's other mode into the battle as well.
        town.MapElements.OfType<Ballista>().First().SwitchMode();
        session.SetBattleData(defender, 5, DateTime.UtcNow);
        session.SetupBattle(BattleMode.Multi, false);
        WaitForBattleScreen();

        var (field, battle) = (session.Field!, BeginAssault());
        var (weapons, cards) = (field.MapElements.FindAll(static element => element is Trap or DefenceBuilding or Fountain), battle.Team.CardList);
        for (var i = 0; i < 8 * weapons.Count; i++)
        {
            // Places units in all directions, because some weapons can only hit units in one direction.
            var (sin, cos) = MathF.SinCos(i % 8 * MathF.PI / 4);
            // Eight units surround each weapon at steps of 45 degrees. For i = 11 that is weapon 1
            // at 135 degrees, which rounds to the offset (-3, 3).
            var position = weapons[i / 8].GetCenterPosition() + new VectorFixedPoint2((int)MathF.Round(4 * cos), (int)MathF.Round(4 * sin));
            // Goes through the last 13 cards in turn, where the added branches are. As 13 and 8
            // have no common factor, the directions get different cards from weapon to weapon.
            field.PutUnit(new Unit(field, cards[^(1 + i % 13)], BattleSide.Attacker, position, true, false), true);
        }
        Step(15);
        ErrorList.AssertEmpty(errors);
        // An empty error list means little if the battle has stopped, so the battle time has to
        // show that it kept running.
        Assert.InRange(battle.Scheduler.GameTime, 500, int.MaxValue);
    }

    /// <summary>Adds a card type of this branch to the game data, with the name and the skill of an archer.</summary>
    private static CardType CreateCardType(CardBranch branch)
    {
        // So many hit points that the units survive long tests under fire.
        const int HP = 1000000;
        var model = Master<CardType>.GetList().Find(static type => type.Branch == CardBranch.Archer)!;
        // The id follows from the branch, so branches don't collide. A second call for the same
        // branch uses the same id again.
        var id = 999000 + (int)branch;
        // Branches that aren't listed fight without a projectile, and below they get a range of 1
        // instead of 4.
        var shot = branch switch
        {
            CardBranch.Catapult => CardProjectileType.Shell,
            CardBranch.Archer or CardBranch.ArcheryCavalry or CardBranch.Medic or CardBranch.Mage => CardProjectileType.Bullet,
            _ => CardProjectileType.None,
        };
        Master<CardType>.Add(id, SampleTable.Create(builder => CardType.CreateCardType(
            builder, id: id, symbol: builder.CreateString(model.Symbol), name: builder.CreateString(model.Name), branch: branch, role: CardRole.Attacker,
            skillId: model.SkillId, maxRange: shot == CardProjectileType.None ? 1 : 4, abilityWait: 50, abilityStartup: 10, velocity: 16, initialHp: HP, maxHp: HP, maxLv: 1,
            initialAbility: 20, maxAbility: 20, initialSubAbility: 10, maxSubAbility: 10, target: CardTarget.Both, projectileType: shot, unitTotalCount: 1, unitCountPerLine: 1)));
        return Master<CardType>.Get(id);
    }

    /// <summary>Returns an archer on the tower: the game shows cannons as towers with archers.</summary>
    private static SpriteRenderer FindArcher(Cannon cannon, int number = 1)
        => ((MapElementComponent)cannon.Component!).SceneObject.FindInChildren("Archer" + number)!.GetComponent<SpriteRenderer>()!;

    /// <summary>
    /// Creates the effect manager from its prefab. Tests that look for effects need it before the
    /// field is set up.
    /// </summary>
    private static void EnableEffects()
        => Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater").GetComponent<EffectCreaterManager>()!.Initialize();

    /// <summary>Adds a building near the castle, and creates its view.</summary>
    private T BuildWeapon<T>(MapType type, int level) where T : MapElement
    {
        var field = session.Field!;
        var id = MapElement.GetId(type, level, 0);
        var weapon = (T)MapElement.InstantiateFromMaster(field, id, field.Castle!.MapPosition, findEmpty: true)!;
        // The views of the stage exist already, so the new building needs its own view, prepared
        // for battle.
        session.FieldComponent!.CreateObject(weapon)!.GetComponent<MapElementComponent>()!.InitializeBattleContext();
        return weapon;
    }

    private BattlePlayer BeginAssault()
    {
        var battle = session.Field!.BattlePlayer!;
        // The headquarters has to stand before the assault starts.
        PlaceHeadquarters(battle);
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        // Waits for the battle mode and the end of loading, but not for battle time to pass.
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        return battle;
    }
}
