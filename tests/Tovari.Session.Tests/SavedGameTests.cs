using System.Text.Json.Nodes;

namespace Tovari;

/// <summary>
/// Loads a game that the first release saved. Never replace its files: they represent the saved games of all players. <c>Values.txt</c> lists the
/// values in its records. After renaming a field or marking it as <c>(deprecated)</c>, change or delete its lines there.
/// </summary>
public class SavedGameTests : SessionTest
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "SavedGame");

    [Fact]
    public void A_game_that_the_first_release_saved_keeps_its_values()
    {
        FileUtils.DeleteFiles(GameLogicComponent.userFilenames);
        foreach (var name in new[] { "u1.dat", "u1.hed" })
            File.Copy(Path.Combine(Folder, name), FileUtils.GetFullFilename(name), overwrite: true);

        // Compares the records in the file, not the loaded player, because loading adapts some values to the masters and the time.
        var file = new MemoryStream(FileUtils.LoadLatestFile(GameLogicComponent.userFilenames)!);
        var player = Read<PlayerData>(ReadBody(file));
        // The player's record is followed by JSON, which contains the records of score events.
        var scoreEvent = JsonNode.Parse(ReadBody(file))!["scoreEvents"]![0]!["x"]!;
        var records = new JsonObject { ["Player"] = player, ["ScoreEvent"] = Read<ScoreEventPlayerData>(Convert.FromBase64String((string)scoreEvent!)) };
        ErrorList.AssertEmpty(File.ReadLines(Path.Combine(Folder, "Values.txt")).Except(GetValues(records)));

        var loaded = session.LoadUser();
        Assert.Equal(("ヴァルク", "やあ"), (loaded.Name, loaded.Tweets.Single().Message));
    }

    private static byte[] ReadBody(Stream file) => file.ReadBytes(SerializeUtils.ReadVarInt(file), SerializeUtils.MaxBodyLength);

    private static JsonObject Read<T>(byte[] record) where T : Table, new() => RecordReader.Read(Table.GetRootAsCardType<T>(new ByteBuffer(record)));

    /// <summary>Returns a line for each value, such as "Player.Cards[0].Exp: 550".</summary>
    private static IEnumerable<string> GetValues(JsonNode? node) => node switch
    {
        JsonObject fields => fields.SelectMany(static field => GetValues(field.Value)),
        JsonArray elements => elements.SelectMany(GetValues),
        null => [],
        _ => [$"{node.GetPath()[2..]}: {node.AsValue().GetValue<object>()}"],
    };
}
