namespace Tovari;

/// <summary>Chooses the general of a team.</summary>
[WireType]
public class SetGeneralCommand(int generalId, int teamId) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int GeneralId { get; set; } = generalId;

    public int TeamId { get; set; } = teamId;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (TeamId < 0 || TeamId >= player.Teams.Count)
            throw new VokCommonException("選択した部隊が不正です！");
        player.Teams[TeamId].SetGeneral(GeneralId, player);
    }
}

[WireType]
public class EquipGeneralAbilityCommand(int generalId, int abilityId, int slot) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int GeneralId { get; set; } = generalId;

    public int AbilityId { get; set; } = abilityId;

    public int Slot { get; set; } = slot;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.GetGeneral(GeneralId, false).EquipAbility(AbilityId, Slot);
}

/// <summary>Ends the waiting for an ability.</summary>
[WireType]
public class ReloadGeneralAbilityCommand(int generalId, int abilityId) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int GeneralId { get; set; } = generalId;

    public int AbilityId { get; set; } = abilityId;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.GetGeneral(GeneralId, false).GetUnlockedAbility(AbilityId).Reload(player);
}
