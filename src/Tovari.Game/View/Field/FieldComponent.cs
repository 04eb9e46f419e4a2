namespace Tovari;

/// <summary>Shows a field.</summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    public virtual Field Field => throw new NotImplementedException();
}
