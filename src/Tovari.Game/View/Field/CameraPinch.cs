using Tovari.Engine;

namespace Tovari;

/// <summary>Brings the main camera nearer to the field or farther from it.</summary>
public partial class CameraPinch : Component
{
    public float SoftMinZoom { get; set; } = 15 * 1.05f;

    public float SoftMaxZoom { get; set; } = 110 * 0.95f;

    public void ZoomTo(float level, Action? callback, float rate) => throw new NotImplementedException();
}
