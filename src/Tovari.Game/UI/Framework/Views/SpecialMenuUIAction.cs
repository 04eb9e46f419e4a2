/*
 * Stubs for UI actions and views: the OnPerform overrides are empty, so they never reach
 * View.Create, the call with which InputBoxUIAction opens its view. The four shared-view actions
 * name GUIStackableView itself as their view type, not the view classes declared at the end.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>This action and the others in this file do nothing.</summary>
[UIAction(UIActionType.SpecialMenuUIAction)]
public class SpecialMenuUIAction : GUISharedViewAction<GUIStackableView>
{
    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public class SearchOpponentsUIAction : GUISharedViewAction<GUIStackableView>
{
    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public class SelectMaterialCardUIAction : GUISharedViewAction<GUIStackableView>
{
    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public class InformationUIAction : GUISharedViewAction<GUIStackableView>
{
    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public class TestUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
    }
}

/// <summary>
/// Like TestUIView, this has no base class, so it can't be passed where a GUIStackableView is
/// expected, unlike the three classes after them.
/// </summary>
public class SpecialMenuUIView;

public class TestUIView;

public class SearchOpponentsUIView : GUIStackableView;

public class SelectMaterialCardUIView : GUIStackableView;

public class InformationUIView : GUIStackableView;
