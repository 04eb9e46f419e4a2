/*
 * Reaches the session's logic through the scene.
 */
namespace Tovari;

public static partial class GameEnvironment
{
    /// <summary>
    /// Searches by tag unless the remembered component still exists; null if none is found.
    /// </summary>
    public static GameLogicComponent? GetGameLogicComponent() => Find<GameLogicComponent>("GameLogic");
}
