namespace Tovari;

/// <summary>The player's settings. Changes of sounds and notifications apply immediately, all others when the popup closes.</summary>
public class UserSettingsUIAction : GUISharedViewAction<UserSettingsUIView>
{
    public UserSettingsUIAction()
    {
        OnClick("OkButton", View.Close);
        OnClick("SettingButton_Push", View.OnPushClicked);
        OnClick("SettingButton_Tap", View.OnAllowTapSummonClicked);
        OnClick("SettingButton_BuildModeUnit", View.OnBuildModeUnitClicked);
        foreach (var type in Enum.GetValues<SoundType>())
            OnClick("SettingButton_" + type, () => View.OnClick(type));
    }
}

public class UserSettingsUIView : GUISinglePopupView
{
    private const string TITLE = "設定";

    private readonly UserSettings settings = Tovari.Player.Instance!.Settings.Clone();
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

    /// <summary>The server stores this setting, so the switch only changes when the response arrives.</summary>
    public void OnPushClicked()
    {
        var session = GameLogicComponent;
        if (!session.UseNetwork())
            return;
        var answer = session.ExecutePlayerService(new UpdatePushNotificationSettingCommand(!session.IsIgnoreUserPushNotification));
        session.OnAnswered(answer, isIgnored =>
        {
            session.IsIgnoreUserPushNotification = isIgnored;
            if (isIgnored)
                LocalNotificationUtilities.UnregisterAll();
            RemoteNotificationUtilities.ApplyTopicsState();
            LogService.LogWarning("通知送信状態: " + !isIgnored);
            ShowSwitches();
        });
    }

    public void OnAllowTapSummonClicked()
    {
        dirty = true;
        settings.AllowTapSummon = !settings.AllowTapSummon;
        ShowSwitches();
    }

    public void OnBuildModeUnitClicked()
    {
        dirty = true;
        settings.BuildModeUnit = !settings.BuildModeUnit;
        ShowSwitches();
    }

    public void OnClick(SoundType type)
    {
        var sounds = SoundManager.GetSoundSetting();
        sounds.TypeSettings[type].EnableMute = !sounds.TypeSettings[type].EnableMute;
        SoundManager.SetSoundSetting(sounds);
        ShowSwitches();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ShowSwitches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (dirty)
        {
            GameLogicComponent.ExecutePlayerCommand(new UpdateSettingsCommand(settings), localOnly: false);
            ChangeBuildModeUnitsWandering();
        }
        Tovari.GameLogicComponent.SaveSoundSetting(SoundManager.GetSoundSetting());
    }

    private void ShowSwitches()
    {
        // Hidden without a server, because the server stores this setting.
        var records = new List<GUIInfo> { Visible("Push", GameLogicComponent.UseNetwork()) };
        Show("Push_", !GameLogicComponent.IsIgnoreUserPushNotification);
        Show("Tap_", settings.AllowTapSummon);
        Show("BuildModeUnit_", settings.BuildModeUnit);
        foreach (var (type, setting) in SoundManager.GetSoundSetting().TypeSettings)
            Show(type.ToString(), !setting.EnableMute);
        UpdateProperties(records, ignoreEnableProperty: true);

        void Show(string name, bool isOn)
        {
            foreach (var part in (string[])["Background_", "Sprite_"])
            {
                records.Add(Visible(part + name + "ON", isOn));
                records.Add(Visible(part + name + "OFF", !isOn));
            }
        }
    }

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
