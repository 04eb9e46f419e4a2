using Newtonsoft.Json;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Runs code on background threads before the game needs it, and discards the results. The runtime loads types and compiles methods on first use,
/// which takes much longer than running them and would make the game stutter.
/// </summary>
public static class JitWarmup
{
    /// <summary>Enough frames for a unit to look around, select a path and walk some steps.</summary>
    private const int StrollFrames = 100;

    private static readonly string[] OpeningTemplates =
        [GUITemplatePaths.MAIN_SCENE_UI, GUITemplatePaths.TITLE, .. GUITemplatePaths.START_TEMPLATES, GUITemplatePaths.SUMMARY];

    /// <summary>Static, because types are loaded once per process, even if it runs several games.</summary>
    private static bool hasOpened;
    private static bool hasPlayedTown;

    /// <summary>Prepares the code for the title screen while the window opens.</summary>
    /// <param name="content">The folder with the content packs.</param>
    public static void BeginOpening(string content)
    {
        if (Interlocked.Exchange(ref hasOpened, true))
            return;
        Run(static () =>
        {
            SerializeUtils.GetByteArray(new SoundSetting());
            _ = Device.Reachability;
        });
        Run(() =>
        {
            using var world = new World(isAside: true);
            var assets = world.Module<AssetStore>();
            assets.OpenFolder(content);
            // Inactive, so that no animation or sound starts.
            var stage = new SceneObject("Rehearsal");
            stage.SetActive(false);
            foreach (var path in OpeningTemplates)
                Scene.Instantiate(assets.Load<Template>(path)!, stage.Transform);
        });
    }

    /// <summary>
    /// Prepares the code for the town: creates a new player, saves and loads his data, and lets a unit walk. The masters must be loaded.
    /// </summary>
    internal static void PlayTown()
    {
        if (Interlocked.Exchange(ref hasPlayedTown, true))
            return;
        var session = SessionState.Current;
        SessionState.Use(null);
        // An error here is only logged, because the game doesn't depend on the result.
        Guard.Run(static () =>
        {
            var player = GameLogicComponent.CreateNewcomer();
            var stream = new MemoryStream();
            SerializeUtils.SerializeObject(stream, player);
            SerializeUtils.SerializeObject(stream, new LocalPlayerData(player));
            stream.Position = 0;
            SerializeUtils.DeserializeObject<Player>(stream, out _);
            UnitSprites.AnimationInfo.Read(JsonConvert.SerializeObject(new UnitSprites.AnimationInfo { sequence = [default] }));
            Stroll(player);
        });
        SessionState.Use(session);
    }

    private static void Stroll(Player player)
    {
        var (field, scheduler) = (player.Field, new Scheduler());
        field.InitializeCommonContext(player, false, MapElementMasterType.Normal);
        field.PrepareBuildMode(scheduler);
        RaiserManager.Instance = new RaiserManager(scheduler);
        var cell = field.FindEmptySpace(1, 1, field.MapElements[0].MapPosition, field.CheckReachability);
        field.PutUnit(new Unit(field, player.Cards[0], BattleSide.Defence, field.Map.GetFixedPointPositionFromMapPosition(cell), false, true), true);
        for (var frame = 0; frame < StrollFrames; frame++)
            scheduler.LogicUpdate();
    }

    private static void Run(Action action) => new Thread(() => Guard.Run(action)) { IsBackground = true, Name = nameof(JitWarmup) }.Start();
}
