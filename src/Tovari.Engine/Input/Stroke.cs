namespace Tovari.Engine;

/// <summary>One thing that was done at the keyboard: a text that was written, or else a key with the modifiers held then.</summary>
public readonly record struct Stroke(string Text, Key Key = default, bool HoldsControl = false, bool HoldsShift = false);
