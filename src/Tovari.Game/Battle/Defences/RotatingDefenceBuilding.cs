namespace Tovari;

/// <summary>Turns towards what it shoots at.</summary>
public abstract partial class RotatingDefenceBuilding : DefenceBuilding;
