using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the camera to the destroyed headquarters and plays their explosion.</summary>
/// <param name="endHandler">Called after the explosion, or immediately if there are no headquarters or no camera.</param>
public class HQDestroyEffectUIAction(HQ? hq, Action endHandler) : GUISharedViewAction<HQDestroyEffectUIView>
{
    /// <summary>Share of the camera's distance to the headquarters that remains after each 1/50 s.</summary>
    private const float SwipeDamping = 0.92f;

    /// <summary>Share of the zoom distance that remains after each 1/50 s.</summary>
    private const float ZoomDamping = 0.93f;
    private const float ExplosionSeconds = 5;

    private int effectEndCount;

    protected override void OnPerform(SceneObject? sender)
    {
        if (hq == null || GameEnvironment.GetCameraSwipe() is not { } swipe || GameEnvironment.GetCameraPinch() is not { } pinch)
        {
            endHandler();
            return;
        }
        View.EndEvents += endHandler;
        swipe.SwipeTo(hq.GetCenterPosition(), OnCameraEffectEnd, SwipeDamping);
        pinch.ZoomTo(pinch.SoftMinZoom, OnCameraEffectEnd, ZoomDamping);
    }

    private void OnCameraEffectEnd()
    {
        if (++effectEndCount == 2)
            View.Create((hq!.Component as FieldElementComponent)?.SceneObject, Vector3.Zero, true, ExplosionSeconds);
    }
}

public class HQDestroyEffectUIView : GUIEffectView
{
    public HQDestroyEffectUIView() => TemplatePathList.Add("Effects/Building/BUILDING_CRASH/BUILDING_CRASH");
}

public class HQDestroyMessageUIAction : GUISharedViewAction<HQDestroyMessageUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SoundManager.PlayCommonSE(SEClips.HQCrash);
    }
}

public class HQDestroyMessageUIView : GUIFixedView
{
    public HQDestroyMessageUIView() => TemplatePathList.Add(GUITemplatePaths.HQ_DESTROYED);
}
