/*
 * Checks that records pass between the game's own reading and writing code and the schema
 * compiler, in both directions. One test writes a card type here and compares the compiler's JSON
 * with the expected one; the other has the compiler make a map element from JSON and reads it
 * here.
 */
using System.Text.Json.Nodes;
using Google.FlatBuffers;

namespace Tovari.Tests;

public class RecordExchangeTests
{
    [Fact]
    public void A_card_type_written_here_opens_in_the_schema_compiler()
    {
        // The string and the vector are created while the arguments are evaluated, hence before
        // the table is started, as nested parts can't be written inside it.
        var builder = new FlatBufferBuilder(32);
        var card = CardType.CreateCardType(
            builder,
            id: 101,
            name: builder.CreateString("補給部隊"),
            target: CardTarget.Both,
            isFlyable: true,
            evolutionTime: 36_000_000_000,
            evolutionMaterials: CardType.CreateEvolutionMaterialsVector(builder, [7, 7, 9]));
        CardType.FinishCardTypeBuffer(builder, card);

        var json = JsonNode.Parse(SchemaCompiler.ToJson<CardType>(builder.SizedByteArray()))!;

        var expected = JsonNode.Parse("""
            {
              "Id": 101, "Name": "補給部隊", "Target": "Both", "IsFlyable": true, "EvolutionTime": 36000000000,
              "EvolutionMaterials": [7, 7, 9]
            }
            """);
        // DeepEquals ignores the order of properties. Fields that weren't set must be absent from
        // the JSON.
        Assert.True(JsonNode.DeepEquals(expected, json), json.ToJsonString());
    }

    [Fact]
    public void A_map_element_written_by_the_schema_compiler_opens_here()
    {
        var record = SchemaCompiler.ToRecord<MapElementMaster>("""
            {
              "Id": 2819, "Price": 0, "Flavor": "", "ModelLevelDiff": -3,
              "Specialization_type": "BallistaMaster",
              "Specialization": { "DefenceMaster": { "MaxRange": 9 }, "FireDamage": 70 }
            }
            """);

        var master = MapElementMaster.GetRootAsMapElementMaster(new ByteBuffer(record));

        Assert.True(MapElementMaster.MapElementMasterBufferHasIdentifier(master.bb));
        // The JSON has no MaxHp or CostType, so 100 and Gold are defaults supplied on reading. The
        // same goes for AttackDamage below.
        Assert.Equal((2819, 0, 100, ResourceType.Gold), (master.Id, master.Price, master.MaxHp, master.CostType));
        Assert.Equal(("", -3), (master.Flavor, master.ModelLevelDiff));
        // The specialization is stored as a BallistaMaster, so asking for another type gives null
        // instead of misread data.
        Assert.Null(master.GetSpecialization(new CastleMaster()));
        var ballista = master.GetSpecialization(new BallistaMaster())!;
        Assert.Equal((9, 100, 70), (ballista.DefenceMaster!.MaxRange, ballista.DefenceMaster.AttackDamage, ballista.FireDamage));
    }
}
