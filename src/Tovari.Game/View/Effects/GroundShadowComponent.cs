using Tovari.Engine;

namespace Tovari;

/// <summary>Stays on the ground below a flying object, to show where that will land.</summary>
public class GroundShadowComponent : UpdatableMonoBehaviour
{
    public override void FastUpdate() => Transform.Position = Transform.Parent!.Position with { Y = 0 };
}
