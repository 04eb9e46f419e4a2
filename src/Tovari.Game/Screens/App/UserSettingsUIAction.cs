/*
 * Shows a switch for notifications, for two gameplay settings and for each sound type, whose
 * values live in three places. Sounds are held by SoundManager, the notification flag by the
 * session, and the gameplay settings by a clone that this view edits. The action binds the buttons
 * to the view's handlers, which change one value and then call UpdateSwitches to redraw all
 * switches from these sources.
 */
namespace Tovari;

/// <summary>
/// The player's settings. Changes of sounds apply immediately, those of notifications when the server has responded, and all others when the popup
/// closes.
/// </summary>
public class UserSettingsUIAction : GUISharedViewAction<UserSettingsUIView>
{
    public UserSettingsUIAction()
    {
        OnClick("OkButton", View.Close);
        OnClick("SettingButton_Push", View.OnPushClicked);
        OnClick("SettingButton_Tap", View.OnAllowTapSummonClicked);
        OnClick("SettingButton_BuildModeUnit", View.OnBuildModeUnitClicked);
        // Button names are built from the enum's member names, so renaming a member requires the
        // same change in the template. Each iteration has its own variable, so every handler keeps
        // its own type.
        foreach (var type in Enum.GetValues<SoundType>())
            OnClick("SettingButton_" + type, () => View.OnClick(type));
    }
}

public class UserSettingsUIView : GUISinglePopupView
{
    private const string TITLE = "設定";

    /// <summary>
    /// Clicks change only this clone, which UpdateSettingsCommand receives when the popup is
    /// destroyed.
    /// </summary>
    private readonly UserSettings settings = Tovari.Player.Instance!.Settings.Clone();
    /// <summary>
    /// Set by a click on either gameplay setting and not reset, so switching one on and off again
    /// still sends the command.
    /// </summary>
    private bool dirty;

    public UserSettingsUIView()
    {
        WindowTitle = TITLE;
        WindowType = PopupWindowType.Large;
        IsVisibleCloseButton = false;
        CancelAutoClose = true;
        TemplatePathList.Add(GUITemplatePaths.SETTINGS_POPUP);
        SetOkButton();
    }

    /// <summary>Turns notifications on or off. The server stores this setting, so the switch only changes when the response arrives.</summary>
    public void OnPushClicked()
    {
        // Captured so that the answer is stored in the session that sent the command, whatever the
        // property returns by then.
        var session = GameLogicComponent;
        if (!session.UseNetwork())
            return;
        // The flag means "ignored", the opposite of the switch: if the switch is on, the flag is
        // false and a click sends true.
        var response = session.ExecutePlayerService(new UpdatePushNotificationSettingCommand(!session.IsIgnoreUserPushNotification));
        session.WhenAnsweredWithoutBlocking(response, isIgnored =>
        {
            session.IsIgnoreUserPushNotification = isIgnored;
            // Only switching off touches local notifications; switching on doesn't register new
            // ones here.
            if (isIgnored)
                LocalNotificationUtilities.UnregisterAll();
            RemoteNotificationUtilities.ApplyTopicsState();
            LogService.LogWarning("通知送信状態: " + !isIgnored);
            UpdateSwitches();
        });
    }

    public void OnAllowTapSummonClicked()
    {
        dirty = true;
        settings.AllowTapSummon = !settings.AllowTapSummon;
        UpdateSwitches();
    }

    public void OnBuildModeUnitClicked()
    {
        dirty = true;
        settings.BuildModeUnit = !settings.BuildModeUnit;
        UpdateSwitches();
    }

    /// <summary>
    /// Doesn't set dirty, because sounds aren't part of the cloned settings. OnDestroyed saves them
    /// in any case.
    /// </summary>
    public void OnClick(SoundType type)
    {
        var sounds = SoundManager.GetSoundSetting();
        sounds.TypeSettings[type].EnableMute = !sounds.TypeSettings[type].EnableMute;
        SoundManager.SetSoundSetting(sounds);
        UpdateSwitches();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateSwitches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (dirty)
        {
            GameLogicComponent.ExecutePlayerCommand(new UpdateSettingsCommand(settings));
            ChangeBuildModeUnitsWandering();
        }
        Tovari.GameLogicComponent.SaveSoundSetting(SoundManager.GetSoundSetting());
    }

    /// <summary>
    /// Each switch consists of ON and OFF variants on two layers, and one variant per layer is
    /// visible. With notifications on, Background_Push_ON and Sprite_Push_ON are shown and their
    /// OFF counterparts hidden.
    /// </summary>
    private void UpdateSwitches()
    {
        // The switch for notifications is hidden without a server, because the server stores this setting.
        var viewInfos = new List<GUIInfo> { Visible("Push", GameLogicComponent.UseNetwork()) };
        AddSwitch("Push_", !GameLogicComponent.IsIgnoreUserPushNotification);
        AddSwitch("Tap_", settings.AllowTapSummon);
        AddSwitch("BuildModeUnit_", settings.BuildModeUnit);
        foreach (var (type, setting) in SoundManager.GetSoundSetting().TypeSettings)
            AddSwitch(type.ToString(), !setting.EnableMute);
        UpdateProperties(viewInfos, ignoreEnableProperty: true);

        void AddSwitch(string name, bool isOn)
        {
            foreach (var part in (string[])["Background_", "Sprite_"])
            {
                viewInfos.Add(Visible(part + name + "ON", isOn));
                viewInfos.Add(Visible(part + name + "OFF", !isOn));
            }
        }
    }

    /// <summary>
    /// Applies the build mode setting to the units from the local clone. Outside the peaceful units
    /// mode there is nothing to change. Switching on initializes the mode before it creates units.
    /// </summary>
    private void ChangeBuildModeUnitsWandering()
    {
        if (!GameLogicComponent.IsPeacefulUnitsMode)
            return;
        if (!settings.BuildModeUnit)
        {
            GameLogicComponent.RemoveFromBuildModeUnitQueueAll();
            return;
        }
        GameLogicComponent.InitializePeacefulUnitsMode();
        GameLogicComponent.CreateBuildModeUnits();
    }
}
