namespace Tovari.Engine;

/// <summary>While this component is enabled, touches pass through the collider on its object.</summary>
public class IgnoreHit : Component;
