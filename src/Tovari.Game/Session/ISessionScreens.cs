using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Functions of the screens that the session calls. The implementation is stateless, because one object serves all sessions.</summary>
internal interface ISessionScreens
{
    /// <summary>Shows an introduction to the game. Returns an action that closes it.</summary>
    Action ShowIntroduction();

    void BeginTutorial();

    void AskForTermsAgreement(Action onAgreed, Action onRefused);

    void AskForName(Action<string> onChosen);

    /// <summary>Shows the time until an attack on the player's town ends. He can't log in before that.</summary>
    /// <param name="onEnded">Runs when the attack is over.</param>
    void WaitForEndOfAttack(DateTime end, Action onEnded);

    /// <summary>Prepares the list of existing story scenes, so that the player doesn't have to wait for it later.</summary>
    IEnumerator CacheStoryScenes();

    /// <summary>Opens the player's home base from any screen.</summary>
    void GoHome(SceneObject? sender, Action? callback);

    /// <summary>Opens the home screen without building the town.</summary>
    void OpenHomeScreen();

    /// <summary>Collects windows with news, for example about a new stage. They open automatically on the home screen, one after another.</summary>
    IEnumerator CollectNewsWindows();

    /// <summary>Shows the story scene that precedes the battle, if there is one.</summary>
    void PlayStory(CampaignData.Stage stage, Action onFinished);

    /// <summary>Explains the stage's base to the player before the battle. If he needs no explanation, runs the action immediately.</summary>
    void ShowExplanation(CampaignData.Stage stage, Action onFinished);

    /// <summary>Lets the stage's explanation appear again before the player's next attempt.</summary>
    void ResetExplanation(int stageId);

    /// <summary>Sets up the handlers for touches on the field.</summary>
    void AddTouchHandlers(SceneObject field);

    /// <summary>Passes the battle's field to the touch handlers that summon units.</summary>
    void OnBattleCreated(SceneObject fieldObject, Field field);

    /// <param name="onActivated">Runs when the player can begin to place his units.</param>
    /// <returns>An action that closes the screen.</returns>
    Action OpenBattle(bool isRevenge, Action? onActivated);

    /// <summary>Closes all screens except the battle's.</summary>
    void CloseAllButBattle();

    /// <summary>Skips the preparation time that the player has missed during a suspension.</summary>
    /// <returns>The missed frames after the end of the preparation. They belong to the battle itself.</returns>
    int SkipPreparation(int missedFrames);

    /// <summary>Prevents screens that close for the replay from rebuilding the town.</summary>
    void PreventTownRebuild();

    void OpenReplay();

    /// <summary>Opens a background for dialogs that appear without a town.</summary>
    void OpenBackground();

    /// <summary>Shows a login bonus on the home screen.</summary>
    void EnqueueLoginBonus(LoginBonusNotify notice);

    /// <summary>Called at the end of the session. Closes all screens except the title, and ends the explanations and pauses of battles.</summary>
    void CloseAllButTitle();

    /// <summary>Closes the windows that save the player's changes only when they close.</summary>
    void CloseWindowsWithUnsavedChanges();
}
