using Newtonsoft.Json;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Does beside the frames what they are about to do for the first time, with nothing that stays. The system reads a type and its code
/// when they are first needed, which takes many times as long as to use them, and would stop the game.
/// </summary>
public static class Rehearsal
{
    /// <summary>Long enough to look around, to choose a way and to go some steps.</summary>
    private const int StrollFrames = 100;

    private static readonly string[] OpeningTemplates =
        [GUITemplatePaths.MAIN_SCENE_UI, GUITemplatePaths.TITLE, .. GUITemplatePaths.START_TEMPLATES, GUITemplatePaths.SUMMARY];

    /// <summary>Types are the whole process's: further games in it find them read.</summary>
    private static bool hasOpened;
    private static bool hasPlayedTown;

    /// <summary>The title and what comes with it, while the window opens.</summary>
    /// <param name="content">The folder of the packs.</param>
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
            // Asleep, so that nothing begins to play.
            var stage = new SceneObject("Rehearsal");
            stage.SetActive(false);
            foreach (var path in OpeningTemplates)
                Scene.Instantiate(assets.Load<Template>(path)!, stage.Transform);
        });
    }

    /// <summary>A new player, how his record is saved and read, and a walk through his town. The masters must have been read.</summary>
    internal static void PlayTown()
    {
        if (Interlocked.Exchange(ref hasPlayedTown, true))
            return;
        var session = SessionState.Current;
        SessionState.Use(null);
        // The game goes on without it.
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

    private static void Run(Action action) => new Thread(() => Guard.Run(action)) { IsBackground = true, Name = nameof(Rehearsal) }.Start();
}
