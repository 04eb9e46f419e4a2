/*
 * Checks what the camera shows of the field, by geometry and picture names instead of rendered
 * images. The constructor waits for loading and then takes the main camera, which the tests move
 * or zoom directly. After a Step has let the game react, they project world positions to the
 * viewport, where 0 and 1 are the edges, or to pixels. Others create obstacles, plants or stage
 * players and inspect the sprites and corners that result.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the camera, the pictures of buildings and obstacles, and the bubbles above the field.</summary>
[Collection("Shared state")]
public sealed class LandTests : SessionTest
{
    private readonly Camera camera;

    public LandTests()
    {
        WaitUntil(() => !Loader.IsLoading);
        Step(3);
        camera = Camera.Main!;
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(3440, 1440)]
    public void Camera_moved_far_away_still_shows_the_field_and_stays_still(int width, int height)
    {
        // The device supplies only the window size. The three cases cover aspect ratios of 16:9,
        // 4:3 and about 2.39:1.
        World.Module<Drawing>().Device = new NullDevice(width, height);
        camera.Size = GameEnvironment.GetCameraPinch()!.SoftMaxZoom;
        // Far beyond the field, so that the game has to bring the camera back during the next
        // Step.
        camera.Transform.Position += camera.Transform.Right * 500 + camera.Transform.Up * 500;
        Step(0.1f);
        // Taken after the correction. The second Step then shows whether the camera rests or keeps
        // drifting; up to 0.01 units are tolerated.
        var position = camera.Transform.Position;
        Step(0.1f);
        Assert.Equal(0, Vector3.Distance(position, camera.Transform.Position), 0.01f);
        // The centre of the field must lie in the middle 60 percent of the screen in both
        // directions.
        var middle = camera.WorldToViewport(session.FieldComponent!.GetWorldPositionFromXY(Field.EXPECTED_WIDTH / 2, Field.EXPECTED_WIDTH / 2));
        Assert.True(middle is { X: > 0.2f and < 0.8f, Y: > 0.2f and < 0.8f }, $"The centre of the field is too far from the middle of the screen: it is at {middle}, and the edges of the screen are at 0 and 1");
    }

    [Fact]
    public void Ground_fills_the_largest_view_of_a_very_wide_window()
    {
        World.Module<Drawing>().Device = new NullDevice(3840, 1080);
        camera.Size = GameEnvironment.GetCameraPinch()!.SoftMaxZoom;
        Step(0.1f);
        // The patch with the lowest sorting order is drawn beneath the others, so it is the
        // ground.
        var ground = session.FieldComponent!.SceneObject.GetComponentsInChildren<LandPatch>().MinBy(static patch => patch.SortingOrder)!;
        // Only the horizontal extent matters here, because the window is much wider than it is
        // high.
        var corners = Array.ConvertAll(ground.DrawnCorners, corner => camera.WorldToViewport(corner.Position).X);
        Assert.True(corners.Min() <= 0 && corners.Max() >= 1, $"The ground extends from {corners.Min()} to {corners.Max()}, and the edges of the screen are at 0 and 1");
    }

    [Fact]
    public void Bubbles_keep_their_screen_size_at_every_zoom_and_do_not_overlap()
    {
        var castle = (MapElementComponent)session.Field!.Castle!.Component!;
        // All three have the same target. They would cover each other if nothing moved them apart.
        var bubbles = Enumerable.Range(0, 3).Select(_ => new Bubble { Target = castle.TransCache }).ToList();
        bubbles.ForEach(static bubble => bubble.Create());

        var (near, usual) = (Measure(20), Measure(40));
        Assert.Equal(near, usual, 0.5f);

        float Measure(float zoom)
        {
            camera.Size = zoom;
            Step(0.1f);
            // The camera size is half of the visible height in world units. With 1080 pixels, a
            // zoom of 20 gives 27 pixels per unit and 40 gives 13.5, so a bubble needs twice the
            // world scale to keep its width.
            var pixelsPerUnit = Screen.Height / (2 * zoom);
            var positions = bubbles.ConvertAll(bubble => camera.WorldToScreen(bubble.RootObject!.Transform.Position));
            var width = 100 * bubbles[0].RootObject!.Transform.WorldScale.X * pixelsPerUnit;
            foreach (var (a, b) in new[] { (0, 1), (0, 2), (1, 2) })
            {
                // Two squares of equal size are apart as soon as their distance along one axis
                // reaches their width, so the larger offset decides. The factor 0.9 below allows
                // an overlap of up to a tenth.
                var offset = Vector3.Abs(positions[a] - positions[b]);
                Assert.True(MathF.Max(offset.X, offset.Y) > width * 0.9f, $"Two bubbles overlap: they are {width} pixels wide, but only {offset} pixels apart");
            }
            return width;
        }
    }

    [Fact]
    public void Bubble_near_the_upper_edge_overlaps_its_building()
    {
        var hut = (MapElementComponent)session.Field!.GetBuildingByBuildingType(VKBuildingType.BuildersHut)!.Component!;
        var bubble = new Bubble();
        bubble.PlaceAbove(hut);
        bubble.Create();
        var up = camera.Transform.Up;
        // Lets the hut rise from the middle of the screen towards the upper edge in steps of 4
        // units, from 0 to 76.
        for (var distance = 0; distance < 80; distance += 4)
        {
            // The dot product is the height of the hut above the middle of the screen. If it is 30
            // and the distance is 8, the camera moves up by 22, which leaves the hut 8 units above
            // the middle.
            camera.Transform.Position += up * (Vector3.Dot(hut.TransCache.Position - camera.Transform.Position, up) - distance);
            Step(0.1f);
            // Positive if the bubble is below the hut's position.
            var gap = Vector3.Dot(hut.TransCache.Position - bubble.RootObject!.Transform.Position, up);
            Assert.True(gap < 0.1f, $"If the hut is {distance} units above the middle of the screen, the bubble is {gap} units below it");
        }
    }

    [Fact]
    public void Obstacles_of_one_kind_look_different_at_different_positions()
    {
        var view = session.FieldComponent!;
        foreach (var kind in Enumerable.Range(1, 4))
        {
            // This query is lazy and creates obstacles while it is enumerated. It must be
            // enumerated only once, or another twelve would be placed on the map.
            var pictures = Enumerable.Range(0, 12)
                .Select(i => view.CreateMapElement(session.Field!.Map.GetPosFromXY(8 + i * 6, 8 + kind * 6), MapType.Obstacle, kind, 0, selected: false, findEmpty: true)!)
                .Select(static it => it.GetComponent<ObstacleSpriteComponent>()!.BuildingSpriteRenderer!.Sprite!.Name);
            Assert.Equal(3, pictures.Distinct().Count());
        }
    }

    [Fact]
    public void Plants_in_the_rows_of_a_field_do_not_extend_beyond_its_edge()
    {
        var field = new SceneObject("field").AddComponent<LandPlants>();
        // A square that stands on one of its corners.
        field.Outline = LandOutline.Parse("-50,0 -50,0 0,50 0,50 50,0 50,0 0,-50 0,-50");
        field.Pictures = [World.Module<AssetStore>().Load<SpriteAtlas>("FieldElements/Textures/Land")!.Find("wheat")!];
        (field.Straying, field.Sizes) = (0, Vector2.One);
        Step(0.1f);
        Assert.NotEmpty(field.DrawnCorners);
        // For this square, the sum of both absolute coordinates is 50 on the edge: (25, 25) is on
        // it and (30, 30) is outside. The extra 0.01 absorbs rounding.
        Assert.All(field.DrawnCorners, static corner => Assert.InRange(MathF.Abs(corner.Position.X) + MathF.Abs(corner.Position.Y), 0, 50.01f));
    }

    [Fact]
    public void Every_building_in_the_winter_stages_has_a_winter_image()
    {
        // Walls are left out because their atlas is checked separately below. For the rest, the
        // level is first lowered to one that has a picture: if level 3 has none but level 2 does,
        // the winter image for 02 is required.
        var missingPictures = Enumerable.Range(301, 5).SelectMany(stage => session.LoadStagePlayer(stage)!.Field.MapElements)
            .Where(static it => it is not (Wall or Obstacle) && !MapElementExtensions.IsTrap(it))
            .Select(static it => FindAtlasName(it.GetPrefabBaseName(), it.GetModelLevel())).Append("HQ_01")
            .Where(static name => !HasAtlas("Winter", name));
        ErrorList.AssertEmpty(missingPictures);
        // The highest wall level in these stages is the one looked up. Level 7, for example,
        // becomes Wall_07_3.
        var maxWallLevel = Enumerable.Range(301, 5).SelectMany(stage => session.LoadStagePlayer(stage)!.Field.MapElements).OfType<Wall>().Max(static wall => wall.GetModelLevel());
        Assert.NotNull(World.Module<AssetStore>().Load<SpriteAtlas>("FieldElements/Winter/Wall")!.Find($"Wall_{maxWallLevel:00}_3"));

        // A level without its own picture uses the one of the previous level.
        static string FindAtlasName(string kind, int level) => level <= 1 || HasAtlas("Levels", $"{kind}_{level:00}") ? $"{kind}_{level:00}" : FindAtlasName(kind, level - 1);

        // A static local function can't use the test's own World, so it goes through
        // World.Current.
        static bool HasAtlas(string folder, string name) => World.Current.Module<AssetStore>().Contains<SpriteAtlas>($"FieldElements/{folder}/{name}");
    }

    /// <summary>
    /// A minimal hover view that only supplies a size and a template. Placement and scaling come
    /// from the base class, which is what the tests measure.
    /// </summary>
    private sealed class Bubble : GUIHoverView
    {
        public Bubble()
        {
            Size = 0.1f;
            TemplatePathList.Add(GUITemplatePaths.NOTIFICATION_HOVERVIEW);
        }
    }
}
