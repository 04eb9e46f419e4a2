namespace Tovari.Server;

/// <summary>Provides unique ids for the replays of stages.</summary>
public sealed class ReplayCounter
{
    /// <summary>The id of the newest replay. The first id is very high, because battles between users have the ids from 1 on.</summary>
    public long LastId { get; set; } = 1L << 40;
}

/// <summary>Stores the replays of battles for stages. Each replay has a separate file, because there are many and they are large.</summary>
internal sealed class Replays(GameServer server)
{
    public long Add(Replay replay)
    {
        var id = ++server.GetState<ReplayCounter>().LastId;
        server.Save<ReplayCounter>();
        server.Files.Write(GetName(id), SerializeUtils.GetByteArray(replay));
        return id;
    }

    public Replay? Find(long id) => server.Files.Read<byte[]>(GetName(id)) is { } replay ? SerializeUtils.GetObject<Replay>(replay) : null;

    public void Remove(long id) => server.Files.Delete(GetName(id));

    private static string GetName(long id) => $"replay-{id}";
}
