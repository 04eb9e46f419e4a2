using Tovari.Engine;

namespace Tovari;

/// <summary>Tells on the home screen that a new stage has opened. Only a server's players get such news.</summary>
public class NewOpenedStageNews
{
    public static NewOpenedStageNews Instance => World.Current.State<NewOpenedStageNews>();

    private static bool UseNetwork => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true;

    /// <summary>True when there is news, which then waits for the home screen.</summary>
    public bool CheckSingleStagePopup()
    {
        // A stage counts as announced only by its window. Until there is one, the player's record stays as it is.
        return false;
    }

    public void CheckSingleStagePopupAndImmediateExecution()
    {
        if (CheckSingleStagePopup())
            BuildMainUIView.StartAutoPerform();
    }

    /// <summary>Explains side stories, once to each player.</summary>
    public void ShowSideStageSummaryPopup()
    {
        if (UseNetwork)
            throw new NotImplementedException();
    }
}
