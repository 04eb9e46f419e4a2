namespace Tovari.Walkthrough;

/// <param name="Number">Which one of those that can be seen, from 1; 0 takes them all.</param>
internal sealed record NamePart(string Name, int Number);
