using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The title screen. It waits until the player starts the game.</summary>
public class TitleScreenUIAction : GUISharedViewAction<TitleScreenUIView>
{
    private readonly IEnumerator initializeCorutine;
    private TitleComponent? titleComp;
    private bool isDone;
    private bool isEndAnimatnion;

    /// <param name="initializeCorutine">Creates the session's objects when the player has started the game.</param>
    public TitleScreenUIAction(IEnumerator initializeCorutine)
    {
        this.initializeCorutine = initializeCorutine;
        Properties.Add(new GUIControllerInfo { Name = "StartButton", ClickEvent = _ => OnClick(), EnabledSE = false });
        Properties.Add(Visible("Tap", false));
        Properties.Add(new GUIControllerInfo { Name = "Info", Visible = false, ClickEvent = it => ApplicationUtils.ConfirmOpenMailer(it.SceneObject) });
        Properties.Add(new GUIControllerInfo { Name = "CacheClear", Visible = false, ClickEvent = _ => ConfirmClearCache() });
        Properties.Add(new GUIControllerInfo { Name = "Inheriting", Visible = false, ClickEvent = it => OnClickInheritingButton(it.SceneObject) });
        Properties.Add(new GUIControllerInfo { Name = "Payment", Visible = false, ClickEvent = _ => OnClickRePaymentButton() });
    }

    /// <summary>
    /// Shows or hides the buttons. The buttons for account transfer and refunds ignore the parameter: they are shown if the player can use them.
    /// </summary>
    public void SetVisibleButtons(bool isVisible)
        => UpdateProperties([
            Visible("Tap", isVisible),
            Visible("Info", isVisible && ApplicationUtils.Mail_Adress.Length > 0),
            Visible("CacheClear", isVisible && GameEnvironment.GetVokSettings().EnableDLC),
            Visible("Inheriting", ShowInhertingAccountButton()),
            Visible("Payment", ShowRePaymentButton()),
        ]);

    /// <summary>Called by the opening animation. From then on the player can start the game.</summary>
    public void SetEndAnimatnion() => isEndAnimatnion = true;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        titleComp = View.RootObject!.GetComponentInChildren<TitleComponent>()!;
        titleComp.SetController(this);
    }

    private static void ShowServiceEnd(DateTime end)
        => MessageBoxUIAction.CreatePopup(
            "サービス終了のお知らせ",
            $"トヴァリ戦記 は\n{UIUtils.DateTimeToString(end)} をもちまして\nサービスを終了いたしました。\n",
            visibleCloseButton: false,
            textPivot: Pivot.Center);

    private static void ConfirmClearCache()
        => MessageBoxUIAction.CreatePopup(
            "キャッシュクリア",
            "端末内のキャッシュデータをクリアします。\nプレイ中のユーザ情報は削除されません。\nキャッシュクリア後にゲームを開始すると、\nゲームデータの再ダウンロードが行われます。",
            static () => MessageBoxUIAction.CreatePopup(
                "キャッシュクリア", ContentPackCache.Clear() ? "キャッシュをクリアしました。" : "キャッシュをクリアできませんでした。"),
            MessageBoxType.OkCancel);

    private void OnClick()
    {
        if (GameEnvironment.CAN_NOT_CONNECTION_DATE is { } end && DateTime.Now >= end)
        {
            SoundManager.PlayCommonSE(SEClips.TitleStartButton);
            ShowServiceEnd(end);
            return;
        }
        if (isDone || !isEndAnimatnion)
            return;
        isDone = View.IsClosing = true;
        SoundManager.PlayCommonSE(SEClips.TitleStartButton);
        SetVisibleButtons(false);
        UpdateProperties([new GUIControllerInfo { Name = "StartButton", Enabled = false }]);
        titleComp!.StartCoroutine(StartGame());
    }

    private IEnumerator StartGame()
    {
        yield return initializeCorutine;
        Close();
    }

    /// <summary>Returns whether the player can transfer an account to this machine. If the machine already has an account, he can't.</summary>
    private static bool ShowInhertingAccountButton()
        => GameEnvironment.GetVokSettings().UseNetWork && Tovari.GameLogicComponent.LoadUserCertification() == null;

    /// <summary>Returns whether the player can request a refund.</summary>
    private static bool ShowRePaymentButton()
        => GameEnvironment.GetVokSettings().UseNetWork && GameEnvironment.IsShowRepaymentButton && Tovari.GameLogicComponent.LoadUserCertification() != null;

    private void OnClickInheritingButton(SceneObject sender)
    {
        if (ShowInhertingAccountButton())
            OpenDialogWithTemporarySession(static (session, begin) => session.SetInheritingAccountMode(begin), (_, end) => new InheritingAccountUIAction(end).Perform(sender));
    }

    private void OnClickRePaymentButton()
    {
        if (!ShowRePaymentButton())
            return;
        var certification = Tovari.GameLogicComponent.LoadUserCertification()!;
        OpenDialogWithTemporarySession(static (session, begin) => session.SetRepaymentingAccountMode(begin), (session, end) => session.ShowRepaymentDialog(certification, end));
    }

    /// <summary>Connects to the server without a login, and then shows a dialog. The session ends when the dialog closes.</summary>
    /// <param name="setMode">Sets the function that the session calls instead of the login.</param>
    /// <param name="show">Shows the dialog, which must call the second argument when it closes.</param>
    private void OpenDialogWithTemporarySession(Action<GameLogicComponent, Action> setMode, Action<GameLogicComponent, Action> show)
    {
        SetEnabledButtons(false);
        UpdateConnectionState(true);
        var sessionObject = Resources2.InstantiateFromLocal(GUITemplatePaths.START_TEMPLATES[0]);
        var session = sessionObject.GetComponent<GameLogicComponent>()!;
        setMode(session, () => session.GetIpAddress(null, () =>
        {
            UpdateConnectionState(false);
            show(session, End);
        }, isRepaymentOrInheriting: true));

        void End()
        {
            Scene.DestroyNow(sessionObject);
            SetEnabledButtons(true);
            SetVisibleButtons(true);
        }
    }

    /// <summary>Shows whether the game is connecting, because that can take long if the server doesn't respond.</summary>
    private void UpdateConnectionState(bool isConnecting)
        => UpdateProperties([Visible("Tap", !isConnecting), Visible("Connecting", isConnecting)]);

    private void SetEnabledButtons(bool isEnabled)
        => UpdateProperties([
            // An invisible area that covers the whole screen. Hiding it only prevents taps.
            Visible("StartButton", isEnabled),
            new GUIControllerInfo { Name = "Info", Enabled = isEnabled },
            new GUIControllerInfo { Name = "Inheriting", Enabled = isEnabled },
            new GUIControllerInfo { Name = "Payment", Enabled = isEnabled },
        ]);
}

public class TitleScreenUIView : GUISafeFixedView
{
    public TitleScreenUIView() => TemplatePathList.Add(GUITemplatePaths.TITLE);

    /// <summary>Whether the player has started the game, so that the title is about to close.</summary>
    public bool IsClosing { get; set; }
}

/// <summary>Contains the methods that the title's opening animation calls.</summary>
public class TitleComponent : Component
{
    /// <summary>Covers the usual background on April Fools' Day.</summary>
    [TemplateField] private SpriteWidget? backgroundSprite;

    private TitleScreenUIAction? controller;

    public void SetController(TitleScreenUIAction action) => controller = action;

    public void ShowButtons() => controller?.SetVisibleButtons(true);

    public void SetEndAnimation() => controller?.SetEndAnimatnion();

    public void PlayTitleBGM() => SoundManager.PlayBGM(LocalBGMClips.StartLoading, SoundScene.TITLE);

    protected override void OnStart()
    {
        StartCoroutine(AssetPreloading.Run());
        if (!Player.IsAprilFoolsDay || !backgroundSprite.Exists())
            return;
        backgroundSprite.Atlas = Resources2.Load<MultiSpriteContainer>(GameEnvironment.APRIL_FOOLS_TITLE_CONTAINER_PATH, allowNull: false)!.Atlas;
        backgroundSprite.SceneObject.SetActive(true);
    }

    protected override void OnDestroy() => controller = null;
}
