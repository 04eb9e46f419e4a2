/*
 * Checks what a unit's attacks do in a small simulated battle: which algorithm its card gets, how
 * much damage it deals, when hits land, and how charms, berserker bonuses and explosions change
 * units and buildings. xUnit creates a new instance for each test case, so the battle is fresh
 * while the soldier card is shared. Tests place units, call an action directly or let battle.Run
 * advance the frames, then compare hit points, sides or attack times. The common collection keeps
 * these classes from running in parallel, because card and skill masters are static tables.
 */
namespace Tovari;

[Collection("Masters")]
public class UnitAttackTests
{

    private static readonly CardType soldier = SampleBattle.CreateCard(101);

    private readonly SampleBattle battle = new(soldier);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Element_changers_that_prefer_defence_buildings_get_the_matching_algorithm(bool isSentBySkill)
    {
        var changer = SampleBattle.CreateCard(101, favorite: CardFavorite.DefenceBuilding, role: CardRole.ElementChanger);
        var unit = new SampleBattle(changer).PlaceUnit(changer, 30, 30);
        // IsType accepts only the exact type, so an algorithm for another building class, or a
        // derived one, fails. The flag for changes by a skill must not alter the result.
        Assert.IsType<FavoriteMapElementAttackerAlgorithm<DefenceBuilding>>(
            CardTypeExtension.CreateAlgorithm(unit, CardFavorite.DefenceBuilding, isChangeAlgorithmBySkill: isSentBySkill));
    }

    [Theory]
    [InlineData(CardBranch.Soldier, CardFavorite.Any, MapType.Wall, 100)]
    [InlineData(CardBranch.Ram, CardFavorite.Any, MapType.Wall, 300)]
    [InlineData(CardBranch.Soldier, CardFavorite.Wall, MapType.Wall, 200)]
    [InlineData(CardBranch.Soldier, CardFavorite.Treasure, MapType.ResourceStorage, 200)]
    [InlineData(CardBranch.Soldier, CardFavorite.Treasure, MapType.Mortar, 100)]
    public void Units_deal_more_damage_to_their_favourite_targets(CardBranch branch, CardFavorite favorite, MapType target, int damage)
    {
        var unit = battle.PlaceUnit(SampleBattle.CreateCard(201, branch, favorite), 20, 20);
        var element = battle.Field.CreateMapElement(
            battle.Field.Map.GetPosFromXY(30, 30), target, target == MapType.ResourceStorage ? 1 : 0, 0)!;
        // An ordinary hit deals 100. A ram triples that against a wall, and a favourite target
        // doubles it. A mortar is no treasure, so that unit stays at 100.
        Assert.Equal(damage, unit.CalculateDealDamage(element, out _));
        // The raised value acts as a lower limit here, not as a replacement: 100 and 200 become
        // 250, but the ram keeps its 300.
        unit.SpecificAttackValue.Raise(250, 10, Raiser.Type.Skill, CardFavorite.Any, true, null);
        Assert.Equal(Math.Max(damage, 250), unit.CalculateDealDamage(element, out _));
    }

    [Fact]
    public void Fire_deals_critical_damage_to_riders_unless_a_skill_protects_them()
    {
        var archer = battle.PlaceUnit(SampleBattle.CreateCard(201, CardBranch.ArcheryCavalry), 20, 20);
        var rider = battle.PlaceUnit(SampleBattle.CreateCard(301, CardBranch.Cavalry), 21, 20, BattleSide.Defence);
        // The tuple's elements are evaluated from left to right, so isCritical is already set by
        // the call when it is read as the second element.
        Assert.Equal((2000, true), (archer.CalculateDealDamage(rider, out var isCritical), isCritical));
        rider.SetInvalidWeak(new WeakTypeStatus { WeakType = WeakType.Fire });
        Assert.Equal((100, false), (archer.CalculateDealDamage(rider, out isCritical), isCritical));
    }

    [Fact]
    public void Splash_damage_hits_only_nearby_enemies()
    {
        // With a range of 2, the victims at x = 21 and 22 are hit, but not the one at 23, three
        // cells away from the attacker.
        var attacker = battle.PlaceUnit(SampleBattle.CreateCard(201, targetRange: 2), 20, 20);
        Unit[] victims = [.. Enumerable.Range(21, 3).Select(x => battle.PlaceUnit(soldier, x, 20, BattleSide.Defence))];
        // The friend stands right beside the attacker, well within the range, so only its side can
        // spare it.
        var friend = battle.PlaceUnit(soldier, 20, 21);
        attacker.Attack(victims[0]);
        Assert.Equal([900, 900, 1000], victims.Select(victim => victim.Hp));
        Assert.Equal(1000, friend.Hp);
    }

    [Theory]
    [InlineData(CardProjectileType.Bullet, 0)]
    [InlineData(CardProjectileType.Shell, 0)]
    [InlineData(CardProjectileType.None, 100)]
    public void A_projectile_hurts_when_it_arrives(CardProjectileType projectile, int damageAtOnce)
    {
        var archer = battle.PlaceUnit(SampleBattle.CreateCard(201, CardBranch.Archer, maxRange: 8, projectile: projectile), 20, 20);
        var victim = battle.PlaceUnit(soldier, 26, 20, BattleSide.Defence);
        archer.Attack(victim);
        // Bullets and shells leave the victim at 1000 at first; without a projectile it drops to
        // 900 at once.
        Assert.Equal(1000 - damageAtOnce, victim.Hp);
        battle.Run(100);
        // All three cases end at 900, so a projectile's damage is neither lost nor applied twice.
        Assert.Equal(900, victim.Hp);
    }

    [Fact]
    public void A_speed_bonus_shortens_the_interval_between_attacks()
    {
        var attacker = battle.PlaceUnit(soldier, 20, 20);
        var hits = new List<int>();
        attacker.AttackObservers += _ => hits.Add(attacker.Time);
        ((SampleBattle.ControlledAlgorithm)attacker.Algorithm).AttackTarget = battle.PlaceUnit(SampleBattle.CreateCard(301), 21, 20, BattleSide.Defence);
        battle.Run(70);
        // The normal interval is 51 frames, which would put the third attack at 112.
        Assert.Equal([10, 61], hits);
        // Runs until half of the wait for the next attack is over. At double speed, the other half takes half the time.
        battle.Run(16);
        attacker.AbilitySpeedValue.Raise(RaisableValue.RaiseType.Mul, 100, 1000, Raiser.Type.Skill, true, null);
        battle.Run(40);
        // The bonus also shortens the wait that has already begun: the third attack comes at 100
        // instead of 112. The next full interval takes 26 frames instead of 51.
        Assert.Equal([10, 61, 100, 126], hits);
    }

    [Fact]
    public void A_charmer_converts_a_limited_number_until_their_buffs_are_cancelled()
    {
        // The subAbility of 2 is the number of enemies that one charm can convert, so two of the
        // four victims change sides.
        var charmer = battle.PlaceUnit(SampleBattle.CreateCard(201, subAbility: 2), 20, 20);
        Unit[] victims = [.. Enumerable.Range(21, 4).Select(x => battle.PlaceUnit(soldier, x, 20, BattleSide.Defence))];
        charmer.Charm(victims[0], battle.Field.Units[BattleSide.Defence]);
        battle.Run(1);
        Assert.Equal(
            [BattleSide.Attacker, BattleSide.Attacker, BattleSide.Defence, BattleSide.Defence], victims.Select(victim => victim.BattleSide));
        // Converted units are appended to the collection of their new side in the order of
        // conversion, which makes the second victim the last.
        Assert.Same(victims[1], battle.Field.Units[BattleSide.Attacker].All.Last());

        battle.Field.OnUnitInvalidBuffAndSkill(victims[0]);
        battle.Run(1);
        Assert.Equal(BattleSide.Defence, victims[0].BattleSide);
        // Cancelling again must not switch the victim's side a second time, since it is no longer
        // charmed.
        battle.Field.OnUnitInvalidBuffAndSkill(victims[0]);
        battle.Run(1);
        Assert.Equal(BattleSide.Defence, victims[0].BattleSide);
    }

    [Fact]
    public void Berserkers_gain_attack_and_speed_once_after_taking_damage()
    {
        var berserker = battle.PlaceUnit(SampleBattle.CreateCard(201, CardBranch.Berserker, subAbility: 50), 20, 20, BattleSide.Defence);
        var attacker = battle.PlaceUnit(soldier, 21, 20);
        attacker.Attack(berserker);
        attacker.Attack(berserker);
        // The subAbility of 50 is a percentage: attack rises from 100 to 150 and velocity from 16
        // to 24. If the second hit triggered the bonus again, both would be higher.
        Assert.Equal((150, 24), (berserker.AbilityValue.Value, berserker.VelocityValue.Value));
        berserker.InvalidBuffs();
        Assert.Equal((100, 16), (berserker.AbilityValue.Value, berserker.VelocityValue.Value));
    }

    [Fact]
    public void An_exploding_bomber_dies_and_does_not_damage_its_own_headquarters()
    {
        var bomber = battle.PlaceUnit(SampleBattle.CreateCard(201, role: CardRole.AreaBreaker, attack: 20, targetRange: 3), 30, 30);
        var hq = battle.Field.CreateHQInstantly(battle.Field.Map.GetPosFromXY(24, 28), battle.Attacker.Field);
        var mortar = battle.Field.CreateMapElement(battle.Field.Map.GetPosFromXY(32, 28), MapType.Mortar, 0, 0, initializeContext: true)!;
        mortar.InitializeBattleContext();
        var victim = battle.PlaceUnit(soldier, 31, 31, BattleSide.Defence);
        // The hit points are read before the explosion, as the headquarters must keep exactly this
        // value.
        var hp = hq.Hp;
        bomber.Explode();
        // The attack of 20 costs the soldier 20 hit points but destroys the mortar outright, so a
        // bomber with this role does not treat buildings like units.
        Assert.Equal((true, hp, false, 980), (bomber.IsDead, hq.Hp, mortar.IsAlive, victim.Hp));
        Assert.Equal(0, battle.Field.Units[BattleSide.Attacker].Count);
    }

    /// <summary>Units can walk across the headquarters, but a defender's explosion must still damage this building.</summary>
    [Fact]
    public void A_defending_bomber_damages_the_headquarters_but_not_its_own_buildings()
    {
        var bomber = battle.PlaceUnit(SampleBattle.CreateCard(201, role: CardRole.WallBreaker, attack: 20, targetRange: 3), 30, 30, BattleSide.Defence);
        var hq = battle.Field.CreateHQInstantly(battle.Field.Map.GetPosFromXY(26, 30), battle.Attacker.Field);
        var mortar = battle.AddElement(MapType.Mortar, 32, 28);
        bomber.Explode();
        // This bomber belongs to the defence, so the mortar is its own and stays whole, while the
        // attacker's headquarters loses exactly the attack value of 20.
        Assert.Equal((hq.MaxHp - 20, mortar.MaxHp), (hq.Hp, mortar.Hp));
    }
}
