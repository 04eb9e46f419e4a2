namespace Tovari;

[Collection("Masters")]
public class ProtectionTests
{
    private const int Frames = 50;

    private static readonly CardType owner = SampleBattle.CreateCard(101);
    private static readonly CardType friend = SampleBattle.CreateCard(201);

    private readonly SampleBattle battle = new(owner, friend);

    [Fact]
    public void Who_stands_near_is_protected_too_but_only_the_owner_shows_the_skill()
    {
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.Undying, Frames.ToString(), "0", "3");
        type.EffectTarget = SkillTargetType.OwnAndOwnAround;
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(type.Id, type);
        Unit[] units = [battle.Place(owner, 20, 20), battle.Place(friend, 22, 20), battle.Place(friend, 30, 20)];
        var shown = new List<Unit>();
        foreach (var unit in units)
        {
            unit.AddSkillEffectObservers += effect =>
            {
                if (effect.RemoveDelayFrame > 0 && effect.StatusType == FieldElementStatusType.NONE)
                    shown.Add(unit);
            };
        }
        battle.Driver.AddSkillPower(150, AbilityEnemyCategory.None);
        new Skill(battle.Attacker.Cards[0], battle.Driver).Execute();
        Assert.Equal([true, true, false], units.Select(Unit.IsUnitUndying));
        Assert.Equal([units[0]], shown);
        battle.Run(Frames + 1);
        Assert.DoesNotContain(units, Unit.IsUnitUndying);
    }

    [Theory]
    [InlineData(CardRole.WallJumper, true)]
    [InlineData(CardRole.Attacker, false)]
    public void Some_jump_the_walls_that_others_must_break(CardRole role, bool isIntact)
    {
        var type = SampleBattle.CreateCard(301, role: role);
        var castle = battle.Field.Castle!;
        var (left, top) = ((int)(castle.Position.x.GetRaw() >> 8), (int)(castle.Position.y.GetRaw() >> 8));
        var walls = Enclose(left, top, 8);
        var unit = battle.Place(type, left - 14, top);
        unit.Algorithm = CardTypeExtension.CreateAlgorithm(unit, CardFavorite.Any, false, false, false);
        unit.CalculateDestination();
        for (var frame = 0; frame < 6000 && !castle.IsDamaged; frame++)
            battle.Run(1);
        Assert.True(castle.IsDamaged);
        Assert.Equal(isIntact, walls.TrueForAll(static wall => !wall.IsDamaged));
    }

    [Theory]
    [InlineData(CardRole.WallJumper, true)]
    [InlineData(CardRole.Attacker, false)]
    public void Guards_stay_within_their_own_walls_unless_they_can_jump_them(CardRole role, bool isOut)
    {
        Enclose(20, 20, 4);
        var raider = battle.Place(friend, 27, 20);
        var guard = battle.Place(SampleBattle.CreateCard(301, role: role), 20, 20, BattleSide.Defence);
        guard.Algorithm = CardTypeExtension.CreateAlgorithm(guard, CardFavorite.Any, false, false, false);
        guard.CalculateDestination();
        battle.Run(3000);
        Assert.Equal(isOut, raider.IsDamaged);
    }

    private List<MapElement> Enclose(int left, int top, int distance) =>
    [
        .. from x in Enumerable.Range(left - distance, 2 * distance + 1)
           from y in Enumerable.Range(top - distance, 2 * distance + 1)
           where Math.Max(Math.Abs(x - left), Math.Abs(y - top)) == distance
           select battle.Build(MapType.Wall, x, y),
    ];
}
