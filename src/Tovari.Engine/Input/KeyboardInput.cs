namespace Tovari.Engine;

/// <summary>A keyboard event: either entered text, or a pressed key.</summary>
public readonly record struct KeyboardInput(string Text, Key Key = default, bool HoldsControl = false, bool HoldsShift = false);
