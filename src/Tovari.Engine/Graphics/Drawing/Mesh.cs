using System.Numerics;

namespace Tovari.Engine;

/// <summary>Corners with their texture coordinates (0,0 is top left), and three indices of corners per triangle.</summary>
public sealed record Mesh(Vector3[] Positions, Vector2[] Uvs, ushort[] Triangles);
