namespace Tovari;

/// <summary>What the player constructs: units seek it, and its fall counts for the destruction percentage.</summary>
public abstract class Building : MapElement;
