/*
 * Keeps a statue's group buttons in step with its selection: they are replaced only when the open
 * view no longer matches what should be shown.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The view of a statue.</summary>
public class DecorationComponent : MapElementComponent
{
    public override void NormalizeGroupButtons()
    {
        if (!IsGroupButtonUpToDate() && ClearAndCheckIfSelectedForGroupButton())
            OpenGroupButtons(new DecorationGroupButtonUIAction(this));
    }

    protected override bool ShouldDisplayGroupButton() => IsMainSelected() && !MapElement!.RequiresPurchase();

    /// <summary>
    /// Up to date means the decoration view is open when wanted, or none is open when not.
    /// </summary>
    protected override bool IsGroupButtonUpToDate()
        => ShouldDisplayGroupButton() && GroupButtonView != null
            ? GroupButtonView is DecorationGroupButtonUIView
            : !ShouldDisplayGroupButton() && GroupButtonView == null;

    protected override void ShowFinishUpgradeLabel(SceneObject recreatedObj)
    {
    }
}
