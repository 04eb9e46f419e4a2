using Tovari.Engine;

namespace Tovari;

/// <summary>The session controller.</summary>
public partial class GameLogicComponent : CoStopperMonoBehaviour
{
    public static GameLogicComponent? Instance
    {
        get => World.Current.State<Holder>().Instance;
        protected set => World.Current.State<Holder>().Instance = value;
    }

    public DateTime CurrentServerTime => throw new NotImplementedException();

    private class Holder
    {
        public GameLogicComponent? Instance { get; set; }
    }
}
