/*
 * Builds a fixed scene whose textures are computed in code, so that no files are needed. The
 * constructor sets up the camera first, because trees and panel copy its rotation and the panel's
 * place is found through its view; then it adds ground, trees and panel. Sorting orders of -1000
 * and 100 keep the ground behind the trees and the panel in front. MiddleTreetopPoint and
 * GetPanelPoint give callers world positions at known places of the picture.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>
/// A ground with rows of trees, seen by a tilted camera as in the game, and in front of it a rotated panel that clips its contents.
/// </summary>
internal sealed class FieldScene
{
    public const int RowCount = 20;

    private static readonly Material TintedMaterial = new("Sprites/Mip Bias Color");
    private static readonly Material MaskedMaterial = new("Sprites/SeparateAlpha Mip Bias Color");

    /// <summary>
    /// At 16 pixels per unit the picture is 4 × 6 units large. The pivot near its lower edge sets
    /// the trunk on the ground.
    /// </summary>
    private readonly Sprite tree = new("Tree", CreateTexture("Tree", 64, 96, GetTreeColor), 0, 0, 64, 96) { Pivot = new Vector2(0.5f, 0.05f), PixelsPerUnit = 16 };
    private readonly Sprite squareSprite = new("Square", CreateTexture("Square", 64, 64, static (_, _) => new Color(0.3f, 0.6f, 1)), 0, 0, 64, 64) { PixelsPerUnit = 16 };
    private readonly Texture diamondTexture = CreateTexture("Diamond", 64, 64, static (x, y) => MathF.Abs(x - 0.5f) + MathF.Abs(y - 0.5f) < 0.5f ? Color.White : Color.Black);

    public FieldScene()
    {
        Camera = new SceneObject("Main") { Tag = "MainCamera" }.AddComponent<Camera>();
        Camera.Transform.LocalEulerAngles = new Vector3(43.57f, 45, 0);
        // Looking at the origin from 100 units away puts the middle tree's foot in the centre of
        // the view.
        Camera.Transform.Position = Camera.Transform.Forward * -100;
        Camera.Size = 36;
        Camera.ClearColor = new Color(0.1f, 0.1f, 0.2f);

        AddGround();
        // The grid runs from -40 to 36 on both axes in steps of 4. Number 210 stands at the
        // origin.
        for (var i = 0; i < RowCount * RowCount; i++)
            AddTree(new Vector3(i % RowCount - RowCount / 2, 0, i / RowCount - RowCount / 2) * 4, i);
        AddPanel();
    }

    public Camera Camera { get; }

    /// <summary>A point in the darker part of the treetop of the middle tree.</summary>
    public Vector3 MiddleTreetopPoint => Vector3.Transform(new Vector3(0.5f, 2.4f, 0), Camera.Transform.Rotation);

    private Transform Panel { get; } = new SceneObject("Panel").Transform;

    /// <summary>Returns a point on the line from the centre of the panel's visible area (0) through one of its corners (1).</summary>
    public Vector3 GetPanelPoint(float share) => Panel.LocalToWorldPoint(new Vector3(8, 5, 0) * share);

    private static Texture CreateTexture(string name, int width, int height, Func<float, float, Color> getColor)
    {
        var pixels = new byte[width * height * 4];
        // Colours are taken at pixel centres, row by row, with y growing downwards: the first of
        // 64 pixels has x = 0.5 / 64.
        for (var i = 0; i < width * height; i++)
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), getColor((i % width + 0.5f) / width, (i / width + 0.5f) / height).ToRgba32());
        return new Texture(name, width, height, pixels);
    }

    /// <summary>Returns the colour at a point of the tree's picture: a treetop, lighter at the upper left, above a trunk.</summary>
    private static Color GetTreeColor(float x, float y)
    {
        // The picture is 1.5 times as high as wide, so this factor makes the treetop round.
        var (dx, dy) = (x - 0.5f, (y - 0.35f) * 1.5f);
        if (dx * dx + dy * dy < 0.2f)
            return dx + dy < -0.15f ? new Color(0.6f, 0.9f, 0.5f) : new Color(0.3f, 0.65f, 0.3f);
        // Transparent pixels keep the treetop's green, so filtering at its edge mixes in no other
        // colour.
        return MathF.Abs(dx) < 0.08f && y > 0.5f ? new Color(0.5f, 0.35f, 0.2f) : new Color(0.3f, 0.65f, 0.3f, 0);
    }

    private void AddGround()
    {
        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.SortingOrder = -1000;
        ground.Texture = CreateTexture("Grass", 256, 256, static (x, y) =>
            ((int)(x * 20) + (int)(y * 20)) % 2 == 0 ? new Color(0.45f, 0.6f, 0.35f) : new Color(0.5f, 0.65f, 0.4f));
        // The ground is 80 units wide with 20 squares on each side, so a square is as large as the
        // distance between trees.
        const float half = RowCount * 2;
        ground.Mesh = new Mesh(
            [new(-half, 0, -half), new(-half, 0, half), new(half, 0, half), new(half, 0, -half)],
            [new(0, 1), new(0, 0), new(1, 0), new(1, 1)],
            [0, 1, 2, 0, 2, 3]);
    }

    private void AddTree(Vector3 place, int number)
    {
        var renderer = new SceneObject("Tree").AddComponent<SpriteRenderer>();
        renderer.Transform.Position = place;
        renderer.Transform.Rotation = Camera.Transform.Rotation;
        // The scale varies from 0.7 to 1.15 without randomness, so each run gives the same
        // picture: number 3 has 21 % 10 = 1 and gets 0.75.
        renderer.Transform.LocalScale = new Vector3(0.7f + number * 7 % 10 * 0.05f);
        renderer.Sprite = tree;
        renderer.Material = TintedMaterial;
        renderer.Color = number % 7 == 0 ? new Color(1, 0.5f, 0.5f) : new Color(0.5f, 0.5f, 0.5f);
        // Every eleventh tree becomes a square with a separate mask texture, which mixes two
        // materials into the drawing order.
        if (number % 11 != 0)
            return;
        renderer.Sprite = squareSprite;
        renderer.Material = MaskedMaterial;
        renderer.Values = new MaterialValues();
        renderer.Values.SetTexture("_AlphaTex", diamondTexture);
    }

    private void AddPanel()
    {
        // The turn by 20° happens in the panel's own plane, so it still faces the camera.
        Panel.Rotation = Camera.Transform.Rotation * Rotations.FromEuler(new Vector3(0, 0, 20));
        Panel.Position = Camera.ViewportToWorld(new Vector3(0.15f, 0.75f, 0));
        var clip = new Clip();
        // The clip gets the panel's matrix as it is now, so rotation and position have to be set
        // before.
        clip.Set(Panel.LocalToWorld, new Vector2(-8, -5), new Vector2(8, 5));
        for (var i = 0; i < 24; i++)
        {
            var row = new SceneObject("Row", Panel).AddComponent<SpriteRenderer>();
            // The squares are 4 units wide and touch each other, covering 24 × 16 units. The clip
            // shows 16 × 10 of them: the outer columns vanish entirely, and the top and bottom
            // rows are cut.
            row.Transform.LocalPosition = new Vector3(i % 6 * 4 - 10, i / 6 * 4 - 6, 0);
            row.Sprite = squareSprite;
            row.Color = new Color(1, i % 6 / 5f, i / 6 / 3f);
            row.SortingOrder = 100;
            row.Clip = clip;
        }
    }
}
