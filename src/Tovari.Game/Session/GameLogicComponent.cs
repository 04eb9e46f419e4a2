using Tovari.Engine;

namespace Tovari;

/// <summary>The session controller.</summary>
public partial class GameLogicComponent : CoStopperMonoBehaviour
{
    /// <summary>Null until the session has begun, and for code that runs without a world.</summary>
    public static GameLogicComponent? Instance
    {
        get => World.HasCurrent ? World.Current.State<Holder>().Instance : null;
        protected set => World.Current.State<Holder>().Instance = value;
    }

    public DateTime CurrentServerTime => throw new NotImplementedException();

    private class Holder
    {
        public GameLogicComponent? Instance { get; set; }
    }
}
