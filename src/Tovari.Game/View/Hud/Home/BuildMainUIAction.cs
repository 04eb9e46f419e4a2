/*
 * Opens the home screen, binds its buttons and offers a static way to change the mode first.
 * TransitionAndCreate hands Begin and End to TransitionToMode; Begin runs the session's one-time
 * start observers, while End creates the screen, calls the callback and leaves the one-time finish
 * observers to Loader.OnLoadedObservers.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the display of the home base, and is the way home from everywhere.</summary>
public class BuildMainUIAction : GUISharedViewAction<BuildMainUIView>
{
    public BuildMainUIAction()
    {
        OnClick("BuilderPlusButton", static button => new BuildingsShopUIAction<BuildersHutShopUIView>().Perform(button));
        OnClick(BuildMainUIView.NAVIGATION_TOGGLE_NAME, _ => View.ToggleNaviMessage());
        OnClick(BuildMainUIView.NAVIGATION_DEST_BUTTON_NAME, _ => View.CurrentNaviCache?.ExecuteAction(Player!, View.RootObject));
    }

    /// <summary>Changes the mode and opens its screen as soon as the new field stands.</summary>
    public static void TransitionAndCreate(SceneObject? sender, Action? callback, GameMode mode, DateTime? freezeDate)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.TransitionToMode(mode, false, Begin, End, null, freezeDate);

        void Begin()
        {
            // The list is emptied before the call, so an observer that registers another one while
            // running adds it for the next transition instead of having it wiped.
            var observers = session.StartTransitionToModeInternalOnlyOnceObservers;
            session.StartTransitionToModeInternalOnlyOnceObservers = static () => { };
            observers();
        }

        void End()
        {
            CreateUI(sender, mode);
            callback?.Invoke();
            Loader.OnLoadedObservers += () =>
            {
                // Swapped out before the call as in Begin, so a repeated run of this handler
                // doesn't call the same observers again.
                var observers = session.FinishBuildMainUIOnlyOnceObservers;
                session.FinishBuildMainUIOnlyOnceObservers = static () => { };
                observers();
            };
            session.BattleMode = null;
        }
    }

    public static void CreateUI(SceneObject? sender, GameMode mode)
    {
        // Other modes get no screen here, but End still runs the callback for them.
        if (mode == GameMode.BUILD)
            new BuildMainUIAction().Perform(sender);
    }

    private void OnClick(string name, Action<SceneObject> action)
        => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = button => action(button.SceneObject) });

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SoundManager.PlayBGM(BGMClips.Field, SoundScene.FIELD);
    }
}
