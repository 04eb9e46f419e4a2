using Tovari.Engine;

namespace Tovari;

/// <summary>Keeps the shadow of a flying object on the ground below the object.</summary>
public class GroundShadowComponent : UpdatableMonoBehaviour
{
    public override void FastUpdate() => Transform.Position = Transform.Parent!.Position with { Y = 0 };
}
