/*
 * Keeps the soft zoom limits, 15.75 and 104.5 unless they are set; each is set on its own, and
 * nothing here checks that the minimum stays below the maximum.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Zooms. The session drives it.</summary>
public partial class CameraPinch : Component
{
    public float SoftMinZoom { get; set; } = 15 * 1.05f;

    public float SoftMaxZoom { get; set; } = 110 * 0.95f;

    public bool IsPinching => throw new NotImplementedException();

    public void VariableUpdate() => throw new NotImplementedException();

    public void ZoomTo(float level, Action? callback, float rate) => throw new NotImplementedException();

    public void SetDefault(Action? callback, float rate) => throw new NotImplementedException();
}
