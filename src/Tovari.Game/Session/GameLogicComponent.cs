namespace Tovari;

/// <summary>The session controller.</summary>
public partial class GameLogicComponent : CoStopperMonoBehaviour
{
    public static GameLogicComponent? Instance { get; protected set; }

    public DateTime CurrentServerTime => throw new NotImplementedException();
}
