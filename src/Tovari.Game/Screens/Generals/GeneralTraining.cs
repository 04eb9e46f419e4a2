namespace Tovari;

/// <summary>Changes a general where his record is kept: with a server that comes first, and the player waits for it.</summary>
internal static class GeneralTraining
{
    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    private static Player Player => Player.Instance!;

    /// <summary>Unlocks the general, or raises him to the next level.</summary>
    /// <param name="level">The level that the player was asked about; 0 for a locked general. A second tap finds another one and does nothing.</param>
    public static void Upgrade(int generalId, int level, Action upgraded) => Run(
        () => (Player.IsUnlockedGeneral(generalId) ? Player.GetGeneral(generalId).Level : 0) == level,
        new UpgradeGeneralCommand(generalId),
        () => Player.UpgradeGeneral(generalId),
        upgraded);

    /// <inheritdoc cref="Upgrade"/>
    public static void UnlockAbility(General general, int abilityId, Action unlocked) => Run(
        () => general.CanUnlockAbility(abilityId),
        new UnlockGeneralAbilityCommand(general.TypeId, abilityId),
        () => Player.GetGeneral(general.TypeId).UnlockAbility(abilityId, Player),
        unlocked);

    private static void Run(Func<bool> isDue, ServiceFunctionCommand<int, GeneralService> command, Action change, Action changed)
    {
        // A server would follow a second order, too, and ahead of this record.
        if (!isDue() || Loader.IsAwaitingAnswer)
            return;
        if (Session.UseNetwork())
            Session.WhenAnswered(Session.ExecuteGeneralService(command), _ => Complete());
        else
            Complete();

        void Complete()
        {
            change();
            Session.SaveSoon();
            changed();
        }
    }
}
