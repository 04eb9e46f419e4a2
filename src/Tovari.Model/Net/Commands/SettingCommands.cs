/*
 * Changes a player's settings and name by two routes. UpdateSettingsCommand is a PlayerCommand,
 * which changes the record itself, while the other two commands ask PlayerService to make the
 * change.
 */
namespace Tovari;

[WireType]
public class UpdatePushNotificationSettingCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly bool isIgnore;

    public UpdatePushNotificationSettingCommand(bool isIgnore) => this.isIgnore = isIgnore;

    public override bool Execute(PlayerService service) => service.UpdateUserPushNotificationSetting(isIgnore);
}

[WireType]
public class UpdateSettingsCommand(UserSettings newSettings) : PlayerCommand
{
    private readonly UserSettings newSettings = newSettings;

    public bool IsModifiedPlayer => true;

    public DateTime CommandTime { get; set; }

    /// <summary>
    /// Replaces the settings as a whole, so newSettings must also hold the values that stay the
    /// same.
    /// </summary>
    public void Execute(Player player) => player.Settings = newSettings;
}

[WireType]
public class ChangePlayerNameCommand : ServiceFunctionCommand<int, PlayerService>
{
    public ChangePlayerNameCommand(string newName) => NewName = newName;

    public string NewName { get; }

    public override int Execute(PlayerService service)
    {
        service.ChangePlayerName(NewName);
        // ChangePlayerName returns nothing; 0 only fills the result type.
        return 0;
    }
}
