using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Server;

/// <summary>Loads the game's masters and the bases of its stages from the packs in the folder "content" of this program.</summary>
internal static class ServerContent
{
    private static readonly Lock loadingLock = new();
    private static readonly ConcurrentDictionary<int, IReadOnlyDictionary<ResourceType, int>> treasuresByStage = [];

    /// <param name="isSecondary">If true, threads without a world keep writing to the log of the previous world.</param>
    /// <returns>The new world of this thread, which provides access to the packs.</returns>
    public static World Open(bool isSecondary)
    {
        var world = new World(isSecondary);
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        lock (loadingLock)
        {
            // Masters and stages are loaded only once, because the whole process shares them.
            DLCComponent.LoadMaster();
            if (SinglePlayerData.Instance.CachedStages.Count == 0)
                AllStoryData.CreateAll();
        }
        return world;
    }

    /// <summary>Loads the base of a stage as the base of the given user.</summary>
    public static Player LoadBase(int stageId, long userId, string name)
    {
        var player = LoadBase(stageId);
        (player.Id, player.Name) = (userId, name);
        return player;
    }

    /// <summary>Returns the resources in the base of a stage before any attack.</summary>
    public static IReadOnlyDictionary<ResourceType, int> GetTreasure(int stageId) => treasuresByStage.GetOrAdd(stageId, static id =>
    {
        var wallet = LoadBase(id).Resources.GetSimpleDictionary();
        return CampaignData.RESOURCE_LIST.ToDictionary(static type => type, type => wallet.GetValueOrDefault(type));
    });

    /// <summary>Loads the defender of a stage with his base.</summary>
    public static Player LoadBase(int stageId)
    {
        if (!FileUtils.LoadTextMasterBytes(AllStoryData.StageIdToFilename(stageId), out var data)
            || !SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var player))
            throw new InvalidDataException("Missing or damaged base of stage " + stageId);
        return player!;
    }
}
