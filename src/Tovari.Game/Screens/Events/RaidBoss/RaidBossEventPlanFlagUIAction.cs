/*
 * Plays the animation that belongs to a map's type and runs a callback when its view is destroyed.
 * Both a tap and the end of the animation close the view through Back, and OnDestroyed then
 * invokes the callback, so the caller continues in the same way in either case.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows a short animation for a new map. A tap ends it early.</summary>
public class RaidBossEventPlanFlagUIAction : GUISharedViewAction<RaidBossEventPlanFlagUIView>
{
    public RaidBossEventPlanFlagUIAction(RaidBossEventMapType raidBossEventMapType, Action callBack)
    {
        View.Initialize(raidBossEventMapType, callBack);
        OnClick("Area", View.Back);
    }
}

public class RaidBossEventPlanFlagUIView : GUIFullScreenStackableView
{
    private Action? callBack;

    /// <param name="callBack">Called once when the view is closed.</param>
    public void Initialize(RaidBossEventMapType mapType, Action callBack)
    {
        this.callBack = callBack;
        // The map type chooses the template, so Initialize has to run before the view is created.
        TemplatePathList.Add(string.Format(GUITemplatePaths.RAIDBOSS_EVENT_PLAN_FLAG_EFFECT, UIUtils.ValidateFileName(mapType.EffectPrefabName)));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<RaidBossEventPlanFlagUIViewComponent>()!.Initialize(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        var closeCallback = callBack;
        // Cleared before the call, so that the callback can't run a second time, even if it leads
        // back here.
        callBack = null;
        closeCallback?.Invoke();
    }
}

/// <summary>Handles the events of the animation for a new map.</summary>
public class RaidBossEventPlanFlagUIViewComponent : Component, IMissionPlanEventHandler
{
    private GUIFullScreenStackableView view = null!;

    public void Initialize(GUIFullScreenStackableView view) => this.view = view;

    public void OnStateMachineExit()
    {
        // A tap may already have closed the view when the animation ends; without this check Back
        // would be called for a view no longer on the stack.
        if (GUIStackableView.ViewStack.Contains(view))
            view.Back();
    }

    public void PlaySE_Drum() => SoundManager.PlayCommonSE(SEClips.RaidEventPlanning_Drum);

    public void PlaySE_Hosts() => SoundManager.PlayCommonSE(SEClips.RaidEventPlanning_Hosts);

    public void PlaySE_Jingle() => SoundManager.PlayCommonSE(SEClips.RaidEventPlanning_Jingle);

    public void PlaySE_Voice() => SoundManager.PlayCommonSE(SEClips.RaidEventPlanning_Voice);
}
