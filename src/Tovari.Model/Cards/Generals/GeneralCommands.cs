/*
 * Defines commands that change a player's generals and teams. Each command stores only the ids or
 * indexes given to its constructor. Execute hands the player to the subclass's ExecuteInternal,
 * which looks up the team or general there and leaves the change itself to that object.
 */
namespace Tovari;

[WireType]
public abstract class GeneralCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => ExecuteInternal(player);

    protected abstract void ExecuteInternal(Player player);
}

/// <summary>Sets the general of a team.</summary>
[WireType]
public class SetGeneralCommand : GeneralCommand
{
    private readonly int generalId;
    private readonly int teamId;

    public SetGeneralCommand(int generalId, int teamId) => (this.generalId, this.teamId) = (generalId, teamId);

    protected override void ExecuteInternal(Player player)
    {
        // teamId is an index into Teams: with 3 teams, 0 to 2 pass, while -1 and 3 throw before
        // any team is touched.
        if (teamId < 0 || teamId >= player.Teams.Count)
            throw new VokCommonException("選択した部隊が不正です！");
        player.Teams[teamId].SetGeneral(generalId, player);
    }
}

[WireType]
public class EquipGeneralAbilityCommand : GeneralCommand
{
    private readonly int generalId;
    private readonly int abilityId;
    private readonly int slot;

    public EquipGeneralAbilityCommand(int generalId, int abilityId, int slot) =>
        (this.generalId, this.abilityId, this.slot) = (generalId, abilityId, slot);

    protected override void ExecuteInternal(Player player) => player.GetGeneral(generalId, false).EquipAbility(abilityId, slot);
}

/// <summary>Makes an ability ready immediately, for a price.</summary>
[WireType]
public class ReloadGeneralAbilityCommand : GeneralCommand
{
    private readonly int generalId;
    private readonly int abilityId;

    public ReloadGeneralAbilityCommand(int generalId, int abilityId) => (this.generalId, this.abilityId) = (generalId, abilityId);

    /// <summary>
    /// Reload throws if the ability is ready already. Otherwise it charges this player by the whole
    /// seconds left, so 90.7 seconds count as 90.
    /// </summary>
    protected override void ExecuteInternal(Player player) => player.GetGeneral(generalId, false).GetUnlockedAbility(abilityId).Reload(player);
}
