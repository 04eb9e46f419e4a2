using Tovari.Engine;

namespace Tovari;

/// <summary>Stands beside something and points at it.</summary>
public partial class TutorialArrowComponent : Component
{
    /// <param name="forceDirection">Without one, the arrow takes the side with the most room.</param>
    public void SetParent(SceneObject target, Direction4? forceDirection, bool isSmall) => throw new NotImplementedException();
}
