/*
 * Tells the kinds of battle apart; NORMAL is the default value.
 */
namespace Tovari;

public enum BattleKind
{
    NORMAL,
    WAR,
    LEAGUE,
    TOURNAMENT,
}
