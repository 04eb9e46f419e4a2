/*
 * Steps a label through the template's sentences in time with an animation, which the first update
 * starts, and reports the end through a callback.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows sentences one after another. The template's animation calls <see cref="MoveToNextText"/>.</summary>
public class TutorialAnimationComponent : Component
{
    [TemplateField] private string[] texts = [];
    [TemplateField] private Label label;
    [TemplateField] private Animator animator;

    private bool animationStarted;
    private int currentText;

    /// <summary>Called when no sentence is left.</summary>
    public Action? FinishedCallback { get; set; }

    public void MoveToNextText()
    {
        // Increments first, because OnStart has already shown index 0. With three sentences, the
        // third call reaches index 3 and invokes the callback, as does each later call.
        if (++currentText < texts.Length)
            label.Text = texts[currentText];
        else
            FinishedCallback?.Invoke();
    }

    /// <summary>
    /// Requires at least one sentence, since index 0 is read unconditionally.
    /// </summary>
    protected override void OnStart() => label.Text = texts[0];

    protected override void OnUpdate()
    {
        if (animationStarted)
            return;
        animationStarted = true;
        animator.SetBool("StartAnimation", true);
    }
}

public class TutorialAnimationUIView : GUISafeFixedView
{
    public TutorialAnimationUIView() => TemplatePathList.Add(GUITemplatePaths.TUTRIAL_ANIMATION);
}
