namespace Tovari.Server;

/// <summary>Counts the replays of stages, so that no number comes twice.</summary>
public sealed class ReplayCounter
{
    /// <summary>Battles between users have their own numbers, from 1.</summary>
    public long LastId { get; set; } = 1L << 40;
}

/// <summary>The battles for stages that stand in rankings. Each has a file of its own: there are many, and they are large.</summary>
internal sealed class Replays(GameServer server)
{
    public long Add(Replay replay)
    {
        var id = ++server.State<ReplayCounter>().LastId;
        server.Save<ReplayCounter>();
        server.Files.Write(GetName(id), SerializeUtils.GetByteArray(replay));
        return id;
    }

    public Replay? Find(long id) => server.Files.Read<byte[]>(GetName(id)) is { } replay ? SerializeUtils.GetObject<Replay>(replay) : null;

    public void Remove(long id) => server.Files.Delete(GetName(id));

    private static string GetName(long id) => $"replay-{id}";
}
