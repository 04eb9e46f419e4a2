using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the home screen over the player's base.</summary>
public class BuildMainUIAction : GUISharedViewAction<BuildMainUIView>
{
    public BuildMainUIAction()
    {
        SoundManager.PreLoad(SoundManager.TownMusic);
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.FIELD, false, false);
        OnClick("BuilderPlusButton", static button => new BuildingsShopUIAction<BuildersHutShopUIView>().Perform(button));
        OnClick(BuildMainUIView.NAVIGATION_TOGGLE_NAME, _ => View.ToggleNaviMessage());
        OnClick(BuildMainUIView.NAVIGATION_DEST_BUTTON_NAME, _ => View.CurrentNaviCache?.ExecuteAction(Player, View.RootObject));
        Properties.Add(OnlineFeatures.GetButton("FriendButton", static button => new FriendMenuUIAction().Perform(button)));
        Properties.Add(OnlineFeatures.GetButton("LettersButton", static button => DirectMessageUIAction.CreateForNewestLetters().Perform(button)));
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
            OnClick(type + "Purse", () => ShowResourceAmount(type));
        Properties.Add(Visible(BuildMainUIView.APPEAL_BANNER_BUTTON_NAME, false));
    }

    /// <summary>Changes the game mode, and opens its screen when the new field is complete.</summary>
    public static void TransitionAndCreate(SceneObject? sender, Action? callback, GameMode mode, DateTime? freezeDate = null)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.TransitionToMode(mode, false, Begin, End, null, freezeDate);

        void Begin()
        {
            var observers = session.StartTransitionToModeInternalOnlyOnceObservers;
            session.StartTransitionToModeInternalOnlyOnceObservers = static () => { };
            observers();
        }

        void End()
        {
            CreateUI(sender, mode);
            HideTownUntilAnswered(callback);
            Loader.OnLoadedObservers += () =>
            {
                var observers = session.FinishBuildMainUIOnlyOnceObservers;
                session.FinishBuildMainUIOnlyOnceObservers = static () => { };
                HideTownUntilAnswered(observers);
            };
            session.BattleMode = null;
        }

        // Runs an action. If it opens another screen only when the server has answered, the loading screen hides the town and the menu until then.
        void HideTownUntilAnswered(Action? open)
        {
            var awaitedAnswers = Loader.AwaitedAnswerCount;
            open?.Invoke();
            var isComplete = !GUIStackableView.IsWindowStackEmpty && GUIStackableView.LastViewStack() is not AttackMenuUIView;
            if (isComplete || Loader.AwaitedAnswerCount <= awaitedAnswers)
                return;
            var load = Loader.StartLoad(LoadingMode.FullScreen);
            session.StartCoroutine(SessionRoutines.WaitUntil(static () => !Loader.IsPlayerAwaitingAnswer, load.Dispose));
        }
    }

    public static void CreateUI(SceneObject? sender, GameMode mode)
    {
        GUIController? display = mode switch
        {
            GameMode.BUILD => new BuildMainUIAction(),
            GameMode.VISITOR or GameMode.SCOUT => new VisitMainUIAction(),
            _ => null,
        };
        display?.Perform(sender);
    }

    /// <summary>Called when the player taps the gauge of a resource. Shows its exact amount and the capacity.</summary>
    private void ShowResourceAmount(ResourceType type)
    {
        var resource = Player.Resources.GetResourceByType(type)!;
        new NotificationLabelUIAction($"{NameUtils.GetDisplayName(type)}　{UIUtils.ToAmount(resource.Amount)} / {UIUtils.ToAmount(resource.MaxAmount)}", Color.White).Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        // Only at the start of the session. The screens are queued with the news, because opening them directly would cancel the news.
        if (GameLogicComponent is { IsFinishedBuildMainUI: false })
            QueueInterruptedScreens();
        View.Create();
        View.CreateAppealBanner();
        if (View.FirstordefaultComponent<TimeLabelComponent>() is { } label)
            ShowShieldTime(label);
        SoundManager.PlayTownBGM();
    }

    /// <summary>Queues the message about an interrupted battle, and the scene after a won battle if the player hasn't seen it yet.</summary>
    private void QueueInterruptedScreens()
    {
        if (UnfinishedBattle.HasMessage)
        {
            var message = new LastBattleUIAction();
            BuildMainUIView.QueueFirst(message, message.View);
        }
        if (PendingStorySceneUIAction.Find(Player) is { } story)
            BuildMainUIView.QueueWindow(story, story.View);
    }

    private void ShowShieldTime(TimeLabelComponent label)
    {
        label.TimeOutString = "なし";
        GameLogicComponent.QueryShield(status =>
        {
            if (label.Exists())
                label.RemainTime = status.IsShielded ? status.ShieldEndDate - TimeService.UtcNow : TimeSpan.Zero;
        }, isBlocking: false);
    }
}

/// <summary>
/// Shows the message about a battle that was interrupted. If the connection is lost while the message is open, it is shown again at the next
/// start.
/// </summary>
internal sealed class LastBattleUIAction : GUISharedViewAction<MessageBoxUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        if (UnfinishedBattle.ReadAndDeleteMessage() is not { } text)
            return;
        (View.WindowType, View.IsVisibleCloseButton) = (GUIPopupView.PopupWindowType.Small, true);
        View.Initialize("前回の戦い", text, MessageBoxType.Ok, isIncludeIcon: false, textPivot: null);
        View.CloseObservers += () =>
        {
            if (GameLogicComponent is { IsConnected: false } session && session.UseNetwork())
                UnfinishedBattle.StoreMessage(text);
        };
        View.Create();
    }
}
