/*
 * Supplies the components and the record that the template tests fill from XML attributes and then
 * inspect. Gadget refers to Caption, SceneObject and Transform objects and holds Medal records, so
 * one instance exercises references, lists, nullable values and an enum. Row receives its Caption
 * through a private field and exposes it by a getter.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A simple component with a text and a colour.</summary>
public class Caption : Component
{
    private string text = "";

    public string Text { get => text; set => text = value; }

    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }
}

public sealed class Row : Component
{
    [TemplateField]
    private Caption title = null!;

    public Caption Title => title;
}

[TemplateRecord]
public sealed class Medal
{
    public Caption? Label;
    public int Points;
    public Vector2 Offset { get; set; }
}

public enum Side
{
    Left,
    Right,
}

/// <summary>Has members of various types. <see cref="ValuesAtCreation"/> shows some values that were set before OnCreate.</summary>
public sealed class Gadget : Component
{
    public Caption? Main;
    public Caption[] Stars = [];
    public List<Medal> Medals { get; set; } = [];
    public SceneObject? Root { get; set; }
    public Transform? Anchor { get; set; }
    public Vector2? Size { get; set; }
    public Side Side { get; set; }
    public int[] Steps { get; set; } = [];
    public Sprite? Picture { get; set; }
    public Action? Clicked { get; set; }
    public string ValuesAtCreation { get; private set; } = "";

    /// <summary>
    /// A null Main or a missing parent adds nothing, but the spaces stay: a root with the text
    /// "changed" and two stars gives "changed 2 ".
    /// </summary>
    protected override void OnCreate() => ValuesAtCreation = $"{Main?.Text} {Stars.Length} {Transform.Parent?.Name}";
}
