using Tovari.Engine;

namespace Tovari;

/// <summary>Stays on the ground below what flies, and so tells where that will fall.</summary>
public class GroundShadowComponent : UpdatableMonoBehaviour
{
    public override void FastUpdate() => Transform.Position = Transform.Parent!.Position with { Y = 0 };
}
