/*
 * Builds a fixed scene in its own world and turns each drawn frame into text, so that a test can
 * draw, change one thing through a property, draw again and compare. The constructor connects the
 * recording device and then creates seven quads, five sprites and two widgets, numbered 1 to 7 by
 * their red values. Draw steps the world, which makes the device forget the previous frame and
 * record the new one. Disposing the scene disposes its world.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A scene of overlapping sprites and widgets with two cameras. Each test makes one change.</summary>
internal sealed class PictureScene : IDisposable
{
    public const int FrontSortingLayer = 7;

    private static readonly Texture PageTexture = new("Page", 8, 8);

    /// <summary>
    /// Recorded lists are cleared when a frame begins, so they only describe the latest Step.
    /// </summary>
    private readonly RecordingDevice device = new();

    // Sorting layers are shared by the whole process, but an additional one doesn't affect other tests.
    static PictureScene() => SortingLayers.Define(("Default", SortingLayers.Default), ("Front", FrontSortingLayer));

    public PictureScene()
    {
        // Property initializers run before this body, so World and Clip already exist here.
        World.Module<Drawing>().Device = device;
        Camera = new SceneObject("Camera").AddComponent<Camera>();
        Camera.Size = 3.6f;
        var root = new SceneObject("Root").AddComponent<InterfaceRoot>();

        Group = new SceneObject("Group").Transform;
        Left = AddSprite(new SceneObject("Left", Group), 1);
        Right = AddSprite(new SceneObject("Right", Group), 2);
        // Sprites measure 4 pixels / 4 pixels per unit = 1 unit, so this offset leaves Left and
        // Right overlapping by 0.6 × 0.8 units.
        Right.Transform.LocalPosition = new Vector3(0.4f, 0.2f, 0);
        MaskedSprite = AddSprite(new SceneObject("Masked"), 3);
        MaskedSprite.Values = new MaterialValues();
        MaskedSprite.Clip = Clip;
        // The clip is 0.6 units wide and high, smaller than the sprite of 1 × 1 units, so it
        // really cuts something off.
        Clip.Set(Matrix4x4.Identity, new Vector2(-0.3f), new Vector2(0.3f));
        LowerSprite = AddSprite(new SceneObject("Pair"), 4);
        LowerSprite.Transform.LocalPosition = new Vector3(-0.5f, 0.3f, 0);
        // A second renderer on the same object shares its transform. Moving LowerSprite therefore
        // moves UpperSprite too, and only the size tells their shapes apart.
        UpperSprite = AddSprite(LowerSprite.SceneObject, 5);
        UpperSprite.Size = new Vector2(0.5f, 2);

        Panel = AddPanel(root, 6);
        OtherPanel = AddPanel(root, 7);
        Widget = Panel.SceneObject.GetComponentInChildren<ColorWidget>()!;
    }

    public World World { get; } = new();

    public static Sprite OtherSprite { get; } = new("Other", new Texture("Other page", 4, 4), 0, 0, 2, 4) { PixelsPerUnit = 4 };

    public Camera Camera { get; }

    public Transform Group { get; }

    public SpriteRenderer Left { get; }

    public SpriteRenderer Right { get; }

    /// <summary>The only sprite that has material values and a clip from the beginning.</summary>
    public SpriteRenderer MaskedSprite { get; }

    /// <summary>Shares its object with <see cref="UpperSprite"/>.</summary>
    public SpriteRenderer LowerSprite { get; }

    public SpriteRenderer UpperSprite { get; }

    public Clip Clip { get; } = new();

    public Panel Panel { get; }

    public Panel OtherPanel { get; }

    public Widget Widget { get; }

    /// <summary>Draws a frame and returns the batches and corners that the graphics device received.</summary>
    public string[] Draw()
    {
        World.Step();
        // Strings keep their values when the next frame clears the device's lists, so the results
        // of two calls can be compared.
        return
        [
            .. device.Batches.Select(b => $"{b.Material.Shader.Name}, {b.Texture?.Name}: {b.FirstQuad} + {b.QuadCount}"),
            .. device.Corners.Select(c => $"{c.Position} {c.Uv} {c.Rgba:x}"),
        ];
    }

    public void Dispose() => World.Dispose();

    private static SpriteRenderer AddSprite(SceneObject to, int red)
    {
        var renderer = to.AddComponent<SpriteRenderer>();
        renderer.Sprite = new Sprite("Dot", PageTexture, 0, 0, 4, 4) { PixelsPerUnit = 4 };
        // Dividing by 255 makes the red byte of the corners equal to the number passed in.
        renderer.Color = new Color(red / 255f, 0, 0);
        return renderer;
    }

    private static Panel AddPanel(InterfaceRoot root, int red)
    {
        var panel = new SceneObject("Panel", root.Transform).AddComponent<Panel>();
        panel.MixesDepths = true;
        var widget = new SceneObject("Widget", panel.Transform).AddComponent<ColorWidget>();
        widget.Color = new Color(red / 255f, 0, 0);
        return panel;
    }
}
