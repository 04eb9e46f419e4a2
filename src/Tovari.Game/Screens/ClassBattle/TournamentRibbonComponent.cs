using Tovari.Engine;

namespace Tovari;

/// <summary>Tells over the home base how far the player has come in the tournament.</summary>
public class TournamentRibbonComponent : Component
{
    /// <summary>Null while no base carries one: tournaments need the server.</summary>
    public static TournamentRibbonComponent? Instance => null;

    public void UpdateRibbon() => throw new NotImplementedException();
}
