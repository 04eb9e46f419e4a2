using Tovari.Engine;

namespace Tovari;

/// <summary>Zooms. The session drives it.</summary>
public partial class CameraPinch : Component
{
    public bool IsPinching => throw new NotImplementedException();

    public void VariableUpdate() => throw new NotImplementedException();

    public void SetDefault(Action? callback, float rate) => throw new NotImplementedException();
}
