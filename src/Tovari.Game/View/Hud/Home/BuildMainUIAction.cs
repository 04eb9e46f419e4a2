using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the display of the home base, and is the way home from everywhere.</summary>
public class BuildMainUIAction : GUISharedViewAction<BuildMainUIView>
{
    public BuildMainUIAction() => Properties.Add(new GUIControllerInfo
    {
        Name = "BuilderPlusButton",
        ClickEvent = button => new BuildingsShopUIAction<BuildersHutShopUIView>().Perform(button.SceneObject),
    });

    /// <summary>Changes the mode and opens its screen as soon as the new field stands.</summary>
    public static void TransitionAndCreate(SceneObject? sender, Action? callback, GameMode mode, DateTime? freezeDate)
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
            callback?.Invoke();
            Loader.OnLoadedObservers += () =>
            {
                var observers = session.FinishBuildMainUIOnlyOnceObservers;
                session.FinishBuildMainUIOnlyOnceObservers = static () => { };
                observers();
            };
            session.BattleMode = null;
        }
    }

    public static void CreateUI(SceneObject? sender, GameMode mode)
    {
        if (mode == GameMode.BUILD)
            new BuildMainUIAction().Perform(sender);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SoundManager.PlayBGM(BGMClips.Field, SoundScene.FIELD);
    }
}
