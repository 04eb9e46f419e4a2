using Newtonsoft.Json;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Runs code on background threads before the game needs it, and discards the results. The runtime loads types and compiles methods on first use,
/// which takes much longer than running them and would make the game stutter.
/// </summary>
public static class JitWarmup
{
    /// <summary>Two seconds of the simulation.</summary>
    private const int WalkFrames = 100;

    private static readonly string[] OpeningTemplates =
        [GUITemplatePaths.MAIN_SCENE_UI, GUITemplatePaths.TITLE, .. GUITemplatePaths.START_TEMPLATES, GUITemplatePaths.SUMMARY];

    /// <summary>Static, because types are loaded once per process, even if it runs several games.</summary>
    private static bool hasPreparedOpening;
    private static bool hasPreparedTown;

    /// <summary>Makes the runtime compile the code for the first screens while the window opens.</summary>
    /// <param name="content">The folder with the content packs.</param>
    public static void PrepareOpening(string content)
    {
        if (Interlocked.Exchange(ref hasPreparedOpening, true))
            return;
        StartThread(static () =>
        {
            SerializeUtils.GetByteArray(new SoundSetting());
            _ = Device.Reachability;
        });
        StartThread(() =>
        {
            using var world = new World(isSecondary: true);
            var assets = world.Module<AssetStore>();
            assets.AddPacksFromFolder(content);
            // Inactive, so that no animation or sound starts.
            var parent = new SceneObject("Rehearsal");
            parent.SetActive(false);
            foreach (var path in OpeningTemplates)
                Scene.Instantiate(assets.Load<Template>(path)!, parent.Transform);
        });
    }

    /// <summary>
    /// Makes the runtime compile the code for the town: creates, saves and loads a new player, and simulates a unit. Requires the masters.
    /// </summary>
    internal static void PrepareTown()
    {
        if (Interlocked.Exchange(ref hasPreparedTown, true))
            return;
        // Uses a temporary session, so that the new player and the simulation don't change the session of the calling thread.
        var session = SessionState.Current;
        SessionState.Use(null);
        // An error here is only logged, because the game doesn't depend on the result.
        Guard.Run(static () =>
        {
            var player = GameLogicComponent.CreateNewPlayer(1, "");
            var stream = new MemoryStream();
            SerializeUtils.SerializeObject(stream, player);
            SerializeUtils.SerializeObject(stream, new LocalPlayerData(player));
            stream.Position = 0;
            SerializeUtils.DeserializeObject<Player>(stream, out _);
            UnitSprites.AnimationInfo.Read(JsonConvert.SerializeObject(new UnitSprites.AnimationInfo { sequence = [default] }));
            SimulateWalk(player);
        });
        SessionState.Use(session);
    }

    private static void SimulateWalk(Player player)
    {
        var (field, scheduler) = (player.Field, new Scheduler());
        field.InitializeCommonContext(player, false, MapElementMasterType.Normal);
        field.PrepareBuildMode(scheduler);
        RaiserManager.Instance = new RaiserManager(scheduler);
        var cell = field.FindEmptySpace(1, 1, field.MapElements[0].MapPosition, field.CheckReachability);
        field.PutUnit(new Unit(field, player.Cards[0], BattleSide.Defence, field.Map.GetFixedPointPositionFromMapPosition(cell), false, true), true);
        for (var frame = 0; frame < WalkFrames; frame++)
            scheduler.LogicUpdate();
    }

    private static void StartThread(Action action) => new Thread(() => Guard.Run(action)) { IsBackground = true, Name = nameof(JitWarmup) }.Start();
}
