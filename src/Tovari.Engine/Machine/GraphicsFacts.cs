namespace Tovari.Engine;

/// <summary>What the window learned about the graphics device.</summary>
/// <param name="Api">Name and version of the interface.</param>
/// <param name="ShaderLevel">Major version × 10 + minor version of the shading language.</param>
public sealed record GraphicsFacts(string Device, string Api, int MemoryMegabytes, int ShaderLevel);
