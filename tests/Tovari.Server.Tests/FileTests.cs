/*
 * Checks that saved data survives a restart, both for values written through ServerFiles and for a
 * complete GameServer. The test object creates a temporary folder and deletes it in Dispose, and a
 * restart is imitated by opening that folder with a new object.
 */
namespace Tovari.Server;

public sealed class FileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Crash_during_a_commit_leaves_all_files_old_or_all_new()
    {
        var files = new ServerFiles(folder);
        files.Write("account", "poor");
        files.Write("letter", "full");
        files.Commit();
        files.Write("account", "rich");
        files.Write("letter", "empty");
        // Written values reach a new reader only after Commit, so a restart at this point still
        // finds the first pair.
        Assert.Equal(("poor", "full"), ReadAfterRestart());

        // A folder with the name of the second file prevents its replacement, as if the program had been killed at this moment.
        var path = Path.Combine(folder, "letter.json");
        File.Delete(path);
        Directory.CreateDirectory(path);
        Assert.ThrowsAny<Exception>(files.Commit);
        Directory.Delete(path);
        // Although the commit threw, reopening the folder gives both new values, not a mixture
        // such as "rich" with "full".
        Assert.Equal(("rich", "empty"), ReadAfterRestart());
    }

    [Fact]
    public void Simulated_players_have_a_reinforcement_castle_after_a_restart()
    {
        new GameServer(folder, simulatedPlayers: 1).Dispose();
        using var server = new GameServer(folder);
        Assert.NotNull(Assert.Single(server.Accounts.All).Player.Field.GetAnyMapElement<ReinforcementCastle>());
    }

    private (string?, string?) ReadAfterRestart()
    {
        var files = new ServerFiles(folder);
        return (files.Read<string>("account"), files.Read<string>("letter"));
    }
}
