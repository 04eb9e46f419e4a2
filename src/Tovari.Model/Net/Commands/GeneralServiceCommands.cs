namespace Tovari;

/// <summary>Unlocks a general, or raises his level.</summary>
[WireType]
public class UpgradeGeneralCommand(int generalId) : ServiceFunctionCommand<int, GeneralService>
{
    private readonly int generalId = generalId;

    public override int Execute(GeneralService service)
    {
        service.UpgradeGeneral(generalId);
        return 0;
    }
}

/// <summary>Unlocks a general's ability, or its next level.</summary>
[WireType]
public class UnlockGeneralAbilityCommand(int generalId, int abilityId) : ServiceFunctionCommand<int, GeneralService>
{
    private readonly int generalId = generalId;
    private readonly int abilityId = abilityId;

    public override int Execute(GeneralService service)
    {
        service.UnlockGeneralAbility(generalId, abilityId);
        return 0;
    }
}
