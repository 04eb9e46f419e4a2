/*
 * Checks the game's FlatBuffers code against flatc, using one sample record per table. flatc turns
 * the game's record into JSON and that JSON back into a record. The game's reader must then get
 * the values of this JSON from both records.
 */
using System.Text.Json.Nodes;
using Google.FlatBuffers;

namespace Tovari.Tests;

/// <summary>The game and the schema compiler must read each other's records, field by field.</summary>
public class RecordExchangeTests
{
    public static TheoryData<string> TableNames => [.. SampleRecords.Tables.Select(table => table.FullName!)];

    [LinuxTheory]
    [MemberData(nameof(TableNames))]
    public void The_game_and_the_schema_compiler_read_each_others_records(string tableName)
    {
        var table = typeof(Table).Assembly.GetType(tableName)!;
        var record = SampleRecords.Create(table);

        var json = SchemaCompiler.ToJson(table, record);
        var compilerRecord = SchemaCompiler.ToRecord(table, json);

        AssertEqual(JsonNode.Parse(json)!, RecordReader.Read(Open(table, record)));
        // Comparing values rather than bytes leaves the compiler free to lay out the same record
        // differently.
        AssertEqual(JsonNode.Parse(json)!, RecordReader.Read(Open(table, compilerRecord)));
    }

    private static Table Open(Type table, byte[] record) =>
        Table.GetRootAsCardType(new ByteBuffer(record), (Table)Activator.CreateInstance(table)!);

    private static void AssertEqual(JsonNode expected, JsonNode actual) =>
        Assert.True(JsonNode.DeepEquals(expected, actual), $"Expected: {expected.ToJsonString()}\nActual: {actual.ToJsonString()}");
}
