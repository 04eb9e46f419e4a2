namespace Tovari;

/// <summary>Changes a general, first on the server (if there is one) and then in the local player data.</summary>
internal static class GeneralTraining
{
    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    private static Player Player => Player.Instance!;

    /// <summary>Unlocks the general, or raises him to the next level.</summary>
    /// <param name="level">The general's level when the player was asked for confirmation; 0 if locked. Does nothing if it has changed.</param>
    public static void Upgrade(int generalId, int level, Action onUpgraded) => Run(
        () => (Player.IsUnlockedGeneral(generalId) ? Player.GetGeneral(generalId).Level : 0) == level,
        new UpgradeGeneralCommand(generalId),
        () => Player.UpgradeGeneral(generalId),
        onUpgraded);

    /// <summary>Unlocks an ability or its next level. Does nothing if the general already has it.</summary>
    /// <param name="abilityId">Id of the new ability. Each level has its own id.</param>
    public static void UnlockAbility(General general, int abilityId, Action onUnlocked) => Run(
        () => general.CanUnlockAbility(abilityId),
        new UnlockGeneralAbilityCommand(general.TypeId, abilityId),
        () => Player.GetGeneral(general.TypeId).UnlockAbility(abilityId, Player),
        onUnlocked);

    private static void Run(Func<bool> isPossible, ServiceFunctionCommand<int, GeneralService> command, Action applyLocally, Action onChanged)
    {
        // Ignores a second request while the first one is running: until the answer arrives, isPossible() still returns true.
        if (!isPossible() || Loader.IsPlayerAwaitingAnswer)
            return;
        if (Session.UseNetwork())
            Session.WhenAnswered(Session.ExecuteGeneralService(command), _ => Complete());
        else
            Complete();

        void Complete()
        {
            applyLocally();
            Session.SaveSoon();
            onChanged();
        }
    }
}
