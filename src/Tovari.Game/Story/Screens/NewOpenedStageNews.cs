using Tovari.Engine;

namespace Tovari;

/// <summary>Tells on the home screen that a new stage has opened. Only a server's players get such news.</summary>
public class NewOpenedStageNews
{
    public static NewOpenedStageNews Instance => World.Current.State<NewOpenedStageNews>();

    /// <summary>True when there is news, which then waits for the home screen.</summary>
    public bool CheckSingleStagePopup()
        => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true ? throw new NotImplementedException() : false;

    public void CheckSingleStagePopupAndImmediateExecution()
    {
        if (CheckSingleStagePopup())
            BuildMainUIView.StartAutoPerform();
    }
}
