/*
 * Stages small battles to compare what the player is shown with what attacks really do.
 * StartBattle makes a new field with a castle and a running battle, and stores both for Build,
 * Place and Run, so it must be called first. Build then adds a building that is ready for battle,
 * and Place adds attackers that wait for orders. Run advances the battle frame by frame, so that
 * the effects of an attack can be read from the units and buildings afterwards.
 */
namespace Tovari;

/// <summary>Tests that the damage shown for cards and the damage type shown for weapons match real attacks.</summary>
[Collection("Shared state")]
public sealed class DisplayedDamageTests : IDisposable
{
    /// <summary>The card of the units at which the weapons shoot. These units have many hit points.</summary>
    private const int TARGET_CARD_ID = 4001604;

    private readonly SampleHome home = new();
    private Field field = new();
    private BattlePlayer battle = null!;

    public DisplayedDamageTests() => home.Player.TutorialData.CurrentStep = TutorialStep.END;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(MapType.Wall)]
    [InlineData(MapType.ResourceStorage)]
    [InlineData(MapType.Cannon)]
    [InlineData(MapType.Castle)]
    [InlineData(MapType.Barrack)]
    public void Cards_deal_the_damage_that_their_pages_show(MapType target)
    {
        foreach (var type in Master<CardType>.GetList().Where(static type => type.Role != CardRole.Healer))
        {
            // An ability object without learned abilities still lists those of the card type, so
            // each type can be tested with none and with all of them.
            var all = new CardAbility(type, []).GetOwnerCardAbilityParamaterTypeList().ConvertAll(static ability => ability.Id);
            foreach (var learned in (List<int>[])[[], all])
            {
                var card = new Card(home.Player.Id, type, 0, 0, learned, 1);
                StartBattle(card);
                // The castle already stands on the field since StartBattle, while other targets
                // are built at level 9.
                var building = target == MapType.Castle ? field.Castle! : Build(target, 9);
                var centre = building.GetCenterPosition();
                var unit = Place(card, centre.x.ToInt() - 2, centre.y.ToInt());
                // According to its page, a wall breaker destroys a wall with one blow.
                var displayedDamage = type.Role == CardRole.WallBreaker && target == MapType.Wall ? building.MaxHp
                    : (int)MathF.Ceiling(unit.AbilityValue.Value * CardAbility.GetSpecialAttackRate(card).GetValueOrDefault(building.EnemyCategory, 100) / 100);
                // A wall breaker deals its damage by exploding, not by a normal attack.
                if (type.Role == CardRole.WallBreaker)
                    unit.Explode();
                else
                    unit.Attack(building);
                Run(100);
                // A building can't lose more than it has, so the shown damage is capped at MaxHp.
                // For example, a value of 25 at a rate of 150 gives 37.5 and is shown as 38. A
                // loss of 37 or 39 passes too, because differences below 2 are allowed.
                Assert.True(Math.Abs(Math.Min(displayedDamage, building.MaxHp) - (building.MaxHp - building.Hp)) < 2,
                    $"{type.Name} with {learned.Count} abilities: the page shows a damage of {displayedDamage}, but the building lost {building.MaxHp - building.Hp} of {building.MaxHp} hit points.");
            }
        }
    }

    [Theory]
    [InlineData(MapType.Cannon)]
    [InlineData(MapType.FireArcherTower)]
    [InlineData(MapType.Mortar)]
    [InlineData(MapType.AirDefenceTower)]
    [InlineData(MapType.AirDefenceMissile)]
    [InlineData(MapType.TeslaTower)]
    [InlineData(MapType.Ballista)]
    [InlineData(MapType.SpearLauncher)]
    [InlineData(MapType.Railgun)]
    [InlineData(MapType.TovariMortar)]
    public void Displayed_damage_type_matches_how_many_units_a_weapon_hits(MapType type)
    {
        var card = new Card(home.Player.Id, Master<CardType>.Get(TARGET_CARD_ID), 0, 0, [], 1);
        StartBattle(card);
        var weapon = Build(type, 0);
        var centre = weapon.GetCenterPosition();
        // The three units stand in neighbouring cells, so that a weapon with an area effect can
        // reach more than one.
        var row = Enumerable.Range(8, 3).Select(distance => Place(card, centre.x.ToInt() + distance, centre.y.ToInt())).ToList();
        // Stops at the first frame with a damaged unit. Later shots could hit other units and make
        // a weapon for single targets look like one for many.
        for (var frame = 0; frame < 1000 && !row.Exists(static unit => unit.IsDamaged); frame++)
            Run(1);
        // If no unit is hit within the 1000 frames, the weapon must have no damage type.
        Assert.Equal(weapon.BuildingInfo.damageType, row.Count(static unit => unit.IsDamaged) switch { 0 => null, 1 => DamageType.Single, _ => DamageType.Multi });
    }

    private void StartBattle(Card card)
    {
        field = new Field();
        var team = home.Player.Teams[0];
        team.CardList.Clear();
        team.CardList.Add(card);
        // The castle is placed before the field's contexts are initialized. Buildings that come
        // later miss that step, so Build initializes theirs one by one.
        field.CreateMapElement(field.Map.GetPosFromXY(60, 60), MapType.Castle, 0, 0)!.ForceNormalState();
        field.InitializeCommonContext(new Player { Id = 8, Field = field, Resources = new UserResources(8) }, true, MapElementMasterType.Normal);
        battle = new BattlePlayer(new Scheduler(), null, field, home.Player, team, 1, BattleMode.Single, null, default);
        field.InitializeBattleContext(battle);
        battle.BattleStatus.StartBattle();
        Run(2);
    }

    private MapElement Build(MapType type, int level)
    {
        var element = field.CreateMapElement(field.Map.GetPosFromXY(20, 20), type, type == MapType.ResourceStorage ? (int)ResourceType.Gold : 0, level)!;
        element.ForceNormalState();
        element.InitializeCommonContext();
        // The railgun is turned step by step until it has the direction for an angle of zero,
        // before its battle context is set up.
        while (element is Railgun gun && gun.GetDirection() != MapElement.GetDirectionNumber(FixedPoint.ZERO))
            gun.Rotate();
        element.InitializeBattleContext();
        return element;
    }

    /// <summary>Places an attacker that doesn't move or attack automatically.</summary>
    private Unit Place(Card card, int x, int y)
    {
        // HALF moves the unit from the corner of the cell to its middle.
        var unit = field.CreateUnit(new VectorFixedPoint2(x, y) + VectorFixedPoint2.HALF, card, BattleSide.Attacker, false, false);
        // Replaces the unit's own algorithm, so that only the test's calls of Attack or Explode
        // cause damage.
        unit.Algorithm = new SampleBattle.ControlledAlgorithm(unit);
        return unit;
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            battle.LogicUpdate();
    }
}
