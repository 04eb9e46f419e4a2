namespace Tovari;

/// <summary>The way into the league. It is fought against other players, so it needs the server.</summary>
public static class TournamentMainUIAction
{
    public static void CreateAndPerform()
    {
        var castle = Player.Instance!.Field.Castle!;
        var message = castle.IsReleasedLeague
            ? "ネットワークモードのみ有効"
            : $"城レベル{Castle.GetReleaseLeagueLevel(castle.MapElementMasterType) + 1}から参加できます";
        new NotificationLabelUIAction(message, UIUtils.WARNING_COLOR).Perform();
    }
}
