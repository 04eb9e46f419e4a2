/*
 * Makes one of the player's teams the selected one, by its index in the team list.
 */
namespace Tovari;

[WireType]
public class UpdateSelectedTeamCommand(int selectedTeamIndex) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int SelectedTeamIndex { get; set; } = selectedTeamIndex;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // With three teams, 0 to 2 pass; any other index throws before the assignment, so the old
        // selection stays.
        if (SelectedTeamIndex < 0 || SelectedTeamIndex >= player.Teams.Count)
            throw new InvalidOperationException("Tried to use non-existent team!");
        player.SelectedTeamIndex = SelectedTeamIndex;
    }
}
