namespace Tovari;

public interface GeneralService : Service
{
    /// <summary>Unlocks a general, or raises his level.</summary>
    void UpgradeGeneral(int generalId);

    void UnlockGeneralAbility(int generalId, int abilityId);
}
