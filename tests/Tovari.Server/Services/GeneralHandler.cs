/*
 * Applies general upgrades and ability unlocks to the player, and saves only if the change threw
 * no exception.
 */
namespace Tovari.Server;

public class GeneralHandler : ServiceHandler, GeneralService
{
    public void UpgradeGeneral(int generalId)
    {
        Player.UpgradeGeneral(generalId);
        Save();
    }

    public void UnlockGeneralAbility(int generalId, int abilityId)
    {
        Player.GetGeneral(generalId, false).UnlockAbility(abilityId, Player);
        Save();
    }
}
