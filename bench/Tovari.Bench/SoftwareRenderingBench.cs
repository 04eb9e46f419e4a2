using Tovari.Battles;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// For machines without a graphics card: measures the processor time per frame of a new player's town and of a battle against a high-level castle.
/// Compared with the same frames without the light on the ground, without the land, and with snow.
/// </summary>
public sealed class SoftwareRenderingBench : IBench
{
    private static readonly int FrameCount = Program.IsBrief ? 1 : 20;
    private static readonly int Rounds = Program.IsBrief ? 1 : 31;

    public void Run(TextWriter output)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") == null)
        {
            output.WriteLine("skipped: no display");
            return;
        }
        using var game = new HeadlessGame();
        using var window = new GameWindow(game.World, "Pictures");
        game.Step(2);
        Compare("town", game, window, output);
        game.Logic.BattleMode = null;
        game.Logic.PlayReplay(BattleRecording.Create(Options.Read(["--base", "full"])).ToReplay(), null);
        game.WaitFor(() => game.Logic is { IsReplayMode: true, Field.BattlePlayer: not null } && !Loader.IsLoading);
        game.Step(4);
        Compare("battle", game, window, output);
    }

    private static void Compare(string scene, HeadlessGame game, GameWindow window, TextWriter output)
    {
        var land = game.Logic.FieldObject!.GetComponentInChildren<LandSeasons>()!.SceneObject.GetComponentsInChildren<Renderer>();
        var light = land.FindAll(static it => it is LandPatch { SortingLayerName: "Floor" });
        var materials = new[] { "FieldElements/Materials/Field", GameEnvironment.FieldPlaceTileMatPath }
            .Select(static path => Resources2.Load<Material>(path, allowNull: false)!).ToList();
        var (plain, snow) = (materials[0].Shader, Shader.Find("Sprites/Mip Bias Color Snow")!);
        // Switch turns the variant on (true) or off (false).
        (string Name, Action<bool> Switch)[] variants =
        [
            ("without light", isOn => light.ForEach(it => it.Enabled = !isOn)),
            ("without land", isOn => land.ForEach(it => it.Enabled = !isOn)),
            ("under snow", isOn => materials.ForEach(it => it.Shader = isOn ? snow : plain)),
        ];
        var ratios = Array.ConvertAll(variants, static _ => new List<double>());
        var normalFrameTimes = new List<double>();
        for (var round = 0; round < Rounds; round++)
        {
            normalFrameTimes.Add(Measure(window));
            for (var i = 0; i < variants.Length; i++)
            {
                variants[i].Switch(true);
                ratios[i].Add(Measure(window) / normalFrameTimes[^1]);
                variants[i].Switch(false);
            }
        }
        output.WriteLine($"{scene}: {GetMedian(normalFrameTimes):0.0} ms per frame; relative frame times: {string.Join(", ", variants.Zip(ratios, static (variant, all) => $"{variant.Name} {GetMedian(all):0.00}"))}");
    }

    private static double GetMedian(List<double> all) => all.Order().ElementAt(all.Count / 2);

    private static double Measure(GameWindow window)
    {
        // Not measured, because the driver's threads may still be drawing earlier frames.
        window.Step(0);
        window.Step(0);
        var start = CpuClock.ProcessMilliseconds;
        for (var i = 0; i < FrameCount; i++)
            window.Step(0);
        return (CpuClock.ProcessMilliseconds - start) / FrameCount;
    }
}
