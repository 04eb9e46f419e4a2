/*
 * Checks how cameras convert between world, viewport and screen positions, and in which order they
 * draw. Each test builds its own SampleScene, whose camera sees a screen of 1280 × 720 pixels.
 * Conversions are tested directly after a change, without a step; the tests about drawing call
 * World.Step first and then read what the scene's device received.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class CameraTests
{
    [Fact]
    public void WorldToScreen_follows_changes_of_camera_and_window_immediately()
    {
        using var scene = new SampleScene();
        var camera = scene.Camera;
        // At first 100 pixels show one world unit, and Z is the distance in front of the camera.
        // Moving the camera by 1 to the right shifts the point from 640 to 540.
        AssertNear(new Vector3(640, 360, 10), camera.WorldToScreen(new Vector3(0, 0, 10)));
        camera.Transform.Position = new Vector3(1, 0, -5);
        AssertNear(new Vector3(540, 360, 15), camera.WorldToScreen(new Vector3(0, 0, 10)));
        camera.Size = 7.2f;
        // Size is half the visible height: 720 / (2 × 7.2) = 50 pixels per unit, so the point is
        // at 640 - 50.
        AssertNear(new Vector3(590, 360, 15), camera.WorldToScreen(new Vector3(0, 0, 10)));
        scene.Device.Size = (640, 360);
        AssertNear(new Vector3(295, 180, 15), camera.WorldToScreen(new Vector3(0, 0, 10)));
        camera.Viewport = new Viewport(0.5f, 0, 0.5f, 1);
        // The right half of a 640 pixel wide window has its centre at 480. The scale depends on
        // the height and stays at 25 pixels per unit: 480 - 25 = 455.
        AssertNear(new Vector3(455, 180, 15), camera.WorldToScreen(new Vector3(0, 0, 10)));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1280, 720)]
    [InlineData(300, 500)]
    public void Screen_and_world_positions_convert_both_ways_with_a_tilted_camera(float x, float y)
    {
        using var scene = new SampleScene();
        var camera = scene.Camera;
        camera.Transform.LocalEulerAngles = new Vector3(43.57f, 45, 0);
        // Cameras also draw objects behind them, so the rays of a camera below the ground must hit the ground as well.
        camera.Transform.Position = new Vector3(20, -30, 7);
        camera.Size = 50;

        Assert.True(camera.GetScreenRay(new Vector2(x, y)).TryHit(new Plane(Vector3.UnitY, 0), out var ground));
        Assert.Equal(0, ground.Y, 0.01f);
        // The pixel's Z keeps the distance from the camera, and so ScreenToWorld can find the same
        // point again and not just its line of sight.
        var pixel = camera.WorldToScreen(ground);
        Assert.Equal(x, pixel.X, 0.05f);
        Assert.Equal(y, pixel.Y, 0.05f);
        AssertNear(ground, camera.ScreenToWorld(pixel));
        AssertNear(ground, camera.ViewportToWorld(camera.WorldToViewport(ground)));
    }

    [Fact]
    public void WorldToViewport_matches_the_position_at_which_the_device_draws()
    {
        using var scene = new SampleScene();
        scene.Camera.Transform.LocalEulerAngles = new Vector3(43.57f, 45, 0);
        scene.World.Step();
        var point = new Vector3(1, 2, 3);
        var clip = Vector3.Transform(point, scene.Device.Views[0].WorldToClip);
        var viewport = scene.Camera.WorldToViewport(point);
        // Viewport positions run from 0 to 1 and clip positions from -1 to 1, so 0.5 becomes 0.
        // The step before is needed because the device has no view until a frame is drawn.
        AssertNear(new Vector3(viewport.X * 2 - 1, viewport.Y * 2 - 1, 0), clip);
    }

    [Fact]
    public void CoversScreen_skips_cameras_behind_except_those_that_draw_to_textures()
    {
        using var scene = new SampleScene();
        var mirror = new SceneObject("Mirror").AddComponent<Camera>();
        mirror.Target = new Texture("Mirror", 8, 8);
        var cover = new SceneObject("Cover").AddComponent<Camera>();
        (cover.Depth, cover.CoversScreen) = (1, true);
        scene.World.Step();
        // The scene's own camera lies behind the cover and is skipped, which leaves the mirror and
        // the cover, whose target is null for the screen. Without the cover, the second view is
        // the scene's camera again.
        Assert.Equal([mirror.Target, null], scene.Device.Views.Select(view => view.Target));

        cover.SceneObject.SetActive(false);
        scene.World.Step();
        Assert.Equal(2, scene.Device.Views.Count);
    }

    [Fact]
    public void Cameras_draw_in_order_of_depth_and_raise_Drawn_afterwards()
    {
        using var scene = new SampleScene();
        var late = new SceneObject("Late") { Tag = "MainCamera" }.AddComponent<Camera>();
        var early = new SceneObject("Early").AddComponent<Camera>();
        (late.Depth, early.Depth) = (5, -5);
        scene.Add(7);
        var drawnCameras = new List<string>();
        // The event comes after each single camera, so what the handler draws belongs to the
        // camera that has just finished.
        Camera.Drawn += camera =>
        {
            drawnCameras.Add(camera.Name);
            if (camera != early)
                return;
            Immediate.Begin(Material.Plain);
            Immediate.SetColor(new Color(1, 0, 0));
            for (var i = 0; i < 3; i++)
                Immediate.AddCorner(new Vector3(i, i * i, 0));
            Immediate.AddMesh(new Mesh([default, Vector3.UnitX, Vector3.UnitY], new Vector2[3], [0, 1, 2]), Vector3.One);
            Immediate.End();
        };
        scene.World.Step();
        Assert.Equal(["Early", "Camera", "Late"], drawnCameras);
        // Each camera draws the sprite with red value 7. The two triangles drawn by the handler,
        // one from corners and one from a mesh, follow the first camera's sprite and both have the
        // colour set before, red 255.
        Assert.Equal([7, 255, 255, 7, 7], scene.Device.RedValues);
        Assert.Same(late, Camera.Main);

        late.SceneObject.SetActive(false);
        // The scene's own camera lacks the tag, and an inactive camera doesn't count.
        Assert.Null(Camera.Main);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual)
        => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{expected} expected, {actual} found");
}
