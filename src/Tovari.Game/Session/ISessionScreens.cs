using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>What a session has the screens above it do. They keep nothing for it: one object serves all sessions.</summary>
internal interface ISessionScreens
{
    /// <summary>Shows what the game is about. The answer closes it.</summary>
    Action ShowSummary();

    void BeginTutorial();

    void AskForAgreement(Action agreed, Action refused);

    void AskForName(Action<string> chosen);

    /// <param name="ended">Runs when the server lets the player in.</param>
    void WaitForAttack(DateTime end, Action ended);

    /// <summary>Finds out which scenes there are, so that nobody waits for it later.</summary>
    IEnumerator CollectScenes();

    /// <summary>Takes the player to his town, whatever he does now.</summary>
    void GoHome(SceneObject? sender, Action? callback);

    /// <summary>The town is there, or needn't be yet.</summary>
    void OpenHome();

    /// <summary>What happened while the player was away opens by itself, one after another.</summary>
    IEnumerator GatherNews();

    /// <summary>The scene before the battle, if there is one that the player wants to see.</summary>
    void TellStory(CampaignData.Stage stage, Action told);

    void Explain(CampaignData.Stage stage, Action explained);

    /// <summary>Who fights there again hears the explanation again.</summary>
    void ForgetExplanation(int stageId);

    /// <summary>Each finger can send units to the field, and the first one spells.</summary>
    void AddTouches(SceneObject field);

    void FollowBattle(SceneObject fieldObject, Field field);

    /// <param name="activated">Runs when the player can begin to place his units.</param>
    /// <returns>Closes it.</returns>
    Action OpenBattle(bool isRevenge, Action? activated);

    /// <summary>What led into the battle gives way to it.</summary>
    void CloseAllButBattle();

    /// <summary>Lets frames pass in which the player should have prepared.</summary>
    /// <returns>Those that are left: they belong to the battle.</returns>
    int SkipPreparation(int frames);

    /// <summary>No screen may want the town back meanwhile.</summary>
    void BeginReplay();

    void OpenReplay();

    /// <summary>Lies behind a dialog that comes while there is no town.</summary>
    void OpenBackdrop();

    /// <summary>The server gives something for each day.</summary>
    void TellOfBonus(LoginBonusNotify notice);

    /// <summary>The session ends: nothing goes on, and only the title stays.</summary>
    void CloseAllButTitle();

    /// <summary>What was switched in the settings is kept only when they close.</summary>
    void KeepSettings();
}
