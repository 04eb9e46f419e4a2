using System.Collections;

namespace Tovari;

/// <summary>Shows a field.</summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    private Player? player;

    public virtual Field Field => player!.Field;

    /// <summary>Whether the things on the field are still being made.</summary>
    public bool IsLoadingMapElements => false;

    /// <summary>The part of them that is there.</summary>
    public float Progress => 1;

    public void Initialize(Player player) => this.player = player;

    public IEnumerator CreateAllObjectsCoRoutine()
    {
        yield break;
    }

    public void SetVisible(bool isVisible) => SceneObject.SetActive(isVisible);
}
