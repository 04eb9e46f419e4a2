namespace Tovari.Engine;

/// <summary>Lets touches pass through the collider on its object while it is enabled.</summary>
public class IgnoreHit : Component;
