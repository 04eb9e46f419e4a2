/*
 * Compares a scene that has already been drawn several times with a new one, after the same change
 * to both. Each entry of Changes becomes a test case through ChangeNames. The test draws an
 * unchanged scene, a scene changed before its first frame, and a scene changed after three frames;
 * the last two must give equal output.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>Unchanged renderers are cached. Every change must show immediately, as if there were no cache.</summary>
public class DrawCacheTests
{
    /// <summary>
    /// Every entry has to alter the picture, or its test fails. Several come in pairs that a cache
    /// can notice in different ways: "new values" and "clip" replace an object, while "value" and
    /// "clip area" change the contents of one that the renderer already has.
    /// </summary>
    private static readonly Dictionary<string, Action<PictureScene>> Changes = new()
    {
        ["colour"] = s => s.Left.Color = new Color(0, 1, 0),
        ["sprite"] = s => s.Left.Sprite = PictureScene.OtherSprite,
        ["no sprite"] = s => s.Left.Sprite = null,
        ["size"] = s => s.Left.Size = new Vector2(3, 1),
        ["sorting order"] = s => s.Left.SortingOrder = 5,
        ["sorting layer"] = s => s.Left.SortingLayer = PictureScene.FrontSortingLayer,
        ["key in a panel"] = s => s.Left.KeyInPanel = s.OtherPanel.GetKey(3),
        ["material"] = s => s.Left.Material = new Material("Sprites/Mip Bias Color"),
        ["new values"] = s => (s.Left.Values = new MaterialValues()).SetTexture("_AlphaTex", new Texture("Mask", 1, 1)),
        ["value"] = s => s.MaskedSprite.Values!.SetTexture("_AlphaTex", new Texture("Mask", 1, 1)),
        ["clip"] = s => s.Left.Clip = s.Clip,
        ["no clip"] = s => s.MaskedSprite.Clip = null,
        ["clip area"] = s => s.Clip.Set(Matrix4x4.Identity, new Vector2(-0.1f), new Vector2(0.4f)),
        ["enabled"] = s => s.Left.Enabled = false,
        ["active"] = s => s.Group.SceneObject.SetActive(false),
        ["destroyed"] = s => s.World.DestroyNow(s.Left.SceneObject),
        ["layer"] = s => (s.Left.SceneObject.Layer, s.Camera.LayerMask) = (4, ~RenderLayers.MaskOf(4)),
        ["position"] = s => s.Left.Transform.LocalPosition = new Vector3(0.1f, 0, -1),
        ["parent's position"] = s => s.Group.LocalPosition = new Vector3(1, 0, 3),
        ["parent's rotation"] = s => s.Group.LocalEulerAngles = new Vector3(0, 30, 45),
        ["parent's scale"] = s => s.Group.LocalScale = new Vector3(-2, 0.5f, 1),
        ["parent"] = s => s.Left.Transform.SetParent(s.LowerSprite.Transform, Parenting.KeepLocalTransform),
        ["out of view"] = s => s.Group.LocalPosition = new Vector3(100_000, 0, 0),
        ["pair's position"] = s => s.LowerSprite.Transform.LocalPosition = new Vector3(0, 1, 0),
        ["colour of one of a pair"] = s => s.UpperSprite.Color = new Color(0, 1, 0),
        ["one of a pair destroyed"] = s => s.World.DestroyNow(s.LowerSprite),
        ["camera's rotation"] = s => s.Camera.Transform.LocalEulerAngles = new Vector3(0, 60, 0),
        ["panel depth"] = s => s.Panel.Depth = 8,
        ["panel order"] = s => s.Panel.SortingOrder = -8,
        ["panel clip"] = s => (s.Panel.Clips, s.Panel.ClipSize) = (true, new Vector2(50, 20)),
        ["panel alpha"] = s => s.Panel.Alpha = 0.5f,
        ["widget colour"] = s => s.Widget.Color = new Color(0, 1, 0),
        ["widget depth"] = s => s.Widget.Depth = 3,
        ["widget size"] = s => s.Widget.Size = new Vector2(30, 70),
    };

    /// <summary>
    /// The cases are passed by name because strings, unlike delegates, can be listed and shown by
    /// the test runner.
    /// </summary>
    public static TheoryData<string> ChangeNames => [.. Changes.Keys];

    [Theory]
    [MemberData(nameof(ChangeNames))]
    public void Changes_to_cached_renderers_draw_as_in_a_new_scene(string change)
    {
        string[] untouched, fresh;
        // Each of these scenes is disposed before the next one is created.
        using (var scene = new PictureScene())
            untouched = scene.Draw();
        using (var scene = new PictureScene())
        {
            Changes[change](scene);
            fresh = scene.Draw();
        }
        // A change without a visible effect would pass the comparisons below even with a stale
        // cache.
        Assert.NotEqual(untouched, fresh);

        using var kept = new PictureScene();
        // Repeated frames give the cache a chance to be filled and used, and the reused output
        // must equal that of the first frame.
        for (var i = 0; i < 3; i++)
            Assert.Equal(untouched, kept.Draw());
        Changes[change](kept);
        // The first frame shows whether the change is noticed at once, the second whether the
        // cache took over the new state correctly.
        Assert.Equal(fresh, kept.Draw());
        Assert.Equal(fresh, kept.Draw());
    }
}
