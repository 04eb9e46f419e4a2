using System.Numerics;
using Raylib_cs;
using Tovari.Engine;
using Color = Tovari.Engine.Color;
using Transform = Tovari.Engine.Transform;

namespace Tovari.Bench;

/// <summary>
/// Measures ten thousand sprites of different size and tint, as objects of a world. Compared with drawing the same sprites with Raylib. The
/// measurement ends when all vertices are ready for the graphics card; only the result "with the driver" includes uploading and drawing them. The
/// sprites are smaller than a pixel, so that no pixels are drawn.
/// </summary>
public sealed unsafe class SpriteBench : IBench
{
    private const int Count = 10_000;
    private const float MinSpriteSize = 0.01f;

    /// <summary>Position (X and Y) and size (Z and W) of each sprite, in pixels.</summary>
    private readonly Vector4[] rectangles = new Vector4[Count];

    private readonly Color[] tints = new Color[Count];

    public void Run(TextWriter output)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") == null)
        {
            output.WriteLine("skipped: no display");
            return;
        }
        var random = new Random(1);
        for (var i = 0; i < Count; i++)
        {
            rectangles[i] = new Vector4(random.Next(320), random.Next(180), random.Next(1, 4) * MinSpriteSize, random.Next(1, 4) * MinSpriteSize);
            tints[i] = new Color(random.NextSingle(), random.NextSingle(), random.NextSingle());
        }

        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.InitWindow(320, 180, "Peer");
        var wide = Rlgl.LoadRenderBatch(1, Count + 100);
        Rlgl.SetRenderBatchActive(&wide);
        var texture = Raylib.LoadTextureFromImage(Raylib.GenImageColor(64, 64, Raylib_cs.Color.White));

        var libraryTime = BenchTimer.MeasureBestMilliseconds(() => DrawWithRaylib(texture), before: () => Rlgl.DrawRenderBatchActive());
        var libraryWithDriver = BenchTimer.MeasureBestMilliseconds(() =>
        {
            DrawWithRaylib(texture);
            Rlgl.DrawRenderBatchActive();
        });
        Rlgl.SetRenderBatchActive(null);
        Rlgl.UnloadRenderBatch(wide);
        Raylib.CloseWindow();

        using var world = new World();
        using var window = new GameWindow(world, "Sprites", 320, 180);
        var sprites = BuildWorld();
        window.Step();
        var device = world.Module<Drawing>().Device;

        var oursWithDriver = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        world.Module<Drawing>().Device = new NullDevice(320, 180);
        var ours = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        // The selected sprites are spread over the whole list, as moving objects are in a real game.
        var some = sprites.Where((_, i) => i % (Count / 500) == 7).ToArray();
        var oneMoves = BenchTimer.MeasureBestMilliseconds(() => MoveAndStep(sprites.AsSpan(0, 1), world));
        var someMove = BenchTimer.MeasureBestMilliseconds(() => MoveAndStep(some, world));
        var allMove = BenchTimer.MeasureBestMilliseconds(() => MoveAndStep(sprites, world));
        world.Module<Drawing>().Device = device;

        Print("all moving", allMove, libraryTime);
        Print($"{some.Length} moving", someMove, libraryTime);
        Print("1 moving", oneMoves, libraryTime);
        Print("resting", ours, libraryTime);
        Print("resting, with the driver", oursWithDriver, libraryWithDriver);

        void Print(string name, double our, double library)
            => output.WriteLine($"{name}: {our:0.000} ms, with Raylib {library:0.000} ms ({library / our:0.0} times as long)");
    }

    /// <summary>Moves the sprites and runs a frame. Their speeds in depth differ, so that some frames also change the drawing order.</summary>
    private static void MoveAndStep(Span<Transform> sprites, World world)
    {
        for (var i = 0; i < sprites.Length; i++)
            sprites[i].LocalPosition += new Vector3(0.001f, 0, (i % 7 - 3) * 0.01f);
        world.Step();
    }

    private Transform[] BuildWorld()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        // Half the height of the window, so that a world unit is as large as a pixel.
        camera.Size = 90;
        var pixels = new byte[64 * 64 * 4];
        pixels.AsSpan().Fill(255);
        var sprite = new Sprite("Square", new Engine.Texture("Square", 64, 64, pixels) { HasMipMaps = false }, 0, 0, 64, 64) { PixelsPerUnit = 64 };
        var all = new Transform[Count];
        for (var i = 0; i < Count; i++)
        {
            var renderer = new SceneObject("Sprite").AddComponent<SpriteRenderer>();
            renderer.Sprite = sprite;
            renderer.Color = tints[i];
            renderer.Transform.LocalPosition = new Vector3(rectangles[i].X - 160, rectangles[i].Y - 90, rectangles[i].Y);
            renderer.Transform.LocalScale = new Vector3(rectangles[i].Z, rectangles[i].W, 1);
            all[i] = renderer.Transform;
        }
        return all;
    }

    private void DrawWithRaylib(Texture2D texture)
    {
        for (var i = 0; i < Count; i++)
        {
            var place = rectangles[i];
            var rgba = tints[i].ToRgba32();
            Raylib.DrawTexturePro(texture, new Rectangle(0, 0, 64, 64), new Rectangle(place.X, place.Y, place.Z, place.W),
                Vector2.Zero, 0, new Raylib_cs.Color((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)255));
        }
    }
}
