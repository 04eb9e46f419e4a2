namespace Tovari.Engine;

/// <summary>Information about the graphics card and its driver.</summary>
/// <param name="Api">Name and version of the graphics API.</param>
/// <param name="ShaderLevel">Version of the shading language, times 10: 45 for 4.50. 0 if unknown.</param>
public sealed record GraphicsInfo(string Device, string Api, int MemoryMegabytes, int ShaderLevel);
