/*
 * Runs the title screen until the player starts the game. The animation calls TitleComponent,
 * which passes the calls on to the action: one shows the buttons, the other unlocks the start. The
 * first accepted click then runs the routine given to the constructor on that component, and the
 * title closes when the routine has ended.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The first thing that players see. It waits for them behind a picture of the land.</summary>
public class TitleScreenUIAction : GUISharedViewAction<TitleScreenUIView>
{
    /// <summary>
    /// Handed over unstarted and first advanced by StartGame. An enumerator can be run through only
    /// once, which isDone ensures.
    /// </summary>
    private readonly IEnumerator startObjects;
    /// <summary>
    /// Set by the first accepted click and not reset, so that further clicks can't start the game
    /// twice.
    /// </summary>
    private bool isDone;
    private bool isEndAnimation;

    /// <param name="startObjects">Makes the session's objects once the player has started.</param>
    public TitleScreenUIAction(IEnumerator startObjects)
    {
        this.startObjects = startObjects;
        Properties.Add(new GUIControllerInfo { Name = "StartButton", ClickEvent = _ => OnClick(), EnabledSE = false });
        Properties.Add(new GUIControllerInfo { Name = "Tap", Visible = false });
        Properties.Add(new GUIControllerInfo { Name = "Info", Visible = false, ClickEvent = _ => ApplicationUtils.OpenMailer() });
        Properties.Add(new GUIControllerInfo { Name = "CacheClear", Visible = false, ClickEvent = _ => ConfirmClearCache() });
    }

    /// <summary>
    /// Clearing the cache is offered only where downloadable content is enabled, whatever the
    /// caller asks for.
    /// </summary>
    public void SetVisibleButtons(bool isVisible)
        => UpdateProperties([
            new GUIControllerInfo { Name = "Tap", Visible = isVisible },
            new GUIControllerInfo { Name = "Info", Visible = isVisible },
            new GUIControllerInfo { Name = "CacheClear", Visible = isVisible && GameEnvironment.GetVokSettings().EnableDLC },
        ]);

    /// <summary>From now on the player can start.</summary>
    public void SetEndAnimation() => isEndAnimation = true;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Links the animation to this action. Without it the component's calls would do nothing,
        // and isEndAnimation would stay false.
        View.RootObject!.GetComponentInChildren<TitleComponent>()!.Controller = this;
        SoundManager.PlayBGM(LocalBGMClips.StartLoading, SoundScene.TITLE);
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
            static () => throw new NotImplementedException(),
            MessageBoxType.OkCancel);

    private void OnClick()
    {
        // Tested before the other conditions, so the notice also appears while the animation runs,
        // and again at each click. A date that can't be parsed counts as no end of service.
        if (GameEnvironment.GetVokSettings() is { UseNetWork: true, ServiceEnd: var date } && DateTime.TryParse(date, out var end) && DateTime.Now > end)
        {
            SoundManager.PlayCommonSE(SEClips.Ok);
            ShowServiceEnd(end);
            return;
        }
        if (isDone || !isEndAnimation)
            return;
        isDone = true;
        SoundManager.PlayCommonSE(SEClips.TitleStartButton);
        SetVisibleButtons(false);
        UpdateProperties([new GUIControllerInfo { Name = "StartButton", Enabled = false }]);
        View.RootObject!.GetComponentInChildren<TitleComponent>()!.StartCoroutine(StartGame());
    }

    private IEnumerator StartGame()
    {
        // Waits for the whole routine, so the title covers the screen while the session's objects
        // are made.
        yield return startObjects;
        Close();
    }
}

public class TitleScreenUIView : GUISafeFixedView
{
    public TitleScreenUIView() => TemplatePathList.Add("LocalData/UI/Prefabs/TitleScreen");
}

/// <summary>What the title's opening animation calls.</summary>
public class TitleComponent : Component
{
    /// <summary>
    /// Null until OnPerform sets it; calls that come earlier are ignored.
    /// </summary>
    public TitleScreenUIAction? Controller { get; set; }

    public void ShowButtons() => Controller?.SetVisibleButtons(true);

    public void SetEndAnimation() => Controller?.SetEndAnimation();
}
