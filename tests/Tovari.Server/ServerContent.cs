using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Server;

/// <summary>The game's own masters and bases, from the packs beside this program.</summary>
internal static class ServerContent
{
    private static readonly Lock loading = new();
    private static readonly ConcurrentDictionary<int, IReadOnlyDictionary<ResourceType, int>> treasures = [];

    /// <returns>The world of this thread. It only holds the packs.</returns>
    public static World Open(bool isAside)
    {
        var world = new World(isAside);
        world.Module<AssetStore>().OpenFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        lock (loading)
        {
            // A game in the same process may have loaded them: they are the same.
            DLCComponent.LoadMaster();
            if (SinglePlayerData.Instance.CachedStages.Count == 0)
                AllStoryData.CreateAll();
        }
        return world;
    }

    /// <summary>The base of a stage, as somebody's own.</summary>
    public static Player LoadBase(int stageId, long userId, string name)
    {
        var player = LoadBase(stageId);
        (player.Id, player.Name) = (userId, name);
        return player;
    }

    /// <summary>What the untouched base of a stage holds.</summary>
    public static IReadOnlyDictionary<ResourceType, int> GetTreasure(int stageId) => treasures.GetOrAdd(stageId, static id =>
    {
        var wallet = LoadBase(id).Resources.GetSimpleDictionary();
        return CampaignData.RESOURCE_LIST.ToDictionary(static type => type, type => wallet.GetValueOrDefault(type));
    });

    /// <summary>The defender of a stage.</summary>
    public static Player LoadBase(int stageId)
    {
        if (!FileUtils.LoadTextMasterBytes(AllStoryData.StageIdToFilename(stageId), out var data)
            || !SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var player))
            throw new InvalidDataException("There is no base for the stage " + stageId);
        return player!;
    }
}
