using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the screen of a battle. Each battle needs a new instance, because the constructor reads the battle's field and mode.</summary>
public class BattleScreenUIAction : GUISharedViewAction<BattleScreenUIView>
{
    public const string SKIP_BUTTON = "SkipTutorialButton";
    public const string STOP_BUTTON = "StopBattleButton";

    private readonly bool isRevenge;

    /// <param name="isRevenge">Whether leaving before the assault returns to the town instead of the screen on which the battle was selected.</param>
    /// <param name="createdSubviewEvent">Called when the screen has switched from the preparation to the assault.</param>
    public BattleScreenUIAction(bool isRevenge, Action? createdSubviewEvent = null)
    {
        this.isRevenge = isRevenge || GameLogicComponent.IsTestBattle;
        var isTutorial = Player.TutorialData.IsNotOver;
        View.StopBattleButtonName = isTutorial ? SKIP_BUTTON : STOP_BUTTON;
        Properties.Add(new GUIControllerInfo
        {
            Name = View.StopBattleButtonName,
            Visible = GameLogicComponent.BattleMode != BattleMode.League,
            ClickEvent = OnStopBattleButton,
        });
        Properties.Add(Visible(isTutorial ? STOP_BUTTON : SKIP_BUTTON, false));
        View.CallNextUIActionEvent += OnChangeBattleMain;
        View.CreatedSubviewEvent += createdSubviewEvent;
        View.Initialize(isTutorial);
    }

    private void OnChangeBattleMain()
    {
        View.ClearEvents(View.StopBattleButtonName);
        View.UpdateProperty(Visible(View.StopBattleButtonName, true));
        GameLogicComponent.TransitionToMode(
            GameMode.BATTLE, true, null, () => new BattleMainUIAction(View).Perform(View.RootObject), null, null);
    }

    private void OnStopBattleButton(VKUIElementComponent element)
    {
        if (Player.TutorialData.IsNotOver)
        {
            TutorialScenes.CreateSkipTutorialPopup();
            return;
        }
        View.IsBattleCanceled = true;
        // Opens the screen on which the player selected the battle; null to stay in the town.
        Action? goBack = isRevenge ? null : GameLogicComponent.BattleMode switch
        {
            BattleMode.Single => ReturnSingleBattle,
            BattleMode.Multi => SelectBattlePlayerUIAction.ReturnFromBattle,
            BattleMode.Tournament => static () => TournamentMainUIAction.CreateAndPerform(),
            _ => null,
        };
        GameLogicComponent.TryEndBattle(View, goBack, true);
    }

    private void ReturnSingleBattle() => GameLogicComponent.CreateReturnToSelectStageUI(Player, null);
}

/// <summary>Handles the buttons that end the battle during the assault. They ask for confirmation.</summary>
public class BattleMainUIAction(BattleScreenUIView view) : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
        view.UpdateProperties(
        [
            new GUIControllerInfo { Name = view.StopBattleButtonName, ClickEvent = OnClickStopButton },
            new GUIControllerInfo { Name = "OutlookButton", ClickEvent = OnClickStopButton },
            Visible("TeamArea", true),
        ]);
    }

    private void OnClickStopButton(VKUIElementComponent element)
    {
        if (Player.TutorialData.IsNotOver)
            TutorialScenes.CreateSkipTutorialPopup();
        else
            GameLogicComponent.TryEndBattle(view, GameLogicComponent.DestroyBattleScreenUIActionCache, true);
    }
}
