using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the ground below the field. The session drives it.</summary>
public partial class FloorCameraComponent : Component
{
    public void VariableLateUpdate() => throw new NotImplementedException();
}
