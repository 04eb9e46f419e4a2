using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>A corner of a drawn triangle, laid out as the graphics device reads it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct Vertex(Vector3 position, Vector2 uv, uint rgba)
{
    public Vector3 Position = position;

    /// <summary>0,0 is the texture's top left corner.</summary>
    public Vector2 Uv = uv;

    /// <summary>The colour, one byte per channel, red in the lowest. See <see cref="Color.ToRgba32"/>.</summary>
    public uint Rgba = rgba;
}
