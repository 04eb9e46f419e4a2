namespace Tovari.Engine;

/// <summary>Information about the graphics card and its driver.</summary>
/// <param name="Api">Name and version of the graphics API.</param>
/// <param name="ShaderLevel">Major version × 10 + minor version of the shading language.</param>
public sealed record GraphicsInfo(string Device, string Api, int MemoryMegabytes, int ShaderLevel);
