/*
 * Builds a battle recording from a seed, with no player or stored town involved. Create runs the
 * steps in a fixed order: the constructor seeds the generator and picks a general, BuildBase fills
 * the field, CreateCard makes the attackers, and CreateInputs schedules their actions on that
 * finished field. All steps share one generator and one field, so each result depends on the draws
 * before it. Adding, removing or reordering a draw changes what later steps produce for a given
 * seed.
 */
namespace Tovari.Battles;

/// <summary>Creates battles with a random base, team and inputs. The same seed gives the same battle.</summary>
public class RandomBattle
{
    /// <summary>All inputs except the spells come before this frame.</summary>
    private const int LAST_INPUT_FRAME = 1000;

    private const int LAST_SPELL_FRAME = 4000;
    private const int TEAM_SIZE = 6;
    private const int SPELL_COUNT = 8;

    /// <summary>Start of all construction work, so late that none of it ends during a battle.</summary>
    private static readonly DateTime constructionStart = new(3000, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly StandaloneRandom random = new();
    private readonly Field field = new();
    private readonly List<Card> team = [];
    private readonly int generalId;

    private RandomBattle(int seed)
    {
        // Must precede the first draw, which is the choice of the general on the next line.
        random.SetSeed(seed);
        generalId = Choose(Master<GeneralType>.GetList()).Id;
    }

    /// <param name="hasConstructionWork">Whether about a third of the buildings are being built or upgraded. Nothing else differs.</param>
    public static BattleRecording Create(int seed, bool hasConstructionWork = false)
    {
        // CreateCard picks from the generated IDs and looks them up in the card master data, so
        // they are registered before any card is made.
        GeneratedCards.Register();
        var battle = new RandomBattle(seed);
        battle.BuildBase();
        for (var i = 1; i <= TEAM_SIZE; i++)
            battle.team.Add(battle.CreateCard(HeadlessBattle.ATTACKER_ID, i));
        var inputs = battle.CreateInputs();
        // Runs after all other draws, so a seed yields the same base, team and inputs with or
        // without construction work.
        if (hasConstructionWork)
            battle.StartConstruction();
        return new(seed, battle.generalId, battle.field, battle.team, inputs);
    }

    private void BuildBase()
    {
        var map = field.Map;
        var castleLevelCount = Master<MapElementMaster>.GetList().Count(static master => MapElementExtensions.CalculateMapType(master) == MapType.Castle);
        field.CreateMapElement(map.GetPosFromXY(40, 40), MapType.Castle, 0, random.Range(0, castleLevelCount), findEmpty: true);
        foreach (var master in MapElement.GetPurchasableBuildingItems(MapElementMasterType.Normal, DateTime.UnixEpoch))
        {
            // A building's master ID increases by 1 with each level.
            var levelCount = MapElementExtensions.GetMaxLevel(master, MapElementMasterType.Normal) - master.Level + 1;
            // The upper bound of Range is exclusive, so + 1 lets the count reach the building
            // limit.
            for (var count = random.Range(0, field.GetBuildingLimit(master.Id) + 1); count > 0; count--)
            {
                // Gives even coordinates from 6 to 76.
                var place = map.GetPosFromXY(2 * random.Range(3, 39), 2 * random.Range(3, 39));
                // With a first level of 0 and a maximum of 9, levelCount is 10 and the offset 0 to
                // 9. Without space the result is null and the building is left out, so fewer may
                // stand than were drawn.
                if (MapElement.InstantiateFromMaster(field, master.Id + random.Range(0, levelCount), place, findEmpty: true, nullIfNoSpace: true) is { } element)
                    ConfigureBuilding(element);
            }
        }
    }

    private void ConfigureBuilding(MapElement element)
    {
        // Three in four barracks get a defender. Other buildings skip this draw because && stops
        // early.
        if (element is IBarrack barrack && random.Range(0, 4) > 0)
            barrack.Card = CreateCard(HeadlessBattle.DEFENDER_ID, element.ObjectId);
        if (element is Ballista ballista && random.Range(0, 2) == 0)
            ballista.SwitchMode();
    }

    private void StartConstruction()
    {
        foreach (var element in field.MapElements)
        {
            if (random.Range(0, 3) > 0)
                continue;
            TimeService.RunWithCommandTime(constructionStart, element.StartUpgrade);
            if (random.Range(0, 2) == 0)
                element.ForceChangeState(BuildingState.UnderConstruction);
        }
    }

    private Card CreateCard(long owner, int id)
    {
        // Sorting makes the choice independent of the enumeration order of the IDs, which could
        // otherwise give another card for the same seed.
        var types = random.Range(0, 2) == 0 ? GeneratedCards.Ids : Master<CardType>.Dictionary.Keys.Where(static type => type < GeneratedCards.FIRST_CARD_ID);
        var card = new Card(owner, Master<CardType>.Get(Choose(types.Order().ToList())), 0, 0, [], id);
        card.AddExp(card.GetNeedExpByLevel(random.Range(1, card.Type.MaxLv + 1)), ResourceChangeReason.UNKNOWN);
        return card;
    }

    private EventRecorder CreateInputs()
    {
        var recorder = new EventRecorder(field, new Scheduler());
        var (width, height) = (HQ.GetBaseRooms().GetLength(1), HQ.GetBaseRooms().GetLength(0));
        // The search starts at a random cell and depends on the buildings already placed.
        var camp = field.FindEmptySpace(width, height, field.Map.GetEvenPos(random.Range(0, Field.FIELD_AREA)), field.CheckEmptySpaceHQ);
        // Frame -1 is before the battle.
        var inputs = new List<ControlEvent> { new HQCreationEvent(camp, -1), new AssaultEvent(-1) };
        foreach (var card in team)
            inputs.Add(new SummonEvent(card.Id, GetRandomEdgePosition(), GetRandomEdgePosition(), false, random.Range(0, LAST_INPUT_FRAME)));
        foreach (var ability in new General(generalId).UnlockedAbilities.Values)
        {
            if (ability.Type.LogicType == GeneralAbilityLogicType.CallCardSkill)
                inputs.Add(new GeneralAbilityEvent(generalId, ability.TypeId, random.Range(0, LAST_INPUT_FRAME)));
        }
        // The spells target buildings, even if these have already been destroyed when the spell is used.
        for (var i = 0; i < SPELL_COUNT; i++)
            inputs.Add(new SpellEvent(Choose(Master<SpellType>.GetList()).SpellLogicType, Choose(field.MapElements).GetCenterPosition(), random.Range(0, LAST_SPELL_FRAME)));
        // OrderBy is stable, so the headquarters still come before the assault although both have
        // frame -1.
        foreach (var input in inputs.OrderBy(static input => input.FrameNum))
            recorder.Add(input);
        return recorder;
    }

    /// <summary>Returns the centre of a random cell near the edge of the field, because few buildings stand there.</summary>
    private VectorFixedPoint2 GetRandomEdgePosition()
    {
        // Leaves out the outermost cells: a width of 10 would give 1 to 8, and an edge of 1 or 8.
        var along = random.Range(1, Field.EXPECTED_WIDTH - 1);
        var edge = random.Range(0, 2) == 0 ? 1 : Field.EXPECTED_WIDTH - 2;
        return (random.Range(0, 2) == 0 ? new VectorFixedPoint2(along, edge) : new VectorFixedPoint2(edge, along)) + VectorFixedPoint2.HALF;
    }

    /// <summary>
    /// The list must not be empty, as no index would be valid.
    /// </summary>
    private T Choose<T>(List<T> list) => list[random.Range(0, list.Count)];
}
