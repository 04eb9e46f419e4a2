using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Functions of the screens that the session calls. The implementation is stateless, because one object serves all sessions.</summary>
internal interface ISessionScreens
{
    /// <summary>Shows an introduction to the game. Returns an action that closes it.</summary>
    Action ShowSummary();

    void BeginTutorial();

    void AskForAgreement(Action agreed, Action refused);

    void AskForName(Action<string> chosen);

    /// <param name="ended">Runs when the attack is over.</param>
    void WaitForAttack(DateTime end, Action ended);

    /// <summary>Lists the existing story scenes in advance, so that the player doesn't have to wait for it later.</summary>
    IEnumerator CollectScenes();

    /// <summary>Opens the player's home base from any screen.</summary>
    void GoHome(SceneObject? sender, Action? callback);

    /// <summary>Opens the home screen. The town may not be built yet.</summary>
    void OpenHome();

    /// <summary>Collects windows about what happened while the player was away. They open automatically, one after another.</summary>
    IEnumerator GatherNews();

    /// <summary>Shows the scene before the battle, if there is one.</summary>
    void PlayStory(CampaignData.Stage stage, Action told);

    void Explain(CampaignData.Stage stage, Action explained);

    /// <summary>Makes the stage's explanation appear again before the player's next attempt.</summary>
    void ForgetExplanation(int stageId);

    /// <summary>Lets the player summon units with each finger on the field, and cast spells with the first one.</summary>
    void AddTouches(SceneObject field);

    void FollowBattle(SceneObject fieldObject, Field field);

    /// <param name="activated">Runs when the player can begin to place his units.</param>
    /// <returns>An action that closes the screen.</returns>
    Action OpenBattle(bool isRevenge, Action? activated);

    /// <summary>Closes all screens except the battle's.</summary>
    void CloseAllButBattle();

    /// <summary>Skips preparation time that the player has missed.</summary>
    /// <returns>The remaining frames, which belong to the battle.</returns>
    int SkipPreparation(int frames);

    /// <summary>Prevents screens that close for the replay from rebuilding the town.</summary>
    void BeginReplay();

    void OpenReplay();

    /// <summary>Opens a background for dialogs that appear without a town.</summary>
    void OpenBackdrop();

    /// <summary>Shows a login bonus, which the server gives once a day.</summary>
    void TellOfBonus(LoginBonusNotify notice);

    /// <summary>Stops everything at the end of the session and closes all screens except the title.</summary>
    void CloseAllButTitle();

    /// <summary>Saves changed settings, which otherwise happens when their window closes.</summary>
    void KeepSettings();
}
