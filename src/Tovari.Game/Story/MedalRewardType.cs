/*
 * Decides which element StoryMedalReward generates and whether its Id matters.
 */
namespace Tovari;

public enum MedalRewardType : byte
{
    EvolutionMaterial,
    Gem,
    Card,
    ConstructionTimeTicket,
    BoostBattleTicket,
    EventItem,
    CardAbilityMaterial,
    Stamp,
}
