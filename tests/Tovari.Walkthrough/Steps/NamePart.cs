namespace Tovari.Walkthrough;

/// <param name="Number">Position among the visible objects with this name, from 1; 0 for all objects.</param>
internal sealed record NamePart(string Name, int Number);
