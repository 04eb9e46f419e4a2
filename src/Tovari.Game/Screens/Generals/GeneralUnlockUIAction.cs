/*
 * Opens the full-screen celebration of an unlocked general and hands it to GeneralUnlockComponent,
 * which sets the pictures and plays the sounds. The view closes through CloseOnce, called by the
 * skip button or by the component when the animator leaves its state machine.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Celebrates a general who has just been unlocked. Closes automatically or by a tap.</summary>
public class GeneralUnlockUIAction : GUISharedViewAction<GeneralUnlockUIView>
{
    public GeneralUnlockUIAction(GeneralType generalType)
    {
        View.GeneralType = generalType;
        Properties.Add(Text("NameLabel", generalType.Name));
        OnClick("SkipButton", View.CloseOnce);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Must follow Create, which provides RootObject, and reads the GeneralType set in the
        // constructor.
        View.RootObject!.GetComponentInChildren<GeneralUnlockComponent>()!.Initialize(View);
    }
}

public class GeneralUnlockUIView : GeneralShowUIView
{
    public GeneralUnlockUIView() => TemplatePathList.Add(GUITemplatePaths.GENERAL_UNLOCK);

    public GeneralType GeneralType { get; set; } = null!;
}

public interface IGeneralUnlockEventHandler
{
    void OnStateMachineExit();
}

public class GeneralUnlockStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.Send<IGeneralUnlockEventHandler>(static it => it.OnStateMachineExit());
}
