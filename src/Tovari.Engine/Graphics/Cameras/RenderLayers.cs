namespace Tovari.Engine;

/// <summary>
/// Names of the render layers 0 to 31, set by <see cref="Define"/>. Each scene object is on one layer, and each camera draws the layers in its
/// <see cref="Camera.LayerMask"/>.
/// </summary>
public static class RenderLayers
{
    private static readonly string?[] Names = new string?[32];

    public static void Define(int layer, string name) => Names[layer] = name;

    /// <summary>Returns the number of a layer, or -1 if the name is unknown.</summary>
    public static int IdOf(string name) => Array.IndexOf(Names, name);

    /// <summary>Returns the bit of a layer in <see cref="Camera.LayerMask"/>.</summary>
    public static int MaskOf(int layer) => 1 << layer;
}
