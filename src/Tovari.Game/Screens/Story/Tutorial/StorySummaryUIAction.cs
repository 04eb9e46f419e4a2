using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the opening: pictures that tell the story up to the player's arrival.</summary>
public class StorySummaryUIAction : GUISharedViewAction<StorySummaryUIView>
{
    public StorySummaryUIAction()
    {
    }

    /// <param name="closeCallback">Called when the view has closed.</param>
    public StorySummaryUIAction(Action closeCallback) => View.CloseCallback = closeCallback;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.FirstordefaultComponent<StorySummaryComponent>()!.Initialize(View);
        StorySummaryComponent.PlayMusic();
    }
}

public class StorySummaryUIView : GUIFixedView
{
    public StorySummaryUIView() => TemplatePathList.Add(GUITemplatePaths.TUTORIAL_STORY_SUMMSRY);

    public Action? CloseCallback { get; set; }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        var callback = CloseCallback;
        CloseCallback = null;
        callback?.Invoke();
    }
}

public interface IStorySummaryEventHandler
{
    void OnStateMachineExit();
}

public class StorySummaryStateMachine : StateBehaviour
{
    public override void OnMachineEnter(Animator animator)
    {
        // StorySummaryComponent sets "done" after the last sentence, and "fadeout" when the player closes or skips the opening.
        animator.SetBool("done", false);
        animator.SetBool("fadeout", false);
    }

    public override void OnMachineExit(Animator animator)
    {
        foreach (var handler in animator.SceneObject.GetComponents<Component>().OfType<IStorySummaryEventHandler>())
            handler.OnStateMachineExit();
    }
}
