using System.Numerics;

namespace Tovari.Engine;

/// <summary>Corners with their places on the texture (0,0 is top left), and the corners of each triangle.</summary>
public sealed record Mesh(Vector3[] Positions, Vector2[] Uvs, ushort[] Triangles);
